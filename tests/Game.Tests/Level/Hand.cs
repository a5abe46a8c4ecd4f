namespace Tarnvik.Game.Tests.Level;

/// <summary>The pointer and the keys of a player. They hit whatever lies in front.</summary>
internal static class Hand
{
    /// <summary>Long enough for a window to come or go.</summary>
    private const float Pause = 0.45f;

    extension(PlayedLevel game)
    {
        public PlayedLevel Press(string key)
        {
            game.World.Input.PostKey(key, true);
            game.World.Step();
            game.World.Input.PostKey(key, false);
            game.World.Run(Pause);
            return game;
        }

        public PlayedLevel Tap(string name, float pause = Pause) => game.PointAt(name).Look().SetButton(true).LetGo(pause);

        /// <summary>Without looking.</summary>
        public PlayedLevel Strike(string name) => game.PointAt(name).SetButton(true).LetGo();

        /// <summary>Its second half comes when a window has just closed.</summary>
        public PlayedLevel DoubleTap(string name)
        {
            game.Tap(name, 0.2f);
            return game.SetButton(true).LetGo();
        }

        public PlayedLevel Hold(int col, int row) => game.DragTo(col, row).SetButton(true);

        public PlayedLevel DragTo(int col, int row) =>
            game.PointAt(() => Camera.Main!.ToScreen(game.Manager.field!.GetSquare(col, row)!.Object.WorldPosition));

        public PlayedLevel LetGo(float pause = Pause)
        {
            game.SetButton(false).World.Run(pause);
            return game;
        }

        /// <summary>A price has to be read first.</summary>
        private PlayedLevel Look()
        {
            game.World.RunUntil(() => Screen.Current.TakesPress(game.World.Input.Pointer), 1);
            return game;
        }

        private PlayedLevel PointAt(string name) =>
            game.PointAt(() => game.World.Scenes.Everything().OfType<Element>().Last(one => one.Name == name && one.ActiveInHierarchy).ScreenCentre);

        private PlayedLevel PointAt(Func<Vector2> place)
        {
            game.World.Input.PostPointer(game.Do(place));
            game.World.Step();
            return game;
        }

        private PlayedLevel SetButton(bool isDown)
        {
            game.World.Input.PostButton(PointerButton.Primary, isDown);
            game.World.Step();
            return game;
        }
    }
}
