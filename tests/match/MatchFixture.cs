using System.Numerics;
using Engine;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>
/// A whole match without a picture. Both teams are on the field, but stand still unless a test moves them or enables their AI.
/// </summary>
public abstract class MatchFixture : IDisposable
{
    private const double FrameTime = 1 / 60.0;

    private readonly LogListener log = new();

    protected World World { get; private set; } = new();
    protected static LevelController Match => LevelController.instance!;
    protected static CurrentGame Game => CurrentGame.Instance;
    protected static Ball Ball => Match.ball!;

    /// <summary>Fails the test if a callback has logged an error.</summary>
    public virtual void Dispose()
    {
        World.Dispose();
        log.Dispose();
        Assert.DoesNotContain(log.Errors, error => !IsExpected(error));
    }

    protected virtual bool IsExpected(string error) => false;

    /// <summary>Begins a match in a new world, up to the preparation of the first kick-off.</summary>
    /// <param name="setup">Changes the match before players are on the field.</param>
    protected void Begin(GameType type = GameType.Offline, Action<LevelController>? setup = null)
    {
        BeginWorld();
        var items = ItemCollection.Instance;
        DirectMatch.Save(type, items.OfflineTeams[0], items.OfflineTeams[1], items.Levels[0]);
        World.Scenes.Load(SceneNames.Match);
        World.RunFrame(0);
        Match.stopTeam1Ai = Match.stopTeam2Ai = true;
        setup?.Invoke(Match);
        Assert.True(Until(() => Match.finishedSpawningPlayers));
    }

    /// <summary>Creates a new world in which matches are played without a picture.</summary>
    protected void BeginWorld()
    {
        World.Dispose();
        World = new World();
        World.GameRandom.State = World.CosmeticRandom.State = 3;
        GameScenes.Register(World);
        DataManager.Instance.Debugging = false;
        World.Scenes.Register(SceneNames.Match, BuildMatch);
    }

    /// <summary>Builds the match scene, without pictures because most tests need none.</summary>
    protected virtual void BuildMatch(Scene scene) => GameplayScene.BuildHeadless(scene);

    /// <summary>Begins a match in which play is on, with the ball in the middle.</summary>
    protected void BeginPlay(GameType type = GameType.Offline, Action<LevelController>? setup = null)
    {
        Begin(type, setup);
        SkipKickOff();
    }

    /// <summary>Skips the kick-off and starts play with the ball in the middle.</summary>
    protected void SkipKickOff()
    {
        Assert.True(Until(() => Match.gameState == GameState.kickoff && Match.kickOffController!.kickMeter.setAngle));
        AdvanceTime(0.6);
        Match.kickOffController!.Reset();
        Match.preventBallCollection = false;
        foreach (var character in Match.Player1Characters.Concat(Match.Player2Characters))
        {
            character.StopRoutines(); // the kicker was about to hop
            character.SetState(PlayerState.Idling);
        }
        Ball.ForceBallPlayable();
        Ball.UnhideBall();
        Ball.rb.Position = new Vector3(0, MatchField.GroundHeight + 1, 0);
        Match.GameRestarted();
    }

    // --- Keyboard ---

    protected void Press(Key key) => World.Input.Push(InputEvent.Press(key));
    protected void Release(Key key) => World.Input.Push(InputEvent.Release(key));

    protected void Tap(Key key)
    {
        Press(key);
        AdvanceTime(0.05);
        Release(key);
        AdvanceTime(0.05);
    }

    // --- Time ---

    /// <summary>Advances the game by so many real seconds.</summary>
    protected void AdvanceTime(double seconds)
    {
        for (var left = (int)Math.Round(seconds / FrameTime); left > 0; left--) World.RunFrame(FrameTime);
    }

    /// <summary>Advances time until the condition holds. Returns false if it never does.</summary>
    protected bool Until(Func<bool> condition, double atMost = 15)
    {
        for (var passed = 0.0; passed < atMost; passed += FrameTime)
        {
            if (condition()) return true;
            World.RunFrame(FrameTime);
        }
        return condition();
    }

    protected static void GiveBall(PlayerController player)
    {
        player.GiveBall(Ball);
        Assert.Same(player, Ball.Owner);
    }

    /// <summary>Lets a player carry the ball into the end zone.</summary>
    protected void ScoreTouchdown(bool team2 = false)
    {
        var scorer = (team2 ? Match.Player2Characters : Match.Player1Characters)[0];
        scorer.PutAt(team2 ? -10 : 10);
        GiveBall(scorer);
        scorer.PutAt(team2 ? -16 : 16);
        Assert.True(Until(() => Match.gameState != GameState.playing, atMost: 1));
    }

    /// <summary>Kicks from before a goal so that the ball flies over the bar.</summary>
    protected void ScoreFieldGoal(bool team2 = false)
    {
        var kicker = (team2 ? Match.Player2Characters : Match.Player1Characters)[0];
        Ball.rb.Position = new Vector3(team2 ? -14 : 14, MatchField.GroundHeight + 5, 0);
        Ball.rb.Velocity = new Vector3(team2 ? -12 : 12, 1, 0);
        Ball.KickOff(kicker);
        Assert.True(Until(() => Match.gameState != GameState.playing, atMost: 1));
    }
}
