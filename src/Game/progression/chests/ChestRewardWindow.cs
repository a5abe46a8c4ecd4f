namespace Tarnvik.Progression;

/// <summary>What a chest holds, in front of the darkened page.</summary>
internal static class ChestRewardWindow
{
    public const float ChestOffsetY = 190, ChestSize = 300;

    private static readonly Vector2[] cardPositions = [new(206, 0), new(0, 26), new(-206, 0)];

    /// <param name="drops">Otherwise the chest has come there by itself.</param>
    /// <param name="seen">Hears where the pictures of the boosters lie, when the player goes on.</param>
    public static Window Build(ChestKind kind, Reward[] rewards, bool drops, Action<Image[]> seen)
    {
        var lid = new Image("chest", kind.ClosedSprite) { Anchor = Anchor.Stretch };
        var chest = new Element("animSpainSandugh") { Offset = (0, ChestOffsetY), Size = (ChestSize, ChestSize), Children = [lid] };
        chest.Add(new OpeningAnimation(lid, kind.ClosedSprite, kind.OpenSprite, drops ? 0.25f : 0));
        var cards = cardPositions.Select((place, i) => new RewardCard(rewards[i], i, place, chest)).ToArray();
        var hand = new Element("animKartHa") { Offset = (0, -130), Size = default, Children = cards };
        var boosters = cards.Where(static card => card.Reward.Booster != null).Select(static card => card.IconImage);
        var next = MenuParts.MainButton("btn_edame", "ادامه", () => seen([.. boosters]));
        next.Offset = (0, -36);
        var window = new Window(kind.WindowName, Skin.WindowPanel)
        {
            Sprite = null, Size = (MenuParts.Width, 940), BackdropColor = Palette.Night.WithAlpha(0.82f), Back = next.Press,
            Children =
            [
                MenuParts.Rays((0, 420), 900, Palette.Gold.WithAlpha(0.28f)),
                Panels.Ribbon(kind.Title),
                chest, hand, next,
            ],
            Components = [new ejra_mohtaayeSandugh(chest, hand, next)],
        };
        next.Clicked.Add(window.Close);
        return window;
    }

    /// <summary>Drops in, rattles, and springs open.</summary>
    private sealed class OpeningAnimation(Image lid, string closed, string open, float drop) : Component
    {
        protected override void OnEnabled() => RunCoroutine(PlayOpening());

        private IEnumerator PlayOpening()
        {
            var chest = Object;
            lid.Show(closed);
            chest.Scale = Vector2.One;
            if (drop > 0) yield return chest.Animate(drop, share => chest.Position = new Vector2(0, 420 * (1 - share * share)));
            Audio.Play("chest_rattles");
            yield return chest.Animate(ejra_mohtaayeSandugh.ChestOnlySeconds - drop - 0.05f, share =>
            {
                chest.Rotation = 7 * MathF.Sin(share * 4 * MathF.Tau);
                chest.Scale = new Vector2(1 + 0.05f * share, 1 - 0.08f * share);
            });
            chest.Rotation = 0;
            lid.Show(open);
            Audio.Play("lid_springs");
            yield return chest.Animate(0.35f, share => chest.Scale = new Vector2(1, 0.92f + 0.08f * Eases.OutElastic(share)));
        }
    }
}
