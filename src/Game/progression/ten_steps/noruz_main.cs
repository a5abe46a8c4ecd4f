using static Tarnvik.Progression.ChallengeParts;

namespace Tarnvik.Progression;

/// <summary>The score of the New Year's season.</summary>
internal static class noruz_main
{
    private static float scoreNoruz_total => World.Current.Store.Float("scoreNoruz_total_chNoruz");

    public static Image Build() => new("noruz_main", Skin.Tray.Picture)
    {
        Size = (156, 100),
        Children =
        [
            Line("word", "امتیاز نوروز", Type.Pale with { Size = 22 }, 136).FromTop(0, 28),
            Line("tex_scoreNoruz_total", $"{scoreNoruz_total}", Type.Amount with { Size = 36 }, 136).FromTop(0, 66),
        ],
    };
}
