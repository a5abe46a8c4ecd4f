namespace Tarnvik.Minigames;

/// <summary>The poses of the duck in the duck rescue and the pin minigame. Each pose has its own image.</summary>
public enum DuckPose { Idle, Worried, Happy, Sad }
