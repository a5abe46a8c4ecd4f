namespace Tarnvik.Account;

/// <summary>Where the player tries on faces, frames and covers. Nothing changes until the draft is saved.</summary>
public sealed class IdentityPicker : Window
{
    private const string SaveWord = "ذخیره";

    private static readonly Color chosenTab = new(1, 0.76f, 0.4f);

    private static readonly Category[] categories =
    [
        new("avatarTab", "چهره", First: 1, Rows: [4, 4, 4], Cell: (136, 154), static (look, id) => look with { avatar = id }),
        new("frameTab", "قاب", First: 0, Rows: [2, 3, 2], Cell: (180, 154), static (look, id) => look with { frame = id }),
        new("coverTab", "زمینه", First: 0, Rows: [2, 2], Cell: (276, 228), static (look, id) => look with { cover = id }) { ShowsCovers = true },
    ];

    private readonly IdentityView preview = new("preview") { Anchor = Anchor.Stretch, Margin = new(7, 7, 7, 9), showCover = true };
    private readonly Column options = new("options") { Gap = 8 };
    private readonly Element choices;
    private readonly Button[] tabs;
    private readonly Button saveButton, cancelButton;
    private readonly Image errorLabel;
    private IdentityLook draft;
    private Category category = categories[0];

    /// <param name="save">Gets the key of the draft.</param>
    public IdentityPicker(int key, Action<int> save) : base("IdentityPicker", Skin.Window)
    {
        draft = IdentityKey.DisplayOrDefault(key);
        Size = (668, 1040);
        Offset = (0, -56);
        // The profile behind it is larger than this window.
        Ground = Ground.WithAlpha(0.9f);
        tabs = Array.ConvertAll(categories, Tab);
        saveButton = MenuParts.MainButton("btn_save", SaveWord, () => save(draft.key));
        cancelButton = new Button("btn_cancel", Skin.Grey, "انصراف")
        {
            Anchor = Anchor.Bottom, Offset = (0, 140), Size = (210, 72), Click = { Close },
        };
        Back = cancelButton.Press;
        errorLabel = new Image("errorLabel", Skin.Tooltip.Picture)
        {
            Anchor = Anchor.Top, Offset = (0, 276), Size = (520, 70), Active = false, Touchable = false,
            Children = [new Label("ذخیره نشد؛ دوباره امتحان کن.", Type.Heading with { Size = 28 }) { Offset = (0, -2) }],
        };
        choices = new Element("choices")
        {
            Anchor = Anchor.Stretch,
            Children =
            [
                new Row("tabs") { Anchor = Anchor.Top, Offset = (0, 348), Gap = 8, FromRight = true, Children = tabs },
                new Image("field", Skin.Inner.Picture) { Anchor = Anchor.Top, Offset = (0, 436), Size = (592, 508), Children = [options] },
            ],
        };
        var stage = new Element("stage")
        {
            Anchor = Anchor.Top, Offset = (0, 86), Size = (596, 252),
            Children = [preview, new Image("frame", "story_frame") { Anchor = Anchor.Stretch }],
        };
        var ribbon = Panels.Ribbon("ظاهر من", width: 420, top: 22);
        this.With(ribbon, stage, choices, saveButton, cancelButton, errorLabel);
        SwitchTab(category);
    }

    public void SetSaving(bool saving)
    {
        choices.Interactable = saveButton.Interactable = cancelButton.Interactable = !saving;
        saveButton.Text = saving ? "در حال ذخیره…" : SaveWord;
        saveButton.Label.Scale = new Vector2(saving ? 0.8f : 1);
        errorLabel.Active = false;
    }

    public void ShowError()
    {
        SetSaving(false);
        errorLabel.Active = true;
        Audio.Play("denied");
    }

    private Button Tab(Category tab) => new(tab.Name, new Look("look_tab") { Text = Type.Name, Lift = 4 }, tab.Word)
    {
        Size = (192, 80), Click = { () => SwitchTab(tab) },
    };

    private void SwitchTab(Category chosen)
    {
        category = chosen;
        foreach (var (tab, its) in tabs.Zip(categories)) tab.Color = its == chosen ? chosenTab : Color.White;
        options.Emptied();
        var next = chosen.First;
        foreach (var count in chosen.Rows)
        {
            options.Add(new Row { Gap = 6, FromRight = true, Children = [.. Enumerable.Range(next, count).Select(Option)] });
            next += count;
        }
        Refresh();
    }

    private IdentityOptionButton Option(int id) => new(id, category.ShowsCovers) { Size = category.Cell, Click = { () => Select(id) } };

    private void Select(int id)
    {
        draft = category.With(draft, id);
        errorLabel.Active = false;
        Refresh();
    }

    private void Refresh()
    {
        preview.SetVisualKey(draft.key);
        foreach (var option in options.Tree().OfType<IdentityOptionButton>())
        {
            var look = category.With(draft, option.Value);
            option.Configure(look, selected: look == draft);
        }
    }

    /// <param name="First">The number of its first option.</param>
    /// <param name="Rows">How many options stand in each.</param>
    /// <param name="With">A look with this part replaced.</param>
    private sealed record Category(string Name, string Word, int First, int[] Rows, Point Cell, Func<IdentityLook, int, IdentityLook> With)
    {
        public bool ShowsCovers { get; init; }
    }
}
