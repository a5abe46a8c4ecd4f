using System.Numerics;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Passes mouse, touch, keyboard and text events on to the game.</summary>
internal sealed unsafe class WindowInput(SDL_Window* window, Input input)
{
    private readonly Dictionary<SDL_Scancode, string> keyNames = [];
    private bool isTextInputActive;

    public void HandleEvent(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.PostPointerPosition(ToWindowPixels(e.motion.x, e.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                if (e.button.Button is not (SDLButton.SDL_BUTTON_LEFT or SDLButton.SDL_BUTTON_RIGHT)) break;
                input.PostPointerPosition(ToWindowPixels(e.button.x, e.button.y));
                input.PostButton(e.button.Button == SDLButton.SDL_BUTTON_LEFT ? PointerButton.Primary : PointerButton.Secondary, e.button.down);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // The game ignores pointer movement during a pause, so the position may be outdated.
                input.PostPointerPosition(ToWindowPixels(e.wheel.mouse_x, e.wheel.mouse_y));
                input.PostWheelMovement(e.wheel.y);
                break;
            // Finger events are used only to count the fingers, because the first finger also sends mouse events.
            // Touchpads are ignored, because several fingers on them only scroll.
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED
                when SDL_GetTouchDeviceType(e.tfinger.touchID) == SDL_TouchDeviceType.SDL_TOUCH_DEVICE_DIRECT:
                input.PostTouchEvent(e.Type == SDL_EventType.SDL_EVENT_FINGER_DOWN);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when e.key.repeat:
                input.PostKeyRepeat(GetKeyName(e.key.scancode));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                input.PostKey(GetKeyName(e.key.scancode), e.key.down);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.PostTypedText(e.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                input.PostReleaseOfAllKeys();
                break;
        }
    }

    /// <summary>Turns on the system's text input while a text field has the focus. This may open an on-screen keyboard.</summary>
    public void StartOrStopTextInput()
    {
        // Keep text input on while the pointer is pressed, as the player may be clicking a button that returns the focus to the text field.
        if (isTextInputActive == input.IsTextInputEnabled || isTextInputActive && input.IsPointerHeld()) return;
        isTextInputActive = input.IsTextInputEnabled;
        if (isTextInputActive) SDL_StartTextInput(window);
        else SDL_StopTextInput(window);
    }

    private Vector2 ToWindowPixels(float x, float y) => new Vector2(x, y) * SDL_GetWindowPixelDensity(window);

    /// <summary>Names a key by its position, not by its letter, so that shortcuts also work with a Persian keyboard layout.</summary>
    private string GetKeyName(SDL_Scancode scancode)
    {
        if (keyNames.TryGetValue(scancode, out var name)) return name;
        name = scancode switch
        {
            SDL_Scancode.SDL_SCANCODE_AC_BACK => "Escape",
            SDL_Scancode.SDL_SCANCODE_KP_ENTER => "Return",
            _ => SDL_GetScancodeName(scancode) ?? "",
        };
        return keyNames[scancode] = name;
    }
}
