namespace Tarnvik.Minigames;

/// <summary>The mood of the duck in two of the minigames. Each mood has its own image.</summary>
public enum DuckPose { Idle, Worried, Happy, Sad }
