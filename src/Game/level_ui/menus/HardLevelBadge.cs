/*
 * Shows a skull with a difficulty word, or a riddle picture, for the current level. The
 * constructor builds the picture and label, and the nested BadgeUpdater refills them from
 * LevelManager whenever it is enabled, so a level change is picked up at the next enabling.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Warns of a hard level before the player spends a heart on it. Also marks levels that are riddles.</summary>
internal sealed class HardLevelBadge : Element
{
    private static readonly string[] difficultyNames = ["سخت", "خیلی سخت", "سختترین"];

    public HardLevelBadge() : base("hard")
    {
        var difficultyLabel = new Label(
            "txt_grade", "", TextStyles.TitleOnPink with { FontSize = 24, OutlineWidth = 3.6f })
        { Anchor = Anchor.Bottom, Offset = (-14, 24) };
        var badgeImage = new Image("skull") { Anchor = Anchor.Stretch, Children = [difficultyLabel], Components = [new PulseAnimation()] };
        Size = (100, 100);
        Add(badgeImage);
        // Attached to the outer element because it hides the inner picture; it must not switch off
        // its own element.
        Add(new BadgeUpdater(badgeImage, difficultyLabel));
    }

    private sealed class BadgeUpdater(Image badgeImage, Label difficultyLabel) : Component
    {
        protected override void OnEnabled()
        {
            var grade = LevelManager.THIS.daraje_Level;
            // Grades 1 to 3 have a name. Grade 2 gives "skull_2" and the name at index 1; grade 0
            // or 4 shows no badge unless the level is a riddle.
            var isHard = grade >= 1 && grade <= difficultyNames.Length;
            var isRiddle = LevelManager.THIS.levelData is { IsRiddle: true };
            badgeImage.Active = isHard || isRiddle;
            if (!badgeImage.Active) return;
            badgeImage.Sprite = World.Current.Assets.GetSprite(isRiddle ? GameplayAdviceTopics.RiddleLevelTopic.SpriteName : $"skull_{grade}");
            difficultyLabel.Text = (isRiddle, isHard) switch
            {
                (true, true) => $"معمای {difficultyNames[grade - 1]}",
                (true, false) => "معما",
                _ => difficultyNames[grade - 1],
            };
        }
    }
}
