/*
 * Builds the hidden panel that celebrates a win, and plays its animation whenever the panel is
 * enabled. Build creates the title, score and three star slots, then hands the same objects to a
 * Showing component, which fills them from LevelManager. OnEnabled resets the texts and stars
 * before it starts the coroutine, so an earlier showing leaves nothing behind.
 */
using System.Globalization;

namespace Tarnvik;

/// <summary>Shown for a moment after a win: the stars fly in one by one, and the score counts up.</summary>
internal static class WonPanel
{
    private const float FirstStar = 0.35f, NextStar = 0.35f, CountTime = 0.9f;

    public static Canvas Build(LevelManager manager)
    {
        var title = new Label("title", "", Type.Title) { Anchor = Anchor.Top, Offset = (0, 40) };
        var score = new Label("txt_score", "", Type.Amount) { Anchor = Anchor.Bottom, Offset = (0, -50) };
        Image[] stars = [Star(1, -150, 8, 130), Star(2, 0, -22, 160), Star(3, 150, 8, 130)];
        var panel = new Image("Panel_win_levelCompelete", Skin.Window.Picture) { Active = false, Size = (600, 420), Children = [title, .. stars, score] };
        panel.Add(new Showing(title, stars, score));
        // The panel starts inactive and nothing here activates it, so the manager needs this
        // reference to show it.
        manager.Panel_win_levelCompelete = panel;
        return new Canvas("Canvas_won", Layers.Windows - 1) { Children = [panel] };
    }

    private static Image Star(int number, float x, float y, float size) => new($"star_{number}", "star_slot")
    {
        Offset = (x, y), Size = (size, size), Children = [new Image("lit", "star_lit") { Anchor = Anchor.Stretch, Active = false }],
    };

    private sealed class Showing(Label title, Image[] stars, Label score) : Component
    {
        protected override void OnEnabled()
        {
            var manager = LevelManager.THIS;
            title.Text = $"مرحله {manager.currentLevel} تمام شد!";
            score.Text = "0";
            // Each star's first child is its lit picture, so that picture must stay first in Star.
            foreach (var star in stars) star.Children[0].Active = false;
            Run(Show(manager.stars, LevelManager.Score));
        }

        private IEnumerator Show(int earned, int points)
        {
            var tweens = World.Current.Tweens;
            yield return tweens.To(0.32f, share => Object.Scale = new Vector2(0.8f + 0.2f * share), this).With(Eases.OutBack);
            yield return Wait.Seconds(FirstStar);
            // This tween isn't awaited, so the score counts while the stars arrive. Three stars
            // take 1.05 seconds, the count 0.9.
            tweens.To(CountTime, share => score.Text = ((int)(points * share)).ToString(CultureInfo.InvariantCulture), this);
            // Math.Min keeps the index inside the three slots, even if more stars were earned.
            for (var i = 0; i < Math.Min(earned, stars.Length); i++)
            {
                var lit = stars[i].Children[0];
                lit.Active = true;
                // The star shrinks from 2.4 times its size to exactly 1.
                tweens.To(0.3f, share => lit.Scale = new Vector2(2.4f - 1.4f * share), this).With(Eases.OutCubic);
                SoundBase.Instance.PlayOneShot(SoundBase.Instance.star.ElementAtOrDefault(i));
                yield return Wait.Seconds(NextStar);
            }
        }
    }
}
