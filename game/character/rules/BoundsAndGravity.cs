namespace Orvane.Character;

/// <summary>Applies the bounds of the field, gravity, and the constant force of a state.</summary>
internal sealed class BoundsAndGravity(OVCharacterController character)
{
    private Vector3 lastPositionInBounds;

    private OVCharacterSettings Settings => character.settings;

    public void Step()
    {
        if (Settings.repositionIfOutOfBounds && character.IsAnimated && IsOutside(character.anchorRigidbody.Position))
            character.anchorRigidbody.Position = lastPositionInBounds;
        if (Settings.simulateGravity) ApplyGravity();
        var action = character.stateAction;
        if (action.constantForce != Vector3.Zero) character.anchorRigidbody.AddForce(action.constantForce, action.constantForceMode);
    }

    private void ApplyGravity()
    {
        if (character.IsAnimated)
            character.anchorRigidbody.AddForce(character.onGround ? Settings.gravityOnGround : Settings.gravityOffGround);
        else
            character.ragdollHelper.rigBody.AddForce(
                character.ragdollHelper.touchingGround ? Settings.ragdollGravityOnGround : Settings.ragdollGravityOffGround);
    }

    /// <summary>Limits the velocity, if the settings say so. Called when all forces of a physics step have been applied.</summary>
    public void EndStep()
    {
        var body = character.anchorRigidbody;
        if (Settings.useVelocityThrottle)
            body.Velocity = Vector3.Clamp(body.Velocity, -Settings.velocityThrottle, Settings.velocityThrottle);
        if (!IsOutside(body.Position)) lastPositionInBounds = body.Position;
    }

    private bool IsOutside(Vector3 position) =>
        position.X <= Settings.xMovementBounds.X || position.X >= Settings.xMovementBounds.Y
        || position.Y <= Settings.yMovementBounds.X || position.Y >= Settings.yMovementBounds.Y;
}
