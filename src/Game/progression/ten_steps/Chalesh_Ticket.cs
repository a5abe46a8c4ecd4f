using static Tarnvik.Progression.ChallengeParts;

namespace Tarnvik.Progression;

/// <summary>Tickets open the ten steps. They come with their introduction, and with purchases. Entering spends none.</summary>
public static class Chalesh_Ticket
{
    public const int Needed = 10;

    public const string Key = "ticket_offline";

    public static int Held => World.Current.Store.Int(Key);

    public static int Of(string product) => product switch
    {
        "Epack1" or "Epack2" => 2,
        "Epack3" => 4,
        "Epack4" or "Epack5" or "Epack6" or "Ecoin6" => 10,
        _ => 0,
    };

    /// <summary>Tells on a product's card how many it brings, to who still needs them.</summary>
    public static Image? Sign(string product) => Of(product) == 0 || Player.HighestLevel < big_chalesh.Opens || Player.ChallengeStep > 0
        ? null
        : new("tickets", "ticket")
        {
            Size = (64, 64), Children = [new Label("count", $"+{Of(product)}", Type.Counter with { Size = 24 }) { Offset = (-8, 18) }],
        };

    /// <summary>The bar that tells how many are still missing.</summary>
    public static Element set_Chalesh_Ticket(int tickets)
    {
        const float Length = 372;
        var bar = new Bar("Bar_tedadTicket", Skin.GoldBar) { Size = (Length, 56), Value = Share(tickets, Needed) };
        for (var i = 1; i < Needed; i++)
        {
            bar.Add(new Image("notch", "progress_notch") { Offset = ((i / (float)Needed - 0.5f) * (Length - 20), -1), Alpha = 0.6f });
        }
        var missing = Needed - tickets;
        var words = missing <= 0 ? "بلیتهایت کامل است؛ وارد شو!"
            : Player.HighestLevel < moarrefi_chBig.FromLevel ? $"بعد از بردن مرحله {moarrefi_chBig.FromLevel}، بلیت هدیه میگیری"
            : $"{missing} بلیت کم داری؛ از بستههای فروشگاه بگیر";
        return new Element("btn_and_progressBar")
        {
            Size = (592, 120),
            Children =
            [
                Line("words", words, Type.Heading with { Size = 28 }, 580).FromTop(0, 24),
                bar.FromTop(6, 84),
                Parts.Icon("ticket", "ticket", 108).FromTop(222, 82),
                new Label("txt_tedadTicket", $"{tickets}/{Needed}", Type.Number).FromTop(-238, 84),
            ],
        };
    }

    public static void Add(int count)
    {
        if (count > 0) World.Current.Store.Set(Key, Held + count);
    }
}
