/*
 * Lets a test act as the player by posting keys and pointer events to the world's input and then
 * running it, so the game takes each event in before the next. The methods return the level, so
 * actions can be chained. The pointer stays where it was last put, which later presses and
 * releases rely on.
 */
namespace Tarnvik.Game.Tests.Level;

/// <summary>The pointer and the keys of a player. They hit whatever lies in front.</summary>
internal static class PointerActions
{
    /// <summary>Long enough for a window to come or go.</summary>
    private const float PauseSeconds = 0.45f;

    extension(TestLevel game)
    {
        public TestLevel PressKey(string key)
        {
            // The key is held for one step, then released, and the pause follows.
            game.World.Input.PostKey(key, true);
            game.World.Step();
            game.World.Input.PostKey(key, false);
            game.World.Run(PauseSeconds);
            return game;
        }

        public TestLevel Tap(string name, float pause = PauseSeconds) => game.PointAt(name).WaitUntilPressable().SetPointerButton(true).ReleasePointer(pause);

        /// <summary>Without looking.</summary>
        public TestLevel TapAtOnce(string name) => game.PointAt(name).SetPointerButton(true).ReleasePointer();

        /// <summary>Its second half comes when a window has just closed.</summary>
        public TestLevel DoubleTap(string name)
        {
            // The second press comes after 0.2 seconds without aiming again, so it hits the same
            // spot.
            game.Tap(name, 0.2f);
            return game.SetPointerButton(true).ReleasePointer();
        }

        // Leaves the button down. End the drag with ReleasePointer.
        public TestLevel PressCell(int col, int row) => game.DragTo(col, row).SetPointerButton(true);

        public TestLevel DragTo(int col, int row) =>
            game.PointAt(() => Camera.Main!.ToScreen(game.Manager.field!.GetSquare(col, row)!.Object.WorldPosition));

        public TestLevel ReleasePointer(float pause = PauseSeconds)
        {
            game.SetPointerButton(false).World.Run(pause);
            return game;
        }

        /// <summary>A price has to be read first.</summary>
        private TestLevel WaitUntilPressable()
        {
            // Gives up after a second, and the tap goes on all the same.
            game.World.RunUntil(() => Screen.Current.AcceptsPressAt(game.World.Input.Pointer), 1);
            return game;
        }

        // Among active elements of the same name the last one is taken. Without one, Last throws.
        private TestLevel PointAt(string name) =>
            game.PointAt(() => game.World.Scenes.AllObjects().OfType<Element>().Last(one => one.Name == name && one.ActiveInHierarchy).ScreenCentre);

        private TestLevel PointAt(Func<Vector2> place)
        {
            game.World.Input.PostPointer(game.Do(place));
            game.World.Step();
            return game;
        }

        private TestLevel SetPointerButton(bool isDown)
        {
            game.World.Input.PostButton(PointerButton.Primary, isDown);
            game.World.Step();
            return game;
        }
    }
}
