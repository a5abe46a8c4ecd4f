/*
 * Builds the panel at the bottom of a level and keeps its look in step with the booster that is
 * armed. Build creates the buttons and stores the settings button and the booster icons in the
 * LevelManager. The nested ArmedBooster component then compares the manager's ActivatedBoost with
 * the one it showed last, and updates the button sprites and the hint bar when they differ.
 */
using Tarnvik.Board;
using Tarnvik.LevelUi;

namespace Tarnvik;

/// <summary>What stands below the board: the boosters for use during play, what the armed one wants, and the way to the settings.</summary>
internal static class BoosterBar
{
    public static Element Build(LevelManager manager)
    {
        var settings = new Button("btn_setting_gamPlay", Skin.RoundViolet)
        {
            Anchor = Anchor.BottomLeft, Offset = (28, -96),
            Children = [new Image("icon", "gear") { Size = (60, 60), Offset = (0, -2) }],
        };
        // Going back does the same as pressing this button, so both ways lead through one handler.
        settings.Back = settings.Press;
        manager.btn_setting_gamPlay = settings;

        var row = new Row("Boosters") { Anchor = Anchor.BottomRight, Offset = (-14, -74), Gap = -8, FromRight = true };
        // Of the last two a level shows the one that helps it.
        foreach (var booster in Boosters.InPlay)
        {
            // The same icon object becomes a component of the button and an entry in InGameBoosts.
            // ArmedBooster relies on this: it walks that list and casts each icon's Object to
            // Button.
            var icon = new BoostIcon { type = booster.Kind };
            row.Add(Booster(icon, booster.Picture));
            manager.InGameBoosts.Add(icon);
        }
        var bar = new Image("BoostInfo", "tooltip") { Anchor = Anchor.Bottom, Offset = (0, -14), Size = (470, 56), Active = false };
        var text = new Label("txt_hint", "", Type.Heading with { Size = 25 }) { Offset = (0, -2) };
        bar.Add(text);
        return new Element("BottomPanel")
        {
            Anchor = Anchor.BottomEdge,
            Size = (Element.Auto, 208),
            Children = [settings, row, bar],
            Components = [new ArmedBooster(manager, bar, text)],
        };
    }

    /// <summary>
    /// Stores the label and images in the icon's fields as well as in the button's children, so
    /// that the icon can change them later. The plus sign and the lock start hidden.
    /// </summary>
    private static Button Booster(BoostIcon icon, string picture)
    {
        icon.boostCount = new Label("txt_count", "", Type.Counter);
        icon.counter = new Image("counter", "badge_green") { Anchor = Anchor.At(0.8f, 0.8f), Pivot = (0.5f, 0.5f), Children = [icon.boostCount] };
        icon.plus = new Image("plus", "button_round_green")
        {
            Anchor = Anchor.At(0.8f, 0.8f), Pivot = (0.5f, 0.5f), Size = (46, 48), Active = false,
            Children = [new Image("sign", "plus") { Size = (28, 28), Offset = (0, -1) }],
        };
        // The empty button over the picture: what can't be used now steps back.
        icon.Lock = new Image("Lock", "booster_button") { Anchor = Anchor.Stretch, Alpha = 0.6f, Active = false };
        return new Button($"Boost_{icon.type}", "booster_button")
        {
            Size = (136, 140),
            Children = [new Image("icon", picture) { Anchor = Anchor.At(0.5f, 0.47f), Pivot = (0.5f, 0.5f), Size = (82, 82) }, icon.Lock, icon.counter, icon.plus],
            Components = [icon],
            Click = { icon.ActivateBoost },
        };
    }

    /// <summary>The armed booster shines, and a line says what it waits for.</summary>
    private sealed class ArmedBooster(LevelManager manager, Element bar, Label text) : Component, IUpdate
    {
        private readonly Sprite plain = World.Current.Assets.Sprite("booster_button"), armed = World.Current.Assets.Sprite("booster_button_armed");
        /// <summary>
        /// Starts as null, which matches the freshly built panel: plain buttons and a hidden hint
        /// bar. Nothing has to be updated until a booster is armed.
        /// </summary>
        private BoostIcon? shown;

        public void Update()
        {
            var now = manager.ActivatedBoost;
            if (now == shown) return;
            shown = now;
            // Sets the sprite of each button, not just the new one. If the player switches from
            // one booster to another, the first becomes plain and the second shines in the same
            // pass.
            foreach (var icon in manager.InGameBoosts) ((Button)icon.Object).Sprite = icon == now ? armed : plain;
            bar.Active = now != null;
            // With no armed booster the old text may stay, because the bar is hidden.
            if (now != null) text.Text = Boosters.Of(now.type).Use;
        }
    }
}
