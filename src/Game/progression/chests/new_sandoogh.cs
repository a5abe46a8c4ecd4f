using System.Globalization;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Social;

namespace Tarnvik.Progression;

/// <summary>
/// Draws the cards of the chests, gives what they hold and fills the panels that show them. All of it happens within the
/// click that opens a chest and in one save, so a chest is either full or given.
/// </summary>
public sealed class new_sandoogh : Component
{
    private const string CoinKey = "coinNumber", HeartKey = "heart";

    /// <param name="Key">What the reward is stored under.</param>
    private sealed record Card(OptionClass View, Sprite Icon, string Key, string Label, int Amount);

    public OptionGen OptionGen_new_sandoogh = null!;
    public ui_sound ui_sound_in_new_sandoogh = null!;
    public inboxList inboxList_in_new_sandoogh = null!;
    public btn_Handeler btn_Handeler_in_new_sandoogh = null!;

    /// <summary>The cards of the star chest and of the level chest, each in its panel.</summary>
    public OptionClass[] newGoal__setare = [], newGoal_marhalei = [];

    /// <summary>The panel of the star chest.</summary>
    public SceneObject? setare_panel;

    internal BoosterFlight? boosters;

    private readonly Sprite coin_sandoogh = World.Current.Assets.Sprite("coin"), heart_sandoogh = World.Current.Assets.Sprite("heart_life");

    /// <summary>Coins that were given, but whose cards are not turned yet.</summary>
    private int unseen;

    private static Store Store => World.Current.Store;

    /// <summary>Opens the chest of that name.</summary>
    public void Read_sandoogh_properties_new(string kind)
    {
        if (kind == ChestKind.Star.Name) OpenStarChest();
        if (kind == ChestKind.Level.Name) OpenLevelChest91();
    }

    // ---- the star chest

    /// <summary>There is a place for each card, whatever is drawn.</summary>
    public bool CanShowStarCards =>
        AreThree(newGoal__setare) && RewardCards.Boosters.Append(RewardCards.Coins).All(code => Plan(newGoal__setare[0], code, ChestKind.Star) != null);

    private void OpenStarChest()
    {
        if (Get<SandooghSetare>() is not { } chest || !chest.TakeClaim89(out var receipt))
        {
            if (setare_panel != null) setare_panel.Active = false;
            return;
        }
        var coins = Wallet.Coins.Amount;
        using (Store.Batch())
        {
            foreach (var card in Draw(newGoal__setare, ChestKind.Star))
            {
                Show(card!);
                card_sandoogh_show(card!.View);
            }
            SandooghSetare.FinishClaim89(receipt);
            Store.Save();
        }
        Await(Wallet.Coins.Amount - coins);
        ui_sound_in_new_sandoogh.Play(ui_sound.ChestOpens);
    }

    /// <summary>Gives what a card shows. Those of the level chest were given when they were shown.</summary>
    public void card_sandoogh_show(OptionClass view)
    {
        if (newGoal_marhalei.Contains(view)) return;
        switch (view.latin_Name)
        {
            case CoinKey:
                Store.Set(btn_Handeler.PendingCoins, view.Amount);
                Player.HasNews = true;
                Wallet.Coins.Add(view.Amount);
                break;
            case HeartKey:
                Store.Set(btn_Handeler.PendingHearts, Enumerable.Range(0, view.Amount).Count(_ => inboxList_in_new_sandoogh.save_heart_in_myGame_sandoogh(ChestKind.Star.Name)));
                return;
            default:
                if (IsBooster(view.latin_Name, out var kind)) Boosters.Add(kind, view.Amount);
                break;
        }
        btn_Handeler_in_new_sandoogh.update_options_on_server_and_Read_bedoon_rangarang();
    }

    // ---- the level chest

    /// <summary>Its cards all lie in this panel.</summary>
    public bool OwnsLevelCards91(SceneObject panel) => newGoal_marhalei.Length == RewardCards.Count && newGoal_marhalei.All(card => IsInside(card.Object, panel));

