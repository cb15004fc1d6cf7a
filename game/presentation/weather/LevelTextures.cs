namespace FumbleStar;

/// <summary>What a level wants the match's field to look like: a picture painted in its middle, and goals of another make.</summary>
public sealed class LevelTextures : Component
{
    public Material? goalMaterial;
    public Sprite? fieldTexture;

    /// <summary>Set it to hand both over anew.</summary>
    public bool switchTexture;

    protected override void OnStart() => Apply();

    protected override void OnFrame()
    {
        if (!switchTexture) return;
        switchTexture = false;
        Apply();
    }

    private void Apply()
    {
        if (LevelController.instance is not { } match) return;
        if (fieldTexture is not null) match.SetFieldTexture(fieldTexture);
        if (goalMaterial is not null) match.SetGoalMaterials(goalMaterial);
    }
}
