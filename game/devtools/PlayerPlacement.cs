namespace FumbleStar;

/// <summary>Puts players and balls into place at once, for scenes, measurements and tests.</summary>
public static class PlayerPlacement
{
    extension(PlayerController player)
    {
        /// <summary>Moves the player along the field, without changing the height.</summary>
        public void PutAt(float x) => player.anchorRigidbody.Position = player.anchorRigidbody.Position with { X = x };

        /// <summary>Puts a ball into the player's hands, where it does not slip.</summary>
        public void GiveBall(Ball ball)
        {
            player.preventCatchingTimer = ball.preventCatchTimer = 0;
            player.preventAttachmentRicochet = true;
            player.AttachAttachable(player.GetComponentInChildren<AttachableCollector>()!, ball.attachableController);
            player.preventAttachmentRicochet = false;
        }
    }
}
