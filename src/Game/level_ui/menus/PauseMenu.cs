using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.LevelUi;

/// <summary>Creates the pause window, in which the player can change settings, or restart or leave the level.</summary>
internal static class PauseMenu
{
    private static readonly string escapeLevelExitWarning = $"اگر بیرون بروی، فرار بعدی فرداست یا پس از {EscapeLevelRules.WinsToUnlockNextEscape} برد تازه";

    public static Window Build()
    {
        var window = new Window("Settings", Skin.WindowPanel) { Active = false, Size = (WindowParts.DefaultWindowWidth, 690), Offset = (0, -30) };
        window.BackKeyAction = window.Close;
        var rows = AddSoundAndVibrationRows(
            new Column("rows") { Anchor = Anchor.Top, Offset = (0, 16), Size = (564, Element.AutoSize), ChildSpacing = 14, StretchesChildren = true });
        var fields = new Image("fields", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Top, Offset = (0, 88), Children = [rows] };
        var heartCostImage = WindowParts.CreateHeartCostIcon();
        var warningLabel = new Label("txt_warning", "", TextStyles.Heading with { FontSize = 26 })
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Size = (580, 44), MinFontSize = 20,
        };
        warningLabel.Add(new ValueWatcher<string>(GetLevelExitWarning, text => warningLabel.Text = text));
        var restartButton = CreateButtonWithIcon("btn_again", Skin.BlueButton, "refresh", "از نو", Again);
        restartButton.Label.Offset = (4, -5);
        restartButton.Add(heartCostImage);
        restartButton.Add(new VisibilityEvents { Opened = () => heartCostImage.Active = !LevelManager.THIS.chalesh_fararZur_Active });
        heartCostImage.Anchor = Anchor.Left;
        heartCostImage.Offset = (16, -5);
        heartCostImage.Size = (62, 62);
        window.WithChildren(
            WindowBuilder.CreateTitlePlaque("مکث"),
            fields,
            warningLabel,
            new Row("ways")
            {
                Anchor = Anchor.Bottom, Offset = (0, -46), ChildSpacing = 20, IsRightToLeft = true,
                Children = [restartButton, CreateButtonWithIcon("btn_leave", Skin.OrangeButton, "leave", "خروج", Leave)],
            },
            WindowParts.CreateCloseButton(window.Close));
        window.Add(new ValueWatcher<float>(() => rows.Height, height =>
        {
            fields.Size = (592, height + 40);
            warningLabel.Offset = (0, height + 176);
            window.Size = (WindowParts.DefaultWindowWidth, height + 362);
        }));
        // Save only when the window closes, because a slider changes its value many times while it is dragged.
        window.Add(new VisibilityEvents { Closed = static () => World.Current.Storage.TrySave() });
        return window;

        void Again()
        {
            var manager = LevelManager.THIS;
            if (manager.IsWon) GUIUtils.ReplayWonLevel(window);
            // An escape (a timed level) costs no heart, so restart it even if the player has no hearts.
            else if (manager.chalesh_fararZur_Active) manager.RestartLevel();
            else GUIUtils.StartGame();
        }

        void Leave()
        {
            if (LevelManager.THIS.IsWon) GUIUtils.ContinueAfterWin(window);
            else GUIUtils.ReturnToMap(window);
        }
    }

    /// <summary>Adds the settings for music, sounds and vibration to a column. Also used by the settings window of the main page.</summary>
    public static Column AddSoundAndVibrationRows(Column rows)
    {
        // Hide this row until a gamepad is found. Finding one takes time, and the player may connect one while the window is open.
        var vibrationRow = new VibrationSettingsRow { Active = false };
        rows.Add(new ValueWatcher<bool>(static () => World.Current.Platform.CanVibrateGamepad, canRumble => vibrationRow.Active = canRumble));
        return rows.WithChildren(
            new VolumeSettingsRow("Music", "موسیقی", Skin.RoundVioletButton, "music_on", "music_off", VolumeSetting.Music),
            new VolumeSettingsRow("Sound", "صداها", Skin.RoundBlueButton, "sound_on", "sound_off", VolumeSetting.Sounds),
            vibrationRow);
    }

    private static Button CreateButtonWithIcon(string name, PanelStyle style, string iconSpriteName, string text, Action onClick)
    {
        var iconImage = new Image("icon", iconSpriteName) { Anchor = Anchor.Right, Offset = (-22, -5), Size = (52, 52) };
        var button = new Button(name, style, text) { Size = (278, 84), OnClicked = { onClick }, Children = [iconImage] };
        button.Label.Offset = (-24, -5);
        return button;
    }

    /// <summary>Returns a warning about what the player loses by leaving. A level costs a heart at the start, and only a win gives the heart back.</summary>
    private static string GetLevelExitWarning() =>
        LevelManager.THIS.chalesh_fararZur_Active ? escapeLevelExitWarning
        : LevelManager.THIS.IsWon ? "این مرحله را بردی؛ بمان تا ستارههایت را ببینی"
        : Hearts.AreHeartsInfinite ? "قلب بیپایان داری؛ قلبی از دست نمیدهی"
        : InitScript.Instance.HasLevelCostLife ? "اگر بیرون بروی، قلب این مرحله را از دست میدهی"
        : "این مرحله قلبی از تو نگرفته است";
}
