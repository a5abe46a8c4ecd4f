using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>Each special piece has a few notes of its own. A pair plays both, so that the ear knows it before it strikes.</summary>
internal static class BoosterPairSounds
{
    private const float SecondSoundDelaySeconds = 0.12f;

    /// <summary>How much higher the second of two equal ones is. Of the steps of the key only the fifth keeps a whole chord in it.</summary>
    private static readonly float secondSoundPitch = PentatonicScale.Pitch(3);

    public static void Play(Item a, Item b)
    {
        // Whichever was dragged, the pair sounds the same.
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
