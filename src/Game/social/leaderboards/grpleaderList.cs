/*
 * Turns server records into group rows. The base class requests the lists and calls the two
 * overrides, which read different field orders but both end in CreateGroupRow, so the row of the
 * player's group looks like a highlighted row of the list.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Shows the best groups, and the rank of the player's own group.</summary>
internal sealed class grpleaderList(group_mgr server, Action<Element?> pinRow)
    : ServerLeaderboard("Scrol_Teams", "هنوز گروهی در جدول نیست.", Endpoints.displayGroupsLeader, Endpoints.myRankGRP_, server, pinRow)
{
    protected override ListRow CreateEntryRow(ServerResponseRecord record, int rank)
    {
        var (code, name, score) = (record.ReadText(0), record.ReadText(1), record.ReadText(2));
        // The codes are compared when the row is built, not when the record is read, so the
        // highlight follows the group that the player is in at that time.
        return new(104, () => CreateGroupRow($"group_{rank}", rank, name, score, isOwnGroup: code == JoinedGroup.Code));
    }

    protected override Func<Element> CreateOwnRowFactory(ServerResponseRecord record)
    {
        // The base class calls this only with a rank above 0.
        var (rank, name, score) = (record.ReadInt(0), RemoveNoGroupPlaceholder(record.ReadText(2)), record.ReadInt(3));
        return () => CreateGroupRow("myRankGRP", rank, name, $"{score}", isOwnGroup: true);
    }

    private static Panel CreateGroupRow(string rowName, int rank, string name, string score, bool isOwnGroup)
    {
        // Score text that isn't a number is shown unchanged.
        var scoreText = ServerResponseRecord.TryParseInt(score, out var number) ? NumberAndTimeFormat.FormatThousands(number) : score;
        return RowElementFactory.CreateRowPanel(rowName, isOwnGroup, 100, onTouch: null,
            RowElementFactory.CreateRankBadge(rank, isOwnGroup),
            RowElementFactory.CreateTextLines(
                RowElementFactory.RightTextMarginWhenRankShown,
                [PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_GRP", name, RowElementFactory.GetNameStyle(isOwnGroup), 300)]),
            RowElementFactory.AlignLeft(91, TextChip.Create("txt_Score", scoreText, 150, isOwnGroup, coveredWidth: 26)),
            RowElementFactory.AlignLeft(164, new Image("star", "star") { Size = (54, 54) }));
    }
}
