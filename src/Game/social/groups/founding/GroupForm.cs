using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>What an admin says of a group, at its founding and later: its description, who may join, and from which level on.</summary>
public sealed class GroupForm : Element
{
    private const int Step = 50, LongestDescription = 80;
    private const string Public = "tgl_public", Private = "tgl_private";

    private readonly TextField disc_GRP_Input = new("disc_GRP_Input", Skin.Field, "گروهت را معرفی کن")
    {
        Size = (580, 112), Wraps = true, MaxLength = LongestDescription,
    };

    private readonly Label txt_level_need = new("txt_level_need", "", Type.Number with { Size = 32 });
    private readonly Element types = new("tgl_GroupType") { Anchor = Anchor.Top, Offset = (0, 222), Size = (580, 104) };

    public GroupForm(GroupRecord? group) : base("form")
    {
        Anchor = Anchor.TopEdge;
        Size = (Auto, 450);
        disc_GRP_Input.Text = OthersText.Plain(group?.Description ?? "", int.MaxValue);
        LevelNeed = group?.LevelNeed ?? 0;
        Choose(group?.IsPrivate ?? false);
        this.With(
            Heading("دربارهٔ گروه").TopRight(32, 0), disc_GRP_Input.TopRight(22, 44),
            Heading("نوع گروه").TopRight(32, 174), types,
            Heading("کمترین مرحله").TopRight(32, 354), new Label("برای عضو شدن", RowParts.SecondStyle(mine: false)).TopRight(32, 394),
            Stepper().TopLeft(22, 350));
    }

    public string Description => Record.Clean(disc_GRP_Input.Text);

    public bool IsPrivate { get; private set; }

    public int LevelNeed
    {
        get;
        private set
        {
            field = value;
            txt_level_need.Text = $"{value}";
        }
    }

    public static Label Heading(string text) => new(text, Type.Body with { Size = 26 });

    /// <summary>Notes the chosen type, and gives what both requests say.</summary>
    public (string, object)[] Submit()
    {
        World.Current.Store.Set("GroupType", IsPrivate ? Private : Public);
        return [("disc_GRP", Description), ("level_need", LevelNeed), ("type_GRP", IsPrivate ? 1 : 0)];
    }

    private void plus_stepper_level_need()
    {
        if (LevelNeed <= Player.HighestLevel - Step) LevelNeed += Step;
        else Toast.Remark("anim_text_error_msg", "کمترین مرحله نمیتواند از مرحلهٔ خودت بالاتر باشد.");
    }

    private void mins_stepper_level_need()
    {
        if (LevelNeed >= Step) LevelNeed -= Step;
    }

    private Element Stepper() => new("stepper")
    {
        Size = (340, 82),
        Children =
        [
            new Image("pill", Skin.Pill.Picture) { Size = (290, 66), KeepsHeight = true, Children = [txt_level_need] },
            Parts.Round("btn_plus", Skin.RoundGreen, "plus", 78, plus_stepper_level_need, sign: 48).TopLeft(0, 0),
            Parts.Round("btn_minus", Skin.RoundOrange, "minus", 78, mins_stepper_level_need, sign: 48).TopRight(0, 0),
        ],
    };

    private void Choose(bool isPrivate)
    {
        IsPrivate = isPrivate;
        types.Emptied();
        types.Add(TypeCard(Public, isPrivate: false, "ورود آزاد").TopRight(0, 0));
        types.Add(TypeCard(Private, isPrivate: true, "با تأیید مدیر").TopLeft(0, 0));
    }

    private Panel TypeCard(string name, bool isPrivate, string meaning)
    {
        var chosen = isPrivate == IsPrivate;
        var card = RowParts.Ground(name, chosen, 104, () => Choose(isPrivate),
            RowParts.AtRight(50, new Image("icon", isPrivate ? "lock" : "unlock") { Size = (64, 64), KeepAspect = true }),
            RowParts.Lines(92,
                [new Label(GroupParts.TypeOf(isPrivate), RowParts.NameStyle(chosen))],
                new Label(meaning, RowParts.SecondStyle(chosen))),
            chosen ? RowParts.AtLeft(40, new Image("check", "check") { Size = (50, 50) }) : null);
        card.Size = (284, 104);
        return card;
    }
}
