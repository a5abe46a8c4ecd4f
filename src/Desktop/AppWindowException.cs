using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>The app window can't be opened, or nothing can be drawn in it.</summary>
internal sealed class AppWindowException(string problem) : Exception($"{problem}: {SDL_GetError()}");
