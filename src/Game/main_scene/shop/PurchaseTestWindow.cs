/*
 * Adds a button to the main page's settings that opens a window with a scrolling text and one
 * numbered button per product. A product button only starts CheckInventory on the purchase
 * handler. The answer comes back through the handler's txtResult, which the label in the window
 * watches, so the buttons and the label are connected only by the handler.
 */
namespace Tarnvik.MainPage;

/// <summary>Lets developers test the connection to an app store: checks purchases, and shows the store's responses.</summary>
internal static class PurchaseTestWindow
{
    public static void AddButtonToSettings(MainPageController page, InAppQev purchaseHandler)
    {
        // The setting is read once, when the button would be added, so a later change of it
        // neither adds nor removes the button.
        if (!ShopSettings.Current.TestScreen) return;
        page.SettingsControls.AddButton("btn_store_test", Skin.GreyButton, "shop", "تست خرید", () => page.Windows.Open(Build(purchaseHandler)));
    }

    private static Window Build(InAppQev purchaseHandler)
    {
        var txtResult = new Label("txtResult", "", TextStyles.BodyText with { FontSize = 22 })
        {
            Mode = TextMode.Shaped, HorizontalAlign = TextAlign.Left, VerticalAlign = 0, WrapsLines = true,
        };
        txtResult.Add(new ValueWatcher<string>(() => purchaseHandler.txtResult, text => txtResult.Text = text));
        return WindowBuilder.CreateWindow("Panel_store_test", "تست خرید", (WindowParts.DefaultWindowWidth, 760),
            WindowBuilder.CreateInnerPanel(84, bottom: 230, new ScrollView("list", "scroll_thumb")
            {
                Anchor = Anchor.Stretch, Margin = new(24, 18, 24, 18), Content = txtResult,
            }),
            new Grid("products")
            {
                Anchor = Anchor.Bottom, Offset = (0, -40), ColumnCount = 6, CellSize = (90, 80), ChildSpacing = 8, IsRightToLeft = true,
                Children = [.. Products.All.Select((_, index) => CreatePurchaseCheckButton(purchaseHandler, index))],
            });
    }

    /// <summary>
    /// The captions count from 1 but the handler gets an index from 0: the button "7" checks
    /// product 6, which is Epack1.
    /// </summary>
    private static Button CreatePurchaseCheckButton(InAppQev purchaseHandler, int index) =>
        new($"btn_check_{index}", Skin.BlueButton, $"{index + 1}") { OnClicked = { () => purchaseHandler.CheckInventory(index) } };
}
