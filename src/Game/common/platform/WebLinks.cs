namespace Tarnvik.Common;

/// <summary>
/// The game's web addresses. If an address is empty, the game shows no button for it. An empty <see cref="RateURL"/> is replaced by <see cref="Store"/>.
/// </summary>
public sealed record WebLinks
{
    private static readonly SettingsFile<WebLinks> settings = new("Links");

    public static WebLinks Current => settings.Value;

    /// <summary>The game's page in the app store.</summary>
    public string Store { get; init; } = "";
    public string RateURL { get; init; } = "";

    /// <summary>A page with the developer's other games.</summary>
    public string Developer { get; init; } = "";

    public string Channel { get; init; } = "";
    public string SecondChannel { get; init; } = "";
    public string Support { get; init; } = "";
    public string SocialPage { get; init; } = "";

    /// <summary>The number of levels between two requests for a rating on the level map. 0 turns off these requests.</summary>
    public int ShowRateEvery { get; init; }

    public string RatingUrl => RateURL.Length > 0 ? RateURL : Store;

    /// <summary>Opens an address in the browser. Also shows the address in a message, because the game can't tell whether the browser has appeared.</summary>
    public static bool Open(string address)
    {
        var failure = !IsWebAddress(address) ? "not a web address" : World.Current.Platform.OpenLink(address) ? null : "no browser could open it";
        if (failure != null) Log.Error($"OpenLink failed: {failure}: {address}");
        Toast.Show("panel_link", failure == null ? "در مرورگر باز میشود" : "این نشانی باز نشد", address);
        return failure == null;
    }

    /// <summary>True if the text is a web address. Other addresses must not be opened, because the operating system might open files or run programs.</summary>
    private static bool IsWebAddress(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" && !address.Any(char.IsWhiteSpace);
}
