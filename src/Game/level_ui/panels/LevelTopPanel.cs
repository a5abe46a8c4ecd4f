/*
 * Assembles the panel above the board from a title label, a goal tray, a progress bar and the
 * counter that the caller passes in. Build only lays these out: TargetGUIGroup and
 * ProgressBarScript are attached to the goals and the bar, while the title label carries its own
 * updater, which rewrites the text on level events.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The panel above the board. It shows the level's number and goals, the score with the stars, and the remaining moves or time.</summary>
internal static class LevelTopPanel
{
    public static Element Build(MovesOrTimeCounter medallion)
    {
        var goals = new Row("Goals")
        {
            Anchor = Anchor.Stretch, Margin = new(12, 4, 12, 4), IsRightToLeft = true, Components = [new TargetGUIGroup()],
        };
        return new Panel("TopPanel", Skin.LevelTopPanel)
        {
            Anchor = Anchor.Top,
            Offset = (0, -8),
            Children =
            [
                new LevelTitleLabel { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (187, 36) },
                new Image("GoalTray", Skin.GoalBackground.SpriteName)
                {
                    Anchor = Anchor.TopLeft,
                    Offset = (22, 58),
                    Size = (330, 96),
                    Children = [goals],
                },
                new ProgressBar("ProgressBar", Skin.GreenBar)
                {
                    Anchor = Anchor.TopLeft,
                    Offset = (22, 158),
                    Size = (330, 40),
                    Components = [new ProgressBarScript()],
                },
                medallion,
            ],
        };
    }

    /// <summary>Shows the title of the level. If the level has several boards, also shows the number of the current board.</summary>
    private sealed class LevelTitleLabel : Label
    {
        public LevelTitleLabel() : base("txt_level", "", TextStyles.Title with { FontSize = 30, OutlineWidth = 4 })
        {
            Size = (320, 44);
            MinFontSize = 20;
            // Attached to the label itself, which is why UpdateText can cast Object to Label.
            Add(new TextUpdater());
        }

        private sealed class TextUpdater : Component
        {
            protected override void OnEnabled()
            {
                // Both events are needed: the first brings a new title, the second a new board
                // number within the same level. Until one is raised, the label stays empty.
                LevelManager.OnEnterGame += UpdateText;
                LevelManager.OnSublevelChanged += UpdateText;
            }

            protected override void OnDisabled()
            {
                LevelManager.OnEnterGame -= UpdateText;
                LevelManager.OnSublevelChanged -= UpdateText;
            }

            private void UpdateText()
            {
                var manager = LevelManager.THIS;
                // Requires loaded level data. With one board only the title is shown; with three
                // boards and CurrentSubLevel at 2, the text after the title says page 2 of 3.
                var boards = manager.levelData!.fields.Count;
                ((Label)Object).Text = LevelTitle.GetTitle(manager) + (boards > 1 ? $"، صفحهٔ {manager.CurrentSubLevel} از {boards}" : "");
            }
        }
    }
}
