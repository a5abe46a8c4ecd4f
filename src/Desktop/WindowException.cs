using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>No window can be opened, or nothing drawn in it.</summary>
internal sealed class WindowException(string what) : Exception($"{what}: {SDL_GetError()}");
