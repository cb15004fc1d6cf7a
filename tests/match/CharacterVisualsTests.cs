using System.Numerics;
using Engine;
using FumbleStar;
using Expression = FumbleStar.Player.Expression;

namespace Tests;

/// <summary>How players look on the field: drawing order, knocked-off helmets, faces, and the marker over the user's player.</summary>
public sealed class CharacterVisualsTests : CharacterFixture
{
    private readonly PlayerController player;
    private readonly PlayerCharacterSpriteController figure;

    public CharacterVisualsTests()
    {
        World.Input.SetControls(Controls.Read());
        player = Add(0);
        figure = FigureOf(player);
        new SceneObject("Faces").AddComponent<ExpressionController>();
        AdvanceTime(0.1);
    }

    private PlayerController Add(float x, float depth = 0, bool team2 = false)
    {
        BuiltInTables.Load();
        var added = Field.AddPlayer(x, team2, ItemCollection.Instance.Players.ByShortCode("brunoboulder"));
        added.Transform.LocalPosition = new Vector3(0, 0, depth);
        FigureOf(added).player = added.player;
        FigureOf(added).helmet = ItemCollection.Instance.Helmets[0];
        return added;
    }

    private static PlayerCharacterSpriteController FigureOf(PlayerController player) =>
        player.GetComponent<PlayerCharacterSpriteController>()!;

    private static (int Lowest, int Highest) Orders(PlayerController player)
    {
        var orders = FigureOf(player).rig.Parts.Select(part => part.SortingOrder).ToList();
        return (orders.Min(), orders.Max());
    }

    [Fact]
    public void Players_are_drawn_by_depth_and_their_limbs_do_not_interleave()
    {
        PlayerController[] backToFront =
            [Add(3, depth: 0.8f, team2: false), Add(3, depth: 0.8f, team2: true), Add(3, depth: 0.4f, team2: true), player];
        AdvanceTime(0.1);
        for (var i = 1; i < backToFront.Length; i++) Assert.True(Orders(backToFront[i - 1]).Highest < Orders(backToFront[i]).Lowest);
        Assert.True(Orders(backToFront[0]).Lowest > SpriteLayerHelper.Shadows);
    }

    [Fact]
    public void A_celebrated_scorer_is_drawn_in_front_until_the_next_kick_off()
    {
        var (scorer, beaten) = (Add(3, depth: 0.8f), Add(3, team2: true));
        AdvanceTime(0.1);
        scorer.GetComponent<SpriteLayerHelper>()!.MoveToFront();
        Assert.True(Orders(scorer).Lowest > Orders(beaten).Highest);
        scorer.Object.SetActive(false);
        scorer.Object.SetActive(true);
        AdvanceTime(0.1);
        Assert.True(Orders(scorer).Highest < Orders(beaten).Lowest);
    }

    /// <summary>Without the badge, the icon looked like a second ball in play.</summary>
    [Fact]
    public void The_ball_icon_over_the_carrier_lies_on_a_badge()
    {
        var marker = player.characterMarker!;
        var pictures = marker.ballImage.Object.GetComponentsInChildren<SpriteRenderer>(includeInactive: true);
        var icon = pictures.Single(picture => picture.Sprite!.Name.StartsWith("ball"));
        marker.SetSide("P1", Palette.Gold, Color.Html("#f2553d"));
        Assert.Equal(("marker-badge", Color.Html("#f2553d")), (marker.badge.Sprite!.Name, marker.badge.Color));
        Assert.True(marker.badge.SortingOrder < icon.SortingOrder);
    }

    [Fact]
    public void A_knocked_off_helmet_comes_back_exactly_as_it_was()
    {
        var settings = Field.Match.levelSetting;
        (settings.hideKnockedOffHelmets, settings.knockedOffHelmetsHidePreDelay, settings.knockedOffHelmetsHideTime) = (true, 1, 1);
        player.puppet.Flip = true;
        var (helmet, shell) = (player.helmetController!, figure.rig.Helmet);
        var shellOrder = figure.rig.Part("Helmet", "Base")!.SortingOrder;
        Assert.Equal(MaskInteraction.VisibleInsideMask, figure.rig.Part("Face", "Hair")!.MaskInteraction);
        Assert.Null(figure.rig.Part("Face", "Headwear")!.Sprite);

        helmet.Detach();
        AdvanceTime(0.3);
        Assert.True(shell.Transform.Position.Y > figure.rig.HeadPlace.Position.Y);
        Assert.True(figure.rig.Part("Helmet", "Base")!.SortingOrder < Orders(player).Lowest + CharacterRig.Height);
        Assert.Equal(MaskInteraction.None, figure.rig.Part("Face", "Hair")!.MaskInteraction);
        Assert.NotNull(figure.rig.Part("Face", "Headwear")!.Sprite);
        AdvanceTime(1.2);
        Assert.InRange(shell.Transform.WorldScale.X, 0.1f, 0.9f);

        Assert.Contains(helmet, Field.Match.detachedHelmets);
        helmet.Attach();
        AdvanceTime(1);
        Assert.Equal(Vector3.One, shell.Transform.LocalScale);
        Assert.Equal(figure.rig.HeadPlace.ToWorld, shell.Transform.ToWorld);
        Assert.Equal(shellOrder, figure.rig.Part("Helmet", "Base")!.SortingOrder);
        Assert.Equal(MaskInteraction.VisibleInsideMask, figure.rig.Part("Face", "Hair")!.MaskInteraction);
    }

