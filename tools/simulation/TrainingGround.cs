namespace Tools;

/// <summary>An empty field with a match that neither starts nor ends by itself, for measurements, tests and development scenes.</summary>
public sealed class TrainingGround
{
    public LevelController Match { get; }

    /// <param name="timescale">Speed of the match; 1 is real time.</param>
    public TrainingGround(float timescale = 1)
    {
        Match = new SceneObject("Level").AddComponent<LevelController>(match =>
        {
            match.miniGameMode = true; // switches off the rules of a match
            match.levelSetting = LevelTuning.For(null);
            match.levelSetting.defaultTimescale = timescale;
            MatchField.Build(match);
        });
    }

    /// <summary>Adds a player who stands on the field.</summary>
    /// <param name="team2">True for the team that attacks to the left.</param>
    public PlayerController AddPlayer(float x, bool team2 = false, Player? player = null)
    {
        var place = new SceneObject(team2 ? "Team 2" : "Team 1");
        place.Transform.LocalScale = new Vector3(player?.Scale is > 0 and var scale ? scale : 1);
        var character = CharacterTemplate.Player.Spawn<PlayerController>(place.Transform);
        character.isPlayer1 = !team2;
        character.SetForwardDirection(team2 ? Direction.Left : Direction.Right);
        var height = CharacterTuning.Body.anchorHeight * place.Transform.LocalScale.Y;
        character.anchorRigidbody.Transform.Position = new Vector3(x, MatchField.GroundHeight + height, 0);
        if (player is not null) character.AssignPlayer(player);
        character.trackedAttachableObjects = Match.trackedAttachables;
        Match.CharactersOf(team2).Add(character);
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
