/*
 * Lets the player put together a look from three categories and hands its key to a callback. The
 * draft is the one state that choices change: Select replaces a part of it, and Refresh redraws
 * the preview and the option buttons from it. SwitchTab rebuilds the buttons for another category
 * but keeps the draft, so choices made on different tabs add up. IdentityProfileController opens
 * the window, calls SetSaving when a save starts, and then either closes the window or calls
 * ShowError.
 */
namespace Tarnvik.Account;

/// <summary>Where the player tries on faces, frames and covers. Nothing changes until the draft is saved.</summary>
public sealed class IdentityPicker : Window
{
    private const string SaveText = "ذخیره";

    private static readonly Color selectedTabColor = new(1, 0.76f, 0.4f);

    /// <summary>
    /// Option numbers run on from FirstOption through the rows, so faces are 1 to 12, frames 0 to 6
    /// and covers 0 to 3. Rows must fit the field of 592 × 508: four faces of 136 with three gaps
    /// of 6 take 562, and three rows of 154 with two gaps of 8 take 478.
    /// </summary>
    private static readonly Category[] categories =
    [
        new("avatarTab", "چهره", FirstOption: 1, RowLengths: [4, 4, 4], CellSize: (136, 154), static (look, id) => look with { avatar = id }),
        new("frameTab", "قاب", FirstOption: 0, RowLengths: [2, 3, 2], CellSize: (180, 154), static (look, id) => look with { frame = id }),
        new("coverTab", "زمینه", FirstOption: 0, RowLengths: [2, 2], CellSize: (276, 228), static (look, id) => look with { cover = id }) { ShowsCovers = true },
    ];

    private readonly IdentityView preview = new("preview") { Anchor = Anchor.Stretch, Margin = new(7, 7, 7, 9), showCover = true };
    private readonly Column options = new("options") { Gap = 8 };
    private readonly Element choicesPanel;
    private readonly Button[] tabs;
    private readonly Button saveButton, cancelButton;
    private readonly Image errorLabel;
    private IdentityLook draft;
    private Category category = categories[0];

    /// <param name="save">Gets the key of the draft.</param>
    public IdentityPicker(int key, Action<int> save) : base("IdentityPicker", Skin.WindowPanel)
    {
        draft = IdentityKey.DisplayOrDefault(key);
        Size = (668, 1040);
        Offset = (0, -56);
        // The profile behind it is larger than this window.
        BackdropColor = BackdropColor.WithAlpha(0.9f);
        tabs = Array.ConvertAll(categories, Tab);
        // The lambda reads the draft when the button is pressed, so it passes the latest choice
        // and not the key the window was opened with.
        saveButton = MenuParts.MainButton("btn_save", SaveText, () => save(draft.key));
        cancelButton = new Button("btn_cancel", Skin.GreyButton, "انصراف")
        {
            Anchor = Anchor.Bottom, Offset = (0, 140), Size = (210, 72), Clicked = { Close },
        };
        Back = cancelButton.Press;
        errorLabel = new Image("errorLabel", Skin.Tooltip.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, 276), Size = (520, 70), Active = false, Touchable = false,
            Children = [new Label("ذخیره نشد؛ دوباره امتحان کن.", TextStyles.Heading with { Size = 28 }) { Offset = (0, -2) }],
        };
        // Tabs and options share this parent so that SetSaving can block them together with a
        // single Interactable.
        choicesPanel = new Element("choices")
        {
            Anchor = Anchor.Stretch,
            Children =
            [
                new Row("tabs") { Anchor = Anchor.Top, Offset = (0, 348), Gap = 8, FromRight = true, Children = tabs },
                new Image("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Top, Offset = (0, 436), Size = (592, 508), Children = [options] },
            ],
        };
        var stage = new Element("stage")
        {
            Anchor = Anchor.Top, Offset = (0, 86), Size = (596, 252),
            Children = [preview, new Image("frame", "story_frame") { Anchor = Anchor.Stretch }],
        };
        var ribbon = Panels.Ribbon("ظاهر من", width: 420, top: 22);
        this.With(ribbon, stage, choicesPanel, saveButton, cancelButton, errorLabel);
        // This has to come after the tabs exist, because SwitchTab colours them. It also creates
        // the first option buttons and draws the preview.
        SwitchTab(category);
    }

    /// <summary>
    /// While a save runs, the draft must not change and the window cannot be cancelled by its
    /// button. Both directions hide an earlier error.
    /// </summary>
    public void SetSaving(bool saving)
    {
        choicesPanel.Interactable = saveButton.Interactable = cancelButton.Interactable = !saving;
        saveButton.Text = saving ? "در حال ذخیره…" : SaveText;
        saveButton.Label.Scale = new Vector2(saving ? 0.8f : 1);
        errorLabel.Active = false;
    }

    public void ShowError()
    {
        // SetSaving hides the error label, so it must run before the label is shown. The draft is
        // untouched, and the player can press save again.
        SetSaving(false);
        errorLabel.Active = true;
        Audio.Play("denied");
    }

    private Button Tab(Category tab) => new(tab.Name, new PanelStyle("look_tab") { TextStyle = TextStyles.Name, ContentLift = 4 }, tab.TabText)
    {
        Size = (192, 80), Clicked = { () => SwitchTab(tab) },
    };

    private void SwitchTab(Category chosen)
    {
        // Option and Refresh read this field, so it must be set before any button is created.
        category = chosen;
        foreach (var (tab, its) in tabs.Zip(categories)) tab.Color = its == chosen ? selectedTabColor : Color.White;
        // Buttons of the former category have to go, since Refresh would apply their numbers to
        // the new one.
        options.ClearChildren();
        var next = chosen.FirstOption;
        foreach (var count in chosen.RowLengths)
        {
            // For frames, with rows of 2, 3 and 2, this yields 0–1, 2–4 and 5–6.
            options.Add(new Row { Gap = 6, FromRight = true, Children = [.. Enumerable.Range(next, count).Select(Option)] });
            next += count;
        }
        Refresh();
    }

    private IdentityOptionButton Option(int id) => new(id, category.ShowsCovers) { Size = category.CellSize, Clicked = { () => Select(id) } };

    private void Select(int id)
    {
        draft = category.ReplacePart(draft, id);
        errorLabel.Active = false;
        Refresh();
    }

    private void Refresh()
    {
        preview.SetVisualKey(draft.key);
        foreach (var option in options.SelfAndDescendants().OfType<IdentityOptionButton>())
        {
            // An option shows the whole draft with just its own part exchanged. If that changes
            // nothing, the option is the current choice: with face 3 in the draft, button 3 yields
            // an equal look and is marked.
            var look = category.ReplacePart(draft, option.Value);
            option.Configure(look, selected: look == draft);
        }
    }

    /// <param name="FirstOption">The number of its first option.</param>
    /// <param name="RowLengths">How many options stand in each.</param>
    /// <param name="ReplacePart">A look with this part replaced.</param>
    private sealed record Category(string Name, string TabText, int FirstOption, int[] RowLengths, Point CellSize, Func<IdentityLook, int, IdentityLook> ReplacePart)
    {
        public bool ShowsCovers { get; init; }
    }
}
