/*
 * Answers the profile controller's save requests inside the game, passing each JSON reply straight
 * back to it.
 */
namespace Tarnvik.Account;

/// <summary>Simulates the server that saves the player's appearance. Accepts every change immediately.</summary>
public sealed class IdentityDemo(IdentityProfileController profile) : Component
{
    private int revision = 1;

    protected override void OnStart()
    {
        profile.SaveRequested.Add(Save);
        // The controller allows editing only with a non-empty user ID and revision.
        profile.BindProfile("OFFLINE-DEMO", IdentityKey.DefaultKey, isSelf: true, $"{revision}");
    }

    protected override void OnDestroyed() => profile.SaveRequested.Remove(Save);

    private void Save(string json)
    {
        var request = Json.Read(json, AccountJsonContext.Default.AppearanceSaveRequest)!;
        // Repeats the request's ID, because the controller ignores replies with another one. The
        // first save returns revision "2".
        var response = new AppearanceSaveResponse(ok: true, request.morvIdentityVisualKey, $"{++revision}", request.requestId);
        profile.ReceiveSaveReply(Json.Write(response, AccountJsonContext.Default.AppearanceSaveResponse));
    }
}
