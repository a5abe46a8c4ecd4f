using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Thrown if the app window can't be opened, or if nothing can be drawn in it.</summary>
internal sealed class AppWindowException(string problem) : Exception($"{problem}: {SDL_GetError()}");
