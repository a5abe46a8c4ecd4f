namespace Tarnvik.Minigames;

/// <summary>One spark for each cell: energy on its way to the bar, or all of them in the burst of a win.</summary>
internal sealed class RescueSparks(bool wanted)
{
    private const float BarAt = 98;

    private static readonly Vector2 Exit = new(70, 625);
    private static readonly Color Gold = new(1, 0.85f, 0.26f);

    private readonly Image[] sparks = [.. Enumerable.Range(0, RescueModel.Count).Select(static i => Sparks.Star($"Energy Spark {i}", 40))];
    private readonly float[] ages = new float[RescueModel.Count];
    private bool victory;

    public IEnumerable<Element> Elements => sparks;

    public void Emit(IEnumerable<int> cells)
    {
        if (!wanted) return;
        foreach (var (number, cell) in cells.Index())
        {
            ages[cell] = 0;
            sparks[cell].Color = number % 2 == 0 ? Gold : Color.White;
            sparks[cell].Active = true;
        }
        Advance(0);
    }

    public void Burst()
    {
        victory = true;
        Emit(Enumerable.Range(0, sparks.Length));
    }

    public void Advance(float dt)
    {
        for (var i = 0; i < sparks.Length; i++)
        {
            if (!sparks[i].Active) continue;
            ages[i] += dt;
            var p = MathF.Min(1, ages[i] / (victory ? 1.15f : 0.55f));
            sparks[i].Position = victory ? Scattered(i, p) : TowardsBar(i, p);
            sparks[i].Scale = new(1 - 0.6f * p);
            sparks[i].Active = p < 1;
        }
    }

    private static Vector2 Scattered(int i, float p) => Exit + Sparks.Way(i) * new Vector2(285, 150) * p - new Vector2(0, 140 * p * p);

    private static Vector2 TowardsBar(int i, float p)
    {
        var bow = (i % 2 == 0 ? 45 : -45) * MathF.Sin(MathF.PI * p);
        return Vector2.Lerp(RescueBoard.Place + RescueBoard.Centre(i), new(0, BarAt), p) + new Vector2(bow, 0);
    }
}
