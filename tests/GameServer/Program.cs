using Tarnvik.Engine;
using Tarnvik.GameServer;
using Tarnvik.Net;

var keys = Settings.Read<ServerSettings>(Assets.Open(AssetMode.NoPictures).Text("Settings/Server"), "Settings/Server");
using var server = new StandInServer(keys);
// Whoever has started it reads the first line.
Console.WriteLine(server.Address);
server.Tells = Console.WriteLine;
await Task.Delay(Timeout.Infinite);
