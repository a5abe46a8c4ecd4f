/*
 * Builds the panel under the board: the settings button passed in by the caller, a row of booster
 * buttons and a hint bar that starts hidden. Build makes one button per entry in Boosters.InPlay
 * and shares their BoostIcon components with the manager and with two helper components. A click
 * goes to BoostIcon.ActivateBoost, which may change manager.ActivatedBoost. ArmedBoosterUpdater
 * doesn't hear of that directly but compares the manager's state on each Update, while
 * UselessBoosterHider waits for OnEnterGame.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>What stands below the board: the boosters for use during play, what the armed one wants, and the way to the settings.</summary>
internal static class BoosterBar
{
    public static Button SettingsButton() => new("btn_setting_gamPlay", Skin.RoundVioletButton)
    {
        Anchor = Anchor.BottomLeft, Offset = (28, -96),
        Children = [new Image("icon", "gear") { Size = (60, 60), Offset = (0, -2) }],
    };

    public static Element Build(LevelManager manager, Button gear)
    {
        var row = new Row("Boosters") { Anchor = Anchor.BottomRight, Offset = (-14, -74), Gap = -8, FromRight = true };
        // The lookup can't give null as long as BoosterButton puts a BoostIcon into the button's
        // Components.
        BoostIcon[] icons = [.. Boosters.InPlay.Select(booster => row.Add(BoosterButton(booster)).Get<BoostIcon>()!)];
        manager.InGameBoosts.AddRange(icons);
        var bar = new Image("BoostInfo", "tooltip") { Anchor = Anchor.Bottom, Offset = (0, -14), Size = (470, 56), Active = false };
        var text = new Label("txt_hint", "", TextStyles.Heading with { Size = 25 }) { Offset = (0, -2) };
        bar.Add(text);
        return new Element("BottomPanel")
        {
            Anchor = Anchor.BottomEdge,
            Size = (Element.Auto, 208),
            Children = [gear, row, bar],
            Components = [new ArmedBoosterUpdater(manager, icons, bar, text), new UselessBoosterHider(manager, icons)],
        };
    }

    private static Button BoosterButton(Booster booster)
    {
        var picture = new Image("icon", booster.Picture) { Anchor = Anchor.At(0.5f, 0.47f), Pivot = (0.5f, 0.5f), Size = (82, 82) };
        var count = new Label("txt_count", "", TextStyles.Counter);
        var counter = new Image("counter", "badge_green") { Anchor = Anchor.At(0.8f, 0.8f), Pivot = (0.5f, 0.5f), Children = [count] };
        var plus = new Image("plus", "button_round_green")
        {
            Anchor = Anchor.At(0.8f, 0.8f), Pivot = (0.5f, 0.5f), Size = (46, 48), Active = false,
            Children = [new Image("sign", "plus") { Size = (28, 28), Offset = (0, -1) }],
        };
        // The empty button over the picture: what can't be used now steps back.
        var veil = new Image("Lock", "booster_button") { Anchor = Anchor.Stretch, Alpha = 0.6f, Active = false };
        // Without check and Indicator, BoostIcon skips those two parts. The badge and the plus
        // share one spot, because BoostIcon shows only one of them: the plus at a count of 0, the
        // badge at 3.
        var icon = new BoostIcon { type = booster.Kind, boostCount = count, counter = counter, plus = plus, Lock = veil };
        return new Button($"Boost_{booster.Kind}", "booster_button")
        {
            Size = (136, 140), TakesMoney = true, Children = [picture, veil, counter, plus], Components = [icon], Clicked = { icon.ActivateBoost },
        };
    }

    /// <summary>Of more moves and more seconds, a level shows the booster that helps it.</summary>
    private sealed class UselessBoosterHider(LevelManager manager, BoostIcon[] icons) : Component
    {
        protected override void OnEnabled() => LevelManager.OnEnterGame += HideUselessBooster;
        protected override void OnDisabled() => LevelManager.OnEnterGame -= HideUselessBooster;

        private void HideUselessBooster()
        {
            // Needs loaded level data, hence the wait for OnEnterGame. The loop below writes
            // Active for all icons, not just the useless one, so a button hidden in one level
            // comes back in the next.
            var useless = manager.levelData!.UselessBooster;
            foreach (var icon in icons) icon.Object.Active = icon.type != useless;
        }
    }

    /// <summary>The armed booster shines, and a line says what it waits for; on a stuck board it asks for one.</summary>
    private sealed class ArmedBoosterUpdater(LevelManager manager, BoostIcon[] icons, Element bar, Label text) : Component, IUpdate
    {
        private readonly Sprite normalSprite = World.Current.Assets.Sprite("booster_button"), armedSprite = World.Current.Assets.Sprite("booster_button_armed");
        private IBoostIcon? shownBooster;
        private bool isShownAsStuck;

        public void Update()
        {
            var now = manager.ActivatedBoost;
            // Does the work only on a change, so the pulse below doesn't restart every frame. The
            // initial null and false match the state that Build creates: plain buttons and a
            // hidden bar.
            if (now == shownBooster && isShownAsStuck == manager.IsStuck) return;
            shownBooster = now;
            isShownAsStuck = manager.IsStuck;
            foreach (var icon in icons) ((Button)icon.Object).Sprite = icon == now ? armedSprite : normalSprite;
            bar.Active = now != null || isShownAsStuck;
            // With nothing armed and no stuck board this still sets the stuck text, which stays
            // unseen because the bar was just hidden.
            text.Text = now != null ? Boosters.Of(now.type).Prompt : "بازی گره خورده؛ با یک کمکی بازش کن";
            // Disarming a booster on a stuck board counts as a change too, so the bar pulses
            // again.
            if (now == null && isShownAsStuck) bar.Pulse(0.15f, 0.5f);
        }
    }
}
