namespace Tarnvik.Game.Tests.Wild;

/// <summary>Hands that are ahead of the eyes. Whatever comes up under them, they must not buy it.</summary>
internal sealed partial class Hands
{
    /// <summary>As many do on a desk, with everything.</summary>
    private string DoubleClick()
    {
        if (Aim(_ => dice.Value) is not var (kind, place)) return Drag();
        Stroke(place, default);
        World.Run(dice.Range(0, 0.4f));
        if (Buys(() => Stroke(place, default))) throw new InvalidOperationException($"a double click on {kind} has bought something");
        return $"double {kind}";
    }

    /// <summary>While something opens under the finger.</summary>
    private string SwipeOn()
    {
        const float Cell = 80;
        if (Aim(_ => dice.Value) is not var (kind, place)) return Drag();
        Stroke(place, default);
        for (var swipes = dice.Range(1, 6); swipes > 0; swipes--)
        {
            World.Run(dice.Range(0, 0.3f));
            var way = dice.Pick([Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY]) * Cell * World.Do(static () => Screen.Current.Factor);
            if (Buys(() => Stroke(place, way))) throw new InvalidOperationException($"a swipe after {kind} has bought something");
        }
        return $"swipes after {kind}";
    }

    /// <summary>By a click of its own: what was bought before may still be under way.</summary>
    private bool Buys(Action stroke)
    {
        var (before, clicked) = (Money, false);
        Action<Button> hear = _ => clicked = true;
        World.Do(() => Button.Clicked.Add(hear));
        stroke();
        World.Do(() => Button.Clicked.Remove(hear));
        return clicked && Money < before;
    }

    private long Money => World.Do(static () => (long)Common.Wallet.Coins.Amount + Common.Wallet.Gems.Amount);
}
