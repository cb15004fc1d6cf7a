namespace FumbleStar;

/// <summary>Turns boxes of a screen's layout into buttons and tabs. The sprites in a box determine its look.</summary>
internal static class DrawnButtons
{
    private static readonly string[] states = ["-normal", "-highlighted", "-pressed", "-disabled"];

    public static Button Button(RectTransform box) => FaceOf(box) is { } face ? ButtonWithFace(box, face) : ButtonWithRing(box);

    public static Toggle Tab(RectTransform box, BetterToggleGroup group)
    {
        var (face, text) = (box.Object.GetComponentInChildren<Image>()!, box.Object.GetComponentInChildren<Label>());
        face.CatchesPointers = true;
        return Widgets.AddControl<Toggle>(box.Object, toggle =>
        {
            toggle.ValueLooks.Add(new SpriteLook(face)
            {
                [ControlState.Off] = Widgets.Sprite("tab-normal"),
                [ControlState.On] = Widgets.Sprite("tab-selected"),
            });
            toggle.ValueLooks.Add(new TriggerLook(box.Object.GetOrAddAnimator("tab").SetTrigger)
            {
                [ControlState.Off] = "Normal",
                [ControlState.On] = "Chosen",
            });
            if (text is not null)
                toggle.ValueLooks.Add(new ColorLook(text) { [ControlState.Off] = Color.White, [ControlState.On] = Palette.Ink });
            toggle.Looks.Add(Widgets.ShadeLook(face));
            toggle.Looks.Add(Widgets.RingLook(Ring(box, face.RectTransform).Object));
            toggle.Group = group;
        });
    }

    /// <summary>
    /// Returns the background of a box that looks like a button. Null if the background has no sprites for a button's states.
    /// </summary>
    private static Image? FaceOf(Transform box) =>
        box.ChildCount > 0 && box.Child(0).Object.GetComponent<Image>() is { Sprite.Name: var name } face && states.Any(name.EndsWith)
        && Widgets.FindSprite($"{KindOf(name)}-pressed") is not null ? face : null;

    private static string KindOf(string face) => face[..face.LastIndexOf('-')];

    private static Button ButtonWithFace(RectTransform box, Image face)
    {
        var contents = new SceneObject("Face", box).AddComponent<CanvasGroup>().FillingParent();
        while (box.ChildCount > 2) box.Child(1).SetParent(contents.Transform);
        face.CatchesPointers = true;
        var kind = KindOf(face.Sprite!.Name);
        var button = Widgets.AddSpriteButton(box.Object, face, kind, contents.RectTransform);
        if (kind == "button-huge")
        {
            Shine.AddTo(face);
            box.Object.AddComponent<MenuButtonController>(static button => button.animateOnTimer = true);
            box.Object.AddComponent<ButtonEffectController>();
        }
        return button;
    }

    /// <summary>Adds a ring around the background of a box, behind all its contents. It marks a control that is highlighted.</summary>
    public static Image Ring(RectTransform box, RectTransform? ground)
    {
        const float width = 8;
        var kind = ground?.Object.GetComponent<Image>() switch
        {
            { Sprite.Name: "popup-close" } => "ring-round",
            { Sprite: null or { SliceBorders: not { X: 0, Y: 0 } } } => "ring-upright",
            _ => "ring-open", // hollow, as the filled rings would show through the gaps of a picture
        };
        var ring = Widgets.Picture(box, kind).FillingParent();
        if (ground?.Parent == box)
        {
            ring.Anchored(ground.AnchorMin, ground.AnchorMax);
            (ring.RectTransform.OffsetMin, ring.RectTransform.OffsetMax) = (ground.OffsetMin, ground.OffsetMax);
        }
        ring.RectTransform.OffsetMin -= new Vector2(width);
        ring.RectTransform.OffsetMax += new Vector2(width);
        ring.CatchesPointers = false;
        ring.Transform.SetAsFirstSibling();
        return ring;
    }

    private static Button ButtonWithRing(RectTransform box)
    {
        var pictures = box.Object.GetComponentsInChildren<Image>(includeInactive: true);
        // Ring from the layout file, which only boxes of an unusual shape need. Null for all others.
        var own = pictures.Find(static picture => picture.Sprite?.Name.EndsWith("-ring") == true);
        var ground = pictures.Find(picture => picture != own);
        var ring = own ?? Ring(box, ground?.RectTransform);
        // The whole box can be pressed, not only its pictures. Controls inside the box take precedence.
        Widgets.PointerCatcher(box);
        return Widgets.AddControl<Button>(box.Object, button =>
        {
            button.Looks.Add(Widgets.RingLook(ring.Object));
            if (ground is not null) button.Looks.Add(Widgets.ShadeLook(ground));
        });
    }
}
