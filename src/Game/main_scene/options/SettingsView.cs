using Tarnvik.Feedback;
using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Music, sounds, vibrations, and who the player is.</summary>
internal static class SettingsView
{
    private static readonly Color light = Color.Hex("#D9C6F7");

    /// <param name="back">The way back to the main page.</param>
    /// <param name="registration">Where a guest gets a name.</param>
    public static Window Build(btn_Handeler hub, Action back, SceneObject registration)
    {
        var window = new Window("Scrol_myOption_and_disOption", Skin.Window) { Active = false, Size = (MenuParts.Width, 774), Offset = (0, -20), Back = back };
        var name = new Label("txt_username", "", Type.Name) { Anchor = Anchor.Right, Offset = (-92, -1) };
        var invite = new Label("txt_invite", "", Type.Name) { Offset = (-20, -1) };
        var register = new Button("btn_sabtenam", Skin.RoundGreen)
        {
            Anchor = Anchor.Left, Offset = (12, 0), Size = (60, 62), Click = { () => registration.Active = true }, Children = [new Image("icon", "edit") { Size = (38, 38), Offset = (0, -2) }],
        };
        hub.group_mgr_in_btnHan.Registered.Add(() =>
        {
            register.Active = false;
            name.Text = Player.Name;
        });
        foreach (var part in (Element[])
        [
            new Image("plaque", Skin.Plaque.Picture) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 14), Size = (380, 94), Children = [new Label("تنظیمات", Skin.Plaque.Text) { Offset = (0, -3) }] },
            new Image("fields", Skin.Inner.Picture)
            {
                Anchor = Anchor.Top, Offset = (0, 88), Size = (592, 368),
                Children =
                [
                    new Column("rows")
                    {
                        Anchor = Anchor.Stretch, Margin = new(14, 16, 14, 16), Gap = 14, Fill = true, Align = (0.5f, 0),
                        Children =
                        [
                            new LoudnessRow("Music", "موسیقی", Skin.RoundViolet, "music_on", "music_off", Loudness.Music),
                            new LoudnessRow("Sound", "صداها", Skin.RoundBlue, "sound_on", "sound_off", Loudness.Sounds),
                            new VibrationRow(),
                        ],
                    },
                ],
            },
            new Image("name", Skin.Field.Picture)
            {
                Anchor = Anchor.Top, Offset = (0, 486), Size = (584, 74),
                Children = [name, new Image("icon", "profile") { Anchor = Anchor.Right, Offset = (-16, 0), Size = (58, 58) }, register],
            },
            new Image("invite", Skin.Field.Picture)
            {
                Anchor = Anchor.Top, Offset = (44, 578), Size = (496, 74),
                Children = [invite, new Label("کد دعوت", Type.Second) { Anchor = Anchor.Right, Offset = (-24, -1) }],
            },
            new Button("btn_copy", Skin.RoundBlue)
            {
                Anchor = Anchor.TopLeft, Offset = (34, 576), Size = (76, 79), Click = { () => World.Current.Platform.Clipboard = OptionGen.my_code_invite },
                Children = [new Image("icon", "copy") { Size = (48, 48), Offset = (0, -3) }],
            },
            new Label($"نسخهٔ {OptionGen.ThisVersion / 1000}.{OptionGen.ThisVersion % 1000 / 100}", Type.Pale with { Color = light }) { Anchor = Anchor.Bottom, Offset = (0, -40) },
            MenuParts.CloseButton(back),
        ]) window.Add(part);
        window.Add(new Frame(hub, name, invite, register));
        return window;
    }

    /// <summary>The counters and the bar step aside for the window.</summary>
    private sealed class Frame(btn_Handeler hub, Label name, Label invite, Button register) : Component, IUpdate
    {
        protected override void OnEnabled()
        {
            name.Text = Player.Name;
            register.Active = group_mgr.CanRegister;
            SetAlpha(0);
        }

        /// <summary>Who registers here gets a new one.</summary>
        public void Update() => invite.Text = OptionGen.my_code_invite;

        protected override void OnDisabled()
        {
            SetAlpha(1);
            World.Current.Store.Save();
        }

        private void SetAlpha(float alpha)
        {
            foreach (var panel in (SceneObject?[])[hub.Panel_coin_gem_onTop, hub.Panel_menu_paein])
            {
                if (panel is Element element) element.Alpha = alpha;
            }
        }
    }
}
