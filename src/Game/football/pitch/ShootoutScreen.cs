namespace Tarnvik.Football;

/// <summary>The football pitch with its controls. Matches and levels add their own displays to <see cref="HudLayer"/>.</summary>
internal sealed class ShootoutScreen : Element
{
    private const float SecondsBeforeOpponentKick = 0.7f, TooLateMessageSeconds = 4;

    private readonly StadiumScene stadium;
    private readonly ShotClock clock = new();
    private readonly Label promptLabel = FootballUi.CreateTextLine("", FootballUi.TextOnGrassStyle, 400, "txt_question");
    private readonly Image goalkeeperGloveCursor = new("glove", "fb_glove") { Active = false, Size = (64, 64), IsTouchable = false };
    private readonly Element goalkeeperButton = new Element("btn_darvazeban") { Active = false, Size = (130, 220), BlocksTouches = true }
        .At(360, 630);
    private GoalCelebration? celebration;
    private int center_btn_click;

    /// <param name="promptPosition">The position of the text that asks the player to choose a zone of the goal.</param>
    public ShootoutScreen(StadiumScene stadium, FootballTeam ours, FootballTeam theirTeam, Point promptPosition) : base("Panel_Game")
    {
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        PlayerTeam = ours;
        OpponentTeam = theirTeam;
        Pitch = new FootballPitch(ActiveCardEffects, ours, theirTeam);
        goalkeeperGloveCursor.Add(new MousePointerUI());
        goalkeeperButton.Add(new TouchEvents { OnPressed = _ => onClick_harakat_darvazeban() });
        this.WithChildren(Pitch,
            FootballUi.CreateLayoutArea()
                .WithChildren(promptLabel.At(promptPosition.X, promptPosition.Y), goalkeeperButton, clock, CardButtonLayer, HudLayer, PitchMessages),
            goalkeeperGloveCursor);
        Add(Audio.CreateSoundComponent("crowd_loop", SoundLevel.Soft, loop: true));
        ActiveCardEffects.TrickBlocked.Add(() => ShowShieldMessage("fb_option_shield", "سپر حقه را برگرداند!"));
        ActiveCardEffects.ShieldBroken.Add(() => ShowShieldMessage("fb_option_anti_shield", "سپر شکست!"));
        World.Current.SoundPlayer.StopMusic();
    }

    public static string[] RequiredSpriteSheets => ["football", "fb_pitch", "kickers", "kits"];

    public FootballTeam PlayerTeam { get; }
    public FootballTeam OpponentTeam { get; }
    public ActiveCardEffects ActiveCardEffects { get; } = new();
    public FootballPitch Pitch { get; }
    public FootballPitchMessages PitchMessages { get; } = new();
    public Element HudLayer { get; } = FootballUi.CreateLayoutArea("hud");

    public Element CardButtonLayer { get; } = FootballUi.CreateLayoutArea("offers");

    /// <summary>True if the opponent takes the current kick, false if the player does.</summary>
    public bool playWithEnemy { get; private set; }

    /// <summary>If true, the countdowns for the kick and for the level are paused, for example while the player reads an explanation.</summary>
    public bool stop_timeMarhale { get; set; }

    /// <summary>True during the player's first practice, until the player has kicked for the first time. This first kick always scores.</summary>
    public bool IsTutorialKick { get; set; }

    public PenaltyShot LastShot { get; private set; }

    public float SecondsSpentChoosingZone => clock.ElapsedSeconds;

    public bool IsCelebrating => celebration.Exists();

    public void PrepareKick(bool isOurKick)
    {
        playWithEnemy = !isOurKick;
        ActiveCardEffects.all_option_false();
        RemoveCardButtons();
        Pitch.PrepareKick(isOurKick ? PlayerTeam : OpponentTeam, isOurKick ? OpponentTeam : PlayerTeam, isOurKick);
    }

    /// <summary>Lets the player choose a zone of the goal. Ends when the player has chosen or the time is over.</summary>
    /// <param name="isCalledOff">Checked in every frame. If it returns true, the choice ends early.</param>
    public IEnumerator timer_shoot(Func<bool>? isCalledOff = null)
    {
        clock.Reset();
        do
        {
            SetGoalZonePickerOpen(true);
            while (Pitch.ZonePicker.IsOpen && !clock.etmame_time_shoot && isCalledOff?.Invoke() != true)
            {
                if (!stop_timeMarhale) clock.Advance(World.Current.Clock.DeltaTime);
                yield return null;
            }
            SetGoalZonePickerOpen(false);
            if (playWithEnemy && Pitch.ZonePicker.ChosenZone != 0) yield return R_AkharHarkat();
        }
        while (playWithEnemy && center_btn_click >= 2);
    }

