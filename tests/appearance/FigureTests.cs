using System.Numerics;
using Engine;
using FumbleStar;
using Orvane.Extensions;

namespace Tests;

/// <summary>The pictures on a character's bones, and their drawing order.</summary>
public sealed class FigureTests : FigureFixture
{
    [Fact]
    public void A_new_kit_replaces_the_old_one_and_missing_pictures_leave_parts_empty()
    {
        var figure = Stand("brunoboulder");
        Assert.NotNull(Part(figure, "armR", "ShoulderOverlay").Sprite);

        figure.jersey = new Jersey { Overlay = 999, ColorBase = 0xFF0000, ColorNumber = 0xFFFFFF };
        figure.boots = null;
        figure.DrawJersey();
        figure.DrawBoots();
        Assert.Null(Part(figure, "spine1", "JerseyOverlay").Sprite);
        Assert.Null(Part(figure, "armR", "ShoulderOverlay").Sprite);
        Assert.Null(Part(figure, "footL", "Outline").Sprite);
        Assert.Equal("Jersey_Base", Part(figure, "spine1", "Jersey").Sprite?.Name);
        Assert.Equal(new Color(1, 0, 0), Part(figure, "spine1", "Jersey").Color);
        Assert.Equal(new Color(0.8f, 0, 0, 0.2f), Part(figure, "spine1", "JerseyContour").Color);
    }

    [Fact]
    public void A_silhouette_shows_only_outlines_in_its_colour()
    {
        var figure = Stand("brunoboulder");
        figure.silhouette = true;
        figure.silhouetteColor = new Color(0, 0, 1);
        figure.DrawCharacter();
        var seen = figure.rig.Parts.Where(part => part.Sprite is not null).ToList();
        Assert.All(seen, part => Assert.StartsWith("Outline", part.Object.Name));
        Assert.All(seen, part => Assert.Equal(new Color(0, 0, 1), part.Color));
        Assert.Contains(seen, part => part.Sprite!.Name == "Helmet_BaseOutline");
    }

    [Fact]
    public void Redrawing_a_character_keeps_its_drawing_order_within_its_own_range()
    {
        var figure = Stand("brunoboulder", order: 400);
        var orders = OrdersOf(figure);
        figure.DrawCharacter();
        figure.SetLayers();
        figure.DrawJersey();
        Assert.Equal(orders, OrdersOf(figure));
        Assert.InRange(orders.Values.Min(), 400, 401);
        Assert.InRange(orders.Values.Max(), 400, 400 + CharacterRig.Height - 1);
    }

    /// <summary>Characters are inactive between two kick-offs.</summary>
    [Fact]
    public void A_reactivated_character_is_drawn_as_before()
    {
        new SceneObject("Camera").At(0, 1, -10).AddComponent<Camera>(camera => camera.Orthographic = true);
        var painter = new PictureNotes();
        World.Painter = painter;
        var figure = Stand("brunoboulder");
        World.RunFrame(0.01);
        var before = painter.Pictures;
        Assert.InRange(before.Count, 90, 130);
        figure.Object.SetActive(false);
        World.RunFrame(0.01);
        Assert.Empty(painter.Pictures);
        figure.Object.SetActive(true);
        World.RunFrame(0.01);
        Assert.Equal(before, painter.Pictures);
    }

    /// <summary>Records the texture coordinates of each drawn picture, from back to front.</summary>
    private sealed class PictureNotes : IPainter
    {
        public List<Vector2> Pictures { get; private set; } = [];
        public int Masks { get; private set; }

        public void Paint(DrawList list)
        {
            (Pictures, Masks) = ([], 0);
            for (var i = 0; i < list.Count; i++)
                if (list[i].Kind == DrawKind.Picture) Pictures.Add(list.Vertices[list[i].FirstVertex].Uv);
                else if (list[i].Kind == DrawKind.MaskBegin) Masks++;
        }
    }

    /// <summary>
    /// A character behind a window is clipped by the window alone. With the helmet mask, its face would also show beside the window.
    /// </summary>
    [Fact]
    public void Disabling_the_helmet_mask_removes_the_mask_from_the_picture()
    {
        new SceneObject("Camera").At(0, 1, -10).AddComponent<Camera>(camera => camera.Orthographic = true);
        var painter = new PictureNotes();
        World.Painter = painter;
        var figure = Stand("brunoboulder");
        World.RunFrame(0.01);
        Assert.Equal(1, painter.Masks);
        figure.helmetFaceMaskController.DisableMask();
        World.RunFrame(0.01);
        Assert.Equal(0, painter.Masks);
    }

