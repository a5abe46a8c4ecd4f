namespace Tarnvik.Football;

/// <summary>Holds the game until the player goes on or leaves it.</summary>
internal static class PausePlane
{
    public static Dialog active_pause_plane(Stadium stadium, string warning)
    {
        var plane = new Dialog("pause_plane", "مکث", 420) { Components = [new Freeze("pause", 0.0001f)] }.Closable();
        return plane.With(Parts.Lines(warning, Type.Heading, 560, 120).FromTop(0, 180),
            Props.Wide("cancel_pause_plane", Skin.Green, "ادامه", plane.Dismiss).FromTop(-144, 320),
            Props.Wide("safheAsli_pause", Skin.Orange, "خروج", stadium.ReturnToLobby).FromTop(144, 320));
    }
}
