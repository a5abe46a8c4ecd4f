using System.Globalization;
using Tarnvik.Board;
using Tarnvik.MainPage;

namespace Tarnvik.Net;

/// <summary>The shape that all requests share.</summary>
public sealed partial class group_mgr
{
    /// <summary>What a new group of the player makes stale.</summary>
    private static readonly Endpoint[] ofGroup = [Endpoints.chatGroupURL2, Endpoints.myGroupURL, Endpoints.searchGroup_pishnahadiURL, Endpoints.searchUsersOfGroupURL];

    private readonly HashSet<Endpoint> read = [];

    /// <summary>Says that the game waits for the server.</summary>
    public SceneObject? Panel_waite;

    private static total_script? Total => total_script.Current;

    /// <summary>The main page counts as a map, too.</summary>
    private static bool IsOnMap => LevelManager.THIS.Live() is not { } level || level.GameStatus == GameState.Map;

    /// <summary>A list that the player has seen on this visit.</summary>
    public bool IsRead(Endpoint endpoint) => read.Contains(endpoint);

    /// <summary>These lists are asked for again when they are next opened.</summary>
    public void Forget(params ReadOnlySpan<Endpoint> lists)
    {
        foreach (var list in lists) read.Remove(list);
    }

    /// <summary>The player's group has changed.</summary>
    public void ForgetGroup() => Forget(ofGroup);

    /// <summary>Asks the server. Without one nothing is asked, and nothing is said about it.</summary>
    public Routine? Ask(Question question) => question.Once && read.Contains(question.Endpoint) ? null : Run(Road(question));

    private IEnumerator Road(Question question)
    {
        if (!ServerAddress.Exists)
        {
            question.Failed?.Invoke();
            yield break;
        }
        var endpoint = question.Endpoint;
        // Before the first wait, so that everything in the request is of the same moment.
        var address = ServerAddress.Current + endpoint.Query(name => Value(question, name), ServerSettings.Current);
        LegacyResponse response = new("", null);
        if (question.Control.Exists()) question.Control.Interactable = false;
        ShowWaiting(question, true);
        try
        {
            yield return ApiClient.GetLegacy(address, answer => response = answer, endpoint.Patience);
        }
        finally
        {
            ShowWaiting(question, false);
        }
        if (response.error == null && TryTake(question, response.text)) yield break;
        if (response.error != null) Complain(question, response.error);
        if (question.Control.Exists()) question.Control.Interactable = true;
        question.Failed?.Invoke();
    }

    private bool TryTake(Question question, string text)
    {
        try
        {
            var records = question.Listed == null ? [] : Record.Split(text, question.Endpoint.Separator);
            if (question.Once) read.Add(question.Endpoint);
            question.Answered?.Invoke(text);
            question.Listed?.Invoke(records);
            return true;
        }
        catch (FormatException error)
        {
            read.Remove(question.Endpoint);
            Log.Warning($"The answer to {question.Endpoint.Name} can't be used: {error.Message}.");
            return false;
        }
    }

    private static void Complain(Question question, string error)
    {
        Log.Error(question.Endpoint.Complaint + error);
        var shown = question.Endpoint.Notice == Notice.Always || question.Endpoint.Notice == Notice.OnMap && IsOnMap;
        if (shown && !question.Quiet && Total?.panel_check_net is { } panel) panel.Active = true;
    }

    private void ShowWaiting(Question question, bool waiting)
    {
        if (question.Waits && Panel_waite.Exists()) Panel_waite.Active = waiting;
    }

    private static string Value(Question question, string name)
    {
        foreach (var (known, value) in question.Values)
        {
            if (known == name) return Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        }
        return PlayerValues.Of(name);
    }

    // ---- rows of lists

    public void clear_groupList() => Clear("bg_group");
    public void clear_userList() => Clear("bg_user");
    public void clear_chat() => Clear("chat_radif");

    /// <summary>Removes the rows of a list, hidden ones, too.</summary>
    private static void Clear(string tag)
    {
        foreach (var row in World.Current.Scenes.FindAllTagged(tag).ToArray()) row.Destroy();
    }
}
