/*
 * Converts records one at a time, so that a FormatException costs only the record that caused it
 * and the rest keep their order.
 */
namespace Tarnvik.Net;

public static class ServerResponseRecordExtensions
{
    /// <summary>Converts all valid records of a list. Invalid records are logged and skipped.</summary>
    public static List<T> ParseValidRecords<T>(this IEnumerable<ServerResponseRecord> records, Func<ServerResponseRecord, T> parseRecord)
    {
        var results = new List<T>();
        foreach (var record in records)
        {
            try
            {
                // Any other exception from parseRecord ends the whole conversion, and the results
                // so far are lost.
                results.Add(parseRecord(record));
            }
            catch (FormatException error)
            {
                Log.Warning($"Horrible things happened! An invalid record of a list was skipped: {error.Message}.");
            }
        }
        return results;
    }
}
