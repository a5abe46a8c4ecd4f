namespace Tarnvik.Engine;

/// <summary>The interface of a world as a whole: the size of the picture, and what the pointer and the keys do in it.</summary>
public sealed partial class Screen
{
    private static readonly WorldLocal<Screen> Slot = new(() => new Screen());

    private Point pixels = (720, 1280);
    private Border safe;

    public static Screen Current => Slot.Value;

    /// <summary>Size of the picture; whoever makes the picture keeps it up to date.</summary>
    public Point Pixels
    {
        get => pixels;
        set
        {
            if (pixels == value) return;
            pixels = value;
            Unsettle();
        }
    }

    /// <summary>What notches and bars of the device take from the edges, in pixels.</summary>
    public Border Safe
    {
        get => safe;
        set
        {
            if (safe == value) return;
            safe = value;
            Unsettle();
        }
    }

    /// <summary>The pointer is over an element that stops touches.</summary>
    public bool IsPointerOverInterface { get; private set; }

    private static void Unsettle()
    {
        World.Current.Scenes.Lasting.Unsettle();
        World.Current.Scenes.Root.Unsettle();
    }
}
