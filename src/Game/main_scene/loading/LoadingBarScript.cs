using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The beginning of each game: shows a tip, makes a new player if there is none, and leads on to the main page.</summary>
/// <param name="begin">Stores what a new player begins with in the rooms above.</param>
public sealed class LoadingBarScript(Label tip, Bar bar, Action begin) : Component, IUpdate
{
    /// <summary>Long enough to read a tip, until the curtain is down.</summary>
    private const float Seconds = 1.8f - Curtain.Seconds;

    private const string StartsKey = "txt_help_num";

    private static readonly WorldLocal<bool> login = new();

    private double began;

    /// <summary>The main page has not been seen since the game began.</summary>
    public static bool login_shode { get => login.Value; set => login.Value = value; }

    /// <summary>Before anything else of the game looks at the store.</summary>
    protected override void OnCreated()
    {
        var store = World.Current.Store;
        login_shode = true;
        using var _ = store.Batch();
        store.Set(group_mgr.StartFlag, 1);
        store.Set("cardha_refresh", "true");
        var start = unchecked(store.Int(StartsKey) + 1);
        store.Set(StartsKey, start);
        var number = Tips.At(start);
        tip.Name = string.Create(CultureInfo.InvariantCulture, $"txt_help_disc{number}");
        tip.Text = Tips.Text(number);

        Install();
        store.TrySave();
    }

    private void Install()
    {
        if (FirstInstall.IsDue) FirstInstall.Run(begin);
        else FirstInstall.Complete();
    }

    protected override void OnStart()
    {
        began = World.Current.Clock.RealTime;
        Run(ReadAhead());
    }

    /// <summary>Not before the first picture is seen.</summary>
    private static IEnumerator ReadAhead()
    {
        yield return null;
        World.Current.Assets.ReadAhead(Page.Sheets);
    }

    public void Update()
    {
        var share = (float)(World.Current.Clock.RealTime - began) / Seconds;
        bar.Value = Eases.InOutSine(MathF.Min(share, 1));
        if (share < 1) return;
        Enabled = false;
        Curtain.Behind(() =>
        {
            World.Current.Scenes.Load(SceneIndex.Main);
            // What was refused at first may be granted by now.
            Install();
        });
    }
}
