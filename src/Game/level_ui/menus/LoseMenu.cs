using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>After a lost level: what was missing, and the way to another try.</summary>
internal static class LoseMenu
{
    public static Window Build()
    {
        var reason = new Label("reason", "", TextStyles.Heading)
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 326), Size = (560, 44), MinFontSize = 22,
        };
        var window = new Window("MenuFailed", Skin.WindowPanel)
        {
            Active = false, Size = (MenuParts.Width, 700), Offset = (0, -20), Back = ReturnToMap,
            Children =
            [
                Panels.Ribbon("این بار نشد"),
                new Image("heart", "heart_broken")
                {
                    Anchor = Anchor.Top,
                    Pivot = (0.5f, 0.5f),
                    Offset = (0, 194),
                    Size = (196, 196),
                    Components = [new PulseAnimation { Seconds = 2.4f, MaxScale = 1.05f }],
                },
                reason,
                TargetGUIGroup.UnmetGoalsPanel("اینها مانده بود", top: 364, height: 196),
                MenuParts.MainButton("btn_again", "دوباره", RetryLevel, MenuParts.ForwardIcon()),
                MenuParts.CloseButton(ReturnToMap),
            ],
        };
        window.Add(new ReasonUpdater(reason));
        return window;
    }

    private static void ReturnToMap() => GUIUtils.ReturnToMap(MenuReference.THIS?.MenuFailed);

    /// <summary>To the map, where the panel of the same level opens: boosters can be taken along into the next try.</summary>
    private static void RetryLevel() => GUIUtils.ReturnToMap(MenuReference.THIS?.MenuFailed, static () => InitScript.OpenMenuPlay(LevelManager.THIS.currentLevel));

    private sealed class ReasonUpdater(Label text) : Component
    {
        protected override void OnEnabled()
        {
            Audio.Play("gameOver_1");
            text.Text = ReasonFor(LevelManager.THIS);
        }

        private static string ReasonFor(LevelManager manager)
        {
            if (manager.IsLostByBomb) return "بمبها خنثی نشدند";
            if (manager.noTip) return "دیگر هیچ حرکتی ممکن نبود";
            var missed = manager.levelData?.TargetCounters.Find(static goal => !goal.IsTotalTargetReached())?.targetLevel;
            // What an object of the board wants is written as a task, which is no reason.
            return missed is { runtimeDescription: null } ? missed.GetFailedDescription() : "به هدف نرسیدی";
        }
    }
}
