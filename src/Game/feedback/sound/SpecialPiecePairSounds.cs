using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>Plays the sounds of two special pieces that the player combines. Each kind of piece has its own sound.</summary>
internal static class SpecialPiecePairSounds
{
    private const float SecondSoundDelaySeconds = 0.12f;

    /// <summary>
    /// Two pieces of the same kind have the same sound, so the second one is played a fifth higher. This interval stays in tune with the music.
    /// </summary>
    private static readonly float secondSoundPitch = PentatonicScale.Pitch(3);

    public static void Play(Item a, Item b)
    {
        // Sort the two pieces, so that the combination sounds the same whichever piece was dragged.
        var (first, second) = a.currentType <= b.currentType ? (GetSoundName(a), GetSoundName(b)) : (GetSoundName(b), GetSoundName(a));
        Audio.Play(first);
        Audio.Play(second, pitch: second == first ? secondSoundPitch : 1, delaySeconds: SecondSoundDelaySeconds);
    }

    private static string GetSoundName(Item piece) => piece.currentType switch
    {
        ItemsTypes.MULTICOLOR => "pair_colorbomb",
        ItemsTypes.MARMALADE => "bear_jump",
        ItemsTypes.PACKAGE => "pair_wrapped",
        _ => "pair_striped",
    };
}
