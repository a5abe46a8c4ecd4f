namespace Tarnvik.Account;

/// <param name="identityRevision">The version of the appearance that the game last received. The server refuses the change if it has stored another version
/// since then.</param>
public sealed record AppearanceSaveRequest(
    int morvIdentityVisualKey, int identityCatalogVersion, int identityChangedSlots, string identityRevision, string requestId);

/// <param name="morvIdentityVisualKey">The player's appearance that is now stored on the server. If the server refused the change, this may differ from the
/// requested appearance.</param>
public sealed record AppearanceSaveResponse(
    bool ok = false, int morvIdentityVisualKey = 0, string identityRevision = "", string requestId = "", string error = "");

/// <summary>Stores the player's appearance as confirmed by the server, and creates the requests that change it.</summary>
/// <param name="openPicker">Opens the window in which the player chooses their appearance.</param>
public sealed class IdentityProfileController(Action<IdentityPicker> openPicker) : Component, IUpdate
{
    private const float MinSaveTimeoutSeconds = 3;

    private IdentityPicker? picker;
    private string? pendingId;

    /// <summary>
    /// The appearance that the player has chosen, kept so that it can be sent once more if the server refuses it. Null after the second attempt.
    /// </summary>
    private int? draft;

    private string boundUser = "";
    private bool ownProfile;
    private double deadline;

    public float saveTimeoutSeconds { get; init; } = 20;

    public int confirmedKey { get; private set; } = IdentityKey.DefaultKey;
    public string revision { get; private set; } = "";

    /// <summary>
    /// Raised when the player's new face, frame or background must be saved. The event handler must send the argument, a JSON request, to the server.
    /// </summary>
    public Signal<string> SaveRequested { get; } = new();

    public Signal<int> onSaved { get; } = new();

    /// <summary>
    /// Raised when the player's new face, frame or background couldn't be saved. The event handler must ask the server which appearance is stored there now.
    /// </summary>
    public Signal<string> onReloadRequired { get; } = new();

    public bool IsSaving => pendingId != null;
    public bool CanEdit => ownProfile && !IsSaving && revision.Length > 0 && IdentityKey.IsValid(confirmedKey);

    public void BindProfile(string userId, int displayKey, bool isSelf, string serverRevision)
    {
        CancelPendingSave();
        boundUser = userId;
        ownProfile = isSelf && userId.Length > 0;
        SetConfirmedAppearance(displayKey, serverRevision);
    }

    /// <summary>Shows another player's appearance, without the option to edit it.</summary>
    public void BindReadOnly(int displayKey) => BindProfile("", displayKey, isSelf: false, "");

    /// <summary>Stores the appearance that the server has confirmed. Doesn't change the player's unsaved choice in an open window.</summary>
    public void SetConfirmedAppearance(int key, string serverRevision)
    {
        confirmedKey = key;
        revision = serverRevision;
    }

    /// <summary>
    /// Creates an element that shows the player's appearance, as last confirmed by the server. The element updates itself when the appearance changes.
    /// </summary>
    public IdentityView View()
    {
        var view = new IdentityView("look", confirmedKey) { Anchor = Anchor.Stretch };
        view.Add(new ValueWatcher<int>(() => confirmedKey, view.SetVisualKey));
        return view;
    }

    /// <summary>Creates an element with the cover image of the player's profile. The image is drawn in pale colours, so that text on it is readable.</summary>
    public Element Cover() => new CustomDrawing("cover", (painter, size) => IdentityView.PaintCoverBand(painter, size, confirmedKey))
    {
        Anchor = Anchor.Stretch,
    };

    public void OpenEditor()
    {
        if (CanEdit && picker.NullIfDestroyed() is not { Active: true }) openPicker(picker = new IdentityPicker(confirmedKey, RequestSave));
    }

    public void RequestSave(int newKey)
    {
        draft = newKey;
        Save(newKey);
    }

    /// <summary>Sends the player's choice again after the server refused it because of outdated data. Does nothing the second time.</summary>
    public void RetrySaveOnce()
    {
        if (draft is not { } newKey || newKey == confirmedKey || picker.NullIfDestroyed() is not { Active: true }) return;
        draft = null;
        Save(newKey);
    }

    private void Save(int newKey)
    {
        if (!CanEdit || !IdentityKey.TryResolve(newKey, out var appearance)) return;
        var changedParts = IdentityKey.Changed(IdentityKey.DisplayOrDefault(confirmedKey), appearance);
        if (changedParts == IdentitySlots.None)
        {
            picker.NullIfDestroyed()?.Close();
            return;
        }
        pendingId = Guid.NewGuid().ToString("N");
        deadline = World.Current.Clock.RealTime + MathF.Max(saveTimeoutSeconds, MinSaveTimeoutSeconds);
        picker.NullIfDestroyed()?.SetSaving(true);
        var request = new AppearanceSaveRequest(newKey, IdentityKey.CatalogVersion, (int)changedParts, revision, pendingId);
        SaveRequested.Raise(Json.Write(request, AccountJsonContext.Default.AppearanceSaveRequest));
    }

    /// <summary>Handles the response to a save request. Ignores responses that arrive too late or belong to another request.</summary>
    public void ReceiveSaveReply(string json)
    {
        if (Json.Read(json, AccountJsonContext.Default.AppearanceSaveResponse) is not { } response || response.requestId != pendingId) return;
        if (!response.ok || response.identityRevision.Length == 0 || !IdentityKey.IsValid(response.morvIdentityVisualKey))
        {
            RejectSave(response.requestId, "refused");
            return;
        }
        CancelPendingSave();
        SetConfirmedAppearance(response.morvIdentityVisualKey, response.identityRevision);
        onSaved.Raise(confirmedKey);
    }

    public void RejectSave(string requestId, string reason)
    {
        if (requestId != pendingId) return;
        pendingId = null;
        Log.Warning("The appearance was not saved: " + reason);
        picker.NullIfDestroyed()?.ShowError();
        onReloadRequired.Raise(boundUser);
    }

    public void Update()
    {
        if (pendingId != null && World.Current.Clock.RealTime >= deadline) RejectSave(pendingId, "timeout");
    }

    protected override void OnDisabled() => CancelPendingSave();

    private void CancelPendingSave()
    {
        pendingId = null;
        picker.NullIfDestroyed()?.Close();
    }
}
