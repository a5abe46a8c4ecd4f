using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>The tickets for the ten-step challenge. Players need ten tickets to enter, but entering doesn't use them up.</summary>
public static class Chalesh_Ticket
{
    public const int RequiredTicketCount = 10;

    public const string TicketCountKey = "ticket_offline";

    public static int Count => World.Current.Storage.GetInt(TicketCountKey);

    public static int GetTicketCountOfProduct(string productId) => productId switch
    {
        "Epack1" or "Epack2" => 2,
        "Epack3" => 4,
        "Epack4" or "Epack5" or "Epack6" or "Ecoin6" => 10,
        _ => 0,
    };

    /// <summary>
    /// Creates a badge with the number of tickets that come with a product. Returns null if the product has no tickets, or if the player needs no more tickets
    /// or can't enter the challenge yet.
    /// </summary>
    public static Image? CreateTicketBadge(string productId) =>
        GetTicketCountOfProduct(productId) == 0 || Player.HighestLevel < big_chalesh.UnlockLevel || Player.TenStepChallengeStep > 0
            || Count >= RequiredTicketCount && !TenStepChallengeSettings.Current.ticketsOnServer
        ? null
        : new("tickets", "ticket")
        {
            Size = (64, 64),
            Children = [new Label("count", $"+{GetTicketCountOfProduct(productId)}", TextStyles.CounterNumber with { FontSize = 24 }) { Offset = (-8, 18) }],
        };

    /// <summary>Creates a progress bar for the player's tickets, with a text that says how to get the missing ones.</summary>
    public static Element set_Chalesh_Ticket(int ticketCount)
    {
        const float Length = 372;
        var bar = new ProgressBar(
            "Bar_tedadTicket", Skin.GoldBar)
        { Size = (Length, 56), Progress = CalculateProgressFraction(ticketCount, RequiredTicketCount) };
        for (var i = 1; i < RequiredTicketCount; i++)
        {
            bar.Add(new Image("notch", "progress_notch") { Offset = ((i / (float)RequiredTicketCount - 0.5f) * (Length - 20), -1), Alpha = 0.6f });
        }
        var missing = RequiredTicketCount - ticketCount;
        var hintText = missing <= 0 ? "بلیتهایت کامل است؛ وارد شو!"
            : Player.HighestLevel < moarrefi_chBig.FromLevel ? $"بعد از بردن مرحله {moarrefi_chBig.FromLevel}، بلیت هدیه میگیری"
            : $"{missing} بلیت کم داری؛ از بستههای فروشگاه بگیر";
        return new Element("btn_and_progressBar")
        {
            Size = (592, 120),
            Children =
            [
                CreateFittedLabel("words", hintText, TextStyles.Heading with { FontSize = 28 }, 580).WithOffsetFromTopCentre(0, 24),
                bar.WithOffsetFromTopCentre(6, 84),
                UiFactory.CreateIcon("ticket", "ticket", 108).WithOffsetFromTopCentre(222, 82),
                new Label("txt_tedadTicket", $"{ticketCount}/{RequiredTicketCount}", TextStyles.Number).WithOffsetFromTopCentre(-238, 84),
            ],
        };
    }

    public static void Add(int count)
    {
        if (count > 0) World.Current.Storage.Set(TicketCountKey, Count + count);
    }
}
