namespace FumbleStar;

/// <summary>Runs to the opponent whom the team marks, and stays nearby.</summary>
public sealed class MarkPlayer : ActionTask
{
    public Shared<float> stopChasingDistance = 0;

    protected override TaskResult Play()
    {
        if (TeamController?.markedPlayer is not { } marked) return TaskResult.Failure;
        if (MathF.Abs(marked.X - ThisX) <= stopChasingDistance) thisPlayer.StopRun();
        else thisPlayer.Run(Towards(ThisX, marked.X));
        return TaskResult.Success;
    }
}
