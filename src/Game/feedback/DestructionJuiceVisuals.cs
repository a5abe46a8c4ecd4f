namespace Tarnvik.Feedback;

/// <summary>Breaks what is destroyed into pieces. False: the caller shows its plain effect.</summary>
public sealed class DestructionJuiceVisuals : Component
{
    public static DestructionJuiceVisuals? Ensure(FieldBoard? board) => board.Live()?.Object.GetOrAdd<DestructionJuiceVisuals>();

    public bool Fracture(SpriteRenderer? source) => false;
    public bool CandyFracture(Sprite? sprite, Vector2 place) => false;
    public bool MatchFracture(Sprite? sprite, Vector2 place) => false;

    public static void BombStripeImpact(Square? cell)
    {
    }
}
