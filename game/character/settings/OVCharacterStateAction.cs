namespace Orvane.Character;

/// <summary>
/// What a state does to a character when it begins, and while it lasts. A table of these in content/settings drives
/// all characters; a state that has none is entered without more ado.
/// Forces point forwards and up, as for a character that faces right. Times are in seconds of the match.
/// A dash before a field's meaning says that the character itself does not read it.
/// </summary>
public sealed class OVCharacterStateAction
{
    public string name = "";                       // - for whoever reads the table
    public PlayerState state;                      // which state this is about; each has one record at most
    public string animatorTrigger = "";            // what the animation is told when the state begins; empty for nothing
    public string[] animationClipOverrides = [];   // -

    // --- One push when it begins ---

    public Vector3 force;
    public ForceMode forceMode;
    public bool forcePresetZeroVelocity;           // whether the character stops dead before it
    public float forceDelay;                       // seconds until it comes
    public bool scaleXForceByVelocity;             // the slower the run, the less it pushes forwards
    public bool useAgilityModifier;                // agile ones are pushed harder

    // --- A push in every physics step ---

    public Vector3 constantForce;
    public ForceMode constantForceMode;

    // --- Running ---

    public float forwardMovementAcceleration;      // towards the opponents' end, in units a second each second
    public float backwardMovementAcceleration;     // towards the own end
    public float maxMovementVelocity;              // speed at which running pushes no further

    public bool transitionStates;                  // -
    public string transitionToState = "";          // -
    public bool transitionOnAnimationEnd;          // -
    public float transitionDelay;                  // -

    // --- Falling ---

    public bool ragdoll;                           // whether the character falls by itself
    public float ragdollDelay;                     // after so many seconds
    public bool standup;                           // and gets up again
    public float standupDelay;                     // after so many more

    // --- The ball ---

    public bool chargeVelocity;                    // whether a throw gathers strength meanwhile
    public string chargeVelocityName = "";         // the release velocity that grows
    public bool trackAttachables;                  // whether the hands look for a ball
    public string[] attachableTags = [];           // -
    public float trackingRangeFront;               // how near a ball before the character must be
    public float trackingRangeBehind;              // and one behind
    public CatchingArms catchingArms;              // the hands that reach for it
    public bool releaseAttachment;                 // whether the state lets go of what is held, when its clip says so
    public string releaseAttachableTag = "";       // -
    public string releaseVelocityName = "";        // the release velocity that it flies with
    public bool dropAttachments;                   // whether everything held falls down at once
    public float dropAttachmentDelay;              // -
    public Vector3 dropVelocityRandomMin;          // how it falls, at least
    public Vector3 dropVelocityRandomMax;          // and at most

    // --- Hitting others ---

    public bool enableCharacterCollisionDetectors;           // whether the body brings down whom it meets
    public float enableCharacterCollisionDetectorsDelay;     // from so many seconds on
    public bool persistCollisionsIntoRagdollState;           // still so once it has fallen itself
    public float persistCollisionsIntoRagdollStateMaxTime;   // for so many seconds at most
    public bool cancelPersistedCollisionsOnLanding;          // or until it touches the ground
    public bool triggerStateFromCharacterCollision;          // -
    public OVCharacterCollisionForceMethod characterCollisionForceMethod; // how the blow is passed on
    public Vector3 collisionForce;                 // for Force: the blow
    public Vector3 collisionVelocityMax;           // for TransferVelocity: the most that passes over
    public Vector3 collisionVelocityMin;           // and the least

    // --- What is seen and heard ---

    public int emitDebrisParticles;                // pieces of turf that fly
    public string[] triggerSFX = [];               // sounds, of which one is heard
}

public enum CatchingArms { Both = 0, Left = 1, Right = 2 }

/// <summary>What a character passes on to whom it hits.</summary>
public enum OVCharacterCollisionForceMethod
{
    None = 0,

    /// <summary>Always the same blow.</summary>
    Force = 1,

    /// <summary>Its own speed, within limits.</summary>
    TransferVelocity = 2,
}
