/*
 * Shows star rankings for the current week or for all time, with a button for each. Show stores
 * the choice in isOfWeek and calls Fetch, which requests the rows and the player's own rank
 * separately, so either may arrive first. The countdown is switched on only while the list is
 * enabled and the week is chosen.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Who has won the most stars, this week or ever.</summary>
internal sealed class starList : RankedList
{
    private const float Head = 84;

    private readonly HSController scores;
    private readonly Element countdown;
    private readonly Button btn_haftegi, btn_koli;
    private bool isOfWeek = true;

    /// <param name="countdown">To the end of the week. It shows with that week's table.</param>
    public starList(HSController scores, Element countdown, Action<Element?> pin)
        : base("Scrol_Stars", "هنوز کسی ستارهای نگرفته است. اولین نفر باش!", pin)
    {
        this.scores = scores;
        this.countdown = countdown;
        btn_haftegi = Choice("btn_haftegi", "این هفته", () => Show(ofWeek: true));
        btn_koli = Choice("btn_koli", "از آغاز", () => Show(ofWeek: false));
        List.Margin = new(14, 6 + Head, 14, 6);
        List.Add(new Row("choices") { Anchor = Anchor.Top, Offset = (0, -Head + 6), Gap = 12, FromRight = true, Children = [btn_haftegi, btn_koli] });
        // The countdown is handed in from outside, so it is turned off here until OnEnabled
        // decides.
        countdown.Active = false;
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
        btn_koli.Show((isOfWeek ? Skin.Row : Skin.MyRow).Picture);
        // Holds the choice at the time of sending. If the player goes from the week to all time
        // before the answer comes, this is true and isOfWeek is false, so the answer is dropped.
        var ofWeek = isOfWeek;
        if (ofWeek) scores.startGetScores_haftegi(ShowRows);
        else scores.startGetScores(ShowRows);
        if (ofWeek) scores.startGetMyRank_haftegi(ShowRank);
        else scores.startGetMyRank(ShowRank);

        // The player may have chosen the other table meanwhile.
        void ShowRows(Record[] records)
        {
            if (ofWeek == isOfWeek) List.Show(records.Readable(static record => new ListRow(ContestRow.Step, Build(record, mine: false))));
        }

        void ShowRank(Record[] records)
        {
            // The last readable record counts, and without one the player's row becomes null.
            if (ofWeek == isOfWeek) OwnRow = records.Readable(static record => Build(record, mine: true)).LastOrDefault();
        }
    }

    private static Button Choice(string name, string text, Action choose) =>
        new(name, Skin.Row with { Text = Type.Body with { Size = 27 }, Lift = 4 }, text) { Size = (230, 68), Click = { choose } };

    /// <summary>Rank, name, stars.</summary>
    private static Func<Element> Build(Record record, bool mine)
    {
        var (place, name, stars) = (record.Int(0), record.Text(1), record.Int(2));
        return () => ContestRow.Of(place, name, mine, nameWidth: 300).With(ContestRow.Stars(stars, mine));
    }

    private void Show(bool ofWeek)
    {
        // Touching the button of the table already chosen must not clear it and send the requests
        // again.
        if (ofWeek == isOfWeek) return;
        isOfWeek = countdown.Active = ofWeek;
        OwnRow = null;
        List.ShowWaiting();
        Fetch();
    }
}
