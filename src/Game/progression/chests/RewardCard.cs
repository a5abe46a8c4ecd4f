namespace Tarnvik.Progression;

/// <summary>A card that comes out of its chest with its back up and turns over when it is its turn.</summary>
internal sealed class RewardCard : Element
{
    private const float CardSize = 268;

    private readonly Image back = new("back", "card_back") { Anchor = Anchor.Stretch };
    private readonly OptionClass front;

    public RewardCard(Reward reward, int number, Vector2 place, Element chest) : base($"card_{number + 1}")
    {
        Reward = reward;
        Size = (CardSize, CardSize);
        Add(back);
        Add(front = new OptionClass(reward));
        Add(new DealAnimation(this, number, place, chest));
    }

    public Reward Reward { get; }
    public Image IconImage => front.icon_img;

    private void SetFaceUp(bool faceUp)
    {
        front.Active = faceUp;
        back.Active = !faceUp;
    }

    private sealed class DealAnimation(RewardCard card, int number, Vector2 place, Element chest) : Component
    {
        private const float FlightSeconds = 0.45f, FirstFlipSeconds = 0.75f, FlipIntervalSeconds = 0.6f;

        protected override void OnEnabled() => RunCoroutine(Play());

        private IEnumerator Play()
        {
            card.SetFaceUp(faceUp: false);
            var from = new Vector2(0, ((Element)card.Parent!).Offset.Y - chest.Offset.Y);
            yield return card.Animate(FlightSeconds + 0.08f * number, share =>
            {
                card.Position = Vector2.Lerp(from, place, Eases.OutBack(share));
                card.Scale = new Vector2(0.2f + 0.8f * share);
                card.Rotation = 200 * (1 - share) * (1 - number);
            }).WithEase(Eases.OutQuad);
            yield return Wait.Seconds(FirstFlipSeconds - FlightSeconds + (FlipIntervalSeconds - 0.08f) * number);

            Audio.Play("card_flip");
            card.FlipOver(() =>
            {
                card.SetFaceUp(faceUp: true);
                card.Parent.Add(new Sparkle("sparkle", 14) { Position = card.Position });
                Audio.Play(card.Reward.Sound);
            });
        }
    }
}
