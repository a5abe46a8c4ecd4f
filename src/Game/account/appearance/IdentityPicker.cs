namespace Tarnvik.Account;

/// <summary>The window in which the player chooses a face, a frame and a background. Nothing changes until the player presses the save button.</summary>
public sealed class IdentityPicker : Window
{
    private const string SaveButtonText = "ذخیره";

    private static readonly Color selectedTabColor = new(1, 0.76f, 0.4f);

    private static readonly AppearancePart[] appearanceParts =
    [
        new("avatarTab", "چهره", FirstOptionNumber: 1, OptionCountsByRow: [4, 4, 4], CellSize: (136, 154), static (look, id) => look with { avatar = id }),
        new("frameTab", "قاب", FirstOptionNumber: 0, OptionCountsByRow: [2, 3, 2], CellSize: (180, 154), static (look, id) => look with { frame = id }),
        new("coverTab", "زمینه", FirstOptionNumber: 0, OptionCountsByRow: [2, 2], CellSize: (276, 228),
            static (look, id) => look with { cover = id }) { ShowsCovers = true },
    ];

    private readonly IdentityView preview = new("preview") { Anchor = Anchor.Stretch, Margin = new(7, 7, 7, 9), showCover = true };
    private readonly Column options = new("options") { ChildSpacing = 8 };
    private readonly Element optionsPanel;
    private readonly Button[] tabs;
    private readonly Button saveButton, cancelButton;
    private readonly Image errorLabel;
    private IdentityLook draft;
    private AppearancePart category = appearanceParts[0];

    /// <param name="key">The player's current appearance, as a number (see <see cref="IdentityKey"/>).</param>
    /// <param name="save">Called with the new appearance when the player presses the save button.</param>
    public IdentityPicker(int key, Action<int> save) : base("IdentityPicker", Skin.WindowPanel)
    {
        draft = IdentityKey.DisplayOrDefault(key);
        Size = (668, 1040);
        Offset = (0, -56);
        // The profile window behind this one is larger and would be visible around it, so make the backdrop darker.
        BackdropColor = BackdropColor.WithAlpha(0.9f);
        tabs = Array.ConvertAll(appearanceParts, Tab);
        saveButton = WindowParts.CreateMainButton("btn_save", SaveButtonText, () => save(draft.key));
        cancelButton = new Button("btn_cancel", Skin.GreyButton, "انصراف")
        {
            Anchor = Anchor.Bottom, Offset = (0, 140), Size = (210, 72), OnClicked = { Close },
        };
        BackKeyAction = cancelButton.ClickIfUsable;
        errorLabel = new Image("errorLabel", Skin.Tooltip.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, 276), Size = (520, 70), Active = false, IsTouchable = false,
            Children = [new Label("ذخیره نشد؛ دوباره امتحان کن.", TextStyles.Heading with { FontSize = 28 }) { Offset = (0, -2) }],
        };
        optionsPanel = new Element("choices")
        {
            Anchor = Anchor.Stretch,
            Children =
            [
                new Row("tabs") { Anchor = Anchor.Top, Offset = (0, 348), ChildSpacing = 8, IsRightToLeft = true, Children = tabs },
                new Image("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Top, Offset = (0, 436), Size = (592, 508), Children = [options] },
            ],
        };
        var stage = new Element("stage")
        {
            Anchor = Anchor.Top, Offset = (0, 86), Size = (596, 252),
            Children = [preview, new Image("frame", "story_frame") { Anchor = Anchor.Stretch }],
        };
        var ribbon = WindowBuilder.CreateTitleRibbon("ظاهر من", width: 420, top: 22);
        this.WithChildren(ribbon, stage, optionsPanel, saveButton, cancelButton, errorLabel);
        SwitchTab(category);
    }

    public void SetSaving(bool saving)
    {
        optionsPanel.IsInteractable = saveButton.IsInteractable = cancelButton.IsInteractable = !saving;
        saveButton.Text = saving ? "در حال ذخیره…" : SaveButtonText;
        saveButton.Label.Scale = new Vector2(saving ? 0.8f : 1);
        errorLabel.Active = false;
    }

    public void ShowError()
    {
        SetSaving(false);
        errorLabel.Active = true;
        Audio.Play("denied");
    }

    private Button Tab(AppearancePart tab) =>
        new(tab.Name, new PanelStyle("look_tab") { TextStyle = TextStyles.ListRowTitle, TextUpwardOffset = 4 }, tab.TabText)
        {
            Size = (192, 80), OnClicked = { () => SwitchTab(tab) },
        };

    private void SwitchTab(AppearancePart newCategory)
    {
        category = newCategory;
        foreach (var (tab, tabCategory) in tabs.Zip(appearanceParts)) tab.Color = tabCategory == newCategory ? selectedTabColor : Color.White;
        options.ClearChildren();
        var firstOptionInRow = newCategory.FirstOptionNumber;
        foreach (var count in newCategory.OptionCountsByRow)
        {
            options.Add(new Row { ChildSpacing = 6, IsRightToLeft = true, Children = [.. Enumerable.Range(firstOptionInRow, count).Select(Option)] });
            firstOptionInRow += count;
        }
        Refresh();
    }

    private IdentityOptionButton Option(int id) => new(id, category.ShowsCovers) { Size = category.CellSize, OnClicked = { () => Select(id) } };

    private void Select(int id)
    {
        draft = category.ReplacePart(draft, id);
        errorLabel.Active = false;
        Refresh();
    }

    private void Refresh()
    {
        preview.SetVisualKey(draft.key);
        foreach (var option in options.GetSelfAndDescendants().OfType<IdentityOptionButton>())
        {
            var appearance = category.ReplacePart(draft, option.Value);
            option.Configure(appearance, selected: appearance == draft);
        }
    }

    /// <summary>A part of the appearance that has its own tab: face, frame or background.</summary>
    /// <param name="FirstOptionNumber">The number of the first option. Faces begin with 1, the others with 0.</param>
    /// <param name="OptionCountsByRow">The number of options in each row.</param>
    /// <param name="ReplacePart">Returns the given appearance with another option for this part.</param>
    private sealed record AppearancePart(
        string Name, string TabText, int FirstOptionNumber, int[] OptionCountsByRow, Point CellSize, Func<IdentityLook, int, IdentityLook> ReplacePart)
    {
        public bool ShowsCovers { get; init; }
    }
}
