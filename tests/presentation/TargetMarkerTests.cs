using System.Numerics;
using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Icons at the edge of the screen that point at targets outside.</summary>
public sealed class TargetMarkerTests : MatchFixture
{
    /// <summary>The camera sees 16 units of width and 9 of height.</summary>
    private TargetMarker BeginWithMarker()
    {
        TargetMarker marker = null!;
        BeginPlay(setup: match =>
        {
            match.cameraFollow = new SceneObject("Camera").At(0, 0, -10).AddComponent<CameraFollow>(follow =>
            {
                follow.Enabled = false;
                follow.cam = follow.Object.AddComponent<Camera>(camera => (camera.Orthographic, camera.OrthographicSize) = (true, 4.5f));
            });
            marker = TargetMarker.Create(Canvas.Create("HUD").Transform, "MenuGameplay/marker-ball-away", Color.White);
        });
        World.Screen = new Vector2(1600, 900);
        return marker;
    }

    /// <summary>The marker keeps away from the edges.</summary>
    [Theory]
    [InlineData("on the screen", 7.9f, 0, false, 0, 0)]
    [InlineData("to the right", 40, 0, true, 1, 0)]
    [InlineData("to the left", -40, 0, true, -1, 0)]
    [InlineData("above", 0, 30, true, 0, 1)]
    [InlineData("far to the upper right", 400, 400, true, 1, 1)]
    public void A_marker_at_the_edge_of_the_screen_points_at_a_target_outside(
        string where, float x, float y, bool shown, int pointsRight, int pointsUp)
    {
        var (marker, left, came) = (BeginWithMarker(), 0, 0);
        marker.targetMovedOffScreen.Add(() => left++);
        marker.targetMovedOnScreen.Add(() => came++);
        marker.target = new SceneObject("Target").At(x, y);
        AdvanceTime(0.1);

        var icon = marker.GetComponentInChildren<Image>(includeInactive: true)!;
        Assert.True(shown == icon.Object.ActiveInHierarchy, where);
        Assert.Equal((shown ? 1 : 0, 0), (left, came));
        if (shown)
        {
            Assert.InRange(marker.Transform.Position.X, 1, 1599);
            Assert.InRange(marker.Transform.Position.Y, 1, 899);
            var up = icon.Transform.Up;
            Assert.Equal((pointsRight, pointsUp), (MathF.Sign(MathF.Round(up.X, 2)), MathF.Sign(MathF.Round(up.Y, 2))));
        }

        marker.target.Transform.Position = Vector3.Zero;
        AdvanceTime(0.1);
        Assert.False(icon.Object.ActiveInHierarchy);
        Assert.Equal(left, came);
    }

    /// <summary>A marker of full size covered players who were still half visible.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_marker_grows_while_its_target_leaves_the_screen_unless_it_was_shown_before(bool shownBefore)
    {
        var marker = BeginWithMarker();
        if (shownBefore) marker.iconOnScreen = marker.iconOffScreen;
        var sizes = new[] { 8.1f, 8.2f, 9, 20 }.Select(x =>
        {
            marker.target = new SceneObject("Target").At(x, 0);
            AdvanceTime(0.1);
            return marker.GetComponentInChildren<Image>()!.Transform.WorldScale.X / marker.Transform.WorldScale.X;
        }).ToList();
        Assert.Equal(!shownBefore, sizes[0] < sizes[1] && sizes[1] < sizes[2]);
        Assert.All(shownBefore ? sizes : sizes[2..], static size => Assert.Equal(1, size));
    }

    [Fact]
    public void The_markers_of_two_users_do_not_cover_each_other()
    {
        var first = BeginWithMarker();
        var second = TargetMarker.Create(first.Transform.Parent!, "MenuGameplay/marker-team-away", Color.White, "P2");
        (first.target, second.target, second.lower) = (new SceneObject("One").At(40, 0), new SceneObject("Other").At(42, 0), first);
        AdvanceTime(0.1);
        Assert.InRange(second.Transform.Position.Y - first.Transform.Position.Y, 60, 100);
    }

    /// <summary>Kicking games have no other play than kicks.</summary>
    [Theory]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    [InlineData(false, true, false)]
    public void Before_play_the_edge_marker_shows_only_in_kicking_games_while_the_ball_flies(bool kickingGame, bool flies, bool shown)
    {
        var marker = BeginWithMarker();
        marker.target = new SceneObject("Target").At(40, 0);
        (Match.gameState, Match.miniGameMode) = (GameState.kickoff, kickingGame);
        if (flies) Ball.KickOff(Match.Player1Characters[0]);
        World.RunFrame(0);
        Assert.Equal(shown, marker.GetComponentInChildren<Image>(includeInactive: true)!.Object.ActiveInHierarchy);
    }
}
