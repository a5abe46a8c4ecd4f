using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Warns of a hard level before its heart is spent: the skull of its grade, and a word. A riddle shows that it is one.</summary>
internal sealed class HardLevelBadge : Element
{
    private static readonly string[] gradeNames = ["سخت", "خیلی سخت", "سختترین"];

    public HardLevelBadge() : base("hard")
    {
        var word = new Label("txt_grade", "", TextStyles.PinkTitle with { Size = 24, Outline = 3.6f }) { Anchor = Anchor.Bottom, Offset = (-14, 24) };
        var picture = new Image("skull") { Anchor = Anchor.Stretch, Children = [word], Components = [new PulseAnimation()] };
        Size = (100, 100);
        Add(picture);
        Add(new BadgeUpdater(picture, word));
    }

    private sealed class BadgeUpdater(Image picture, Label word) : Component
    {
        protected override void OnEnabled()
        {
            var grade = LevelManager.THIS.daraje_Level;
            var isHard = grade >= 1 && grade <= gradeNames.Length;
            var isRiddle = LevelManager.THIS.levelData is { IsRiddle: true };
            picture.Active = isHard || isRiddle;
            if (!picture.Active) return;
            picture.Sprite = World.Current.Assets.Sprite(isRiddle ? AdviceTopics.Riddle.SpriteName : $"skull_{grade}");
            word.Text = (isRiddle, isHard) switch
            {
                (true, true) => $"معمای {gradeNames[grade - 1]}",
                (true, false) => "معما",
                _ => gradeNames[grade - 1],
            };
        }
    }
}
