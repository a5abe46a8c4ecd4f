/*
 * Connects the game to SDL for the clipboard, links and gamepad rumble, where both gamepad members
 * go through TryOpenGamepad, which starts SDL's gamepad system on first use and keeps one gamepad
 * open until it is disconnected.
 */
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

internal sealed unsafe class SdlPlatform : Platform, IDisposable
{
    private SDL_Gamepad* gamepad;
    private bool isGamepadSystemReady;

    public override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public override bool OpenLink(string address) => base.OpenLink(address) && SDL_OpenURL(address);

    public override bool CanVibrateGamepad => TryOpenGamepad();

    public override void VibrateGamepad(float strength, float seconds)
    {
        if (!TryOpenGamepad()) return;
        // Clamped before the cast so that a strength above 1 can't overflow: 0.5 becomes 32767.
        var force = (ushort)(Math.Clamp(strength, 0, 1) * ushort.MaxValue);
        SDL_RumbleGamepad(gamepad, force, force, (uint)(seconds * 1000));
    }

    public void Dispose()
    {
        if (gamepad != null) SDL_CloseGamepad(gamepad);
        gamepad = null;
    }

    /// <summary>Opens a gamepad if none is open yet. Don't call this at the start of the game, because searching for gamepads takes time.</summary>
    private bool TryOpenGamepad()
    {
        if (!isGamepadSystemReady) SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        isGamepadSystemReady = true;
        if (gamepad != null && SDL_GamepadConnected(gamepad)) return true;
        // Closes a gamepad that was unplugged and sets the field to null, so that the last line
        // tells whether another was opened.
        Dispose();
        if (!SDL_HasGamepad()) return false;
        using var gamepads = SDL_GetGamepads();
        if (gamepads is { Count: > 0 }) gamepad = SDL_OpenGamepad(gamepads[0]);
        return gamepad != null;
    }
}
