namespace Orvane.Character;

/// <summary>Event that is raised when a character enters a zone of the field, such as a touchdown. Each team has its own zones.</summary>
public sealed class TriggerEvent
{
    public string name = "";                                              // name that OnCharacterTriggerEvent reports
    public string player1TriggerTag = "", player1GameObjectName = "";     // tag and object name of the zone for characters of team 1
    public string player2TriggerTag = "", player2GameObjectName = "";     // tag and object name of the zone for characters of team 2
    public bool checkHoldingAttachable;                                   // true if the event depends on what the character holds
    public bool holdingAttachable;                                        // true if the hands must be full for the event, false if empty

    internal bool IsZone(SceneObject zone, bool player1) =>
        zone.Tag == (player1 ? player1TriggerTag : player2TriggerTag)
        && zone.Name == (player1 ? player1GameObjectName : player2GameObjectName);
}

/// <summary>Raises the trigger events of a character, each once per visit to its zone.</summary>
internal sealed class TriggerZones(OVCharacterController character)
{
    private readonly List<TriggerEvent> activeEvents = [];

    public void OnZoneTouched(SceneObject zone)
    {
        foreach (var triggerEvent in character.triggerEvents)
        {
            if (activeEvents.Contains(triggerEvent) || !triggerEvent.IsZone(zone, character.isPlayer1)) continue;
            if (triggerEvent.checkHoldingAttachable && character.attachments.Count > 0 != triggerEvent.holdingAttachable) continue;
            activeEvents.Add(triggerEvent);
            OVCharacterController.OnCharacterTriggerEvent.Invoke(character, triggerEvent.name);
        }
    }

    public void OnZoneLeft(SceneObject zone)
    {
        for (var i = activeEvents.Count - 1; i >= 0; i--)
            if (activeEvents[i].IsZone(zone, character.isPlayer1)) activeEvents.RemoveAt(i);
    }

    public void Clear() => activeEvents.Clear();
}
