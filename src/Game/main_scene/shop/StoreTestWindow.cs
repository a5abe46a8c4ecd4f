/*
 * Gives a page's options a button that opens a window for asking a store about each product. Build
 * creates a new window at each click, but the text of the answers belongs to the InAppQev, and the
 * window only holds a copy, so closing the window does not clear it.
 */
namespace Tarnvik.MainPage;

/// <summary>A window for whoever connects a store: it asks whether the player owns a product, and shows all that was said with the store.</summary>
internal static class StoreTestWindow
{
    public static void AddTo(Page page, InAppQev store)
    {
        // TestScreen is false unless the settings turn it on, so by default the page gets no
        // button.
        if (!ShopSettings.Current.TestScreen) return;
        page.Options.AddButton("btn_store_test", Skin.GreyButton, "shop", "تست خرید", () => page.Windows.Open(Build(store)));
    }

    private static Window Build(InAppQev store)
    {
        var txtResult = new Label("txtResult", "", TextStyles.Body with { Size = 22 })
        {
            Mode = TextMode.Shaped, Align = TextAlign.Left, VerticalAlign = 0, Wraps = true,
        };
        txtResult.Add(new ValueWatcher<string>(() => store.txtResult, text => txtResult.Text = text));
        return Panels.Window("Panel_store_test", "تست خرید", (MenuParts.Width, 760),
            Panels.Field(84, foot: 230, new ScrollView("list", "scroll_thumb")
            {
                Anchor = Anchor.Stretch, Margin = new(24, 18, 24, 18), Content = txtResult,
            }),
            new Grid("products")
            {
                Anchor = Anchor.Bottom, Offset = (0, -40), Columns = 6, Cell = (90, 80), Gap = 8, FromRight = true,
                Children = [.. Products.All.Select((_, index) => CreateCheckButton(store, index))],
            });
    }

    /// <summary>
    /// The answer is not returned here but appears in the handler's txtResult. The caption is the
    /// index plus 1: "12" asks about index 11, the last product.
    /// </summary>
    private static Button CreateCheckButton(InAppQev store, int index) =>
        new($"btn_check_{index}", Skin.BlueButton, $"{index + 1}") { Clicked = { () => store.CheckInventory(index) } };
}
