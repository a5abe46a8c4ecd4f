using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

internal sealed unsafe class SdlPlatform : Platform, IDisposable
{
    private SDL_Gamepad* pad;
    private bool looked;

    public override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public override bool OpenLink(string address) => base.OpenLink(address) && SDL_OpenURL(address);

    public override bool CanRumble => FindPad();

    public override void Rumble(float strength, float seconds)
    {
        if (!FindPad()) return;
        var force = (ushort)(Math.Clamp(strength, 0, 1) * ushort.MaxValue);
        SDL_RumbleGamepad(pad, force, force, (uint)(seconds * 1000));
    }

    public void Dispose()
    {
        if (pad != null) SDL_CloseGamepad(pad);
        pad = null;
    }

    /// <summary>Controllers are looked for when the first shake is due: most players have none, and looking takes time.</summary>
    private bool FindPad()
    {
        if (!looked) SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        looked = true;
        if (pad != null && SDL_GamepadConnected(pad)) return true;
        Dispose();
        if (!SDL_HasGamepad()) return false;
        using var pads = SDL_GetGamepads();
        if (pads is { Count: > 0 }) pad = SDL_OpenGamepad(pads[0]);
        return pad != null;
    }
}
