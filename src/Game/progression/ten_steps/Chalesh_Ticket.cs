using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>Tickets open the ten steps. They come with their introduction, and with purchases. Entering spends none.</summary>
public static class Chalesh_Ticket
{
    public const int RequiredCount = 10;

    public const string CountKey = "ticket_offline";

    public static int Count => World.Current.Store.Int(CountKey);

    public static int CountInProduct(string product) => product switch
    {
        "Epack1" or "Epack2" => 2,
        "Epack3" => 4,
        "Epack4" or "Epack5" or "Epack6" or "Ecoin6" => 10,
        _ => 0,
    };

    /// <summary>Tells on a product's card how many it brings, to who still needs them.</summary>
    public static Image? CreateBadge(string product) => CountInProduct(product) == 0 || Player.HighestLevel < big_chalesh.UnlockLevel || Player.ChallengeStep > 0
        ? null
        : new("tickets", "ticket")
        {
            Size = (64, 64), Children = [new Label("count", $"+{CountInProduct(product)}", TextStyles.Counter with { Size = 24 }) { Offset = (-8, 18) }],
        };

    /// <summary>The bar that tells how many are still missing.</summary>
    public static Element set_Chalesh_Ticket(int tickets)
    {
        const float Length = 372;
        var bar = new ProgressBar("Bar_tedadTicket", Skin.GoldBar) { Size = (Length, 56), Value = Fraction(tickets, RequiredCount) };
        for (var i = 1; i < RequiredCount; i++)
        {
            bar.Add(new Image("notch", "progress_notch") { Offset = ((i / (float)RequiredCount - 0.5f) * (Length - 20), -1), Alpha = 0.6f });
        }
        var missing = RequiredCount - tickets;
        var words = missing <= 0 ? "بلیتهایت کامل است؛ وارد شو!"
            : Player.HighestLevel < moarrefi_chBig.FromLevel ? $"بعد از بردن مرحله {moarrefi_chBig.FromLevel}، بلیت هدیه میگیری"
            : $"{missing} بلیت کم داری؛ از بستههای فروشگاه بگیر";
        return new Element("btn_and_progressBar")
        {
            Size = (592, 120),
            Children =
            [
                CreateFittedLabel("words", words, TextStyles.Heading with { Size = 28 }, 580).FromTop(0, 24),
                bar.FromTop(6, 84),
                UiParts.Icon("ticket", "ticket", 108).FromTop(222, 82),
                new Label("txt_tedadTicket", $"{tickets}/{RequiredCount}", TextStyles.Number).FromTop(-238, 84),
            ],
        };
    }

    public static void Add(int count)
    {
        if (count > 0) World.Current.Store.Set(CountKey, Count + count);
    }
}
