namespace Tarnvik.Game.Tests.Level;

/// <summary>Simulates pointer and keyboard input in a test level. As in the real game, a press hits whatever is in front.</summary>
internal static class PointerAndKeyInput
{
    private const float WindowTransitionSeconds = 0.45f;

    extension(TestLevel game)
    {
        public TestLevel PressKey(string key)
        {
            game.World.Input.PostKey(key, true);
            game.World.RunFrame();
            game.World.Input.PostKey(key, false);
            game.World.RunForSeconds(WindowTransitionSeconds);
            return game;
        }

        public TestLevel Tap(string elementName, float secondsAfter = WindowTransitionSeconds) =>
            game.MovePointerTo(elementName).WaitUntilPointerTargetAcceptsPress().SetPointerButton(true).ReleasePointer(secondsAfter);

        /// <summary>The game may ignore this tap if the element has only just appeared.</summary>
        public TestLevel TapWithoutWaiting(string elementName) => game.MovePointerTo(elementName).SetPointerButton(true).ReleasePointer();

        /// <summary>Taps an element twice. If the first tap closes a window, the second one hits whatever was behind it.</summary>
        public TestLevel DoubleTap(string elementName)
        {
            game.Tap(elementName, 0.2f);
            return game.SetPointerButton(true).ReleasePointer();
        }

        public TestLevel PressPointerOnCell(int col, int row) => game.MovePointerToCell(col, row).SetPointerButton(true);

        public TestLevel MovePointerToCell(int col, int row) =>
            game.MovePointerTo(() => Camera.Main!.WorldToScreen(game.Manager.field!.GetSquare(col, row)!.Object.WorldPosition));

        public TestLevel ReleasePointer(float secondsAfter = WindowTransitionSeconds)
        {
            game.SetPointerButton(false).World.RunForSeconds(secondsAfter);
            return game;
        }

        /// <summary>Waits up to a second until the game accepts a press. A buy button that has only just appeared ignores presses.</summary>
        private TestLevel WaitUntilPointerTargetAcceptsPress()
        {
            game.World.RunUntil(() => Screen.Current.AcceptsPressAt(game.World.Input.PointerPosition), 1);
            return game;
        }

        private TestLevel MovePointerTo(string elementName) =>
            game.MovePointerTo(() => game.World.Scenes.GetAllObjects().OfType<Element>()
                .Last(element => element.Name == elementName && element.IsActiveInHierarchy).ScreenCentre);

        private TestLevel MovePointerTo(Func<Vector2> getScreenPosition)
        {
            game.World.Input.PostPointerPosition(game.RunInWorld(getScreenPosition));
            game.World.RunFrame();
            return game;
        }

        private TestLevel SetPointerButton(bool isDown)
        {
            game.World.Input.PostButton(PointerButton.Primary, isDown);
            game.World.RunFrame();
            return game;
        }
    }
}
