namespace FumbleStar;

/// <summary>Applies the look of a stadium to the field of the match: a picture in the middle, and a material for the goals.</summary>
public sealed class LevelTextures : Component
{
    public Material? goalMaterial;
    public Sprite? fieldTexture;

    /// <summary>Set to true to apply a changed picture or material in the next frame.</summary>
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
