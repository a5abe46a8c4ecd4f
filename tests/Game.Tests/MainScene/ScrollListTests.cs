/*
 * Tests the scrolling view and the list that loads its rows. One part checks where a scroll ends
 * and that rows are built only when they come into view. The other sends real requests through a
 * test game and follows the list through waiting, failure, retry, an empty result and filled rows.
 */
using Tarnvik.Game.Tests.Net;

namespace Tarnvik.Game.Tests.MainScene;

public class ScrollListTests
{
    [Fact]
    public void Scrolling_to_an_element_taller_than_the_list_shows_its_top()
    {
        using var page = new MainPage();
        // The content is 300 high in a view of 100, so it can never fit. Aligning its bottom would
        // give 200; the top must win.
        var list = page.RunInWorld(static () => new ScrollView("list") { Size = (100, 100), Content = new Element("tall") { Size = (100, 300) } });
        page.RunInWorld(() => list.ScrollToElement(list.Content));
        Assert.Equal(0, list.ScrollOffset);
    }

    [Fact]
    public void Only_the_visible_rows_of_a_long_list_are_created()
    {
        using var page = new MainPage();
        var createdRows = 0;
        var list = page.RunInWorld(() => new LoadableListView("many", ""));
        page.RunInWorld(() =>
        {
            page.Page.Windows.Open(WindowBuilder.CreateWindow("window", "", (600, 600), list));
            // The counter is raised inside the row's factory, so it counts rows that are really
            // built. In a window 600 high, rows of 100 fill only a handful of places at either
            // end.
            list.Show([.. Enumerable.Range(0, 500)
                .Select(i => new ListRow(100, () => new Element($"row_{i}") { Size = (0, 96), Tag = $"{createdRows++}" }))]);
        });
        // One frame is needed to build the rows at the top; the next one, after the jump, must
        // remove them and build those at the end.
        page.World.RunFrame();
        page.RunInWorld(list.Rows.ScrollToEnd);
        page.World.RunFrame();
        Assert.Equal((false, true, true), (page.IsVisible("row_0"), page.IsVisible("row_499"), createdRows < 20));
    }

    [Fact]
    public void A_list_from_the_server_can_retry_after_an_error_and_ignores_outdated_responses()
    {
        using var game = ServerRequestTestGame.CreateWithExperiencedPlayer().OpenMainScene();
        var list = game.RunInWorld(() => (LoadableListView)game.World.Scenes.Add(new Canvas("canvas")).Add(new LoadableListView("list", "")));
        var (handledResponses, isResponseValid) = (new List<int>(), false);
        // Request n returns n − 1 rows, so request 1 gives an empty list and request 3 gives two
        // rows. The handler throws while responses count as invalid, before anything is added to
        // the record.
        void LoadRows(int requestNumber) =>
            game.RunInWorld(() => list.LoadRows(game.ServerClient, new(Endpoints.getCurrTime, ("id", 1)), (Tarnvik.Net.ServerResponseRecord[] _) =>
        {
            handledResponses.Add(isResponseValid ? requestNumber : throw new FormatException("nonsense"));
            return Enumerable.Repeat(new ListRow(50, static () => new Element()), requestNumber - 1);
        }));

        LoadRows(1);
        Assert.Equal(LoadableListView.ListState.Waiting, list.State);
        game.World.RunForSeconds(0.2f);
        Assert.Equal(LoadableListView.ListState.Failed, list.State);
        isResponseValid = true;
        // The retry button repeats the last request with the same handler, which now accepts the
        // response.
        game.RunInWorld(((Button)list.Find("failed/btn_retry")!).ClickIfUsable);
        game.World.RunForSeconds(0.2f);
        Assert.Equal(LoadableListView.ListState.Empty, list.State);
        // No time passes between the two requests, so the second makes the first outdated. Its
        // handler must not even be called, which is why 2 is missing from the record.
        LoadRows(2);
        LoadRows(3);
        game.World.RunForSeconds(0.2f);
        Assert.Equal(("1 3", 2, LoadableListView.ListState.Rows), (string.Join(' ', handledResponses), list.Rows.Count, list.State));

        // The old rows stay for a moment, so that the list doesn't flash if the server responds quickly.
        game.RunInWorld(list.ShowLoading);
        Assert.Equal(2, list.Rows.Count);
        game.World.RunForSeconds(0.1f);
        Assert.Equal(0, list.Rows.Count);
    }
}
