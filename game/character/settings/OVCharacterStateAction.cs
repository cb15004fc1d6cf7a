namespace Orvane.Character;

/// <summary>
/// Effects of a state on a character, when it begins and while it lasts. Loaded from content/settings/character-states.json. A state
/// without a record starts no effects, but the lasting effects of the state before it continue. Forces point up and forwards, except that
/// constantForce points up and right. Times are in seconds of the match. Fields marked as unused have no effect.
/// </summary>
public sealed class OVCharacterStateAction
{
    public string name = "";                       // only for readers of the settings file
    public PlayerState state;                      // each state has one record at most
    public string animatorTrigger = "";            // animation trigger that is fired when the state begins; empty for none
    public string[] animationClipOverrides = [];   // unused

    // --- Force at the start of the state ---

    public Vector3 force;
    public ForceMode forceMode;
    public bool forcePresetZeroVelocity;           // stop the character before the force is applied
    public float forceDelay;                       // seconds from the start of the state until the force is applied
    public bool scaleXForceByVelocity;             // reduce the forward part of the force at low running speed
    public bool useAgilityModifier;                // the player's agility increases the force

    // --- Constant force during the state ---

    public Vector3 constantForce;
    public ForceMode constantForceMode;

    // --- Running ---

    public float forwardMovementAcceleration;      // acceleration towards the opponents' end, in units per second squared
    public float backwardMovementAcceleration;     // acceleration towards the character's own end, in units per second squared
    public float maxMovementVelocity;              // top speed along the field during the state

    public bool transitionStates;                  // unused
    public string transitionToState = "";          // unused
    public bool transitionOnAnimationEnd;          // unused
    public float transitionDelay;                  // unused

    // --- Falling ---

    public bool ragdoll;                           // the character falls during the state
    public float ragdollDelay;                     // seconds from the start of the state until the character falls
    public bool standup;                           // a character that fell during the state gets up again
    public float standupDelay;                     // seconds from the fall until the character gets up

    // --- The ball ---

    public bool chargeVelocity;                    // a throw is charged during the state
    public string chargeVelocityName = "";         // name of the release velocity that is charged
    public bool trackAttachables;                  // the hands reach for a ball
    public string[] attachableTags = [];           // unused
    public float trackingRangeFront;               // greatest distance at which the hands reach for a ball in front
    public float trackingRangeBehind;              // greatest distance at which the hands reach for a ball behind the back
    public CatchingArms catchingArms;              // hands that reach for a ball
    public bool releaseAttachment;                 // an event of the state's animation clip releases the ball
    public string releaseAttachableTag = "";       // unused
    public string releaseVelocityName = "";        // name of the velocity with which the ball is released
    public bool dropAttachments;                   // the character drops everything when the state begins
    public float dropAttachmentDelay;              // unused
    public Vector3 dropVelocityRandomMin;          // least velocity of dropped objects
    public Vector3 dropVelocityRandomMax;          // greatest velocity of dropped objects

    // --- Hitting opponents ---

    public bool enableCharacterCollisionDetectors;           // the body brings down opponents whom it touches
    public float enableCharacterCollisionDetectorsDelay;     // seconds from the start of the state until the body brings down opponents
    public bool persistCollisionsIntoRagdollState;           // a dive can bring down opponents only for a limited time
    public float persistCollisionsIntoRagdollStateMaxTime;   // greatest number of seconds in which a dive can bring down an opponent
    public bool cancelPersistedCollisionsOnLanding;          // a tackler who has landed no longer brings down opponents
    public bool triggerStateFromCharacterCollision;          // unused
    public OVCharacterCollisionForceMethod characterCollisionForceMethod; // how an opponent is pushed
    public Vector3 collisionForce;                 // in the mode Force: force that pushes the opponent
    public Vector3 collisionVelocityMax;           // in the mode TransferVelocity: greatest velocity that the opponent gets
    public Vector3 collisionVelocityMin;           // in the mode TransferVelocity: least velocity that the opponent gets

    // --- Effects ---

    public int emitDebrisParticles;                // pieces of turf that the boots throw up
    public string[] triggerSFX = [];               // sounds, of which one is played when the state begins
}

public enum CatchingArms { Both = 0, Left = 1, Right = 2 }

/// <summary>How a character pushes an opponent whom it hits.</summary>
public enum OVCharacterCollisionForceMethod
{
    None = 0,

    /// <summary>Pushes the opponent with collisionForce.</summary>
    Force = 1,

    /// <summary>Gives the opponent the velocity of the tackler, within limits.</summary>
    TransferVelocity = 2,
}
