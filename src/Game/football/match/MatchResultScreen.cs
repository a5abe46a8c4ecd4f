/*
 * Lays out the result of a finished match and starts its counting animations, all from the
 * constructor. A null prize selects the practice layout with advice; otherwise CreatePrizeViews
 * fills the inner panel, and the screen also gets a newspaper button and counters for gems and
 * cups. MatchPrize.PayPrize must have run before a league result is shown, because the screen
 * reads the new balances and subtracts the prize to get the old ones. The animations change only
 * what is displayed, never the balances.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The screen after a football match. It shows the result and the prizes.</summary>
internal sealed class MatchResultScreen : Element
{
    /// <summary>The opacity of prizes that the player didn't get, because the match wasn't won or there was no free slot for the chest.</summary>
    private const float MissedPrizeOpacity = 0.45f;

    /// <summary>
    /// Callbacks that play sounds after a delay read this field when the constructor has long
    /// finished.
    /// </summary>
    private readonly StadiumScene stadium;

    /// <param name="prize">Null after a practice match, which has no prizes.</param>
    public MatchResultScreen(
        StadiumScene stadium, MatchSide playerSide, MatchSide opponentSide, MatchScore score, MatchPrize? prize, Action playAgain) : base("Panel_game_end")
    {
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        // The back key does the same as the continue button, so both ways out lead to the lobby.
        BackKeyAction = stadium.ReturnToLobby;
        var title = FootballUi.CreateTextLine(score.bordi ? "برنده شدی!" : score.IsDraw ? "مساوی شد" : "این بار نشد", TextStyles.TitleOnPink, 340,
            "txt_geme_end_title");
        var coach = score.bordi ? "fb_coach_happy" : score.IsDraw ? "fb_coach_talk" : "fb_coach_sad";
        // A practice result has no newspaper button, so this one takes the centre at 360.
        // Otherwise the two stand at 264 and 456, each 96 from the centre.
        var playAgainButton = UiFactory.CreateIconButton("btn_tekrar", Skin.RoundVioletButton, "refresh", 76, playAgain).WithCaption("دوباره")
            .At(prize == null ? 360 : 264, 1194);
        // Only league matches have prizes, and only they have an entry fee.
        playAgainButton.HasCost = prize != null;
        // The player's side is on the right: its goals are at x = 418 and its summary at 548,
        // while the opponent's are at 302 and 172. Keep the directions 1 and -1 in step with these
        // positions.
        var stage = FootballUi.CreateLayoutArea().WithChildren(
            UiFactory.CreateLightRays(860, score.bordi ? 0.55f : 0.15f).At(360, 250), UiFactory.CreatePanelImage(Skin.WindowPanel, 652, 664).At(360, 742),
            FootballUi.CreateCharacterImage(coach, 124, 418, 0.78f), CreatePlayerImage(playerSide, hasLost: !score.bordi && !score.IsDraw),
            UiFactory.CreateIcon(score.bordi ? "trophy_gold" : "fb_ball", score.bordi ? 190 : 100).At(592, score.bordi ? 334 : 368).PopIn(0.3f),
            FootballUi.CreateRibbon(title, 436).At(360, 448),
            new Label($"{score.OurGoals}", TextStyles.LargeAmount with { FontSize = 108 }).At(418, 588), new Label("-", TextStyles.Number).At(360, 586),
            new Label($"{score.TheirGoals}", TextStyles.Number with { FontSize = 108 }).At(302, 588),
            CreateSideSummary(playerSide, score.OurKickResults, 1), CreateSideSummary(opponentSide, score.TheirKickResults, -1),
            UiFactory.CreatePanelImage(Skin.InnerPanel, 588, 262).At(360, 858)
                .WithChildren(prize == null ? CreatePracticeAdvice(score) : CreatePrizeViews(prize)),
            Dialog.CreateButtonWithArrow("btn_daryaft_coin_va_tajrobe", "ادامه", stadium.ReturnToLobby).At(360, 1076), playAgainButton);
        // The newspaper and the counters need a league match. The newspaper receives the same
        // playAgain action as the button on this screen, and each press creates a new dialog.
        if (prize != null)
        {
            void OpenNewspaper() => stadium.Open(MatchNewspaper.ruzname_show(playerSide, opponentSide, score, playAgain));
            stage.WithChildren(UiFactory.CreateIconButton("btn_ruzname", Skin.RoundBlueButton, "news", 76, OpenNewspaper).WithCaption("روزنامه").At(456, 1194),
                CreateRisingCounter("gem", Wallet.Gems.Amount, prize.Gems, ui_sound.CoinsSoundIndex, 0.2f).At(116, 48),
                CreateRisingCounter("cup", FootballCareer.MyCup, prize.Cups, ui_sound.CupsSoundIndex, 0.3f).At(600, 48));
        }
        this.WithChildren(new BackgroundImage("stadium", "fb_stadium_night") { VisibleWidth = float.PositiveInfinity }, stage);
        if (score.bordi) Add(new Confetti("confetti"));
        // Start the music again, because it doesn't play during a match.
        Audio.PlayMusic("music_map");
        Audio.Play(score.bordi ? "Win" : score.IsDraw ? "notification" : "Lose");
    }

    /// <summary>
    /// This is computed on each read, so the last entry follows the player's current character.
    /// </summary>
    public static string[] RequiredSpriteSheets => ["football", "fb_stadium_night", "fb_coach_happy", MatchSide.Me.Player.SpriteName];

    /// <summary>Creates the image of the player's character or, after a defeat, of the team's captain seen from behind.</summary>
    private static Image CreatePlayerImage(MatchSide playerSide, bool hasLost)
    {
        // The captain's sprite depends on the team, and the character's on the player. Each has
        // its own scale: 1 for the captain, 1.16 for the character.
        var figure = FootballUi.CreateCharacterImage(
            hasLost ? $"fb_kicker_{playerSide.Team.SpriteKey}_stand" : playerSide.Player.SpriteName, 366, 398, hasLost ? 1 : 1.16f);
        figure.KeepsAspectRatio = true;
        return figure;
    }

    /// <summary>
    /// The direction mirrors the layout around x = 360 and moves the crest 60 to the outer side.
    /// The number of lights is the number of recorded kicks, so kicks that weren't taken get no
    /// light.
    /// </summary>
    private static Element CreateSideSummary(MatchSide side, IReadOnlyList<bool> kickResults, int direction) => new Element("side") { Size = (220, 200) }
        .WithChildren(side.CreatePortrait(112).WithOffsetFromTopCentre(0, 56),
            UiFactory.CreateIcon(side.Team.CrestSpriteName, 66).WithOffsetFromTopCentre(60 * direction, 80),
            FootballUi.CreatePlayerNameLine(side.Name, TextStyles.Heading with { FontSize = 28 }, 200).WithOffsetFromTopCentre(0, 132),
            MatchScoreboard.CreateKickResultLights(kickResults, kickResults.Count).WithOffsetFromTopCentre(0, 178))
        .At(360 + 188 * direction, 610);

    /// <summary>
    /// Only a win gets the first text. A draw shares the second one with a defeat.
    /// </summary>
    private static IEnumerable<Element> CreatePracticeAdvice(MatchScore score) =>
    [
        UiFactory.CreateWrappedLabel(score.bordi
            ? "آفرین! حالا آمادهٔ مسابقه هستی. آنجا هر برد الماس، جام و یک صندوق دارد."
            : "تمرین برای همین است! کارتها را پیش از انتخاب جای توپ بزن تا کمکت کنند.", TextStyles.ListRowTitle, 550, 200),
    ];

    /// <summary>
    /// As an iterator, this runs only when its result is enumerated, and the animation and sound
    /// are scheduled before the bar itself is returned. The cards come first, then the bar, its
    /// text and the level star.
    /// </summary>
    private IEnumerable<Element> CreatePrizeViews(MatchPrize prize)
    {
        // If there is no chest, the image of the free kind stands in for it. PayPrize sets
        // HasSlotForChest to false in that case, so the image is faded.
        var chest = (prize.Chest ?? FootballChestKind.etaye_sandoogh_free).CreateChestImage(92);
        chest.Alpha = prize.HasSlotForChest ? 1 : MissedPrizeOpacity;
        // A faded chest can mean two things, and the text tells them apart: no win, or a win
        // without a free slot.
        var chestText = prize.Chest == null ? "اگر ببری" : prize.HasSlotForChest ? $"صندوق {prize.Chest.Name}" : "جا نداری";
        yield return CreatePrizeCard(chest, 110, FootballUi.CreateTextLine(chestText, FootballUi.SmallTextStyle, 150, "txt_sandoogh_name_etaShode"));
        yield return CreatePrizeAmountCard("gem", 294, prize.Gems);
        yield return CreatePrizeAmountCard("cup", 478, prize.Cups);

        var bar = new ProgressBar("bar", Skin.VioletBar) { Size = (500, 42) }.At(278, 206);
        var text = FootballUi.CreateTextLine("", FootballUi.SmallTextStyle, 300, "txt_tajrobe_result_game").At(278, 204);
        var star = FootballUi.CreateLevelStar(0, 76).At(528, 204);
        // PayPrize has already passed the prize to RecordMatch, so the experience from before the
        // match has to be calculated back.
        var previousExperience = FootballCareer.currentValueTajrobe - prize.Experience;
        // The label is created empty and the star with level 0, so they need real values before
        // the delayed animation begins.
        Show(0);
        bar.Animate(2, Show).WithDelay(0.5f);
        // The delay equals that of the bar, so that the sound starts together with the movement.
        World.Current.Tweens.CallAfter(0.5f, () => stadium.Sounds.Play(ui_sound.ExperienceSoundIndex), bar);
        yield return bar;
        yield return text;
        yield return star;

        void Show(float progress)
        {
            // The cast cuts off fractions, so the number rises in whole points. After a defeat
            // with 2 points for celebrations, the prize is 15 + 2 = 17: half way adds 8, and the
            // end adds 17.
            var shownExperience = previousExperience + (int)(prize.Experience * progress);
            // The remainder lets the bar empty and fill again when a level is passed. With 100
            // points per level, for example, going from 90 to 130 would start at 0.9 and end at
            // 0.3, while the star changes its number.
            bar.Progress = shownExperience % FootballCareer.ExperiencePerLevel / (float)FootballCareer.ExperiencePerLevel;
            text.Text = $"تجربه {shownExperience % FootballCareer.ExperiencePerLevel} از {FootballCareer.ExperiencePerLevel}";
            ((Label)star.Children[0]).Text = $"{FootballCareer.CalculateLevel(shownExperience)}";
        }
    }

    private BalanceCounter CreateRisingCounter(string icon, int newAmount, int wonAmount, int soundIndex, float stepSeconds)
    {
        // The counter opens with the old balance: 500 gems now, of which 50 were won, start as
        // 450.
        var counter = new BalanceCounter($"{icon}_result_game", icon) { NumberText = NumberAndTimeFormat.FormatThousands(newAmount - wonAmount) };
        var pulse = counter.Number.Add(new motion_zaraban_ui { ejzeScale = false });
        // With nothing won, the counter already shows the final balance and stays still.
        if (wonAmount > 0)
            pulse.CallAfter(0.3f, () =>
                pulse.RunCoroutine(stadium.Sounds.AnimateCounting(counter.Number, newAmount - wonAmount, wonAmount, soundIndex, stepSeconds, pulse)));
        return counter;
    }

    /// <summary>
    /// A zero amount gives a faded icon and a hint instead of a number. After a draw with a paid
    /// entry fee of 50, the gem card shows +50 for the refund, but the cup card is faded.
    /// </summary>
    private static Element CreatePrizeAmountCard(string spriteName, float x, int wonAmount)
    {
        var icon = UiFactory.CreateIcon(spriteName, 88);
        icon.Alpha = wonAmount > 0 ? 1 : MissedPrizeOpacity;
        return CreatePrizeCard(icon, x,
            wonAmount > 0
                ? FootballUi.CreateTextLine($"+{NumberAndTimeFormat.FormatThousands(wonAmount)}", TextStyles.Number with { FontSize = 32 }, 150)
                : FootballUi.CreateTextLine("اگر ببری", FootballUi.SmallTextStyle, 150));
    }

    /// <summary>
    /// The PopIn value shrinks from left to right, from 0.59 for the chest at 110 to 0.222 for the
    /// cups at 478. An x above 700 would make it negative.
    /// </summary>
    private static Element CreatePrizeCard(Image image, float x, Label amount) =>
        UiFactory.CreatePanelImage(Skin.Card, 168, 140).WithChildren(image.WithOffsetFromTopCentre(0, 54), amount.WithOffsetFromTopCentre(0, 106)).At(x, 90)
            .PopIn(0.7f - x / 1000);
}
