namespace Tarnvik.Board;

/// <summary>Makes the sounds of a chain reaction rise in pitch with each wave of matches.</summary>
internal sealed class CascadeSoundPitch(int highestNoteIndex)
{
    private const double MinSecondsBetweenSounds = 0.05, WaveSeconds = 0.15, ResetSeconds = 1.5;

    /// <summary>For variety, the sounds of each move start on a different note than in the move before.</summary>
    private const int PossibleFirstNoteCount = 3;

    private double lastSoundTime = double.NegativeInfinity, waveStartTime;
    private int noteIndex, lastMoveID;

    /// <summary>Returns the pitch of the next sound. Null if the last sound began only a moment ago, because both would be heard as one.</summary>
    public float? GetNextPitch()
    {
        var (now, moveID) = (World.Current.Clock.GameTime, LevelManager.THIS.NullIfDestroyed()?.moveID ?? 0);
        if (now - lastSoundTime < MinSecondsBetweenSounds) return null;
        if (moveID != lastMoveID || now - lastSoundTime > ResetSeconds) (noteIndex, waveStartTime) = (moveID % PossibleFirstNoteCount, now);
        else if (now - waveStartTime >= WaveSeconds) (noteIndex, waveStartTime) = (noteIndex + 1, now);
        (lastSoundTime, lastMoveID) = (now, moveID);
        return PentatonicScale.GetRisingPitch(noteIndex, highestNoteIndex);
    }
}
