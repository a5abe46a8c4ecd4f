namespace Tarnvik.Game.Tests.Wild;

/// <summary>Hands that are ahead of the eyes. Whatever comes up under them, they must not buy it.</summary>
internal sealed partial class RandomPlayerInput
{
    /// <summary>As many do on a desk, with everything.</summary>
    private string DoubleClickRandomControl()
    {
        // Earlier presses may still wait for a frame of their own.
        World.RunForSeconds(0.1f);
        if (FindTouchTarget(_ => random.NextFraction) is not var (controlName, position)) return Drag();
        var firstClickButtons = FindButtonsClickedBy(() => TapOrDrag(position, default));
        var secondsBetweenClicks = random.NextInRange(0, 0.4f);
        World.RunForSeconds(secondsBetweenClicks);
        var moneyBefore = TotalCoinsAndGems;
        var secondClickButtons = FindButtonsClickedBy(() => TapOrDrag(position, default));
        // A price that was too new for the first half hears whoever presses on.
        var isRepeatedClick = firstClickButtons.Count == 0 && secondClickButtons.All(button => VisibleSceneInspector.GetNameWithoutDigits(button) == controlName);
        if (secondClickButtons.Count > 0 && TotalCoinsAndGems < moneyBefore && !isRepeatedClick) throw new InvalidOperationException($"a double click on {controlName} has bought something");
        // Where the first half has pressed nothing, it may itself have been the rest of another. Slow halves may press what costs nothing.
        if (firstClickButtons.Count > 0 && secondClickButtons.Except(firstClickButtons).FirstOrDefault(button => button.HasCost || secondsBetweenClicks < 0.2f) is { } unexpectedButton) throw new InvalidOperationException($"a double click on {controlName} has pressed {firstClickButtons[0]}, and {unexpectedButton}");
        return $"double {controlName}";
    }

    /// <summary>While something opens under the finger.</summary>
    private string TapAndSwipeRepeatedly()
    {
        const float CellSize = 80;
        if (FindTouchTarget(_ => random.NextFraction) is not var (controlName, position)) return Drag();
        TapOrDrag(position, default);
        for (var swipes = random.NextInRange(1, 6); swipes > 0; swipes--)
        {
            World.RunForSeconds(random.NextInRange(0, 0.3f));
            var swipeOffset = random.PickItem([Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY]) * CellSize * World.RunInWorld(static () => Screen.Current.PixelsPerUnit);
            var moneyBefore = TotalCoinsAndGems;
            if (FindButtonsClickedBy(() => TapOrDrag(position, swipeOffset)).Count > 0 && TotalCoinsAndGems < moneyBefore) throw new InvalidOperationException($"a swipe after {controlName} has bought something");
        }
        return $"swipes after {controlName}";
    }

    /// <summary>The buttons that a stroke has pressed. Without one it has bought nothing: what was bought before may still be under way.</summary>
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
