namespace Tarnvik.Progression;

/// <summary>Creates the window in which a chest opens and its rewards appear on three cards.</summary>
internal static class ChestRewardWindow
{
    public const float ChestOffsetY = 190, ChestSize = 300;

    private static readonly Vector2[] cardPositions = [new(206, 0), new(0, 26), new(-206, 0)];

    /// <param name="isDroppedIn">If true, the chest falls into the window. If false, another animation has already moved it there.</param>
    /// <param name="onContinue">Called when the player continues. The argument contains the images of the boosters that the player has won.</param>
    public static Window Build(ChestKind kind, Reward[] rewards, bool isDroppedIn, Action<Image[]> onContinue)
    {
        var chestImage = new Image("chest", kind.ClosedSpriteName) { Anchor = Anchor.Stretch };
        var chest = new Element("animSpainSandugh") { Offset = (0, ChestOffsetY), Size = (ChestSize, ChestSize), Children = [chestImage] };
        chest.Add(new ChestOpeningAnimation(chestImage, kind.ClosedSpriteName, kind.OpenSpriteName, isDroppedIn ? 0.25f : 0));
        var cards = cardPositions.Select((position, i) => new RewardCard(rewards[i], i, position, chest)).ToArray();
        var cardRow = new Element("animKartHa") { Offset = (0, -130), Size = default, Children = cards };
        var boosters = cards.Where(static card => card.Reward.Booster != null).Select(static card => card.IconImage);
        var continueButton = WindowParts.CreateMainButton("btn_edame", "ادامه", () => onContinue([.. boosters]));
        continueButton.Offset = (0, -36);
        var window = new Window(kind.WindowName, Skin.WindowPanel)
        {
            Sprite = null, Size = (WindowParts.DefaultWindowWidth, 940), BackdropColor = Palette.DarkBackdrop.WithAlpha(0.82f),
            BackKeyAction = continueButton.ClickIfUsable,
            Children =
            [
                WindowParts.CreateLightRays((0, 420), 900, Palette.Gold.WithAlpha(0.28f)),
                WindowBuilder.CreateTitleRibbon(kind.Title),
                chest, cardRow, continueButton,
            ],
            Components = [new ejra_mohtaayeSandugh(chest, cardRow, continueButton)],
        };
        continueButton.OnClicked.Add(window.Close);
        return window;
    }

    /// <summary>Animates the chest, which shakes and opens. If a drop time is given, the chest first falls into the window.</summary>
    private sealed class ChestOpeningAnimation(Image chestImage, string closedSpriteName, string openSpriteName, float dropSeconds) : Component
    {
        protected override void OnEnabled() => RunCoroutine(PlayOpening());

        private IEnumerator PlayOpening()
        {
            var chest = Object;
            chestImage.ShowSprite(closedSpriteName);
            chest.Scale = Vector2.One;
            if (dropSeconds > 0) yield return chest.Animate(dropSeconds, progress => chest.Position = new Vector2(0, 420 * (1 - progress * progress)));
            Audio.Play("chest_rattles");
            yield return chest.Animate(ejra_mohtaayeSandugh.ChestOnlySeconds - dropSeconds - 0.05f, progress =>
            {
                chest.Rotation = 7 * MathF.Sin(progress * 4 * MathF.Tau);
                chest.Scale = new Vector2(1 + 0.05f * progress, 1 - 0.08f * progress);
            });
            chest.Rotation = 0;
            chestImage.ShowSprite(openSpriteName);
            Audio.Play("lid_springs");
            yield return chest.Animate(0.35f, progress => chest.Scale = new Vector2(1, 0.92f + 0.08f * Easings.OutElastic(progress)));
        }
    }
}
