namespace Tarnvik.Game.Tests.Wild;

/// <summary>
/// Input that is faster than the player can see, such as double clicks. If a button appears under the finger in the meantime, it must not buy anything.
/// </summary>
internal sealed partial class RandomPlayerInput
{
    /// <summary>Clicks a control twice, since many people double-click everything on a computer.</summary>
    private string DoubleClickRandomControl()
    {
        // Each press may take a frame of its own, so wait until all earlier ones are handled.
        World.RunForSeconds(0.1f);
        if (FindTouchTarget(_ => random.NextFraction) is not var (controlName, position)) return Drag();
        var firstClickButtons = FindButtonsClickedBy(() => TapOrDrag(position, default));
        var secondsBetweenClicks = random.NextInRange(0, 0.4f);
        World.RunForSeconds(secondsBetweenClicks);
        var moneyBefore = TotalCoinsAndGems;
        var secondClickButtons = FindButtonsClickedBy(() => TapOrDrag(position, default));
        // If the button's price has only just appeared, the game ignores the first click. The second click on the same button may then buy something.
        var isRepeatedClick = firstClickButtons.Count == 0
            && secondClickButtons.All(button => VisibleSceneInspector.GetNameWithoutDigits(button) == controlName);
        if (secondClickButtons.Count > 0 && TotalCoinsAndGems < moneyBefore && !isRepeatedClick)
            throw new InvalidOperationException($"a double click on {controlName} has bought something");
        // The second click must not press another button, unless that button costs nothing and enough time has passed between the clicks.
        // If the first click has pressed no button, the game may have taken it for part of an earlier double click. The second click may then press any button.
        if (firstClickButtons.Count > 0
            && secondClickButtons.Except(firstClickButtons).FirstOrDefault(button => button.HasCost || secondsBetweenClicks < 0.2f) is { } unexpectedButton)
            throw new InvalidOperationException($"a double click on {controlName} has pressed {firstClickButtons[0]}, and {unexpectedButton}");
        return $"double {controlName}";
    }

    /// <summary>Taps a control and then swipes there several times, while a window may be opening under the finger.</summary>
    private string TapAndSwipeRepeatedly()
    {
        const float CellSize = 80;
        if (FindTouchTarget(_ => random.NextFraction) is not var (controlName, position)) return Drag();
        TapOrDrag(position, default);
        for (var swipes = random.NextInRange(1, 6); swipes > 0; swipes--)
        {
            World.RunForSeconds(random.NextInRange(0, 0.3f));
            var swipeOffset = random.PickItem([Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY]) * CellSize
                * World.RunInWorld(static () => Screen.Current.PixelsPerUnit);
            var moneyBefore = TotalCoinsAndGems;
            if (FindButtonsClickedBy(() => TapOrDrag(position, swipeOffset)).Count > 0 && TotalCoinsAndGems < moneyBefore)
                throw new InvalidOperationException($"a swipe after {controlName} has bought something");
        }
        return $"swipes after {controlName}";
    }

    /// <summary>
    /// Returns the buttons that the input has clicked. If there are none, a change in the player's coins comes from an earlier purchase that wasn't finished
    /// yet.
    /// </summary>
    private List<Button> FindButtonsClickedBy(Action inputAction)
    {
        var clicked = new List<Button>();
        World.RunInWorld(() => Button.AnyClicked.Add(clicked.Add));
        inputAction();
        World.RunInWorld(() => Button.AnyClicked.Remove(clicked.Add));
        return clicked;
    }

    private long TotalCoinsAndGems => World.RunInWorld(static () => (long)Common.Wallet.Coins.Amount + Common.Wallet.Gems.Amount);
}
