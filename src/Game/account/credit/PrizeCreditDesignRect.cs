namespace Tarnvik.Account;

/// <summary>A place in the credit's design, from its upper left corner.</summary>
internal readonly record struct PrizeCreditDesignRect(float X, float Y, float Width, float Height)
{
    public static implicit operator PrizeCreditDesignRect((float X, float Y, float Width, float Height) box) => new(box.X, box.Y, box.Width, box.Height);

    public T ApplyToElement<T>(T element) where T : Element
    {
        element.Size = (Width, Height);
        return element.WithTopLeftAt(X, Y);
    }
}