    /// <summary>Compares two characters whose helmets overlap.</summary>
    [Fact]
    public void A_helmet_mask_clips_only_the_hair_of_its_own_character()
    {
        var figures = new[] { Stand("brunoboulder", order: 0), Stand("pippapickle", x: 0.1f, order: 150) };
        foreach (var figure in figures)
        {
            var mask = figure.rig.HelmetMask;
            Assert.True(mask.CustomRange);
            var masked = figures.SelectMany(each => each.rig.Parts)
                .Where(part => part.MaskInteraction != MaskInteraction.None)
                .Where(part => part.SortingOrder >= mask.BackSortingOrder && part.SortingOrder <= mask.FrontSortingOrder)
                .ToList();
            Assert.Equal(["OutlineHair", "Hair"], masked.Select(part => part.Object.Name));
            Assert.All(masked, part => Assert.Contains(part, figure.rig.Parts));
        }
    }

    [Fact]
    public void A_raised_near_arm_passes_behind_the_head()
    {
        var figure = Stand("brunoboulder");
        Turn(40);
        Assert.True(Hand() > Part(figure, "Helmet", "Hinge").SortingOrder);
        Turn(150);
        Assert.True(Hand() < Part(figure, "Face", "OutlineHairTail").SortingOrder);
        Assert.True(Hand() > Part(figure, "hip", "PelvisBelt").SortingOrder);
        Turn(95); // not yet low enough to come to the front again
        Assert.True(Hand() < Part(figure, "Face", "OutlineHairTail").SortingOrder);

        int Hand() => Part(figure, "elbowR", "Glove").SortingOrder;

        void Turn(float angle)
        {
            figure.puppet.Bone("armR")!.LocalRotation = Angles.AroundZ(angle);
            World.RunFrame(0.01);
        }
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void The_jersey_number_is_never_mirrored(bool flipped, bool turnedRound)
    {
        var figure = Stand("brunoboulder");
        figure.FlipText = turnedRound;
        figure.DrawJersey();
        figure.puppet.Flip = flipped;
        if (turnedRound)
        {
            figure.Transform.SetParent(new SceneObject("Slot").Transform);
            figure.Transform.Parent!.Rotation = Angles.FromEuler(0, 180, 0);
        }
        var digits = figure.rig.Number.Digits;
        Assert.Equal(["PlayerNumber-6", "PlayerNumber-4"], digits.Select(digit => digit.Sprite?.Name));
        Assert.True(digits[0].Transform.Position.X < digits[1].Transform.Position.X);
        Assert.True(digits[0].Transform.Right.X > 0);
    }

    [Fact]
    public void Hands_and_gloves_take_the_shape_given_by_the_clip()
    {
        var figure = Stand("otisrumble");
        figure.puppet.Object.AddComponent<Animator>(animator =>
        {
            animator.OverrideClip("Init", AnimationClips.Find("Running"));
            animator.Machine = StateMachine.Load("states");
        });
        World.RunFrame(0.01);
        Assert.Equal("Fist", figure.puppet.HandR);
        Assert.EndsWith("LowerArm_Fist", Part(figure, "elbowR", "ArmBottom").Sprite?.Name);
        Assert.EndsWith("Glove__3_Fist", Part(figure, "elbowR", "Glove").Sprite?.Name);
    }

    [Fact]
    public void Outlines_flash_for_the_given_time()
    {
        var figure = Stand("brunoboulder");
        figure.FlashOutlineColor(Color.White, 0.5f);
        Assert.Equal(Color.White, Part(figure, "Helmet", "Outline").Color);
        AdvanceTime(0.4);
        Assert.Equal(Color.White, Part(figure, "Helmet", "Outline").Color);
        AdvanceTime(0.2);
        Assert.Equal(Palette.Ink, Part(figure, "Helmet", "Outline").Color);
    }

    /// <summary>The character takes its helmet off after a random delay, and completes the movement once it has begun.</summary>
    [Theory]
    [InlineData(0.02)]
    [InlineData(0.7)]
    [InlineData(5)]
    public void A_character_told_to_wear_its_helmet_again_does_so_at_any_moment_of_taking_it_off(double after)
    {
        var figure = UIPlayerCharacterController.Create(new SceneObject("Place").Transform, 100, 0);
        figure.Show(Foxes.players[0], Foxes);
        figure.wearingHelmet = false;
        AdvanceTime(after);
        figure.wearingHelmet = true;
        AdvanceTime(5);
        Assert.True(figure.Sprites.rig.Helmet.ActiveSelf);
        figure.wearingHelmet = false;
        AdvanceTime(5);
        Assert.False(figure.Sprites.rig.Helmet.ActiveSelf);
    }

    [Fact]
    public void A_new_emblem_shrinks_onto_the_helmet_and_is_clipped_by_its_shell()
    {
        var figure = UIPlayerCharacterController.Create(new SceneObject("Place").Transform, 100, 0);
        figure.Show(Foxes.players[0], Foxes);
        AdvanceTime(0.1);
        var emblem = Part(figure.Sprites, "Helmet", "Emblem");
        var (size, team) = (emblem.Size!.Value, Foxes.Copy());
        (team.emblem, team.EmblemVariant) = (ItemCollection.Instance.Emblems.First(other => other.Id != team.emblem!.Id), 1);
        figure.Show(team.players[0], team);
        AdvanceTime(0.05);
        Assert.True(emblem.Size!.Value.X > size.X * 1.5f);

        figure.Sprites.SortingOrderOffset = 300;
        figure.Sprites.SetLayers();
        var shell = emblem.Object.GetComponentInChildren<SpriteMask>()!;
        Assert.Equal(MaskInteraction.VisibleInsideMask, emblem.MaskInteraction);
        Assert.Equal((emblem.SortingOrder - 3, emblem.SortingOrder + 5), (shell.BackSortingOrder, shell.FrontSortingOrder));
        AdvanceTime(1);
        Assert.Equal(size, emblem.Size);
    }

    [Fact]
    public void A_kit_change_during_a_helmet_animation_keeps_the_last_helmet_request()
    {
        var figure = UIPlayerCharacterController.Create(new SceneObject("Place").Transform, 100, 0);
        figure.Show(Foxes.players[0], Foxes);
        figure.wearingHelmet = false;
        AdvanceTime(0.5);
        figure.wearingHelmet = true;
        figure.Show(Foxes.players[0], Foxes);
        AdvanceTime(5);
        Assert.True(figure.Sprites.rig.Helmet.ActiveSelf);
    }

    [Fact]
    public void A_character_told_to_remove_its_helmet_while_inactive_reappears_without_it()
    {
        var figure = UIPlayerCharacterController.Create(new SceneObject("Place").Transform, 100, 0);
        figure.Show(Foxes.players[0], Foxes);
        figure.Object.SetActive(false);
        figure.wearingHelmet = false;
        figure.Object.SetActive(true);
        Assert.False(figure.Sprites.rig.Helmet.ActiveSelf);
    }

    [Fact]
    public void A_player_figure_fades_with_its_screen_and_keeps_its_colours()
    {
        var screen = new SceneObject("Screen").AddComponent<CanvasGroup>();
        var figure = UIPlayerCharacterController.Create(screen.Transform, 100, 0);
        figure.Show(Foxes.players[0], Foxes);
        var colors = figure.Sprites.rig.Parts.Select(static part => part.Color).ToList();
        foreach (var alpha in (float[])[0, 0.4f, 1])
        {
            screen.Alpha = alpha;
            World.RunFrame(0.01);
            Assert.All(figure.Sprites.rig.Parts, part => Assert.Equal(alpha, part.AlphaFactor));
        }
        Assert.Equal(colors, figure.Sprites.rig.Parts.Select(static part => part.Color));
    }

    [Fact]
    public void A_teams_name_over_the_field_stands_out_from_its_outline_in_the_colours_of_every_jersey()
    {
        const float largeText = 3.5f; // contrast that large letters need, and some more, as their edges blend
        var name = TeamNameTextController.Template.Spawn<TeamNameTextController>();
        var text = name.GetComponent<TextRenderer>()!;
        foreach (var jersey in Items.Jerseys)
        {
            int[] colors = [jersey.ColorBase, jersey.ColorStitching];
            var ordered = colors.Select(ColorUtils.ColorFromInt).OrderBy(static color => color.GetBrightness()).ToArray();
            name.Draw(Foxes, ordered[0], ordered[1], useTeamColors: true, withHelmet: false);
            Assert.True(text.Color.GetContrast(text.TextStyle.OutlineColor) >= largeText, jersey.ShortCode);
        }
    }
}
