/*
 * Collects a group's description, privacy and minimum level, for a new group as well as for one
 * that is edited. The constructor fills it from a record; without one it starts with an empty
 * description, level 0 and a public group. Touches on the stepper and the privacy cards change
 * only the form's own MinLevel and IsPrivate. The form sends nothing itself: its owner calls
 * SavePrivacyAndGetRequestValues on submit and adds the result to its own request.
 */
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The form for creating or editing a group. It contains the description, the type and the minimum level.</summary>
public sealed class GroupForm : Element
{
    private const int LevelsPerStepperClick = 50, MaxDescriptionLength = 80;
    /// <summary>
    /// These name the cards and are also the values stored under "GroupType", so renaming one
    /// changes what is stored.
    /// </summary>
    private const string PublicToggleName = "tgl_public", PrivateToggleName = "tgl_private";

    private readonly TextField disc_GRP_Input = new("disc_GRP_Input", Skin.Field, "گروهت را معرفی کن")
    {
        Size = (580, 112), WrapsLines = true, MaxLength = MaxDescriptionLength,
    };

    private readonly Label txt_level_need = new("txt_level_need", "", TextStyles.Number with { FontSize = 32 });
    private readonly Element privacyCards = new("tgl_GroupType") { Anchor = Anchor.Top, Offset = (0, 222), Size = (580, 104) };

    public GroupForm(GroupRecord? group) : base("form")
    {
        Anchor = Anchor.StretchAlongTop;
        Size = (AutoSize, 450);
        disc_GRP_Input.Text = PlayerWrittenTextFormatter.Sanitize(group?.Description ?? "", int.MaxValue);
        MinLevel = group?.MinLevel ?? 0;
        // Needed even for a public group, because this call also builds the cards; without it
        // their container would stay empty.
        SelectPrivacy(group?.IsPrivate ?? false);
        this.WithChildren(
            CreateHeading("دربارهٔ گروه").WithTopRightAt(32, 0), disc_GRP_Input.WithTopRightAt(22, 44),
            CreateHeading("نوع گروه").WithTopRightAt(32, 174), privacyCards,
            CreateHeading("کمترین مرحله").WithTopRightAt(32, 354),
            new Label("برای عضو شدن", RowElementFactory.GetSecondLineStyle(isOwnRow: false)).WithTopRightAt(32, 394),
            CreateMinLevelStepper().WithTopLeftAt(22, 350));
    }

    /// <summary>
    /// Replaced on each read, so the input field keeps what the player typed, while the request and
    /// the edited record get the same text.
    /// </summary>
    public string Description => ServerResponseRecord.ReplaceReservedCharacters(disc_GRP_Input.Text);

    public bool IsPrivate { get; private set; }

    public int MinLevel
    {
        get;
        private set
        {
            // The label is written only here, so level changes must go through this setter to
            // become visible.
            field = value;
            txt_level_need.Text = $"{value}";
        }
    }

    public static Label CreateHeading(string text) => new(text, TextStyles.BodyText with { FontSize = 26 });

    /// <summary>Stores the selected group type on the device. Returns the form's values for a server request that creates or edits a group.</summary>
    public (string, object)[] SavePrivacyAndGetRequestValues()
    {
        // Stored before the server answers, so the choice is kept even if the request fails.
        World.Current.Storage.Set("GroupType", IsPrivate ? PrivateToggleName : PublicToggleName);
        return [("disc_GRP", Description), ("level_need", MinLevel), ("type_GRP", IsPrivate ? 1 : 0)];
    }

    private void plus_stepper_level_need()
    {
        // Tests the level after the step. With a highest level of 120, 0 goes to 50 and then to
        // 100, but at 100 the limit is 70, so the toast appears instead.
        if (MinLevel <= Player.HighestLevel - LevelsPerStepperClick) MinLevel += LevelsPerStepperClick;
        else Toast.ShowShort("anim_text_error_msg", "کمترین مرحله نمیتواند از مرحلهٔ خودت بالاتر باشد.");
    }

    private void mins_stepper_level_need()
    {
        // Below one full step nothing happens, so the level can't become negative: 50 goes to 0,
        // but 30 stays 30.
        if (MinLevel >= LevelsPerStepperClick) MinLevel -= LevelsPerStepperClick;
    }

    private Element CreateMinLevelStepper() => new("stepper")
    {
        Size = (340, 82),
        Children =
        [
            new Image("pill", Skin.CounterBackground.SpriteName) { Size = (290, 66), ScalesBordersWithHeight = true, Children = [txt_level_need] },
            UiFactory.CreateIconButton("btn_plus", Skin.RoundGreenButton, "plus", 78, plus_stepper_level_need, iconSize: 48).WithTopLeftAt(0, 0),
            UiFactory.CreateIconButton("btn_minus", Skin.RoundOrangeButton, "minus", 78, mins_stepper_level_need, iconSize: 48).WithTopRightAt(0, 0),
        ],
    };

    private void SelectPrivacy(bool isPrivate)
    {
        // Must come before the cards are created, because each compares itself with IsPrivate to
        // see whether it is selected.
        IsPrivate = isPrivate;
        // Both cards are built anew on each selection; without clearing, two more would pile up
        // each time.
        privacyCards.ClearChildren();
        privacyCards.Add(CreatePrivacyCard(PublicToggleName, isPrivate: false, "ورود آزاد").WithTopRightAt(0, 0));
        privacyCards.Add(CreatePrivacyCard(PrivateToggleName, isPrivate: true, "با تأیید مدیر").WithTopLeftAt(0, 0));
    }

    private Panel CreatePrivacyCard(string name, bool isPrivate, string description)
    {
        var isSelected = isPrivate == IsPrivate;
        var card = RowElementFactory.CreateRowPanel(name, isSelected, 104, () => SelectPrivacy(isPrivate),
            RowElementFactory.AlignRight(50, new Image("icon", isPrivate ? "lock" : "unlock") { Size = (64, 64), KeepsAspectRatio = true }),
            RowElementFactory.CreateTextLines(92,
                [new Label(GroupWindowHelpers.GetPrivacyText(isPrivate), RowElementFactory.GetNameStyle(isSelected))],
                new Label(description, RowElementFactory.GetSecondLineStyle(isSelected))),
            isSelected ? RowElementFactory.AlignLeft(40, new Image("check", "check") { Size = (50, 50) }) : null);
        card.Size = (284, 104);
        return card;
    }
}
