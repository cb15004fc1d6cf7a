namespace FumbleStar;

/// <summary>An empty field on which characters can be tried out: grass, a wall at each end, a ball, and a match that is always on.</summary>
public sealed class TrainingGround
{
    /// <summary>Where boots and markers stand.</summary>
    public const float GroundHeight = -2.4f;

    private const float HalfLength = 15, EndZoneWidth = 3;

    public LevelController Match { get; }

    public TrainingGround()
    {
        Match = new SceneObject("Level").AddComponent<LevelController>(match => match.levelSetting.minDistanceToBallForTackle = 100);
        new SceneObject("Game").AddComponent<CurrentGame>();
        Match.touchDownP1 = new SceneObject("Touchdown P1").At(-HalfLength, GroundHeight).Transform;
        Match.touchDownP2 = new SceneObject("Touchdown P2").At(HalfLength, GroundHeight).Transform;

        var field = new SceneObject("Field") { Tag = "Ground" }.At(0, GroundHeight);
        AddBox(field, 0, -2, 60, 4);
        var walls = new SceneObject("Walls") { Tag = "Wall" }.At(0, GroundHeight);
        AddBox(walls, -HalfLength - EndZoneWidth - 1, 15, 2, 30);
        AddBox(walls, HalfLength + EndZoneWidth + 1, 15, 2, 30);
    }

    private static void AddBox(SceneObject thing, float x, float y, float width, float height) =>
        thing.AddComponent<BoxCollider>(box =>
        {
            box.Size = new Vector2(width, height);
            box.Offset = new Vector3(x, y, 0);
        });

    /// <summary>Puts a player onto the field, on its feet.</summary>
    /// <param name="team2">Plays for the team that attacks to the left.</param>
    public PlayerController AddPlayer(float x, bool team2 = false, Player? player = null)
    {
        var place = new SceneObject(team2 ? "Team 2" : "Team 1");
        place.Transform.LocalScale = new Vector3(player?.Scale is > 0 and var scale ? scale : 1);
        var character = CharacterTemplate.Player.Spawn<PlayerController>(place.Transform);
        character.isPlayer1 = !team2;
        character.SetForwardDirection(team2 ? Direction.Left : Direction.Right);
        var height = CharacterTuning.Body.anchorHeight * place.Transform.LocalScale.Y;
        character.anchorRigidbody.Transform.Position = new Vector3(x, GroundHeight + height, 0);
        if (player is not null) character.AssignPlayer(player);
        character.trackedAttachableObjects = Match.trackedAttachables;
        (team2 ? Match.Player2Characters : Match.Player1Characters).Add(character);
        return character;
    }

    public Ball AddBall(float x, float y)
    {
        var ball = BallTemplate.Ball.Spawn(new Vector3(x, y, 0));
        Match.ball = ball.GetComponentInChildren<Ball>();
        Match.trackedAttachables.Add(ball);
        return Match.ball!;
    }
}
