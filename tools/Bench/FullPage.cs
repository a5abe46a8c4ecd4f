using Tarnvik.Engine;
using Tarnvik.MainPage;
using Tarnvik.Server;

namespace Tarnvik.Bench;

/// <summary>The main page of a player who has a name and a group, and for whom everything has opened.</summary>
internal sealed class FullPage : IDisposable
{
    private static readonly LaunchOptions veteran = new()
    {
        Won = 60,
        Values = [new("Guest", "na"), new("Guest2", "na"), new("username", "نیلوفر"), new("code_GRP", "town01"), new("eventEg_arr.done", "1")],
    };

    private readonly LocalServer server;
    private readonly Display? display;

    /// <param name="display">Null: nothing is drawn.</param>
    public FullPage(Display? display)
    {
        this.display = display;
        World = new World(new WorldSetup { Assets = Assets.Open(display == null ? AssetMode.NoPictures : AssetMode.Pictures1x) });
        World.Web.Immediate = true;
        server = LocalServer.For(World);
        server.Connect(World);
        display?.Show(World);
        TarnvikGame.Start(World, veteran);
        World.Stage.Drawing = false;
        World.RunUntil(() => World.Scenes.All<Page>().Count > 0);
        World.Stage.Drawing = true;
        // No player meets the page before the curtain has risen, and with it the room that all fades share.
        display?.Settle(World);
        GoHome();
    }

    public World World { get; }

    public Page Page => World.Do(() => World.Scenes.All<Page>()[0]);

    /// <summary>Comes back from wherever a button has led, and closes whatever is open or opens by itself.</summary>
    public void GoHome()
    {
        World.Stage.Drawing = false;
        if (World.Scenes.All<Page>().Count == 0)
        {
            World.Do(() => World.Scenes.Load("main"));
            World.RunUntil(() => World.Scenes.All<Page>().Count > 0);
        }
        for (var tries = 0; tries < 20; tries++)
        {
            World.Run(3);
            if (World.Do(() => Page.IsHome)) break;
            World.Do(() => World.Routines.Start(Script.Read("key Escape", "back").Run()));
        }
        World.Stage.Drawing = true;
        display?.Settle(World);
    }

    public void Dispose()
    {
        server.Dispose();
        World.Dispose();
    }
}
