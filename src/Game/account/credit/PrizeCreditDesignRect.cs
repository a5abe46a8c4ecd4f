namespace Tarnvik.Account;

/// <summary>A rectangle in the design of the credit window. Its position is measured from the upper left corner.</summary>
internal readonly record struct PrizeCreditDesignRect(float X, float Y, float Width, float Height)
{
    public static implicit operator PrizeCreditDesignRect((float X, float Y, float Width, float Height) box) => new(box.X, box.Y, box.Width, box.Height);

    public T ApplyToElement<T>(T element) where T : Element
    {
        element.Size = (Width, Height);
        return element.WithTopLeftAt(X, Y);
    }
}
