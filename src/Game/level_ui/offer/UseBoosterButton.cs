using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Goes on with the level for one of the player's own boosters. Who has none doesn't see it.</summary>
public sealed class UseBoosterButton : Button
{
    private readonly Image icon = new("icon") { Anchor = Anchor.Right, Offset = (-16, -5), Size = (62, 62) };
    private readonly Label countLabel = new("txt_count", "", TextStyles.Counter) { Offset = (0, -1) };

    /// <summary>The one that would help; null for none.</summary>
    private BoostType? offeredBoosterType;

    public UseBoosterButton() : base("btn_own", Skin.BlueButton, "کمکی خودم")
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

    /// <summary>Null where no booster helps, and where the player has none.</summary>
    public Booster? Booster { get; private set; }

    /// <param name="boosterType">The booster that would help; null for none.</param>
    public void SetBooster(BoostType? boosterType)
    {
        offeredBoosterType = boosterType;
        Refresh();
    }

    /// <summary>The player may have bought some, or has none left.</summary>
    public void Refresh()
    {
        Booster = offeredBoosterType is { } boosterType && Boosters.Count(boosterType) > 0 ? Boosters.GetBooster(boosterType) : null;
        Active = Booster != null;
        if (Booster == null) return;
        icon.Sprite = World.Current.Assets.GetSprite(Booster.SpriteName);
        countLabel.Text = $"{Boosters.Count(Booster.Kind)}";
    }
}
