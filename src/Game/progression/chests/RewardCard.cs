/*
 * Builds a two-sided card for one reward and plays its entrance. The constructor adds the back, an
 * OptionClass front and a CardDealAnimation, which starts when enabled: the card flies face down
 * from the chest to its position, waits for its turn and flips. The card index staggers the flips.
 */
namespace Tarnvik.Progression;

/// <summary>A reward card. It flies out of a chest face down, and is turned over later.</summary>
internal sealed class RewardCard : Element
{
    private const float CardSize = 268;

    private readonly Image backSide = new("back", "card_back") { Anchor = Anchor.Stretch };
    private readonly OptionClass frontSide;

    public RewardCard(Reward reward, int cardIndex, Vector2 position, Element chest) : base($"card_{cardIndex + 1}")
    {
        Reward = reward;
        Size = (CardSize, CardSize);
        Add(backSide);
        Add(frontSide = new OptionClass(reward));
        Add(new CardDealAnimation(this, cardIndex, position, chest));
    }

    public Reward Reward { get; }
    public Image IconImage => frontSide.icon_img;

    private void SetFaceUp(bool isFaceUp)
    {
        frontSide.Active = isFaceUp;
        backSide.Active = !isFaceUp;
    }

    private sealed class CardDealAnimation(RewardCard card, int cardIndex, Vector2 position, Element chest) : Component
    {
        private const float FlightSeconds = 0.45f, FirstFlipSeconds = 0.75f, FlipIntervalSeconds = 0.6f;

        protected override void OnEnabled() => RunCoroutine(Play());

        private IEnumerator Play()
        {
            card.SetFaceUp(isFaceUp: false);
            // The card needs a parent by now. Only the vertical distance to the chest is used; the
            // flight starts at x = 0.
            var from = new Vector2(0, ((Element)card.Parent!).Offset.Y - chest.Offset.Y);
            yield return card.Animate(FlightSeconds + 0.08f * cardIndex, progress =>
            {
                card.Position = Vector2.Lerp(from, position, Easings.OutBack(progress));
                card.Scale = new Vector2(0.2f + 0.8f * progress);
                // Card 0 starts at 200 and card 2 at -200, both turning to 0, while card 1 stays
                // upright.
                card.Rotation = 200 * (1 - progress) * (1 - cardIndex);
            }).WithEase(Easings.OutQuad);
            // Fills the time left after the flight, so that card n flips at 0.75 + 0.6n seconds:
            // 0.75, 1.35 and 1.95 for the first three.
            yield return Wait.Seconds(FirstFlipSeconds - FlightSeconds + (FlipIntervalSeconds - 0.08f) * cardIndex);

            Audio.Play("card_flip");
            card.FlipOver(() =>
            {
                card.SetFaceUp(isFaceUp: true);
                card.Parent.Add(new Sparkle("sparkle", 14) { Position = card.Position });
                Audio.Play(card.Reward.Sound);
            });
        }
    }
}
