namespace Tarnvik.Account;

/// <param name="identityRevision">Of the look that is changed, as the server gave it.</param>
public sealed record LookRequest(
    int morvIdentityVisualKey, int identityCatalogVersion, int identityChangedSlots, string identityRevision, string requestId);

/// <param name="morvIdentityVisualKey">What the server has now, whatever was asked for.</param>
public sealed record LookReply(
    bool ok = false, int morvIdentityVisualKey = 0, string identityRevision = "", string requestId = "", string error = "");

/// <summary>Holds the look that the server has confirmed, and changes it by one save at a time. It knows no road.</summary>
/// <param name="open">Puts the picker on the screen.</param>
public sealed class IdentityProfileController(Action<IdentityPicker> open) : Component, IUpdate
{
    private const float MinTimeoutSeconds = 3;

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
        CancelSave();
        boundUser = userId;
        ownProfile = isSelf && userId.Length > 0;
        SetConfirmedLook(displayKey, serverRevision);
    }

    /// <summary>Somebody else's look.</summary>
    public void BindReadOnly(int displayKey) => BindProfile("", displayKey, isSelf: false, "");

    /// <summary>Takes what the server has for the same player. An open picker keeps its draft, for another try.</summary>
    public void SetConfirmedLook(int key, string serverRevision)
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
        if (CanEdit && picker.Live() is not { Active: true }) open(picker = new IdentityPicker(confirmedKey, RequestSave));
    }

    public void RequestSave(int proposed)
    {
        draft = proposed;
        Save(proposed);
    }

    /// <summary>For a save that has failed because the server had another look than this game knew: once, on top of that.</summary>
    public void RetrySaveOnce()
    {
        if (draft is not { } proposed || proposed == confirmedKey || picker.Live() is not { Active: true }) return;
        draft = null;
        Save(proposed);
    }

    private void Save(int proposed)
    {
        if (!CanEdit || !IdentityKey.TryResolve(proposed, out var look)) return;
        var changed = IdentityKey.Changed(IdentityKey.DisplayOrDefault(confirmedKey), look);
        if (changed == IdentitySlots.None)
        {
            picker.Live()?.Close();
            return;
        }
        pendingId = Guid.NewGuid().ToString("N");
        deadline = World.Current.Clock.RealTime + MathF.Max(saveTimeoutSeconds, MinTimeoutSeconds);
        picker.Live()?.SetSaving(true);
        var request = new LookRequest(proposed, IdentityKey.CatalogVersion, (int)changed, revision, pendingId);
        SaveRequested.Raise(Json.Write(request, AccountJsonContext.Default.LookRequest));
    }

    /// <summary>A reply that is late, or answers another request, is passed over.</summary>
    public void ReceiveSaveReply(string json)
    {
        if (Json.Read(json, AccountJsonContext.Default.LookReply) is not { } reply || reply.requestId != pendingId) return;
        if (!reply.ok || reply.identityRevision.Length == 0 || !IdentityKey.IsValid(reply.morvIdentityVisualKey))
        {
            RejectSave(reply.requestId, "refused");
            return;
        }
        CancelSave();
        SetConfirmedLook(reply.morvIdentityVisualKey, reply.identityRevision);
        onSaved.Raise(confirmedKey);
    }

    public void RejectSave(string requestId, string reason)
    {
        if (requestId != pendingId) return;
        pendingId = null;
        Log.Warning("The look was not saved: " + reason);
        picker.Live()?.ShowError();
        onReloadRequired.Raise(boundUser);
    }

    public void Update()
    {
        if (pendingId != null && World.Current.Clock.RealTime >= deadline) RejectSave(pendingId, "timeout");
    }

    protected override void OnDisabled() => CancelSave();

    private void CancelSave()
    {
        pendingId = null;
        picker.Live()?.Close();
    }
}
