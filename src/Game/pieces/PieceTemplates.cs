namespace Tarnvik.Pieces;

/// <summary>All pieces that a pool can make, with what their kind can do.</summary>
public static partial class PieceTemplates
{
    /// <summary>The piece's scale on the board.</summary>
    public const float Scale = 0.42f;

    public static SceneObject? Make(string name) => throw new NotImplementedException();

    /// <summary>The pictures of a template by colour: "Item" for the plain pieces.</summary>
    public static IReadOnlyList<Sprite> Sprites(string name) => throw new NotImplementedException();
}
