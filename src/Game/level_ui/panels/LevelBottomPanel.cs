using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The panel below the board. It contains the boosters, the settings button, and a text that explains the active booster.</summary>
internal static class LevelBottomPanel
{
    public static Button CreateSettingsButton() => new("btn_setting_gamPlay", Skin.RoundVioletButton)
    {
        Anchor = Anchor.BottomLeft, Offset = (28, -96),
        Children = [new Image("icon", "gear") { Size = (60, 60), Offset = (0, -2) }],
    };

    public static Element Build(LevelManager manager, Button settingsButton)
    {
        var row = new Row("Boosters") { Anchor = Anchor.BottomRight, Offset = (-14, -74), ChildSpacing = -8, IsRightToLeft = true };
        BoostIcon[] icons = [.. Boosters.BoostersUsableDuringLevel.Select(booster => row.Add(CreateBoosterButton(booster)).Get<BoostIcon>()!)];
        manager.InGameBoosts.AddRange(icons);
        var hintPanel = new Image("BoostInfo", "tooltip") { Anchor = Anchor.Bottom, Offset = (0, -14), Size = (470, 56), Active = false };
        var hintLabel = new Label("txt_hint", "", TextStyles.Heading with { FontSize = 25 }) { Offset = (0, -2) };
        hintPanel.Add(hintLabel);
        return new Element("BottomPanel")
        {
            Anchor = Anchor.StretchAlongBottom,
            Size = (Element.AutoSize, 208),
            Children = [settingsButton, row, hintPanel],
            Components = [new ActiveBoosterDisplay(manager, icons, hintPanel, hintLabel), new UselessBoosterHider(manager, icons)],
        };
    }

    private static Button CreateBoosterButton(Booster booster)
    {
        var boosterImage = new Image("icon", booster.SpriteName) { Anchor = Anchor.At(0.5f, 0.47f), Pivot = (0.5f, 0.5f), Size = (82, 82) };
        var countLabel = new Label("txt_count", "", TextStyles.CounterNumber);
        var countBadge = new Image("counter", "badge_green") { Anchor = Anchor.At(0.8f, 0.8f), Pivot = (0.5f, 0.5f), Children = [countLabel] };
        var plusIcon = new Image("plus", "button_round_green")
        {
            Anchor = Anchor.At(0.8f, 0.8f), Pivot = (0.5f, 0.5f), Size = (46, 48), Active = false,
            Children = [new Image("sign", "plus") { Size = (28, 28), Offset = (0, -1) }],
        };
        // This translucent image covers the booster's icon while the booster can't be used, so that the icon looks faded.
        var lockImage = new Image("Lock", "booster_button") { Anchor = Anchor.Stretch, Alpha = 0.6f, Active = false };
        var icon = new BoostIcon { type = booster.Kind, boostCount = countLabel, counter = countBadge, plus = plusIcon, Lock = lockImage };
        return new Button($"Boost_{booster.Kind}", "booster_button")
        {
            Size = (136, 140), HasCost = true, Children = [boosterImage, lockImage, countBadge, plusIcon], Components = [icon],
            OnClicked = { icon.ActivateBoost },
        };
    }

    /// <summary>
    /// Hides the booster that is useless in the current level: the one for more seconds if the moves are limited, or the one for more moves if the time is
    /// limited.
    /// </summary>
    private sealed class UselessBoosterHider(LevelManager manager, BoostIcon[] icons) : Component
    {
        protected override void OnEnabled() => LevelManager.OnEnterGame += HideUselessBooster;
        protected override void OnDisabled() => LevelManager.OnEnterGame -= HideUselessBooster;

        private void HideUselessBooster()
        {
            var useless = manager.levelData!.UselessBooster;
            foreach (var icon in icons) icon.Object.Active = icon.type != useless;
        }
    }

    /// <summary>
    /// Highlights the active booster, and shows a text that explains how to use it. If no move is possible and the board can't be shuffled, asks the player to
    /// use a booster.
    /// </summary>
    private sealed class ActiveBoosterDisplay(LevelManager manager, BoostIcon[] icons, Element hintPanel, Label hintLabel) : Component, IUpdate
    {
        private readonly Sprite inactiveButtonSprite = World.Current.Assets.GetSprite("booster_button"),
            activeButtonSprite = World.Current.Assets.GetSprite("booster_button_armed");
        private IBoostIcon? highlightedBooster;
        private bool wasBoardStuck;

        public void Update()
        {
            var activeBooster = manager.ActivatedBoost;
            if (activeBooster == highlightedBooster && wasBoardStuck == manager.IsBoardStuck) return;
            highlightedBooster = activeBooster;
            wasBoardStuck = manager.IsBoardStuck;
            foreach (var icon in icons) ((Button)icon.Object).Sprite = icon == activeBooster ? activeButtonSprite : inactiveButtonSprite;
            hintPanel.Active = activeBooster != null || wasBoardStuck;
            hintLabel.Text = activeBooster != null ? Boosters.GetBooster(activeBooster.type).TapInstruction : "بازی گره خورده؛ با یک کمکی بازش کن";
            if (activeBooster == null && wasBoardStuck) hintPanel.Pulse(0.15f, 0.5f);
        }
    }
}
