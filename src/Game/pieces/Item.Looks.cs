namespace Tarnvik.Pieces;

/// <summary>The pictures of a piece, and its colour.</summary>
public partial class Item
{
    public Animator? anim { get; private set; }
    public SpriteRenderer? mainRenderer { get; private set; }
    private SpriteRenderer[] spriteRenderers = [];
    private IColorableComponent? colorableComponent;

    /// <summary>The node that animations move.</summary>
    public SceneObject itemAnimTransform { get; private set; } = null!;

    public SpriteRenderer[] GetSpriteRenderers() => spriteRenderers;
    public SpriteRenderer? GetSpriteRenderer() => spriteRenderers.Length > 0 ? spriteRenderers[0] : null;
    public Sprite? GetSprite() => mainRenderer?.Sprite;

    /// <summary>Gives the pictures of the piece consecutive orders from a base on and keeps what is in front of what.</summary>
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

    /// <summary>It has faded away: nothing is left to burst.</summary>
    public void SetDissapeared()
    {
        HideSprites(true);
        SmoothDestroy();
    }

    private void OnAnimationEvent(string eventName)
    {
        if (eventName == PieceAnimations.DisappearedEventName) SetDissapeared();
    }

    // ---- above the board

    private bool justCreatedItem;

    /// <summary>Still above the board: drawn only where the board is.</summary>
    public bool JustCreatedItem
    {
        get => justCreatedItem;
        set
        {
            justCreatedItem = value;
            foreach (var renderer in spriteRenderers) renderer.Layer = value ? Layers.MaskedNewPieces : Layers.Default;
        }
    }

    /// <summary>Nothing protects it any more, although half of it still looks over the rim: its picture stays behind until it lands.</summary>
    internal void MarkAsOnBoard() => justCreatedItem = false;

    // ---- its colour

    /// <summary>The last colour it was told.</summary>
    public int COLOR { get; private set; }

    /// <summary>A piece without a colour component has one that matches nothing.</summary>
    public int color
    {
        get => colorableComponent?.color ?? Id;
        set => colorableComponent?.SetColor(value);
    }

    public virtual void OnColorChanged(int color) => COLOR = color;

    /// <summary>Draws another colour.</summary>
    public void GenColor(IColorGenerator generator) => colorableComponent?.RandomizeColor(generator);
}
