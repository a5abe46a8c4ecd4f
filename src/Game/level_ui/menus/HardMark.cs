/*
 * Marks the current level as hard, as a riddle or as both, using one picture and one word. The
 * nested Grade component reads LevelManager on enabling and hides the picture when neither
 * applies; while it stays enabled, later changes to the level aren't followed.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Warns of a hard level before its heart is spent: the skull of its grade, and a word. A riddle shows that it is one.</summary>
internal sealed class HardMark : Element
{
    private static readonly string[] grades = ["سخت", "خیلی سخت", "سختترین"];

    public HardMark() : base("hard")
    {
        var word = new Label("txt_grade", "", Type.PinkTitle with { Size = 24, Outline = 3.6f }) { Anchor = Anchor.Bottom, Offset = (-14, 24) };
        var picture = new Image("skull") { Anchor = Anchor.Stretch, Children = [word], Components = [new Breathing()] };
        Size = (100, 100);
        Add(picture);
        Add(new Grade(picture, word));
    }

    private sealed class Grade(Image picture, Label word) : Component
    {
        protected override void OnEnabled()
        {
            var grade = LevelManager.THIS.daraje_Level;
            // This range check guards the index grade - 1 below. Grade 3 reads the last name, at
            // index 2.
            var isHard = grade >= 1 && grade <= grades.Length;
            var isRiddle = LevelManager.THIS.levelData is { IsRiddle: true };
            picture.Active = isHard || isRiddle;
            // After this return, a level that isn't a riddle must be hard, so the default case of
            // the switch below can index the names without another check.
            if (!picture.Active) return;
            picture.Sprite = World.Current.Assets.Sprite(isRiddle ? Sights.Riddle.Picture : $"skull_{grade}");
            word.Text = (isRiddle, isHard) switch
            {
                (true, true) => $"معمای {grades[grade - 1]}",
                (true, false) => "معما",
                _ => grades[grade - 1],
            };
        }
    }
}
