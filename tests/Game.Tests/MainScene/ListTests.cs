/*
 * Tests scrolling and loading of lists: where a list stops when its content is too tall, how few
 * rows it builds, and which state it shows while answers arrive, fail or overtake each other. The
 * server test uses a connected game and lets time run after each request.
 */
using Tarnvik.Game.Tests.Net;

namespace Tarnvik.Game.Tests.MainScene;

public class ListTests
{
    [Fact]
    public void A_list_shows_the_beginning_of_what_is_too_high_for_it()
    {
        using var page = new MainPage();
        var list = page.Do(static () => new ScrollView("list") { Size = (100, 100), Content = new Element("tall") { Size = (100, 300) } });
        page.Do(() => list.ScrollTo(list.Content));
        Assert.Equal(0, list.ScrollOffset);
    }

    [Fact]
    public void Of_many_rows_only_those_in_sight_are_built()
    {
        using var page = new MainPage();
        var built = 0;
        var list = page.Do(() => new ServerList("many", ""));
        page.Do(() =>
        {
            page.Page.Windows.Open(Panels.Window("window", "", (600, 600), list));
            // The row's factory increases the counter while it sets the tag, so built counts
            // created elements and not the 500 descriptions.
            list.Show([.. Enumerable.Range(0, 500)
                .Select(i => new ListRow(100, () => new Element($"row_{i}") { Size = (0, 96), Tag = $"{built++}" }))]);
        });
        page.World.Step();
        page.Do(list.Rows.ScrollToEnd);
        page.World.Step();
        // The window is 600 high and a row 100, so the two ends of the list need about a dozen
        // rows together.
        Assert.Equal((false, true, true), (page.IsVisible("row_0"), page.IsVisible("row_499"), built < 20));
    }

    [Fact]
    public void A_list_waits_fails_is_tried_again_and_takes_only_its_last_answer()
    {
        using var game = ConnectedTestGame.CreateWithPlayer().OpenPage();
        var list = game.Do(() => (ServerList)game.World.Scenes.Add(new Canvas("canvas")).Add(new ServerList("list", "")));
        var (answers, isSound) = (new List<int>(), false);
        // An answer with number n yields n - 1 rows, so 1 leads to an empty list and 3 to two
        // rows. While isSound is false, the exception comes before Add, so a failed answer isn't
        // recorded.
        void Fill(int number) => game.Do(() => list.LoadRows(game.Client, new(Endpoints.getCurrTime, ("id", 1)), (Tarnvik.Net.ServerRecord[] _) =>
        {
            answers.Add(isSound ? number : throw new FormatException("nonsense"));
            return Enumerable.Repeat(new ListRow(50, static () => new Element()), number - 1);
        }));

        Fill(1);
        Assert.Equal(ServerList.ListState.Waiting, list.State);
        game.World.Run(0.2f);
        Assert.Equal(ServerList.ListState.Failed, list.State);
        isSound = true;
        game.Do(((Button)list.Find("failed/btn_retry")!).Press);
        game.World.Run(0.2f);
        Assert.Equal(ServerList.ListState.Empty, list.State);
        Fill(2);
        // The third request starts before the second has been answered. The answer to 2 must be
        // dropped without reaching the callback, which leaves "1 3".
        Fill(3);
        game.World.Run(0.2f);
        Assert.Equal(("1 3", 2, ServerList.ListState.Rows), (string.Join(' ', answers), list.Rows.Count, list.State));
    }
}
