namespace Tarnvik.Feedback;

/// <summary>Fragments, sweeps and waves over a whole board. False: the caller shows its plain effect.</summary>
public sealed class JuiceImpact24 : Component
{
    public static bool Candy(Item? piece, bool particles) => false;
    public static bool Double(FieldBoard? board, Item? owner, Item? partner) => false;
    public static bool DoubleActive(FieldBoard? board) => false;
    public static bool SuppressSource(Item? piece) => false;
    public static bool Stripe(FieldBoard? board, Vector2 place, bool horizontal) => false;

    public static void FocusPair(FieldBoard? board, float seconds)
    {
    }

    public static void TraceStripe(FieldBoard? board, SceneObject? line, bool horizontal, bool drawn)
    {
    }
}
