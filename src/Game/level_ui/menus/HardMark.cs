using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Warns of a hard level before its heart is spent: the skull of its grade, and a word.</summary>
internal sealed class HardMark : Element
{
    private static readonly string[] grades = ["سخت", "خیلی سخت", "سختترین"];

    public HardMark() : base("hard")
    {
        var word = new Label("txt_grade", "", Type.PinkTitle with { Size = 24, Outline = 3.6f }) { Anchor = Anchor.Bottom, Offset = (-14, 24) };
        var skull = new Image("skull") { Anchor = Anchor.Stretch, Children = [word], Components = [new Breathing()] };
        Size = (100, 100);
        Add(skull);
        Add(new Grade(skull, word));
    }

    private sealed class Grade(Image skull, Label word) : Component
    {
        protected override void OnEnabled()
        {
            var grade = LevelManager.THIS.daraje_Level;
            skull.Active = grade >= 1 && grade <= grades.Length;
            if (!skull.Active) return;
            skull.Sprite = World.Current.Assets.Sprite($"skull_{grade}");
            word.Text = grades[grade - 1];
        }
    }
}