    /// <summary>Decides the result of the kick, animates the kick, and shows the result as large text.</summary>
    public IEnumerator Kick(float keeperChanceBonus = 0)
    {
        var chosenZone = Pitch.ZonePicker.ChosenZone;
        var random = World.Current.GameplayRandom;
        LastShot = playWithEnemy
            ? PenaltyShot.DecideOpponentKick(chosenZone, ActiveCardEffects.Effects, random)
            : PenaltyShot.DecidePlayerKick(
                chosenZone, ActiveCardEffects.Effects | (IsTutorialKick ? KickEffects.TutorialKick : KickEffects.None), keeperChanceBonus, random);
        if (!playWithEnemy && chosenZone != 0) IsTutorialKick = false;
        RemoveCardButtons();
        if (LastShot.Result != ShotResult.TooLate) yield return Pitch.Play(LastShot);
        var isGood = LastShot.IsGoal != playWithEnemy;
        PitchMessages.ShowLargeMessage(ResultText(), isGood, LastShot.Result == ShotResult.TooLate ? TooLateMessageSeconds - 1 : 1.1f);
        if (isGood) Audio.Play("goal_cheer");
        else Audio.Play(LastShot.Result == ShotResult.TooLate ? "timeOut" : "goal_cheer", SoundLevel.Soft, pitch: 0.7f);
        if (LastShot.Result == ShotResult.TooLate) yield return Wait.Seconds(TooLateMessageSeconds);
    }

    public void Celebrate(Footballer player)
    {
        celebration?.Destroy();
        Pitch.ShowCelebration(celebration = new GoalCelebration(player, ActiveCardEffects.Cheer, ActiveCardEffects.Has(KickEffects.total_jump_poshtak_bezan)));
        if (ActiveCardEffects.Cheer >= Cheer.total_shodi_setare) Audio.Play("celebration");
    }

    public void PlayOpponentCard(int cardId)
    {
        // The magic hat is a card without any effect, so don't announce it.
        if (cardId != FootballCard.MagicHatCardId) PitchMessages.show_option_recive(FootballCard.GetById(cardId));
        ActiveCardEffects.active_option(cardId);
        if (Pitch.ZonePicker.IsOpen) promptLabel.Text = CreateGoalZonePrompt();
    }

    /// <summary>Applies cards that only change how the player's kick looks: a style of kicking, and a colour for the ball's trail.</summary>
    public void ApplyKickStyleAndBallTrail(FootballCardSelector cardSelector)
    {
        if (cardSelector.PickRandomOwnedCard(FootballCardKind.Style) is { } style) ActiveCardEffects.active_option(style.Id);
        if (cardSelector.PickRandomOwnedCard(FootballCardKind.Trail) is { } trail) Pitch.Ball.TrailColor = trail.Tint;
    }

    public void RemoveCardButtons()
    {
        foreach (var cardButton in CardButtonLayer.Children.ToArray())
        {
            // Keep the button of a card that was just played. It can't be touched any more, and removes itself after its animation.
            if (cardButton is Element { IsTouchable: true }) cardButton.Destroy();
        }
    }

    /// <summary>Adds a pause button to the screen. The back key presses this button, too.</summary>
    /// <param name="leaveWarning">The text in the pause window. It says what happens if the player leaves.</param>
    /// <param name="createTaskList">Creates a list of the level's tasks for the pause window. Null if there is none.</param>
    public void AddPauseButton(float x, float y, string leaveWarning, Func<Column>? createTaskList = null)
    {
        var button = UiFactory.CreateIconButton("btn_pause", Skin.RoundVioletButton, "fb_pause", 72,
            () => stadium.Open(PauseWindow.active_pause_plane(stadium, leaveWarning, createTaskList?.Invoke())));
        HudLayer.Add(button.At(x, y));
        BackKeyAction = button.ClickIfUsable;
    }

    /// <summary>Removes the pause button and disables the back key, so that the player can't leave during the final celebration.</summary>
    public void RemovePauseButton()
    {
        HudLayer.Find("btn_pause")?.Destroy();
        BackKeyAction = null;
    }

    private void SetGoalZonePickerOpen(bool isOpen)
    {
        if (isOpen) Pitch.ZonePicker.Open();
        else if (Pitch.ZonePicker.ChosenZone == 0) Pitch.ZonePicker.Active = false;
        promptLabel.Text = isOpen ? CreateGoalZonePrompt() : "";
        promptLabel.PopIn();
        clock.Active = isOpen;
        goalkeeperGloveCursor.Active = isOpen && playWithEnemy;
        center_btn_click = 0;
    }

    private string CreateGoalZonePrompt() =>
        !playWithEnemy ? "کجا شوت میزنی؟" : ActiveCardEffects.Has(KickEffects.ghoflGoaler) ? "گلرت یخ زده!" : "کجا شیرجه میزنی؟";

    private void ShowShieldMessage(string spriteName, string text)
    {
        PitchMessages.ShowSmallMessage("panel_separ", spriteName, text, 2);
        Audio.Play("block_destroy");
    }

    /// <summary>
    /// Waits a moment before the opponent kicks. If the player taps the goalkeeper twice during this time, the player can choose again where the goalkeeper
    /// dives.
    /// </summary>
    private IEnumerator R_AkharHarkat()
    {
        goalkeeperButton.Active = true;
        var clock = World.Current.Clock;
        for (var end = clock.GameTime + SecondsBeforeOpponentKick; clock.GameTime < end && center_btn_click < 2;) yield return null;
        goalkeeperButton.Active = false;
    }

    private void onClick_harakat_darvazeban() => center_btn_click++;

    private string ResultText() => LastShot.Result switch
    {
        ShotResult.Goal => playWithEnemy ? "گل خوردی" : "گل!",
        ShotResult.Saved => playWithEnemy ? "گرفتی!" : "گلر گرفت",
        ShotResult.Wide => "بیرون رفت!",
        ShotResult.KickerFell => playWithEnemy ? "زمین خورد!" : "زمین خوردی",
        _ => "دیر شد!",
    };
}
