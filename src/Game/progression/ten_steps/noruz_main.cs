/*
 * Builds the small score panel that the header of the ten-step window shows in place of the mascot
 * when the settings ask for it.
 */
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>Shows the player's score in the New Year's season of the ten-step challenge.</summary>
internal static class noruz_main
{
    private static float scoreNoruz_total => World.Current.Storage.GetFloat("scoreNoruz_total_chNoruz");

    /// <summary>
    /// The score is read while the label is built, so a later change appears only in a newly built
    /// panel.
    /// </summary>
    public static Image Build() => new("noruz_main", Skin.GoalBackground.SpriteName)
    {
        Size = (156, 100),
        Children =
        [
            CreateFittedLabel("word", "امتیاز نوروز", TextStyles.TextOnViolet with { FontSize = 22 }, 136).WithOffsetFromTopCentre(0, 28),
            CreateFittedLabel("tex_scoreNoruz_total", $"{scoreNoruz_total}", TextStyles.LargeAmount with { FontSize = 36 }, 136).WithOffsetFromTopCentre(0, 66),
        ],
    };
}
