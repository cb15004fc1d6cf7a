using Pipeline;

switch (args)
{
    case ["build"]:
        new ContentBuild().Run();
        return 0;

    case ["sheet", var sheet, var file]:
        ContactSheet.Draw(sheet).SavePng(file);
        return 0;

    case ["scene", var sheet, var file]:
        Pages.DrawScene(sheet, 1920, 1080).SavePng(file);
        return 0;

    case ["moves", var file, .. var clips]:
        MoveSheet.Draw(clips is [] ? [.. AnimationClips.All.Keys] : clips).SavePng(file);
        return 0;

    case ["specimen", var file]:
        Specimen.Draw().SavePng(file);
        return 0;

    default:
        Console.Error.WriteLine("pipeline build | sheet NAME FILE.png | scene SHEET FILE.png | moves FILE.png [CLIP ...] | specimen FILE.png");
        return 1;
}
