namespace Tarnvik.Forge;

/// <summary>Where a board stands. Two of them tell what the moves between them were good for.</summary>
/// <param name="Goals">What is left of all goals. Chocolate grows back: then it is more than before.</param>
/// <param name="Knocks">At objects.</param>
/// <param name="Fallen">How far fruits and birds have come.</param>
/// <param name="InTheWay">Layers and liquorice, goals or not.</param>
/// <param name="Chocolate">Grows back by itself.</param>
/// <param name="Ready">Special sweets that a goal asks for and that only have to be set off.</param>
internal readonly record struct Headway(int Goals, int Knocks, int Fallen, int InTheWay, int Chocolate, int Ready)
{
    /// <summary>No goal has come nearer since then.</summary>
    public bool IsIdleSince(Headway before) => Goals >= before.Goals && (Knocks, Fallen) == (before.Knocks, before.Fallen);

    /// <summary>Nor was anything knocked at, or made ready for a goal.</summary>
    public bool IsBarrenSince(Headway before) =>
        IsIdleSince(before) && InTheWay >= before.InTheWay && Chocolate >= before.Chocolate && Ready <= before.Ready;
}
