namespace Tarnvik.Game.Tests.RandomPlay;

/// <summary>Simulates hasty input, such as double clicks. Hasty input must never buy anything through a button that has only just appeared.</summary>
internal sealed partial class RandomPlayerInput
{
    /// <summary>Clicks a control twice, since many people double-click everything on a computer.</summary>
    private string DoubleClickRandomControl()
    {
        // Wait until all earlier presses have been handled, because each of them may take a frame.
        World.RunForSeconds(0.1f);
        if (FindTouchTarget(_ => random.NextFraction) is not var (controlName, position)) return Drag();
        var firstClickButtons = FindButtonsClickedBy(() => TapOrDrag(position, default));
        var secondsBetweenClicks = random.NextInRange(0, 0.4f);
        World.RunForSeconds(secondsBetweenClicks);
        var moneyBefore = TotalCoinsAndGems;
        var secondClickButtons = FindButtonsClickedBy(() => TapOrDrag(position, default));
        // The second click may spend money only if the button ignored the first click. The double click then works like a single click.
        var isRepeatedClick = firstClickButtons.Count == 0
            && secondClickButtons.All(button => VisibleSceneInspector.GetNameWithoutDigits(button) == controlName);
        // An earlier purchase may finish during the second click and lower the money. So report an error only if this click has pressed a button.
        if (secondClickButtons.Count > 0 && TotalCoinsAndGems < moneyBefore && !isRepeatedClick)
            throw new InvalidOperationException($"a double click on {controlName} has bought something");
        // The two clicks may press different buttons only if at least 0.2 seconds lie between them and the second button costs nothing.
        if (firstClickButtons.Count > 0
            && secondClickButtons.Except(firstClickButtons).FirstOrDefault(button => button.HasCost || secondsBetweenClicks < 0.2f) is { } unexpectedButton)
            throw new InvalidOperationException($"a double click on {controlName} has pressed {firstClickButtons[0]}, and {unexpectedButton}");
        return $"double {controlName}";
    }

    /// <summary>Taps a control, and then swipes from the same position. If the tap has opened a window, the swipes must not buy anything there.</summary>
    private string TapAndSwipeRepeatedly()
    {
        const float CellSize = 80;
        if (FindTouchTarget(_ => random.NextFraction) is not var (controlName, position)) return Drag();
        TapOrDrag(position, default);
        for (var swipes = random.NextInRange(1, 6); swipes > 0; swipes--)
        {
            World.RunForSeconds(random.NextInRange(0, 0.3f));
            var swipeOffset = random.PickItem([Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY]) * CellSize
                * World.RunAsCurrentWorld(static () => Screen.Current.PixelsPerUnit);
            var moneyBefore = TotalCoinsAndGems;
            // Report an error only if a button was clicked. Otherwise, the money was spent by an earlier purchase that has only just finished.
            if (FindButtonsClickedBy(() => TapOrDrag(position, swipeOffset)).Count > 0 && TotalCoinsAndGems < moneyBefore)
                throw new InvalidOperationException($"a swipe after {controlName} has bought something");
        }
        return $"swipes after {controlName}";
    }

    private List<Button> FindButtonsClickedBy(Action inputAction)
    {
        var clicked = new List<Button>();
        World.RunAsCurrentWorld(() => Button.AnyClicked.Add(clicked.Add));
        inputAction();
        World.RunAsCurrentWorld(() => Button.AnyClicked.Remove(clicked.Add));
        return clicked;
    }

    private long TotalCoinsAndGems => World.RunAsCurrentWorld(static () => (long)Common.Wallet.Coins.Amount + Common.Wallet.Gems.Amount);
}
