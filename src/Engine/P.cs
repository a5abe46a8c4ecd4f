namespace Tarnvik.Engine; internal static class Placeholder;
