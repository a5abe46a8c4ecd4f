/*
 * Shows a table of star counts for this week or for all time, chosen with two buttons. Show
 * changes isOfWeek and calls Fetch, which sends one request for the rows and one for the player's
 * place. Their callbacks compare the field with its value at the time of sending. The constructor
 * also asks for the previous week's winner and the player's place in it, which LastWeek turns into
 * a label on top of the weekly rows.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Who has won the most stars, this week or ever.</summary>
internal sealed class StarList : RankedList
{
    private const float Head = 84;

    private readonly HSController scores;
    private readonly Element countdown;
    private readonly Button btn_haftegi, btn_ever;
    private bool isOfWeek = true;
    /// <summary>
    /// Both stay empty while no answer has come, or if the answer has no records. An empty winner
    /// means no label, and an empty ownPlace shortens its text.
    /// </summary>
    private string winner = "", ownPlace = "";

    /// <param name="countdown">To the end of the week. It shows with that week's table.</param>
    public StarList(HSController scores, Element countdown, Action<Element?> pin)
        : base("Scrol_Stars", "هنوز کسی ستارهای نگرفته است. اولین نفر باش!", pin)
    {
        this.scores = scores;
        this.countdown = countdown;
        btn_haftegi = Choice("btn_haftegi", "این هفته", () => Show(ofWeek: true));
        btn_ever = Choice("btn_ever", "از آغاز", () => Show(ofWeek: false));
        List.Margin = new(14, 6 + Head, 14, 6);
        List.Add(new Row("choices") { Anchor = Anchor.Top, Offset = (0, 6 - Head), Gap = 12, FromRight = true, Children = [btn_haftegi, btn_ever] });
        // Until this week's table has been asked for, these read the one before it.
        scores.GetScores_haftegi_gozashte(best => winner = best is [var first, ..] ? first.Text(1) : "");
        scores.GetMyRank_haftegi_gozashte(own => ownPlace = own is [var mine, ..] ? mine.Text(0) : "");
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        countdown.Active = isOfWeek;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        countdown.Active = false;
    }

    protected override void Fetch()
    {
        btn_haftegi.Show((isOfWeek ? Skin.MyRow : Skin.Row).Picture);
        btn_ever.Show((isOfWeek ? Skin.Row : Skin.MyRow).Picture);
        // This copy stays with the callbacks, so a late weekly answer finds true here and false in
        // isOfWeek once the player has chosen the other table.
        var ofWeek = isOfWeek;
        if (ofWeek)
        {
            scores.startGetScores_haftegi(ShowRows);
            scores.startGetMyRank_haftegi(ShowRank);
        }
        else
        {
            scores.startGetScores(ShowRows);
            scores.startGetMyRank(ShowRank);
        }

        // The player may have chosen the other table meanwhile.
        void ShowRows(Record[] records)
        {
            if (ofWeek != isOfWeek) return;
            var rows = records.Readable(static record => new ListRow(ContestRow.Step, Build(record, mine: false)));
            if (ofWeek && winner.Length > 0) rows.Insert(0, new ListRow(46, LastWeek));
            List.Show(rows);
        }

        void ShowRank(Record[] records)
        {
            if (ofWeek == isOfWeek) OwnRow = records.Readable(static record => Build(record, mine: true)).LastOrDefault();
        }
    }

    private static Button Choice(string name, string text, Action choose) =>
        new(name, Skin.Row with { Text = Type.Body with { Size = 27 }, Lift = 4 }, text) { Size = (230, 68), Click = { choose } };

    /// <summary>Rank, name, stars.</summary>
    private static Func<Element> Build(Record record, bool mine)
    {
        // The fields are read once here, and the returned function uses only these values, so it
        // can build the row repeatedly.
        var (place, name, stars) = (record.Int(0), record.Text(1), record.Int(2));
        return () => ContestRow.Of(place, name, mine, nameWidth: 300).With(ContestRow.Stars(stars, mine));
    }

    private Label LastWeek()
    {
        // For example, ownPlace "1" gives the text for a win, "5" gives the winner's name and
        // place 5, and "" gives the winner alone.
        var words = ownPlace == "1" ? "هفتهٔ پیش تو اول شدی!"
            : $"هفتهٔ پیش {OthersText.Plain(winner, 20)} اول شد" + (ownPlace.Length > 0 ? $" و تو نفر {ownPlace} شدی." : ".");
        return new Label("last_week", words, Type.Second) { Size = (Element.Auto, 36), SmallestSize = 18 };
    }

    private void Show(bool ofWeek)
    {
        if (ofWeek == isOfWeek) return;
        isOfWeek = countdown.Active = ofWeek;
        // The old place is cleared before the new requests are sent, because it belongs to the
        // table that the player has just left.
        OwnRow = null;
        List.ShowWaiting();
        Fetch();
    }
}
