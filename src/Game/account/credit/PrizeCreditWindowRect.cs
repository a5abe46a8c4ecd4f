namespace Tarnvik.Account;

/// <summary>The position and size of an element in the window that shows the player's credit, a bonus on cash prizes.</summary>
internal readonly record struct PrizeCreditWindowRect(float X, float Y, float Width, float Height)
{
    public static implicit operator PrizeCreditWindowRect((float X, float Y, float Width, float Height) box) => new(box.X, box.Y, box.Width, box.Height);

    public T ApplyToElement<T>(T element) where T : Element
    {
        element.Size = (Width, Height);
        return element.WithTopLeftAt(X, Y);
    }
}
