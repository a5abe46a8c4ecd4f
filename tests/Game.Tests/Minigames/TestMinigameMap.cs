/*
 * Builds a game world for the minigame tests: it adds settings to the shipped ones, starts the
 * game and leaves the map to be opened on demand. With a folder, the store lies on disk there, so
 * a second instance on the same folder plays a restart. Tests call OpenMap first, then look up
 * components and objects in the loaded scene. The web stub answers from memory and counts the
 * requests.
 */
using System.Text;

namespace Tarnvik.Game.Tests.Minigames;

/// <summary>A player who has won 29 levels, on a Saturday morning, with the rescue open. Settings are added to the shipped ones.</summary>
internal sealed class TestMinigameMap : TestWorld
{
    public TestMinigameMap(TemporaryFolder? folder = null, string festival = "", string rescue = "", IWebConnection? road = null)
        : base(new WorldSetup
        {
            Assets = Assets.Open(AssetMode.NoPictures),
            DataFolder = folder?.Path,
            Store = folder == null ? null : DiskStore.Open(Path.Combine(folder.Path, "store.db")),
            StartsAt = new DateTime(2026, 3, 21, 9, 0, 0),
        })
    {
        foreach (var (path, more) in new[] { ("Settings/Festival", festival), ("Settings/Rescue", $"unlockLevel = 30\n{rescue}") })
        {
            // The lines go after the shipped text, and that has to happen before the game starts
            // below.
            World.Assets.ReplaceText(path, $"{World.Assets.Text(path)}\n{more}");
        }
        if (road != null) World.Web.Connection = road;
        World.Web.WaitsForAnswers = true;
        TarnvikGame.Start(World, new LaunchOptions { WonLevels = 29, StoreValues = [new("start_lvl1_newInstall", "1")] });
    }

    public TestMinigameMap OpenMap()
    {
        Do(() => World.Scenes.Load("game"));
        World.Run(0.2f);
        return this;
    }

    /// <summary>
    /// Single throws unless exactly one such component exists, so a lookup cannot quietly pick the
    /// wrong one.
    /// </summary>
    public T FindOnly<T>() where T : class => Do(() => World.Scenes.AllComponents<T>().Single());

    public T FindNamed<T>(string name) where T : SceneObject => Do(() => World.Scenes.AllObjects().OfType<T>().Single(one => one.Name == name));

    /// <summary>Where that opens or leaves a game, the curtain is up again.</summary>
    public void PressButton(string button)
    {
        Do(FindNamed<Button>(button).Press);
        World.Run(0.05f);
        World.RunUntil(() => !IsVisible("Panel_relodScene"));
    }
}

internal sealed class TimeServerStub : IWebConnection
{
    public string Reply { get; set; } = "{}";
    public int RequestCount { get; private set; }

    public Task<WebAnswer> Send(WebRequest request, CancellationToken aborted)
    {
        RequestCount++;
        return Task.FromResult(new WebAnswer(200, Encoding.UTF8.GetBytes(Reply), null));
    }
}
