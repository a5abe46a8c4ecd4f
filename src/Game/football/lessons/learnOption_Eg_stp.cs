/*
 * Runs a level's lessons at the start of the first round and when one goal is missing for the win.
 * Engage_marhaleii_mgr picks the due step, stops the clock and raises the step's event, which
 * learnOption_Engage handles under the registrations made in OnEnabled. Depending on the card, the
 * handler grants a celebration, activates an effect, offers a free card button or plays an
 * opponent's card. A granted celebration is kept in grantedCheer until instanstiate_shodi_marhalei
 * asks for it.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The lessons during football levels. They explain new cards, and let the player try special goal celebrations.</summary>
internal sealed class learnOption_Eg_stp(StadiumScene stadium, ShootoutScreen shootout, FootballLevelAttempt attempt) : Component
{
    private const float LessonDelaySeconds = 2;

    /// <summary>
    /// Maps a lesson's event name to a card ID. For celebrations the Cheer value itself serves as
    /// the card ID, which is why learnOption_Engage can cast it back.
    /// </summary>
    private static readonly Dictionary<string, int> cardIdsByLesson = new()
    {
        ["Amoozesh_separ"] = FootballCard.ShieldCardId,
        ["Amoozesh_Separ_ghodrati1"] = FootballCard.StrongShieldCardId,
        ["Amoozesh_darvazeban_hang"] = FootballCard.FrozenKeeperCardId,
        ["faAlShodan_Ball_atashi"] = FootballCard.FireBallCardId,
        ["faAlShodan_doodza"] = FootballCard.SmokeCardId,
        ["faAlShodan_roghan"] = FootballCard.OilCardId,
        ["faAlShodan_enfejari"] = FootballCard.FirecrackerCardId,
        ["faAlShodan_layser"] = FootballCard.LaserCardId,
        ["faAlShodan_chizkhorkardan"] = FootballCard.DizzyPlayerCardId,
        ["faAlShodan_kalagh"] = FootballCard.BirdCardId,
        ["faAlShodan_ghat_bargh"] = FootballCard.PowerCutCardId,
        ["faAlShodan_bazikon_tavahomi"] = FootballCard.DecoyKeepersCardId,
        ["faAlShodan_kafsh_tala"] = (int)Cheer.total_shodi_setare,
        ["faAlShodan_gun"] = (int)Cheer.total_shodi_gun,
        ["faAlShodan_gitar"] = (int)Cheer.total_shodi_gitar,
        ["faAlShodan_shal"] = (int)Cheer.total_shodi_clubC,
        ["faAlShodan_jet"] = (int)Cheer.total_shadi_jet,
    };

    private Cheer? grantedCheer;
    /// <summary>
    /// The last round lasts through every missed shot, so this flag limits its lesson check to one
    /// per attempt.
    /// </summary>
    private bool hasCheckedLastRound;

    protected override void OnEnabled()
    {
        stadium.FootballLessons.RegisterLessonHandler(this, Engage_mgr.FirstRoundStep, learnOption_Engage);
        stadium.FootballLessons.RegisterLessonHandler(this, Engage_mgr.LastRoundStep, learnOption_Engage);
    }

    /// <summary>Shows the lesson for this round, if there is one. The level's clock stops until the lesson is over.</summary>
    public IEnumerator Engage_marhaleii_mgr()
    {
        var level = attempt.Plan.Level;
        var isLastRound = attempt.lastRoundMarhale && !hasCheckedLastRound;
        hasCheckedLastRound |= isLastRound;
        // The last round's lesson goes first. In a level won by one goal the first round is also
        // the last, and the first round's lesson is then used only if no last-round lesson is due.
        var step = isLastRound && stadium.FootballLessons.IsLessonDue(level, Engage_mgr.LastRoundStep) ? Engage_mgr.LastRoundStep : Engage_mgr.FirstRoundStep;
        // After any shot the first-round step is too late. With three goals needed and two scored,
        // a last-round lesson that isn't due falls back to that step and ends here.
        if (step == Engage_mgr.FirstRoundStep && attempt.ShotCount > 0 || !stadium.FootballLessons.IsLessonDue(level, step)) yield break;
        shootout.stop_timeMarhale = true;
        // No card can be played during the delay. Touches return before the event is raised,
        // because the lesson may point at a button in this layer.
        shootout.CardButtonLayer.IsTouchable = false;
        yield return Wait.Seconds(LessonDelaySeconds);
        shootout.CardButtonLayer.IsTouchable = true;
        stadium.FootballLessons.cal_Eg_stp_va_event(level, step);
        yield return Wait.Until(() => !stadium.Spotlight.IsLessonShown);
        shootout.stop_timeMarhale = false;
    }

    /// <summary>
    /// Returns the celebration for the winning goal. If a lesson in this level lets the player try a special celebration, returns that one, otherwise a random
    /// ordinary one.
    /// </summary>
    public Cheer instanstiate_shodi_marhalei() => grantedCheer ?? Cheer.total_shodi_victory1 + World.Current.EffectsRandom.NextInRange(0, 6);

    private void learnOption_Engage(string name)
    {
        // Event names without a card are ignored.
        if (!cardIdsByLesson.TryGetValue(name, out var cardId)) return;
        var card = FootballCard.GetById(cardId);
        if (card.Kind == FootballCardKind.Cheer) grantedCheer = (Cheer)cardId;
        else if (cardId == FootballCard.FireBallCardId) shootout.ActiveCardEffects.active_option(cardId);
        else if (card.Kind == FootballCardKind.Aid)
            ExplainControl("Panel_Amoozesh_btn_option", ReplaceWithFreeCardButton(card), $"{card.Description}\nاین یکی مهمان من!");
        else
        {
            // The card must be played first: the explanation points at the small message on the
            // pitch, which has to exist by then.
            shootout.PlayOpponentCard(cardId);
            ExplainControl("Panel_Amoozesh_defaei_faAl_shod", shootout.PitchMessages.CurrentSmallMessage!,
                $"{card.Name}: {card.Description}\nسپر جلوی آن را میگیرد.");
        }
    }

    /// <summary>Replaces the button of a card with one that works even if the player doesn't own the card.</summary>
    private PlayCardButton ReplaceWithFreeCardButton(FootballCard card)
    {
        // The underscore keeps card 2 from matching a name that ends in _12. First throws if the
        // layer has no button for the card.
        var ownedButton = shootout.CardButtonLayer.Children.Cast<Element>().First(button => button.Name.EndsWith($"_{card.Id}", StringComparison.Ordinal));
        // Takes the width and place of the old button, so the row keeps its layout. Pressing it
        // activates the effect directly.
        var freeButton = new PlayCardButton(card, ownedButton.Width, isFree: true, () => shootout.ActiveCardEffects.active_option(card.Id))
            .At(ownedButton.Offset.X, ownedButton.Offset.Y);
        ownedButton.Destroy();
        shootout.CardButtonLayer.Add(freeButton);
        return freeButton;
    }

    private void ExplainControl(string name, Element control, string text) =>
        stadium.Spotlight.Show(name, control, text, "fb_coach_talk", pausesGame: true);
}
