namespace Tarnvik.Mechanics;

/// <summary>Lifts the pictures of a power-up above the mechanics of a board.</summary>
public static class MechanicPowerUpVisuals
{
    public static void Raise(SceneObject? effect, FieldBoard? board)
    {
    }
}
