namespace Tarnvik.LevelUi;

/// <summary>Settings of the start gift: special pieces as a reward for wins in a row. Times are in seconds.</summary>
public sealed record StartGiftSettings
{
    private static readonly SettingsFile<StartGiftSettings> settingsFile = new("BrenmarStartGift");

    public bool giftEnabled { get; init; } = true;
    public bool autoPlayAtLevelStart { get; init; } = true;
    public bool automaticallyTrackWins { get; init; }
    public int unlockAtLevel { get; init; } = 1;
    public bool skipTutorials { get; init; } = true;

    public float boardReadyTimeout { get; init => field = ClampOrDefault(value, 0.5f, 15, 5); } = 5;
    public float preGiftDelay { get; init => field = ClampOrDefault(value, 0, 60, 0.65f); } = 0.65f;
    public float introWaitTimeout { get; init => field = ClampOrDefault(value, 1, 120, 30); } = 30;
    public float enterDuration { get; init => field = ClampAnimationDuration(value); } = 0.42f;
    public float openDuration { get; init => field = ClampAnimationDuration(value); } = 0.38f;
    public float launchDelay { get; init => field = ClampOrDefault(value, 0, 2, 0.08f); } = 0.08f;
    public float launchInterval { get; init => field = ClampOrDefault(value, 0, 0.4f, 0.14f); } = 0.14f;
    public float flightDuration { get; init => field = ClampAnimationDuration(value); } = 0.6f;
    public float closeDuration { get; init => field = ClampAnimationDuration(value); } = 0.28f;
    public float exitDuration { get; init => field = ClampAnimationDuration(value); } = 0.38f;

    /// <summary>If false, the pieces come out of a hat instead of the gift box.</summary>
    public bool useGiftContainer { get; init; } = true;

    public float containerWidthInCells { get; init => field = ClampOrDefault(value, 1, 5, 3.2f); } = 3.2f;
    public float giftSizeInCells { get; init => field = ClampOrDefault(value, 0.5f, 5, 1.5f); } = 1.5f;
    public float boosterSizeInCells { get; init => field = ClampOrDefault(value, 0.5f, 1.5f, 1.05f); } = 1.05f;

    public bool enableGiftEffects { get; init; } = true;
    public float effectIntensity { get; init; } = 1;
    public int maxEffectParticles { get; init; } = 120;

    public static StartGiftSettings Current => settingsFile.Value;

    private static float ClampAnimationDuration(float value) => ClampOrDefault(value, 0.01f, 3, 0.3f);

    /// <summary>Corrects an invalid number from the settings file. With an infinite delay, for example, a level would never start.</summary>
    private static float ClampOrDefault(float value, float min, float max, float defaultValue) =>
        float.IsFinite(value) ? Math.Clamp(value, min, max) : defaultValue;
}
