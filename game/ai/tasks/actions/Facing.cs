namespace FumbleStar;

/// <summary>Turns the character towards the end zone that it attacks.</summary>
public sealed class FaceTowardsEndZone : ActionTask
{
    protected override TaskResult Play()
    {
        if (thisPlayer.state == PlayerState.Ragdoll) return TaskResult.Failure;
        thisPlayer.ChangeFacingDirection(faceForwards: true);
        return TaskResult.Success;
    }
}

/// <summary>Turns the character towards an object.</summary>
public sealed class FaceTowardsObject : ActionTask
{
    public Shared<SceneObject?> otherObject = new();
    public Shared<int> teamNumber = 0;
    public bool checkOnChildTransforms; // use the position of the object's first child

    protected override TaskResult Play()
    {
        if (otherObject.Value.OrNull() is not { } other || !thisPlayer.inputController.CanChangeDirection()) return TaskResult.Failure;
        FaceTowards(XOf(other, checkOnChildTransforms), teamNumber);
        return TaskResult.Success;
    }
}

/// <summary>Turns the character towards a place along the field.</summary>
public sealed class FaceTowardsPosition : ActionTask
{
    public Shared<float> targetPosition = 0;
    public Shared<int> teamNumber = 0;

    protected override TaskResult WithoutCharacter => TaskResult.Success;

    protected override TaskResult Play()
    {
        if (thisPlayer.state != PlayerState.Ragdoll) FaceTowards(targetPosition, teamNumber);
        return TaskResult.Success;
    }
}
