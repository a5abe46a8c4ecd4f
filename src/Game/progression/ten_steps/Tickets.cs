namespace Tarnvik.Progression;

/// <summary>Tickets come with purchases and open the ten steps. Entering spends none.</summary>
public static class Tickets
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

    public static void Add(int count)
    {
        if (count > 0) World.Current.Store.Set(Key, Held + count);
    }
}
