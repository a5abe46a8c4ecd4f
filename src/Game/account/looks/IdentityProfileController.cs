namespace Tarnvik.Account;

/// <param name="identityRevision">Of the look that is changed, as the server gave it.</param>
public sealed record AppearanceSaveRequest(
    int morvIdentityVisualKey, int identityCatalogVersion, int identityChangedSlots, string identityRevision, string requestId);

/// <param name="morvIdentityVisualKey">What the server has now, whatever was asked for.</param>
public sealed record AppearanceSaveResponse(
    bool ok = false, int morvIdentityVisualKey = 0, string identityRevision = "", string requestId = "", string error = "");

/// <summary>Holds the look that the server has confirmed, and changes it by one save at a time. It knows no road.</summary>
/// <param name="openPicker">Puts the picker on the screen.</param>
public sealed class IdentityProfileController(Action<IdentityPicker> openPicker) : Component, IUpdate
{
    private const float MinSaveTimeoutSeconds = 3;

    private IdentityPicker? picker;
    private string? pendingId;

    /// <summary>What the player has chosen, until it was sent a second time.</summary>
    private int? draft;

    private string boundUser = "";
    private bool ownProfile;
    private double deadline;

    public float saveTimeoutSeconds { get; init; } = 20;

    public int confirmedKey { get; private set; } = IdentityKey.DefaultKey;
    public string revision { get; private set; } = "";

    /// <summary>Carries the request as JSON, to whoever takes it to the server.</summary>
    public Signal<string> SaveRequested { get; } = new();

    public Signal<int> onSaved { get; } = new();

    /// <summary>A save has failed, and nobody knows what the server has for this player.</summary>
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

    /// <summary>Somebody else's look.</summary>
    public void BindReadOnly(int displayKey) => BindProfile("", displayKey, isSelf: false, "");

    /// <summary>Takes what the server has for the same player. An open picker keeps its draft, for another try.</summary>
    public void SetConfirmedAppearance(int key, string serverRevision)
    {
        confirmedKey = key;
        revision = serverRevision;
    }

    /// <summary>A picture of the confirmed look that fills its parent and follows every change.</summary>
    public IdentityView View()
    {
        var view = new IdentityView("look", confirmedKey) { Anchor = Anchor.Stretch };
        view.Add(new ValueWatcher<int>(() => confirmedKey, view.SetVisualKey));
        return view;
    }

    /// <summary>The same of its cover alone, faint enough for words to stand on.</summary>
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

    /// <summary>For a save that has failed because the server had another look than this game knew: once, on top of that.</summary>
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

    /// <summary>A reply that is late, or answers another request, is passed over.</summary>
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
        Log.Warning("The look was not saved: " + reason);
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
