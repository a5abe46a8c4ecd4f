namespace Tarnvik.Common;

/// <summary>The game's addresses on the web, and the one way to them. Where an address is empty, the game offers no way.</summary>
public sealed record Links
{
    private static readonly SettingsFile<Links> settings = new("Links");

    public static Links Current => settings.Value;

    /// <summary>The game's page in the store, and where it is rated there.</summary>
    public string Store { get; init; } = "";
    public string RateURL { get; init; } = "";

    /// <summary>The maker's other games.</summary>
    public string Developer { get; init; } = "";

    public string Channel { get; init; } = "";
    public string SecondChannel { get; init; } = "";
    public string Support { get; init; } = "";
    public string SocialPage { get; init; } = "";

    /// <summary>Levels between two questions for a rating; 0 never asks.</summary>
    public int ShowRateEvery { get; init; }

    /// <summary>A store without a page for ratings takes them on the game's own.</summary>
    public string Rating => RateURL.Length > 0 ? RateURL : Store;

    /// <summary>Hands an address to the machine's browser, and shows it too: nobody can tell whether one appeared.</summary>
    public static bool Open(string address)
    {
        var failure = !IsOnTheWeb(address) ? "no web address" : World.Current.Platform.OpenLink(address) ? null : "no browser took it";
        if (failure != null) Log.Error($"OpenLink failed: {failure}: {address}");
        Toast.Show("panel_link", failure == null ? "در مرورگر باز میشود" : "این نشانی باز نشد", address);
        return failure == null;
    }

    /// <summary>The machine would also run files and programs that are named to it.</summary>
    private static bool IsOnTheWeb(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" && !address.Any(char.IsWhiteSpace);
}
