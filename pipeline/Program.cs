/*
 * Chooses a command by the shape of the arguments and returns the exit code, 0 for success and 1
 * for failure. Build brings the content up to date, while the other commands pass a drawing
 * function to Save.
 */
using Pipeline;

switch (args)
{
    case ["build"]:
        return Build();

    case ["sheet", var sheet, var file]:
        return Save(() => ContactSheet.Draw(sheet), file);

    case ["moves", var file, .. var clips]:
        return Save(() => MoveSheet.Draw(clips is [] ? [.. AnimationClips.All.Keys] : clips), file);

    case ["specimen", var file]:
        return Save(Specimen.Draw, file);

    default:
        Console.Error.WriteLine("""
            build                  brings "built" up to date with "content"; every build of the game does it
            sheet NAME FILE.png    draws all sprites of a sheet with their names, boxes, pivots, cuts and marks
            moves FILE.png CLIP …  shows movements as the game plays them; without a name all
            specimen FILE.png      shows the letters at work
            """);
        return 1;
}

// Errors are printed in the format of MSBuild, which shows them even in a quiet build.
static int Build()
{
    try
    {
        new ContentBuild().Run();
        return 0;
    }
    catch (Exception error)
    {
        // Parallel work wraps its errors in an AggregateException, so each is printed on its own.
        // Faults in the content need only their message, others are printed with their stack
        // trace.
        foreach (var fault in error is AggregateException several ? several.Flatten().InnerExceptions : [error])
            Console.Error.WriteLine($"content : error : {(fault is InvalidDataException ? fault.Message : fault)}");
        return 1;
    }
}

// Takes a function instead of a bitmap, so that errors while drawing are caught here too.
static int Save(Func<Bitmap> draw, string file)
{
    try
    {
        draw().SavePng(file);
        return 0;
    }
    catch (Exception error) when (error is ArgumentException or IOException)
    {
        Console.Error.WriteLine(error.Message);
        return 1;
    }
}
