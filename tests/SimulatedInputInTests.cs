using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Actions of a simulated user, which fail the test if they aren't possible.</summary>
internal static class SimulatedInputInTests
{
    extension(SimulatedInput input)
    {
        /// <summary>Presses a visible button. With keys, the selection is moved there first.</summary>
        public void Press(string name, double held = 0.05)
        {
            for (var tries = 0; input.Find(name) is null; tries++)
            {
                if (tries == 900) throw new InvalidOperationException($"There is no {name}.");
                input.Wait(1 / 30.0);
            }
            input.Wait(0.8); // until the button and its price accept a press
            input.Press(input.Find(name)!, held);
        }

        public void Press(Control control, double held = 0.05)
        {
            if (input.TryPress(control, held)) return;
            var selected = input.World.Interface.Selected?.Name;
            throw new InvalidOperationException($"{control.Object.Name} can't be reached from {selected}.");
        }

        /// <summary>
        /// Plays a match with random presses, also for a second player, and leaves by the button of the result.
        /// Returns false if the match doesn't end.
        /// </summary>
        public bool PlayToTheEnd()
        {
            var friend = new SimulatedInput(input.World, input.Wait, Device.Keyboard);
            for (var presses = 0; input.WayOut is null; presses++)
            {
                if (LevelController.instance is null) return true; // a random press has already left the match
                if (presses == 900) return false;
                input.PressAnything();
                friend.PressAnything();
                input.Wait(0.6);
                if (presses != 30 || LevelController.instance!.GameType != GameType.LocalMultiplayer) continue;
                input.Pause(); // two users leave their match early
                input.Press("CONCEDE");
                input.Press("YES");
            }
            input.Wait(0.4);
            input.Press(input.WayOut!);
            return true;
        }

        /// <summary>The button that leaves the result of a match or a kicking game.</summary>
        private Button? WayOut => input.Find("menu") ?? input.Find("next");
    }
}
