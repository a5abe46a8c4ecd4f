using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>Shows the player's credit, what it is good for and how it grows. It asks anew at each opening.</summary>
public sealed partial class PelvariCreditWindow : Window
{
    private const string WindowName = "PelvariCreditWindow", GetAction = "get", AcknowledgeAction = "ack_initial";
    private const int TimeoutSeconds = 20;

    /// <summary>Null in the demonstration.</summary>
    private readonly group_mgr? server;

    private readonly string account = Player.Code;
    private readonly Element design;
    private Response data = new();
    private bool busy;

    private PelvariCreditWindow(group_mgr? server) : base(WindowName, new PanelStyle(CreditStyle.FrameImage))
    {
        const float Zoom = 1.2f;
        this.server = server;
        // The window is the frame, which stands a little below the middle of its design.
        var frame = CreditStyle.FrameBox;
        var below = frame.Y + (frame.Height - CreditStyle.DesignSize.Y) / 2;
        Size = (frame.Width, frame.Height);
        Offset = (0, below * Zoom);
        Scale = new Vector2(Zoom);
        BackdropColor = CreditStyle.Shade;
        Back = GoBack;
        Add(design = new Element("design") { Size = CreditStyle.DesignSize, Offset = (0, -below) });
        Add(new AccountChangeWatcher(this));
    }

    public CreditPage currentPage { get; private set; } = CreditPage.Loading;

    /// <summary>A window that is open already only comes to the front.</summary>
    public static void Open(WindowStack windows, group_mgr server)
    {
        if (windows.IsOpen(WindowName))
        {
            windows.Find(WindowName)!.SiblingIndex = int.MaxValue;
            return;
        }
        windows.Open(new PelvariCreditWindow(server)).Request(GetAction);
    }

    public static void OpenDemo(WindowStack windows)
    {
        if (windows.IsOpen(WindowName)) return;
        var window = new PelvariCreditWindow(server: null) { data = Response.DemoData() };
        window.Add(new Label("Local demo banner", "LOCAL DEMO - NO SERVER", new TextStyle { Size = 18 })
        {
            Anchor = Anchor.Top, Offset = (0, -CreditStyle.FrameBox.Y), Size = (CreditStyle.DesignSize.X, 40),
        });
        window.ShowInitial();
        windows.Open(window);
    }

    private bool HasAccountChanged => server != null && Player.Code != account;

    private void Request(string action)
    {
        if (busy || server == null) return;
        if (account.Length == 0 || !ServerAddress.Exists || ServerSettings.Current.secretKey2.Length == 0)
        {
            ShowError(CreditTexts.NotReadyText);
            return;
        }
        busy = true;
        if (action == GetAction) ShowMessage("در حال دریافت اعتبار شما...", CreditPage.Loading);
        Response.Request(server, this, action, TimeoutSeconds, (reply, reason) => HandleReply(action, reply, reason));
    }

    private void HandleReply(string action, Response? reply, string reason)
    {
        busy = false;
        if (!ActiveInHierarchy || HasAccountChanged) return;
        data = reply ?? data;
        if (action == AcknowledgeAction)
        {
            if (reply == null) ShowMain(ackFailed: true);
        }
        else if (reply == null) ShowError(CreditTexts.ErrorText(reason));
        else if (Credit.initial_popup_seen == 0) ShowInitial();
        else ShowMain();
    }

    /// <summary>The first page comes first at every opening, until the server knows that it was seen.</summary>
    private void Acknowledge()
    {
        ShowMain();
        if (Credit.initial_popup_seen == 0) Request(AcknowledgeAction);
    }

    private void GoBack()
    {
        Action back = currentPage switch
        {
            CreditPage.Rules or CreditPage.History or CreditPage.Milestones => ShowGrowth,
            CreditPage.Growth or CreditPage.Example or CreditPage.NoGrowth => ShowMain,
            CreditPage.Initial => Acknowledge,
            _ => Close,
        };
        back();
    }

    private sealed class AccountChangeWatcher(PelvariCreditWindow window) : Component, IUpdate
    {
        public void Update()
        {
            if (window.HasAccountChanged) window.Close();
        }
    }
}

public enum CreditPage { Error = -2, Loading, Main, Growth, Example, Initial, Rules, History, Milestones, NoGrowth }
