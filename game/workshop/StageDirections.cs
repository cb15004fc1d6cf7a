namespace FumbleStar;

/// <summary>Brings players at once where scenes, measures and tests begin.</summary>
public static class StageDirections
{
    extension(PlayerController player)
    {
        /// <summary>Puts him somewhere else along the field, at the height at which he is.</summary>
        public void PutAt(float x) => player.anchorRigidbody.Position = player.anchorRigidbody.Position with { X = x };

        /// <summary>Puts a ball straight into his hands, where it does not slip.</summary>
        public void GiveBall(Ball ball)
        {
            player.preventCatchingTimer = ball.preventCatchTimer = 0;
            player.preventAttachmentRicochet = true;
            player.AttachAttachable(player.GetComponentInChildren<AttachableCollector>()!, ball.attachableController);
            player.preventAttachmentRicochet = false;
        }
    }
}
