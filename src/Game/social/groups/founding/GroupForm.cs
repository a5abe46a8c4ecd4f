/*
 * Holds the three settings that founding and editing have in common, and turns them into request
 * values. The type changes through SelectType and the level through the two stepper methods; each
 * updates the property and its display together. The owner reads the properties or calls
 * SaveAndGetValues when it sends its request. Without a group the form starts with no description,
 * level 0 and the public type.
 */
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>What an admin says of a group, at its founding and later: its description, who may join, and from which level on.</summary>
public sealed class GroupForm : Element
{
    private const int LevelStep = 50, MaxDescriptionLength = 80;
    private const string PublicToggleName = "tgl_public", PrivateToggleName = "tgl_private";

    private readonly TextField disc_GRP_Input = new("disc_GRP_Input", Skin.Field, "گروهت را معرفی کن")
    {
        Size = (580, 112), Wraps = true, MaxLength = MaxDescriptionLength,
    };

    private readonly Label txt_level_need = new("txt_level_need", "", TextStyles.Number with { Size = 32 });
    private readonly Element typeCards = new("tgl_GroupType") { Anchor = Anchor.Top, Offset = (0, 222), Size = (580, 104) };

    public GroupForm(GroupRecord? group) : base("form")
    {
        Anchor = Anchor.TopEdge;
        Size = (Auto, 450);
        // int.MaxValue means that no practical length limit is applied here, unlike in the group's
        // window, which cuts at a fixed length.
        disc_GRP_Input.Text = UntrustedText.Sanitize(group?.Description ?? "", int.MaxValue);
        MinLevel = group?.MinLevel ?? 0;
        // Also draws the two cards, so typeCards is filled before it is added to the form.
        SelectType(group?.IsPrivate ?? false);
        this.With(
            Heading("دربارهٔ گروه").TopRight(32, 0), disc_GRP_Input.TopRight(22, 44),
            Heading("نوع گروه").TopRight(32, 174), typeCards,
            Heading("کمترین مرحله").TopRight(32, 354), new Label("برای عضو شدن", RowParts.SecondLineStyle(mine: false)).TopRight(32, 394),
            LevelStepper().TopLeft(22, 350));
    }

    /// <summary>
    /// Separators are replaced at each reading, so the value sent can differ from the text that the
    /// field shows.
    /// </summary>
    public string Description => ServerRecord.ReplaceSeparators(disc_GRP_Input.Text);

    public bool IsPrivate { get; private set; }

    /// <summary>
    /// The setter writes the label too, so a change of level needs no separate redraw.
    /// </summary>
    public int MinLevel
    {
        get;
        private set
        {
            field = value;
            txt_level_need.Text = $"{value}";
        }
    }

    public static Label Heading(string text) => new(text, TextStyles.Body with { Size = 26 });

    /// <summary>Notes the chosen type, and gives what both requests say.</summary>
    public (string, object)[] SaveAndGetValues()
    {
        // The type is stored under the toggle's name when the values are gathered, thus before any
        // answer from the server.
        World.Current.Store.Set("GroupType", IsPrivate ? PrivateToggleName : PublicToggleName);
        return [("disc_GRP", Description), ("level_need", MinLevel), ("type_GRP", IsPrivate ? 1 : 0)];
    }

    private void plus_stepper_level_need()
    {
        // The test leaves room for a whole step. With a highest level of 120, a press at 50 gives
        // 100, since 50 is at most 70; a press at 100 only shows the message, as 150 would be too
        // high.
        if (MinLevel <= Player.HighestLevel - LevelStep) MinLevel += LevelStep;
        else Toast.ShowShort("anim_text_error_msg", "کمترین مرحله نمیتواند از مرحلهٔ خودت بالاتر باشد.");
    }

    private void mins_stepper_level_need()
    {
        // Keeps the level from going below 0. A loaded level need not be a multiple of 50: 70 goes
        // down to 20 and then stays there.
        if (MinLevel >= LevelStep) MinLevel -= LevelStep;
    }

    private Element LevelStepper() => new("stepper")
    {
        Size = (340, 82),
        Children =
        [
            new Image("pill", Skin.Pill.SpriteName) { Size = (290, 66), ScalesWithHeight = true, Children = [txt_level_need] },
            UiParts.IconButton("btn_plus", Skin.RoundGreenButton, "plus", 78, plus_stepper_level_need, sign: 48).TopLeft(0, 0),
            UiParts.IconButton("btn_minus", Skin.RoundOrangeButton, "minus", 78, mins_stepper_level_need, sign: 48).TopRight(0, 0),
        ],
    };

    private void SelectType(bool isPrivate)
    {
        // Must be set before the cards are made, because TypeCard compares against it. Both cards
        // are made anew, as style and check mark are fixed at creation.
        IsPrivate = isPrivate;
        typeCards.ClearChildren();
        typeCards.Add(TypeCard(PublicToggleName, isPrivate: false, "ورود آزاد").TopRight(0, 0));
        typeCards.Add(TypeCard(PrivateToggleName, isPrivate: true, "با تأیید مدیر").TopLeft(0, 0));
    }

    private Panel TypeCard(string name, bool isPrivate, string meaning)
    {
        var chosen = isPrivate == IsPrivate;
        // A touch removes this very card and puts a new pair in its place, so do not keep a
        // reference to a card.
        var card = RowParts.RowPanel(name, chosen, 104, () => SelectType(isPrivate),
            RowParts.AtRight(50, new Image("icon", isPrivate ? "lock" : "unlock") { Size = (64, 64), KeepAspect = true }),
            RowParts.TextRows(92,
                [new Label(GroupUi.TypeText(isPrivate), RowParts.NameStyle(chosen))],
                new Label(meaning, RowParts.SecondLineStyle(chosen))),
            chosen ? RowParts.AtLeft(40, new Image("check", "check") { Size = (50, 50) }) : null);
        card.Size = (284, 104);
        return card;
    }
}
