namespace Tarnvik.Progression;

/// <summary>The window of the daily reward. Nine cards are shuffled face down, and the player picks one. All cards are then turned over.</summary>
internal sealed class DailyCardPicker : Component
{
    /// <summary>How long the player must wait for the cards to be shuffled before picking one.</summary>
    private const float ShuffleSeconds = 5;

    private const float PickedCardScale = 1.32f, OtherCardScale = 0.94f;

    /// <summary>True once the shuffling animation has been shown. The animation is then skipped until the game is restarted.</summary>
    private static readonly PerWorldValue<bool> ejaze_click_cart = new();

    private readonly Reward[] rewards;
    private readonly Func<Reward, Reward> giveReward;
    private readonly Action<Reward, Image> onRewardSeen;
    private readonly kart_ruzane[] cards;
    private readonly Element cardContainer;
    private readonly Button closeButton, btn_edame_select;
    private readonly Label hintLabel = new("txt_hint", "", TextStyles.Heading) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 112) };
    private readonly FullScreenCover black_bg = new("black_bg", Palette.DarkBackdrop.WithAlpha(0.3f)) { Active = false, IsTouchable = false };
    private kart_ruzane? pickedCard;

    /// <param name="giveReward">Gives the player a reward, and returns what the player has actually received.</param>
    /// <param name="onRewardSeen">Called with the reward and its image when the player closes the window after picking a card.</param>
    public DailyCardPicker(Reward[] rewards, Func<Reward, Reward> giveReward, Action<Reward, Image> onRewardSeen)
    {
        this.rewards = rewards;
        this.giveReward = giveReward;
        this.onRewardSeen = onRewardSeen;
        cards = [.. Enumerable.Range(0, rewards.Length).Select(slot => new kart_ruzane(slot, select))];
        cardContainer = new Element("table") { Offset = (0, 34), Size = default, Children = cards };
        closeButton = WindowParts.CreateCloseButton(CloseUnlessRevealingCards);
        btn_edame_select = WindowParts.CreateMainButton("btn_edame_select", "ادامه", CloseUnlessRevealingCards, WindowParts.CreateArrowIcon());
        btn_edame_select.Offset = (0, 0);
        btn_edame_select.Active = false;
        Window = new Window(DailyCards.Kind.WindowName, Skin.WindowPanel)
        {
            Size = (668, 936), BackKeyAction = CloseUnlessRevealingCards, Components = [this],
            Children = [black_bg, ChallengeUiParts.CreateNarrowWindowTitle(DailyCards.Kind.Title), hintLabel, cardContainer, closeButton, btn_edame_select],
        };
    }

    public Window Window { get; }

    protected override void OnStart() => RunCoroutine(delay_click());

    private IEnumerator delay_click()
    {
        if (!ejaze_click_cart.Value)
        {
            RunCoroutine(Shuffle());
            yield return Wait.Seconds(ShuffleSeconds);
            ejaze_click_cart.Value = true;
        }
        hintLabel.Text = "یکی از کارتها را انتخاب کن";
        while (pickedCard == null)
        {
            World.Current.EffectsRandom.PickItem(cards).Pulse(0.06f, 0.4f);
            yield return Wait.Seconds(0.9f);
        }
    }

    private IEnumerator Shuffle()
    {
        hintLabel.Text = "کارتها قاطی میشوند…";
        yield return Wait.Seconds(0.7f);
        yield return MoveCards(static card => new Vector2(0, 2 * card.SlotIndex), 0.4f);
        for (var round = 0; round < 6; round++)
        {
            yield return MoveCards(card => new Vector2((card.SlotIndex + round) % 2 == 0 ? 120 : -120, 8 * card.SlotIndex - 32), 0.24f);
            yield return MoveCards(static card => new Vector2(0, 2 * card.SlotIndex), 0.24f);
        }
        yield return MoveCards(static card => card.HomePosition, 0.6f);
    }

    private Tween MoveCards(Func<kart_ruzane, Vector2> getPosition, float seconds)
    {
        Audio.Play("card_flip", SoundLevel.Soft);
        return cards.Select(card => card.MoveTo(getPosition(card), seconds).WithEase(Easings.InOutCubic)).ToArray()[^1];
    }

    private void select(kart_ruzane card)
    {
        if (!Window.IsUsable) return;
        if (pickedCard != null || !ejaze_click_cart.Value)
        {
            Log.Info("etmam entekhab card....namayesh efect mord nazar");
            return;
        }
        rewards[card.SlotIndex] = giveReward(rewards[card.SlotIndex]);
        pickedCard = card;
        RunCoroutine(RevealAllCards(card));
    }

    private IEnumerator RevealAllCards(kart_ruzane chosenCard)
    {
        closeButton.Active = false;
        black_bg.Active = true;
        hintLabel.Text = "";
        Audio.Play("star_whoosh");
        var rays = WindowParts.CreateLightRays((0, 0), 900, Color.White.WithAlpha(0.85f));
        // Move the picked card towards the middle, because it is enlarged now and would otherwise cover the text above the cards.
        var position = chosenCard.HomePosition * 0.82f;
        rays.Position = position;
        cardContainer.Add(rays).SiblingIndex = 0;
        chosenCard.SiblingIndex = int.MaxValue;
        foreach (var candidate in cards)
        {
            candidate.CancelTweens();
            candidate.ScaleTo(candidate == chosenCard ? PickedCardScale : OtherCardScale, 0.5f).WithEase(Easings.OutBack);
        }
        chosenCard.MoveTo(position, 0.5f).WithEase(Easings.OutQuad);
        yield return Wait.Seconds(1);

        chosenCard.ruShodan(rewards[chosenCard.SlotIndex], PickedCardScale);
        foreach (var candidate in cards)
        {
            if (candidate != chosenCard)
                candidate.ruShodan(rewards[candidate.SlotIndex], OtherCardScale, isMissed: true, delaySeconds: 0.3f + 0.03f * candidate.SlotIndex);
        }
        Audio.Play("card_flip");
        yield return Wait.Seconds(0.12f);
        Audio.Play(rewards[chosenCard.SlotIndex].Sound);
        cardContainer.Add(new Sparkle("sparkle", 18) { Position = position });
        Window.Add(new Confetti("confetti")).SiblingIndex = 1;
        hintLabel.Text = "این جایزه مال تو! فردا هم سر بزن";
        hintLabel.Color = TextStyles.Title.Color;
        yield return Wait.Seconds(0.3f);
        btn_edame_select.Active = true;
    }

    /// <summary>
    /// Closes the window, except while the cards are being revealed. Players can also close the window before picking a card, and open it again later.
    /// </summary>
    private void CloseUnlessRevealingCards()
    {
        if (!Window.IsUsable || (pickedCard != null && !btn_edame_select.Active)) return;
        if (pickedCard != null) onRewardSeen(rewards[pickedCard.SlotIndex], pickedCard.IconImage);
        Window.Close();
    }
}
