using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>How far a player has come in one big challenge. A step shows one of four badges with its text, and the stairs up to it.</summary>
public sealed class ChallengeBadge
{
    private const int First = 1, Late = 7, Last = 10, Won = 11;

    /// <summary>The whole badge, and the word for who has not taken part.</summary>
    public SceneObject? neshn_all, Text_sherakNakarde;

    public SceneObject? neshn_16, neshn_79, neshn_10, neshn_winner;
    public SceneObject? Text_16, Text_79, Text_10, Text_winner;
    public SceneObject?[] pelekan_step = [];

    /// <summary>The highest step that means a win; later seasons count on after it.</summary>
    public int HighestWin { get; init; } = Won;

    /// <summary>The step that is shown.</summary>
    public int gaam_ch_big;

    public void Reset() => profile_mgr.Switch(false, [neshn_all, Text_sherakNakarde, neshn_16, neshn_79, neshn_10, neshn_winner, Text_16, Text_79, Text_10, Text_winner, .. pelekan_step]);

    public void Show(int step)
    {
        gaam_ch_big = step;
        profile_mgr.Switch(step >= First, neshn_all);
        profile_mgr.Switch(step < First, Text_sherakNakarde);
        if (step < First || step > HighestWin) return;
        profile_mgr.Switch(true, step switch
        {
            < Late => [neshn_16, Text_16],
            < Last => [neshn_79, Text_79],
            Last => [neshn_10, Text_10],
            _ => [neshn_winner, Text_winner],
        });
        profile_mgr.Switch(true, pelekan_step[..Math.Min(step, pelekan_step.Length)]);
    }
}

/// <summary>A cup and how often it was won.</summary>
public sealed record CupCounter(SceneObject? On, SceneObject? Off, Label? Number)
{
    public void Reset()
    {
        profile_mgr.Switch(false, On);
        profile_mgr.Switch(true, Off);
    }

    public void Show(int count)
    {
        profile_mgr.Switch(true, On);
        profile_mgr.Switch(false, Off);
        if (Number != null) Number.Text = count.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>Shows a player's honours as the server tells them, and keeps the player's own access code.</summary>
public sealed class profile_mgr : Component
{
    private const int LateSeasonsWin = 20;

    /// <summary>By the names that the server has for them.</summary>
    public Dictionary<string, ChallengeBadge> Badges { get; } = new()
    {
        ["ch_big2"] = new(), ["ch_big3"] = new() { HighestWin = LateSeasonsWin }, ["ch_big4"] = new() { HighestWin = LateSeasonsWin },
    };

    /// <summary>"setare1" to "setare3", "Chalesh_Saturday1" to "Chalesh_Friday1" and "cup_marhaleCup_1" to "cup_marhaleCup_12".</summary>
    public Dictionary<string, CupCounter> Cups { get; } = [];

    /// <summary>The access code, which only its owner sees.</summary>
    public Label? txt_pelvariCode;

    /// <summary>Before another player's honours are shown.</summary>
    public void Reset()
    {
        foreach (var badge in Badges.Values) badge.Reset();
        foreach (var cup in Cups.Values) cup.Reset();
    }

    /// <exception cref="FormatException">An honour has no number.</exception>
    public void insatiate_statue(params ReadOnlySpan<Record> records)
    {
        var all = new List<(string Key, int Value)>();
        foreach (var record in records)
        {
            if (Badges.ContainsKey(record.Text(0)) || Cups.ContainsKey(record.Text(0))) all.Add((record.Text(0), record.Int(1)));
        }
        foreach (var (key, value) in all)
        {
            if (Badges.TryGetValue(key, out var badge)) badge.Show(value);
            else Cups[key].Show(value);
        }
    }

    /// <summary>Other players' codes are none of ours.</summary>
    public void insatiate_profile(Record record)
    {
        var (store, code) = (World.Current.Store, record.Text(1));
        if (record.Text(0) != Player.Code) return;
        store.Set("code_support", code);
        if (txt_pelvariCode != null) txt_pelvariCode.Text = code;
    }

    internal static void Switch(bool on, params ReadOnlySpan<SceneObject?> things)
    {
        foreach (var thing in things)
        {
            if (thing.Exists()) thing.Active = on;
        }
    }
}
