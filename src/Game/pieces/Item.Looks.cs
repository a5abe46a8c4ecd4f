namespace Tarnvik.Pieces;

/// <summary>This part of the class manages the piece's sprites, colour and drawing order.</summary>
public partial class Item
{
    public Animator? anim { get; private set; }
    public SpriteRenderer? mainRenderer { get; private set; }
    private SpriteRenderer[] spriteRenderers = [];
    private IColorableComponent? colorableComponent;

    /// <summary>The child object that animations move and scale. The piece itself keeps its position.</summary>
    public SceneObject itemAnimTransform { get; private set; } = null!;

    public SpriteRenderer[] GetSpriteRenderers() => spriteRenderers;
    public SpriteRenderer? GetSpriteRenderer() => spriteRenderers.Length > 0 ? spriteRenderers[0] : null;
    public Sprite? GetSprite() => mainRenderer?.Sprite;

    /// <summary>Moves all sprites of the piece to this sorting order, and keeps their order relative to each other.</summary>
    public virtual void SetOrder(int sortingOrder)
    {
        if (spriteRenderers is [var only]) only.OrderInLayer = sortingOrder;
        else foreach (var renderer in spriteRenderers.OrderBy(static candidate => candidate.OrderInLayer)) renderer.OrderInLayer = sortingOrder++;
    }

    public void Hide(bool hide) => Object.Active = !hide;

    public void HideSprites(bool hide)
    {
        foreach (var renderer in spriteRenderers) renderer.Enabled = !hide;
    }

    public void ResetAnimTransform()
    {
        itemAnimTransform.Position = Vector2.Zero;
        itemAnimTransform.Scale = Vector2.One;
        itemAnimTransform.Rotation = 0;
    }

    /// <summary>
    /// Removes the piece without an explosion. Called at the end of the animation <see cref="PieceAnimations.DisappearAnimationName"/>, which no code plays at
    /// present.
    /// </summary>
    public void SetDissapeared()
    {
        HideSprites(true);
        SmoothDestroy();
    }

    private void OnAnimationEvent(string eventName)
    {
        if (eventName == PieceAnimations.DisappearedEventName) SetDissapeared();
    }

    // ---- new pieces above the board

    private bool justCreatedItem;

    /// <summary>
    /// True while the piece enters the board, either as a new piece or out of a teleport. A mask hides the part of the piece that is outside the board.
    /// </summary>
    public bool JustCreatedItem
    {
        get => justCreatedItem;
        set
        {
            justCreatedItem = value;
            foreach (var renderer in spriteRenderers) renderer.Layer = value ? Layers.MaskedNewPieces : Layers.Default;
        }
    }

    /// <summary>After this call, a new piece can be hit even before it has landed. The part of the piece that is outside the board stays hidden.</summary>
    internal void MarkAsOnBoard() => justCreatedItem = false;

    // ---- colour

    /// <summary>The number of the sprite's colour. For pieces that can't be matched, this differs from <see cref="color"/>.</summary>
    public int COLOR { get; private set; }

    /// <summary>The number of the piece's colour. If the piece can't be matched, this is a unique number that no other piece has.</summary>
    public int color
    {
        get => colorableComponent?.color ?? Id;
        set => colorableComponent?.SetColor(value);
    }

    public virtual void OnColorChanged(int color) => COLOR = color;

    public void GenColor(IColorGenerator generator) => colorableComponent?.RandomizeColor(generator);
}
