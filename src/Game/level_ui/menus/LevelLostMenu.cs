using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Creates the window that opens after a lost level. It shows the goals that weren't reached, and offers another try.</summary>
internal static class LevelLostMenu
{
    public static Window Build()
    {
        var reasonLabel = new Label("reason", "", TextStyles.Heading)
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 326), Size = (560, 44), MinFontSize = 22,
        };
        var window = new Window("MenuFailed", Skin.WindowPanel)
        {
            Active = false, Size = (WindowParts.DefaultWindowWidth, 700), Offset = (0, -20), BackKeyAction = ReturnToMap,
            Children =
            [
                WindowBuilder.CreateTitleRibbon("این بار نشد"),
                new Image("heart", "heart_broken")
                {
                    Anchor = Anchor.Top,
                    Pivot = (0.5f, 0.5f),
                    Offset = (0, 194),
                    Size = (196, 196),
                    Components = [new PulseAnimation { PeriodSeconds = 2.4f, MaxScale = 1.05f }],
                },
                reasonLabel,
                TargetGUIGroup.CreateUnmetGoalsPanel("اینها مانده بود", top: 364, height: 196),
                WindowParts.CreateMainButton("btn_again", "دوباره", RetryLevel, WindowParts.CreateArrowIcon()),
                WindowParts.CreateCloseButton(ReturnToMap),
            ],
        };
        window.Add(new LossReasonUpdater(reasonLabel));
        return window;
    }

    private static void ReturnToMap() => GUIUtils.ReturnToMap(MenuReference.THIS?.MenuFailed);

    /// <summary>Returns to the map and opens the start window of the same level, in which the player can choose boosters for the next try.</summary>
    private static void RetryLevel() =>
        GUIUtils.ReturnToMap(MenuReference.THIS?.MenuFailed, static () => InitScript.OpenMenuPlay(LevelManager.THIS.currentLevel));

    private sealed class LossReasonUpdater(Label reasonLabel) : Component
    {
        protected override void OnEnabled()
        {
            Audio.Play("gameOver_1");
            reasonLabel.Text = GetReason(LevelManager.THIS);
        }

        private static string GetReason(LevelManager manager)
        {
            if (manager.IsLostByBomb) return "بمبها خنثی نشدند";
            if (manager.noTip) return "دیگر هیچ حرکتی ممکن نبود";
            var unmetGoal = manager.levelData?.TargetCounters.Find(static goal => !goal.IsTotalTargetReached())?.targetLevel;
            // Goals to clear objects, such as vases, have a runtimeDescription but no text for a lost level. For these goals, show a general reason.
            return unmetGoal is { runtimeDescription: null } ? unmetGoal.GetFailedDescription() : "به هدف نرسیدی";
        }
    }
}
