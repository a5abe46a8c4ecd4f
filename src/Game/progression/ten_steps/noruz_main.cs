using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>The score of the New Year's season.</summary>
internal static class noruz_main
{
    private static float scoreNoruz_total => World.Current.Store.Float("scoreNoruz_total_chNoruz");

    public static Image Build() => new("noruz_main", Skin.Tray.SpriteName)
    {
        Size = (156, 100),
        Children =
        [
            CreateFittedLabel("word", "امتیاز نوروز", TextStyles.Pale with { Size = 22 }, 136).FromTop(0, 28),
            CreateFittedLabel("tex_scoreNoruz_total", $"{scoreNoruz_total}", TextStyles.Amount with { Size = 36 }, 136).FromTop(0, 66),
        ],
    };
}