    [Fact]
    public void A_tackle_can_knock_off_the_same_helmet_again_when_it_is_back()
    {
        var (tackler, lostHelmets) = (Add(1, team2: true), Field.Match.detachedHelmets);
        Field.Match.levelSetting.HelmetKnockOffChance = 100;
        player.Tackled(tackler);
        Assert.Single(lostHelmets).Attach();
        lostHelmets.Clear();
        player.Tackled(tackler);
        Assert.Single(lostHelmets);
    }

    /// <summary>The second expression ends when the time of the first is over.</summary>
    [Fact]
    public void Expressions_last_for_their_time_and_can_reach_near_players()
    {
        var faces = ExpressionController.instance!;
        faces.SetExpressionOnPlayer(player, Expression.Happy, 1);
        AdvanceTime(0.5);
        faces.SetExpressionOnPlayer(player, Expression.Angry, 5);
        AdvanceTime(0.4);
        Assert.Equal(Expression.Angry, figure.expression);
        AdvanceTime(0.2);
        Assert.Equal(Expression.Normal, figure.expression);

        var (near, far, lying) = (Add(2), Add(2.5f), Add(1, team2: true));
        AdvanceTime(0.1);
        lying.SetState(PlayerState.Ragdoll);
        faces.SetExpressionAtPoint(new ExpressionEvent(0, Expression.Happy, Expression.Sad, time: 1, range: 2.2f, lookAt: true));
        Assert.Equal([true, false, false], new[] { near, far, lying }.Select(static each => each.headFlipped));
        Assert.Equal(
            [Expression.Happy, Expression.Normal, Expression.Normal],
            new[] { near, far, lying }.Select(each => FigureOf(each).expression));
    }

    [Fact]
    public void The_scorer_looks_as_happy_as_the_rest_of_the_team()
    {
        var teammate = Add(2);
        player.StartCelebrate();
        teammate.StartWinning();
        Assert.Equal([Expression.Happy, Expression.Happy], new[] { player, teammate }.Select(static each => FigureOf(each).expression));
    }

    [Theory]
    [InlineData(true, GameState.playing, false, true)]
    [InlineData(true, GameState.touchdown, false, true)]
    [InlineData(true, GameState.kickoff, false, false)]
    [InlineData(true, GameState.kickoff, true, true)]
    [InlineData(false, GameState.playing, true, false)]
    public void The_marker_shows_the_users_player_during_play(bool controlled, GameState state, bool miniGame, bool shown)
    {
        (Field.Match.gameState, Field.Match.miniGameMode, player.isUserControlling) = (state, miniGame, controlled);
        AdvanceTime(0.02);
        var marker = player.characterMarker!;
        Assert.Equal(shown, marker.markerImage.Object.ActiveSelf);
        Assert.Equal(shown, marker.circleImage.Object.ActiveSelf);
    }

    /// <summary>The second user's marker hid the first user's while their players fought for the ball.</summary>
    [Theory]
    [InlineData(0.2f, true)]
    [InlineData(3, false)]
    public void The_second_users_marker_is_raised_only_if_both_would_overlap(float distance, bool raised)
    {
        var opponent = Add(player.X + distance, team2: true);
        (Field.Match.controllingPlayer1, Field.Match.controllingPlayer2) = (player, opponent);
        (player.isUserControlling, opponent.isUserControlling) = (true, true);
        AdvanceTime(0.1);
        var (first, second) = (player.characterMarker!, opponent.characterMarker!);
        Assert.Equal(raised, second.markerImage.Position.Y > first.playerText.Transform.Position.Y);
        Assert.Equal(second.ground.Position.Y, second.circleImage.Transform.Position.Y, 0.1f);
    }

    [Fact]
    public void A_player_who_catches_the_ball_flashes_and_gets_a_ball_icon()
    {
        player.isUserControlling = true;
        AdvanceTime(0.1);
        var marker = player.characterMarker!;
        GiveBall(player);
        AdvanceTime(0.02);
        Assert.True(marker.ballImage.Object.ActiveSelf);
        Assert.Equal(Field.Match.levelSetting.flashCharacterOutlineColor, figure.rig.Part("Helmet", "Outline")!.Color);
        AdvanceTime(1);
        Assert.False(marker.ballImage.Object.ActiveSelf);
        Assert.Equal(Palette.Ink, figure.rig.Part("Helmet", "Outline")!.Color);
    }

    /// <summary>Joints stay where the limbs end, also in a fall.</summary>
    [Fact]
    public void Limbs_are_as_long_as_the_players_body_height_requires()
    {
        figure.player = ItemCollection.Instance.Players.ByShortCode("stretchnoodle");
        figure.DrawCharacter();
        var (knee, foot) = (player.bones.kneeR, player.bones.footR);
        var length = Vector3.Distance(knee.Position, foot.Position);
        Assert.Equal(94 * figure.player!.BodyHeight / CharacterRig.DrawingUnit * player.Transform.WorldScale.Y, length, 1e-3f);
        player.ragdollHelper.Ragdoll(transferAnchorVelocity: false);
        AdvanceTime(1);
        Assert.Equal(length, Vector3.Distance(knee.Position, foot.Position), 0.02f);
    }
}