    public void OpenLevelChest91()
    {
        if (Get<SandooghMarhale>() is not { } chest || !chest.TakeClick91(out var index)) return;
        if (!AreThree(newGoal_marhalei))
        {
            Refuse("wallet or card slots unavailable");
            return;
        }
        var cards = Draw(newGoal_marhalei, ChestKind.Level);
        if (Array.Exists(cards, static card => card == null))
        {
            Refuse("invalid reward card");
            return;
        }
        var sums = cards.GroupBy(static card => card!.Key, static card => card!.Amount).ToDictionary(static group => group.Key, static group => group.Sum());
        var (coins, hearts) = (sums.GetValueOrDefault(CoinKey), sums.GetValueOrDefault(HeartKey));
        if (coins <= 0 || (long)Wallet.Coins.Amount + coins > int.MaxValue || sums.Any(static sum => IsBooster(sum.Key, out var kind) && (long)Boosters.Count(kind) + sum.Value > int.MaxValue))
        {
            Refuse("inventory unavailable");
            return;
        }

        using (Store.Batch())
        {
            if (!chest.StageMilestone91(index))
            {
                chest.RejectPresentation91();
                return;
            }
            foreach (var (key, amount) in sums)
            {
                if (IsBooster(key, out var kind)) Boosters.Add(kind, amount);
            }
            if (hearts > 0)
            {
                hearts = inboxList_in_new_sandoogh.StageLevelChestHearts91(hearts);
                Store.Set(btn_Handeler.PendingHearts, hearts);
            }
            Store.Set(btn_Handeler.PendingCoins, coins);
            Player.HasNews = true;
            Wallet.Coins.Add(coins);
        }
        Await(coins);
        // A full inbox takes fewer hearts than the card would have had.
        foreach (var card in cards) Show(card!.Key == HeartKey ? card with { Amount = hearts } : card);
        chest.RefreshLevelChest91();
        ui_sound_in_new_sandoogh.Play(ui_sound.ChestOpens);
        btn_Handeler_in_new_sandoogh.update_options_on_server_and_Read_bedoon_rangarang();

        void Refuse(string reason)
        {
            Log.Warning($"Level chest: {reason}; chest kept.");
            chest.RejectPresentation91();
        }
    }

    // ---- cards

    private Card?[] Draw(OptionClass[] places, ChestKind kind)
    {
        var codes = RewardCards.Draw(World.Current.Rules, Player.HighestLevel);
        return [.. places.Select((place, i) => Plan(place, codes[i], kind))];
    }

    /// <summary>What a card will show and give; null when the tables know no such reward.</summary>
    private Card? Plan(OptionClass view, int code, ChestKind kind)
    {
        if (code == RewardCards.Coins) return new Card(view, coin_sandoogh, CoinKey, "سکه", kind.Coins);
        if (code == RewardCards.Hearts) return new Card(view, heart_sandoogh, HeartKey, "قلب", kind.Hearts);
        var (profile, at) = (OptionGen_new_sandoogh, code - 1);
        if (profile.Option_latin_Name_arr.ElementAtOrDefault(at) is not { } key || !IsBooster(key, out _)) return null;
        if (profile.goal_imgs.ElementAtOrDefault(at) is not { } icon || profile.Option_Name_arr.ElementAtOrDefault(at) is not { } name) return null;
        return new Card(view, icon, key, name, kind.Boosters);
    }

    private static void Show(Card card)
    {
        var view = card.View;
        (view.latin_Name, view.str_Name, view.Amount) = (card.Key, card.Label, card.Amount);
        if (view.icon_img != null) view.icon_img.Sprite = card.Icon;
        if (view.txt_KarkardType != null) view.txt_KarkardType.Text = card.Label;
        if (view.txt_OptionValue != null) view.txt_OptionValue.Text = string.Create(CultureInfo.InvariantCulture, $"+{card.Amount}");
    }

    private static bool IsBooster(string key, out BoostType kind) =>
        Enum.TryParse(key, out kind) && kind is not (BoostType.Packages or BoostType.Marmalade or BoostType.None);

    private static bool AreThree(OptionClass[] cards) => cards.Length == RewardCards.Count && cards.Distinct().Count() == RewardCards.Count;

    private static bool IsInside(SceneObject? thing, SceneObject panel)
    {
        while (thing != null && thing != panel) thing = thing.Parent;
        return thing != null;
    }

    // ---- what the cards have brought flies to its counters when they have been seen

    private void Await(int coins)
    {
        unseen += coins;
        OptionGen_new_sandoogh.txt_coin?.Await(coins);
    }

    /// <summary>The player has seen these cards.</summary>
    public void Continue(OptionClass[] cards)
    {
        btn_Handeler_in_new_sandoogh.run_animation_coin_almas_heart();
        Await(-unseen);
        boosters?.Send(cards.Where(static card => IsBooster(card.latin_Name, out _)).Select(static card => card.icon_img!));
    }
}
