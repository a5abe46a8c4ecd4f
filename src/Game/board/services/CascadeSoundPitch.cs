namespace Tarnvik.Board;

/// <summary>How high sweets sound in a cascade: wave by wave they climb the scale, and the next move begins below again.</summary>
internal sealed class CascadeSoundPitch(int maxScaleStep)
{
    private const double MinSecondsBetweenSounds = 0.05, WaveSeconds = 0.15, ResetSeconds = 1.5;

    /// <summary>Moves begin on so many notes in turn: one alone would be heard a thousand times an evening.</summary>
    private const int StartingNoteCount = 3;

    private double lastSoundTime = double.NegativeInfinity, waveStartTime;
    private int scaleStep, lastMoveID;

    /// <summary>Null for what happens together with the last: the ear takes it for one.</summary>
    public float? GetNextPitch()
    {
        var (now, moveID) = (World.Current.Clock.GameTime, LevelManager.THIS.NullIfDestroyed()?.moveID ?? 0);
        if (now - lastSoundTime < MinSecondsBetweenSounds) return null;
        if (moveID != lastMoveID || now - lastSoundTime > ResetSeconds) (scaleStep, waveStartTime) = (moveID % StartingNoteCount, now);
        else if (now - waveStartTime >= WaveSeconds) (scaleStep, waveStartTime) = (scaleStep + 1, now);
        (lastSoundTime, lastMoveID) = (now, moveID);
        return PentatonicScale.GetRisingPitch(scaleStep, maxScaleStep);
    }
}
