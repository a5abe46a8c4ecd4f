namespace Tarnvik.Engine;

/// <summary>What a text field asks of keys and clipboard in a world without a window.</summary>
internal static class Typing
{
    private static readonly WorldLocal<Memory> Slot = new(() => new Memory());

    internal sealed class Memory
    {
        public string Clipboard { get; set; } = "";
    }

    extension(Input input)
    {
        public bool Command => input.KeyHeld("Left Ctrl") || input.KeyHeld("Right Ctrl");
        public bool KeyTyped(string key) => input.KeyPressed(key);
        public bool TextWanted { set { } }
    }

    extension(World)
    {
        public static Memory Machine => Slot.Value;
    }
}
