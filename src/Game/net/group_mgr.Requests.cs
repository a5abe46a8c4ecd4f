using System.Net;

namespace Tarnvik.Net;

/// <summary>The shape that all requests share.</summary>
public sealed partial class group_mgr
{
    /// <summary>What a new group of the player makes stale.</summary>
    private static readonly Endpoint[] ofGroup =
    [
        Endpoints.chatGroupURL2, Endpoints.myGroupURL, Endpoints.searchGroup_pishnahadiURL, Endpoints.searchUsersOfGroupURL,
    ];

    /// <summary>What only a member may, or only the admin.</summary>
    private static readonly Endpoint[] forMembers =
    [
        Endpoints.addChat_row, Endpoints.addHeart_Req_row, Endpoints.help_Req_4func, Endpoints.updateGroup_edit,
        Endpoints.JoinGroup_2func_GRP_private, Endpoints.ShootUser_from_Grp_3func, Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
    ];

    private readonly HashSet<Endpoint> read = [];
    private readonly Dictionary<object, Routine?> latest = [];
    private readonly HashSet<Question> awaited = new(ReferenceEqualityComparer.Instance);

    /// <summary>A request has failed that the player should hear of.</summary>
    public Signal NetworkFailed { get; } = new();

    /// <summary>The server has refused what the player may do as a member. It is for whoever hears this to say why.</summary>
    public Signal MembershipRefused { get; } = new();

    /// <summary>True when the player begins to wait for the server, false when the last such wait is over.</summary>
    public Signal<bool> WaitingChanged { get; } = new();

    /// <summary>Whether no level is being played: most failures are shown only then. The main page counts as a map, too.</summary>
    public Func<bool> IsOnMap { get; init; } = static () => true;

    /// <summary>A list that the player has seen on this visit.</summary>
    public bool IsRead(Endpoint endpoint) => read.Contains(endpoint);

    /// <summary>These lists are asked for again when they are next opened.</summary>
    public void Forget(params ReadOnlySpan<Endpoint> lists)
    {
        foreach (var list in lists) read.Remove(list);
    }

    /// <summary>The player's group has changed. An own record that is on its way would still tell of the old one.</summary>
    public void ForgetGroup()
    {
        Forget(ofGroup);
        Drop(Endpoints.MyUserURL);
    }

    /// <summary>Asks the server. Without one the question fails at once, and nothing is said about it.</summary>
    public Routine? Ask(Question question)
    {
        if (question.Once && read.Contains(question.Endpoint)) return null;
        if (question.For is not { } place) return Run(Road(question));
        Drop(place);
        var routine = Run(Road(question));
        // A question that failed at once may have asked the next already.
        latest.TryAdd(place, routine);
        return routine;
    }

    /// <summary>The answer that is on its way to this place is no longer wanted.</summary>
    public void Drop(object place)
    {
        if (latest.Remove(place, out var older)) Stop(older);
    }

    private IEnumerator Road(Question question)
    {
        var domain = question.Domain ?? ServerAddress.Current;
        if (!ServerAddress.IsAddress(domain))
        {
            question.Ended?.Invoke();
            question.Failed?.Invoke();
            yield break;
        }
        string? answer = null;
        var error = ApiError.NeverSent;
        // Before the first wait, so that everything in the request is of the same moment.
        var request = Request(question, domain, text => answer = text, why => error = why);
        Hold(question, true);
        try
        {
            yield return request;
        }
        finally
        {
            if (question.For is { } place) latest.Remove(place);
            Hold(question, false);
            question.Ended?.Invoke();
        }
        if (answer != null && TryTake(question, answer)) yield break;
        if (answer == null)
        {
            if (domain == ServerAddress.Current && error.Kind != ApiErrorKind.Client4xx) lost.Value = true;
            var asMember = error.HttpStatus == (int)HttpStatusCode.Forbidden && forMembers.Contains(question.Endpoint);
            Complain(asMember ? question with { Quiet = true } : question, error.ToString());
            if (asMember) MembershipRefused.Raise();
            question.Refused?.Invoke(error);
        }
        question.Failed?.Invoke();
    }

    private static IEnumerator Request(Question question, string domain, Action<string> answered, Action<ApiError> failed)
    {
        var endpoint = question.Endpoint;
        if (!endpoint.IsForm) return ApiClient.Get(domain + question.Query(), answered, failed, endpoint.Patience, question.Retries);
        var form = endpoint.Filled(question.Value, ServerSettings.Current).ToArray();
        return ApiClient.PostForm(domain + endpoint.Path, form, answered, failed, endpoint.Patience, question.Retries);
    }

    private void Hold(Question question, bool held)
    {
        if (question.Control.Exists()) question.Control.Interactable = !held;
        if (!question.Waits) return;
        if (held) Await(question);
        else Release(question);
    }

    private void Await(Question question)
    {
        awaited.Add(question);
        if (awaited.Count == 1) WaitingChanged.Raise(true);
        if (question.LongestWait is { } seconds) Later(seconds, () => Release(question));
    }

    private void Release(Question question)
    {
        if (awaited.Remove(question) && awaited.Count == 0) WaitingChanged.Raise(false);
    }

    private bool TryTake(Question question, string text)
    {
        try
        {
            var records = question.Listed == null ? [] : Record.Split(text, question.Endpoint.Separator);
            var sections = question.Sectioned == null ? [] : Record.Sections(text);
            if (question.Once) read.Add(question.Endpoint);
            question.Answered?.Invoke(text);
            question.Listed?.Invoke(records);
            question.Sectioned?.Invoke(sections);
            return true;
        }
        catch (FormatException error)
        {
            read.Remove(question.Endpoint);
            Log.Warning($"The answer to {question.Endpoint.Name} can't be used: {error.Message}.");
            return false;
        }
    }

    private void Complain(Question question, string error)
    {
        Log.Error(question.Endpoint.Complaint + error);
        var shown = question.Endpoint.Notice == Notice.Always || question.Endpoint.Notice == Notice.OnMap && IsOnMap();
        if (shown && !question.Quiet) NetworkFailed.Raise();
    }
}
