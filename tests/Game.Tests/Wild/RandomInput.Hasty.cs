namespace Tarnvik.Game.Tests.Wild;

/// <summary>Hands that are ahead of the eyes. Whatever comes up under them, they must not buy it.</summary>
internal sealed partial class RandomInput
{
    /// <summary>As many do on a desk, with everything.</summary>
    private string DoubleClick()
    {
        // Earlier presses may still wait for a frame of their own.
        World.Run(0.1f);
        if (FindTouchTarget(_ => random.Value) is not var (kind, place)) return Drag();
        var meant = ButtonsClickedBy(() => TapOrDrag(place, default));
        var pause = random.Range(0, 0.4f);
        World.Run(pause);
        var before = TotalMoney;
        var pressed = ButtonsClickedBy(() => TapOrDrag(place, default));
        // A price that was too new for the first half hears whoever presses on.
        var goesOn = meant.Count == 0 && pressed.All(one => VisibleScene.KindOf(one) == kind);
        if (pressed.Count > 0 && TotalMoney < before && !goesOn) throw new InvalidOperationException($"a double click on {kind} has bought something");
        // Where the first half has pressed nothing, it may itself have been the rest of another. Slow halves may press what costs nothing.
        if (meant.Count > 0 && pressed.Except(meant).FirstOrDefault(one => one.TakesMoney || pause < 0.2f) is { } other) throw new InvalidOperationException($"a double click on {kind} has pressed {meant[0]}, and {other}");
        return $"double {kind}";
    }

    /// <summary>While something opens under the finger.</summary>
    private string KeepSwiping()
    {
        const float Cell = 80;
        if (FindTouchTarget(_ => random.Value) is not var (kind, place)) return Drag();
        TapOrDrag(place, default);
        for (var swipes = random.Range(1, 6); swipes > 0; swipes--)
        {
            World.Run(random.Range(0, 0.3f));
            var way = random.Pick([Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY]) * Cell * World.Do(static () => Screen.Current.PixelsPerUnit);
            var before = TotalMoney;
            if (ButtonsClickedBy(() => TapOrDrag(place, way)).Count > 0 && TotalMoney < before) throw new InvalidOperationException($"a swipe after {kind} has bought something");
        }
        return $"swipes after {kind}";
    }

    /// <summary>The buttons that a stroke has pressed. Without one it has bought nothing: what was bought before may still be under way.</summary>
    private List<Button> ButtonsClickedBy(Action stroke)
    {
        var clicked = new List<Button>();
        World.Do(() => Button.AnyClicked.Add(clicked.Add));
        stroke();
        World.Do(() => Button.AnyClicked.Remove(clicked.Add));
        return clicked;
    }

    private long TotalMoney => World.Do(static () => (long)Common.Wallet.Coins.Amount + Common.Wallet.Gems.Amount);
}
