namespace Tools;

/// <summary>Places players and balls directly, without running or throwing, for development scenes, measurements and tests.</summary>
public static class PlayerPlacement
{
    extension(PlayerController player)
    {
        /// <summary>Moves the player along the field, without changing the height.</summary>
        public void PutAt(float x) => player.anchorRigidbody.Position = player.anchorRigidbody.Position with { X = x };

        /// <summary>Puts a ball into the player's hands. The player can't fail to catch it.</summary>
        public void GiveBall(Ball ball)
        {
            player.preventCatchingTimer = ball.preventCatchTimer = 0;
            player.preventAttachmentRicochet = true;
            player.AttachAttachable(player.GetComponentInChildren<AttachableCollector>()!, ball.attachableController);
            player.preventAttachmentRicochet = false;
        }
    }
}
