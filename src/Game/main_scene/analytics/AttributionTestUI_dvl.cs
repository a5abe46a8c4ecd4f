/*
 * Adds a settings button, only when TestScreen is on, that opens a window for trying out
 * analytics. Each of its two buttons calls a local function that sends test data and then reports
 * in the label they share.
 */
namespace Tarnvik.MainPage;

/// <summary>
/// A window for developers who connect an analytics service. It sends a test event and a test purchase, which should then appear in that service.
/// </summary>
public static class AttributionTestUI_dvl
{
    /// <summary>
    /// Sent with the currency code IRR and repeated in the label, so that the developer can look
    /// for the same amount in the service.
    /// </summary>
    private const int TestRevenueRials = 123456;

    public static void AddButtonToSettings(MainPageController page)
    {
        if (!AnalyticsSettings.Current.TestScreen) return;
        // Build runs on each click, so the window opens with its initial text and not with the
        // last result.
        page.SettingsControls.AddButton("btn_attribution_test", Skin.GreyButton, "leaderboard", "تست آمار", () => page.Windows.Open(Build()));
    }

    private static Window Build()
    {
        var resultLabel = new Label("txtResult", "آماده برای تست آمار...", TextStyles.Heading) { Offset = (0, -36), Size = (570, 90), MinFontSize = 20 };
        return WindowBuilder.CreateWindow("Panel_attribution_test", "تست آمار", (WindowParts.DefaultWindowWidth, 360), resultLabel,
            new Button("btnSendEvent", Skin.BlueButton, "ایونت") { Offset = (145, 80), Size = (270, 84), OnClicked = { SendTestEvent } },
            new Button("btnSendRevenue", Skin.GreenButton, "خرید") { Offset = (-145, 80), Size = (270, 84), OnClicked = { SendTestRevenue } });

        void SendTestEvent()
        {
            Analytics.SendEvent("test_event_dvl");
            resultLabel.Text = "ایونت test_event_dvl ارسال شد!";
        }

        void SendTestRevenue()
        {
            Analytics.AnalyticsService.SendRevenue("test_revenue_dvl", TestRevenueRials, "IRR");
            resultLabel.Text = $"خرید تستی به مبلغ {TestRevenueRials} ارسال شد!";
        }
    }
}
