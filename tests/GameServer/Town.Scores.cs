/*
 * Keeps three separate score tables in memory and registers, for each, a path that stores a score,
 * one that lists the best and one that finds a single phone's row.
 */
using Tarnvik.Net;

namespace Tarnvik.GameServer;

/// <summary>The scores, which have a server of their own. Odd weeks and even ones have a table each.</summary>
public sealed partial class Town
{
    private void AddScores()
    {
        foreach (var (post, table, rank) in new[]
        {
            (ScoreEndpoints.addScoreURL, ScoreEndpoints.highscoreURL, ScoreEndpoints.myscoreURL),
            (ScoreEndpoints.addScoreURL_h_fard, ScoreEndpoints.highscoreURL_h_fard, ScoreEndpoints.myscoreURL_h_fard),
            (ScoreEndpoints.addScoreURL_h_zoj, ScoreEndpoints.highscoreURL_h_zoj, ScoreEndpoints.myscoreURL_h_zoj),
        })
        {
            var scores = new Dictionary<string, (string Name, int Cup)>();
            // Sorts anew at each call, so later posts count. Places are numbered before any
            // filter: the phone in 12th place reads 12 in its own row.
            var best = () => scores.OrderByDescending(static score => score.Value.Cup).Select(static (score, place) => (score.Key, Row: (object[])[place + 1, score.Value.Name, score.Value.Cup]));
            // A phone's new score replaces its old one, even if it is lower.
            Take(post, asked => scores[asked["id_phone"]] = (asked["name"], asked.Int("cup")));
            Answer(table, _ => Rows('-', best().Take(Board).Select(static score => score.Row)));
            Answer(rank, asked => Rows('-', best().Where(score => score.Key == asked["id_phone"]).Select(static score => score.Row)));
        }
    }
}
