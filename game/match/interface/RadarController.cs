using Orvane.UI;

namespace FumbleStar;

/// <summary>Strip that shows the positions of all characters and the ball, as the camera shows only a part of the field.</summary>
public sealed class RadarController : Component
{
    /// <summary>Distance between the strip's ends and the outermost markers.</summary>
    private const float MarkerInset = 28;

    private const float Width = 472, Middle = 25;

    private readonly List<Image> team1Markers = [], team2Markers = [];
    private Image ownMarker = null!, ballMarker = null!;
    private Transform playerMarkerParents = null!;
    private PopupPanelController panel = null!;

    /// <summary>Creates the radar as drawn in content/art/interface/play.svg. Returns the panel that shows and hides it.</summary>
    public static PopupPanelController Create(Transform parent)
    {
        var place = Widgets.Layer(parent, "Radar").Object;
        var strip = Widgets.Picture(place.Transform, "MenuGameplay/radar-strip").Sized(Width, 52).Pinned(Anchors.UpperLeft, 28, 30);
        strip.CatchesPointers = false;
        var panel = place.AddComponent<PopupPanelController>(panel => panel.PanelObject = strip.Object);
        place.AddComponent<RadarController>(radar =>
        {
            radar.panel = panel;
            radar.playerMarkerParents = Widgets.Layer(strip.Transform, "Players").Transform;
            radar.ownMarker = AddMarker(strip.Transform, "radar-own");
            radar.ballMarker = AddMarker(strip.Transform, "radar-ball");
        });
        return panel;
    }

    private static Image AddMarker(Transform parent, string name)
    {
        var marker = Widgets.Picture(parent, $"MenuGameplay/{name}");
        marker.CatchesPointers = false;
        return marker;
    }

    protected override void OnWake() => Subscribe(GameplayController.OnGameStateChanged, ShowDuringPlay);

    private void ShowDuringPlay(GameState state)
    {
        if (state == GameState.playing) panel.ShowPanel();
        else panel.HidePanel();
    }

    protected override void OnLateFrame()
    {
        if (!panel.CurrentState) return;
        if (LevelController.instance is not { touchDownP1: { } left, touchDownP2: { } right } match) return;
        Follow(team1Markers, match.Player1Characters, "radar-team1");
        Follow(team2Markers, match.Player2Characters, "radar-team2");
        Place(ownMarker, match.controllingPlayer1?.anchorRigidbody.Transform);
        Place(ballMarker, match.ball?.rb.Transform);

        void Follow(List<Image> markers, List<PlayerController> characters, string picture)
        {
            while (markers.Count < characters.Count) markers.Add(AddMarker(playerMarkerParents, picture));
            for (var i = 0; i < markers.Count; i++)
                Place(markers[i], i < characters.Count ? characters[i].anchorRigidbody.Transform : null);
        }

        void Place(Image marker, Transform? thing)
        {
            marker.Enabled = thing is not null;
            if (thing is null) return;
            var along = Math.Clamp((thing.Position.X - left.Position.X) / (right.Position.X - left.Position.X), 0, 1);
            // The marker of the user's character has an arrow above its dot.
            var top = marker == ownMarker ? Middle - 30 : Middle - marker.RectTransform.Size.Y / 2;
            marker.Placed(MarkerInset + along * (Width - 2 * MarkerInset) - marker.RectTransform.Size.X / 2, top);
        }
    }
}
