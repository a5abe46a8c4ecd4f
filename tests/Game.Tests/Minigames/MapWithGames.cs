/*
 * Sets up a played world for minigame tests and finds and presses things in it. The constructor
 * changes the settings before it starts the game, and OpenMap then loads the map, so objects of
 * the map can be looked up only after that call. TimeServer can be passed in to replace the real
 * web connection.
 */
using System.Text;

namespace Tarnvik.Game.Tests.Minigames;

/// <summary>A player who has won 29 levels, on a Saturday morning, with the rescue open. Settings are added to the shipped ones.</summary>
internal sealed class MapWithGames : PlayedWorld
{
    public MapWithGames(KeptFolder? folder = null, string festival = "", string rescue = "", IWebRoad? road = null)
        : base(new WorldSetup
        {
            Assets = Assets.Open(AssetMode.NoPictures),
            DataFolder = folder?.Path,
            Store = folder == null ? null : DiskStore.Open(Path.Combine(folder.Path, "store.db")),
            StartsAt = new DateTime(2026, 3, 21, 9, 0, 0),
        })
    {
        // The caller's lines come last, after the shipped text and the unlock level.
        foreach (var (path, more) in new[] { ("Settings/Festival", festival), ("Settings/Rescue", $"unlockLevel = 30\n{rescue}") })
        {
            World.Assets.Replace(path, $"{World.Assets.Text(path)}\n{more}");
        }
        if (road != null) World.Web.Road = road;
        World.Web.Immediate = true;
        TarnvikGame.Start(World, new LaunchOptions { Won = 29, Values = [new("start_lvl1_newInstall", "1")] });
    }

    public MapWithGames OpenMap()
    {
        Do(() => World.Scenes.Load("game"));
        World.Run(0.2f);
        return this;
    }

    /// <summary>
    /// Single throws if there is no match or more than one, so a lookup never silently picks the
    /// wrong object.
    /// </summary>
    public T The<T>() where T : class => Do(() => World.Scenes.All<T>().Single());

    public T Named<T>(string name) where T : SceneObject => Do(() => World.Scenes.Everything().OfType<T>().Single(one => one.Name == name));

    /// <summary>Where that opens or leaves a game, the curtain is up again.</summary>
    public void Press(string button)
    {
        Do(Named<Button>(button).Press);
        World.Run(0.05f);
        World.RunUntil(() => !Shows("Panel_relodScene"));
    }
}

internal sealed class TimeServer : IWebRoad
{
    public string Reply { get; set; } = "{}";
    public int Asked { get; private set; }

    public Task<WebAnswer> Send(WebRequest request, CancellationToken aborted)
    {
        // Counts the request before answering. The answer is already complete, so nothing waits
        // for a real network.
        Asked++;
        return Task.FromResult(new WebAnswer(200, Encoding.UTF8.GetBytes(Reply), null));
    }
}
