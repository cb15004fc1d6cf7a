using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Player figures in full kit, without a match.</summary>
public abstract class FigureFixture : IDisposable
{
    protected World World { get; } = new();
    protected ItemCollection Items { get; }
    protected Team Foxes { get; }

    protected FigureFixture()
    {
        BuiltInTables.Load();
        Items = ItemCollection.Instance;
        Foxes = Items.OfflineTeams[0];
        Foxes.AssignItems();
    }

    public virtual void Dispose() => World.Dispose();

    protected PlayerCharacterSpriteController Stand(string player, float x = 0, int order = 0)
    {
        var thing = new SceneObject(player).At(x, 0);
        var figure = PlayerCharacterSpriteController.AddTo(thing);
        (figure.player, figure.SortingOrderOffset) = (Items.Players.ByShortCode(player), order);
        figure.Wear(Foxes, alternateKit: false);
        World.RunFrame(0);
        return figure;
    }

    protected void AdvanceTime(double seconds)
    {
        for (var left = Math.Round(seconds * 50); left > 0; left--) World.RunFrame(0.02);
    }

    protected static SpriteRenderer Part(PlayerCharacterSpriteController figure, string place, string part) =>
        figure.rig.Part(place, part)!;

    protected static Dictionary<SpriteRenderer, int> OrdersOf(PlayerCharacterSpriteController figure) =>
        figure.rig.Parts.ToDictionary(part => part, part => part.SortingOrder);
}
