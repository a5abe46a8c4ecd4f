using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The button that continues a lost level with one of the player's own boosters. It is hidden if the player has no suitable booster.</summary>
public sealed class ContinueWithBoosterButton : Button
{
    private readonly Image icon = new("icon") { Anchor = Anchor.Right, Offset = (-16, -5), Size = (62, 62) };
    private readonly Label countLabel = new("txt_count", "", TextStyles.CounterNumber) { Offset = (0, -1) };

    private BoostType? offeredBoosterType;

    public ContinueWithBoosterButton() : base("btn_own", Skin.BlueButton, "کمکی خودم")
    {
        HasCost = true;
        Size = (300, 76);
        Label.Offset = (-32, -5);
        Add(icon);
        Add(new Image("counter", "badge_green")
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-14, 8), Size = (46, 48), Children = [countLabel],
        });
    }

    /// <summary>The booster that the button uses. Null if no booster helps, or if the player has none.</summary>
    public Booster? Booster { get; private set; }

    /// <param name="boosterType">The kind of booster with which the level can be continued. Null if there is none.</param>
    public void SetBooster(BoostType? boosterType)
    {
        offeredBoosterType = boosterType;
        Refresh();
    }

    /// <summary>Must be called when the number of the player's boosters changes.</summary>
    public void Refresh()
    {
        Booster = offeredBoosterType is { } boosterType && Boosters.Count(boosterType) > 0 ? Boosters.GetBooster(boosterType) : null;
        Active = Booster != null;
        if (Booster == null) return;
        icon.Sprite = World.Current.Assets.GetSprite(Booster.SpriteName);
        countLabel.Text = $"{Boosters.Count(Booster.Kind)}";
    }
}
