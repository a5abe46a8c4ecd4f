namespace Tarnvik.Minigames;

/// <summary>How the duck of both games feels.</summary>
public enum DuckPose { Idle, Worried, Happy, Sad }
