/*
 * Opens the credit window, loads its data and decides which page to show. Open adds the window to
 * the stack and calls Request, which shows the loading page; HandleCreditResponse then stores the
 * response in `data` and picks the error, initial or main page. `busy` allows one request at a
 * time, and `currentPage` tells the back key where to go. The window is tied to the account it was
 * created for and closes when the player's account changes.
 */
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The window about the player's credit, a percentage bonus on cash prizes. Requests the current values each time it opens.</summary>
public sealed partial class PelvariCreditWindow : Window
{
    private const string WindowName = "PelvariCreditWindow", GetCreditAction = "get", ConfirmFirstPageAction = "ack_initial";
    private const int RequestTimeoutSeconds = 20;

    /// <summary>Null in the demo, which shows sample values.</summary>
    private readonly group_mgr? server;

    private readonly string account = Player.Id;
    private readonly Element design;
    /// <summary>
    /// Starts as an empty response, so pages can read it before the server answers.
    /// </summary>
    private Response data = new();
    private bool busy;

    private PelvariCreditWindow(group_mgr? server) : base(WindowName, new PanelStyle(PrizeCreditWindowStyle.FrameSpriteName))
    {
        const float Zoom = 1.2f;
        this.server = server;
        // In the window's design, the frame is slightly below the centre. Move the window down by the same distance.
        var frame = PrizeCreditWindowStyle.FrameRect;
        // For example, a frame at y 60 with height 900 in a design 1000 high gives 60 + (900 -
        // 1000) / 2 = 10, so its centre is 10 below the design's centre.
        var offsetY = frame.Y + (frame.Height - PrizeCreditWindowStyle.DesignSize.Y) / 2;
        Size = (frame.Width, frame.Height);
        Offset = (0, offsetY * Zoom);
        Scale = new Vector2(Zoom);
        BackdropColor = PrizeCreditWindowStyle.BackdropColor;
        BackKeyAction = GoToPreviousPage;
        // Undoes the window's shift for the content. This offset lies inside the scaled window, so
        // unlike the one above it is not multiplied by Zoom.
        Add(design = new Element("design") { Size = PrizeCreditWindowStyle.DesignSize, Offset = (0, -offsetY) });
        Add(new AccountChangeWatcher(this));
    }

    public PrizeCreditPageKind currentPage { get; private set; } = PrizeCreditPageKind.Loading;

    /// <summary>
    /// A window that is already open is only brought to the front; its data is not requested again.
    /// </summary>
    public static void Open(WindowStack windows, group_mgr server)
    {
        if (windows.IsOpen(WindowName))
        {
            windows.Find(WindowName)!.SiblingIndex = int.MaxValue;
            return;
        }
        windows.Open(new PelvariCreditWindow(server)).Request(GetCreditAction);
    }

    /// <summary>
    /// Without a server, Request returns at once and the account check stays false, so the sample
    /// data remains.
    /// </summary>
    public static void OpenDemo(WindowStack windows)
    {
        if (windows.IsOpen(WindowName)) return;
        var window = new PelvariCreditWindow(server: null) { data = Response.DemoData() };
        window.Add(new Label("Local demo banner", "LOCAL DEMO - NO SERVER", new TextStyle { FontSize = 18 })
        {
            Anchor = Anchor.Top, Offset = (0, -PrizeCreditWindowStyle.FrameRect.Y), Size = (PrizeCreditWindowStyle.DesignSize.X, 40),
        });
        window.ShowInitial();
        windows.Open(window);
    }

    private bool HasAccountChanged => server != null && Player.Id != account;

    /// <summary>
    /// Calls made while another request is running are dropped, not queued.
    /// </summary>
    private void Request(string action)
    {
        if (busy || server == null) return;
        if (account.Length == 0 || !ServerAddress.HasServer || ServerSettings.Current.secretKey2.Length == 0)
        {
            ShowError(PrizeCreditTexts.AccountNotReadyText);
            return;
        }
        busy = true;
        // The confirmation runs in the background: Acknowledge has already shown the main page.
        if (action == GetCreditAction) ShowMessage("در حال دریافت اعتبار شما...", PrizeCreditPageKind.Loading);
        Response.Request(server, this, action, RequestTimeoutSeconds, (response, errorCode) => HandleCreditResponse(action, response, errorCode));
    }

    private void HandleCreditResponse(string action, Response? response, string errorCode)
    {
        busy = false;
        // The answer may arrive after the window was closed or the account switched; it must not
        // be shown then.
        if (!IsActiveInHierarchy || HasAccountChanged) return;
        // A failed request keeps the earlier values, which the main page needs when only the
        // confirmation failed.
        data = response ?? data;
        if (action == ConfirmFirstPageAction)
        {
            if (response == null) ShowMain(ackFailed: true);
        }
        else if (response == null) ShowError(PrizeCreditTexts.ErrorText(errorCode));
        else if (Credit.initial_popup_seen == 0) ShowInitial();
        else ShowMain();
    }

    private void Acknowledge()
    {
        // The page comes first because Request may show an error page at once, which ShowMain
        // would otherwise cover.
        ShowMain();
        // Tell the server that the player has seen this page. Otherwise, the page appears again the next time.
        if (Credit.initial_popup_seen == 0) Request(ConfirmFirstPageAction);
    }

    /// <summary>
    /// Goes up one level rather than back through the visited pages: Milestones leads to Growth,
    /// then Main, and from there the window closes. Loading and Error close it too.
    /// </summary>
    private void GoToPreviousPage()
    {
        Action goBack = currentPage switch
        {
            PrizeCreditPageKind.Rules or PrizeCreditPageKind.History or PrizeCreditPageKind.Milestones => ShowGrowth,
            PrizeCreditPageKind.Growth or PrizeCreditPageKind.Example or PrizeCreditPageKind.NoGrowth => ShowMain,
            PrizeCreditPageKind.Initial => Acknowledge,
            _ => Close,
        };
        goBack();
    }

    private sealed class AccountChangeWatcher(PelvariCreditWindow window) : Component, IUpdate
    {
        public void Update()
        {
            if (window.HasAccountChanged) window.Close();
        }
    }
}

/// <summary>
/// Main, Growth and Example must keep the values 0, 1 and 2, since NewPage uses them as tab
/// positions.
/// </summary>
public enum PrizeCreditPageKind { Error = -2, Loading, Main, Growth, Example, Initial, Rules, History, Milestones, NoGrowth }
