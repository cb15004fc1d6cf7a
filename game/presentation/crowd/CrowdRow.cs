using Support = FumbleStar.CrowdMemberController.Support;

namespace FumbleStar;

/// <summary>A row of animated fans, placed from the middle to both sides.</summary>
public sealed class CrowdRow : Component
{
    /// <summary>Number of fans in addition to the one in the middle.</summary>
    public int numberOfMembers;

    public float spacing, spacingNoise;
    public string sortingLayer = SortingLayers.Default;
    public int sortingOrder;
    public Template memberTemplate = null!;
    public bool DrawOnStart;

    protected override void OnStart()
    {
        if (DrawOnStart && numberOfMembers > 0) RedrawRow(0, 0, -1, -1);
    }

    /// <param name="team1SupportChance">
    /// Chance that a fan supports team 1, unless team 2 has already been picked. The teams are tried in random order.
    /// If neither is picked, the fan is neutral.
    /// </param>
    /// <param name="setSpacing">New distance between two fans; 0 or less keeps the old one.</param>
    /// <param name="setSpacingNoise">New random change of that distance; 0 or less keeps the old one.</param>
    public void RedrawRow(float team1SupportChance, float team2SupportChance, float setSpacing, float setSpacingNoise)
    {
        if (setSpacing > 0) spacing = setSpacing;
        if (setSpacingNoise > 0) spacingNoise = setSpacingNoise;
        Object.DestroyChildren();
        if (numberOfMembers < 0) return;
        Add(0);
        var distance = spacing;
        for (var i = 0; i < numberOfMembers; i++)
        {
            Add(i % 2 == 0 ? distance : -distance);
            if (i % 2 == 1) distance = spacing * ((i + 1) / 2 + 1) + World.CosmeticRandom.Range(-spacingNoise, spacingNoise);
        }

        void Add(float x)
        {
            var member = memberTemplate.Spawn<CrowdMemberController>(Transform);
            member.Transform.LocalPosition = new Vector3(x, 0, 0);
            member.supports = PickSupport(team1SupportChance, team2SupportChance);
            foreach (var part in member.GetComponentsInChildren<SpriteRenderer>(includeInactive: true))
                (part.SortingLayer, part.SortingOrder) = (sortingLayer, part.SortingOrder + sortingOrder);
            // Sets the sorting order of the whole figure, too. Otherwise, drawing the figure would reset the order of its sprites.
            if (member.GetComponent<PlayerCharacterSpriteController>() is { } figure)
                (figure.SortingLayerName, figure.SortingOrderOffset) = (sortingLayer, sortingOrder);
        }
    }

    private Support PickSupport(float team1SupportChance, float team2SupportChance)
    {
        var team2First = World.CosmeticRandom.NextBool(0.5f);
        foreach (var team2 in (ReadOnlySpan<bool>)[team2First, !team2First])
        {
            if (World.CosmeticRandom.NextBool(team2 ? team2SupportChance : team1SupportChance))
                return team2 ? Support.Team2 : Support.Team1;
        }
        return Support.Neutral;
    }
}
