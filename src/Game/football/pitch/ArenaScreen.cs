namespace Tarnvik.Football;

/// <summary>
/// The screen on which kicks are taken, in a match as in a level. Whoever runs the game
/// puts its own boards on <see cref="Hud"/>.
/// </summary>
internal sealed class ArenaScreen : Element
{
    /// <summary>How long the other kicker looks at the goal before he runs, and how long a kick that came too late is mourned.</summary>
    private const float KickerPauseSeconds = 0.7f, LateNoticeSeconds = 4;

    private readonly StadiumScene stadium;
    private readonly ShotClock clock = new();
    private readonly Label promptLabel = FootballUi.TextLine("", FootballUi.OnGrass, 400, "txt_question");
    private readonly Image glove = new("glove", "fb_glove") { Active = false, Size = (64, 64), Touchable = false };
    private readonly Element btn_darvazeban = new Element("btn_darvazeban") { Active = false, Size = (130, 220), BlocksTouches = true }
        .At(360, 630);
    private Celebration? celebration;
    private int center_btn_click;

    /// <param name="questionAt">Where the player is asked for a place.</param>
    public ArenaScreen(StadiumScene stadium, FootballTeam ours, FootballTeam theirs, Point questionAt) : base("Panel_Game")
    {
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        OurTeam = ours;
        TheirTeam = theirs;
        Pitch = new FootballPitch(ActiveOptions, ours, theirs);
        glove.Add(new MousePointerUI());
        btn_darvazeban.Add(new TouchEvents { Pressed = _ => onClick_harakat_darvazeban() });
        this.With(Pitch, FootballUi.DesignArea().With(promptLabel.At(questionAt.X, questionAt.Y), btn_darvazeban, clock, OptionButtons, Hud, Notices),
            glove);
        Add(Audio.SoundWhileActive("crowd_loop", SoundLevel.Soft, loop: true));
        ActiveOptions.TrickBlocked.Add(() => ShowShieldNotice("fb_option_shield", "سپر حقه را برگرداند!"));
        ActiveOptions.ShieldBroken.Add(() => ShowShieldNotice("fb_option_anti_shield", "سپر شکست!"));
        World.Current.Sound.StopMusic();
    }

    public static string[] RequiredSheets => ["football", "fb_pitch", "kickers", "kits"];

    public FootballTeam OurTeam { get; }
    public FootballTeam TheirTeam { get; }
    public ActiveOptions ActiveOptions { get; } = new();
    public FootballPitch Pitch { get; }
    public PitchNotices Notices { get; } = new();
    public Element Hud { get; } = FootballUi.DesignArea("hud");

    /// <summary>Holds the buttons of the options that are on offer for this kick.</summary>
    public Element OptionButtons { get; } = FootballUi.DesignArea("offers");

    /// <summary>The other side has the ball.</summary>
    public bool playWithEnemy { get; private set; }

    /// <summary>No clock runs: something is being bought or explained.</summary>
    public bool stop_timeMarhale { get; set; }

    /// <summary>The next kick that the player aims is the one that the coach teaches.</summary>
    public bool IsTutorialKick { get; set; }

    /// <summary>How the last kick went, and how long the player took to choose.</summary>
    public PenaltyShot LastShot { get; private set; }

    public float ChoiceSeconds => clock.ElapsedSeconds;

    public bool IsCelebrating => celebration.Exists();

    public void LineUp(bool ours)
    {
        playWithEnemy = !ours;
        ActiveOptions.all_option_false();
        RemoveOptionButtons();
        Pitch.LineUp(ours ? OurTeam : TheirTeam, ours ? TheirTeam : OurTeam, ours);
    }

    /// <summary>Opens the goal until the player has chosen a place or the time is over.</summary>
    /// <param name="isCalledOff">Ends the wait early.</param>
    public IEnumerator timer_shoot(Func<bool>? isCalledOff = null)
    {
        clock.Reset();
        do
        {
            AskForZone(true);
            while (Pitch.ZonePicker.IsOpen && !clock.etmame_time_shoot && isCalledOff?.Invoke() != true)
            {
                if (!stop_timeMarhale) clock.Advance(World.Current.Clock.DeltaTime);
                yield return null;
            }
            AskForZone(false);
            if (playWithEnemy && Pitch.ZonePicker.ChosenZone != 0) yield return R_AkharHarkat();
        }
        while (playWithEnemy && center_btn_click >= 2);
    }

    /// <summary>Takes the kick that the player has chosen, and calls out how it went.</summary>
    public IEnumerator Kick(float pressure = 0)
    {
        var chosen = Pitch.ZonePicker.ChosenZone;
        var random = World.Current.GameRandom;
        LastShot = playWithEnemy
            ? PenaltyShot.DecideOpponentKick(chosen, ActiveOptions.Effects, random)
            : PenaltyShot.DecidePlayerKick(chosen, ActiveOptions.Effects | (IsTutorialKick ? KickEffects.TutorialKick : KickEffects.None), pressure, random);
        if (!playWithEnemy && chosen != 0) IsTutorialKick = false;
        RemoveOptionButtons();
        if (LastShot.Result != ShotResult.TooLate) yield return Pitch.Play(LastShot);
        var isGood = LastShot.IsGoal != playWithEnemy;
        Notices.ShowLargeText(ResultText(), isGood, LastShot.Result == ShotResult.TooLate ? LateNoticeSeconds - 1 : 1.1f);
        if (isGood) Audio.Play("goal_cheer");
        else Audio.Play(LastShot.Result == ShotResult.TooLate ? "timeOut" : "goal_cheer", SoundLevel.Soft, pitch: 0.7f);
        if (LastShot.Result == ShotResult.TooLate) yield return Wait.Seconds(LateNoticeSeconds);
    }

    public void Celebrate(Footballer player)
    {
        celebration?.Destroy();
        Pitch.ShowCelebration(celebration = new Celebration(player, ActiveOptions.Cheer, ActiveOptions.Has(KickEffects.total_jump_poshtak_bezan)));
        if (ActiveOptions.Cheer >= Cheer.total_shodi_setare) Audio.Play("celebration");
    }

    /// <summary>The other side plays an option. The first magician comes to nothing, and nobody hears of it.</summary>
    public void ApplyOpponentOption(int option)
    {
        if (option != OptionCard.FirstMagicianId) Notices.show_option_recive(OptionCard.Of(option));
        ActiveOptions.active_option(option);
        if (Pitch.ZonePicker.IsOpen) promptLabel.Text = ZonePrompt();
    }

    /// <summary>Lets the player's cards that are only seen show in this kick.</summary>
    public void ApplyCosmeticCards(OptionOffers offers)
    {
        if (offers.PickCosmeticCard(OptionKind.Style) is { } style) ActiveOptions.active_option(style.Id);
        if (offers.PickCosmeticCard(OptionKind.Trail) is { } trail) Pitch.Ball.TrailColor = trail.Tint;
    }

    public void RemoveOptionButtons()
    {
        foreach (var offer in OptionButtons.Children.ToArray())
        {
            // One that has been used flies on.
            if (offer is Element { Touchable: true }) offer.Destroy();
        }
    }

    /// <summary>Gives the screen its pause button, which the back key presses, too.</summary>
    /// <param name="words">Of what leaving costs.</param>
    /// <param name="task">What can be read again meanwhile.</param>
    public void AddPauseButton(float x, float y, string words, Func<Column>? task = null)
    {
        var button = UiParts.IconButton("btn_pause", Skin.RoundVioletButton, "fb_pause", 72,
            () => stadium.Open(PauseWindow.active_pause_plane(stadium, words, task?.Invoke())));
        Hud.Add(button.At(x, y));
        Back = button.Press;
    }

    /// <summary>The game is decided: there is nothing left to hold.</summary>
    public void RemovePauseButton()
    {
        Hud.Find("btn_pause")?.Destroy();
        Back = null;
    }

    private void AskForZone(bool asks)
    {
        if (asks) Pitch.ZonePicker.Open();
        else if (Pitch.ZonePicker.ChosenZone == 0) Pitch.ZonePicker.Active = false;
        promptLabel.Text = asks ? ZonePrompt() : "";
        promptLabel.PopIn();
        clock.Active = asks;
        glove.Active = asks && playWithEnemy;
        center_btn_click = 0;
    }

    private string ZonePrompt() =>
        !playWithEnemy ? "کجا شوت میزنی؟" : ActiveOptions.Has(KickEffects.ghoflGoaler) ? "گلرت یخ زده!" : "کجا شیرجه میزنی؟";

    private void ShowShieldNotice(string picture, string words)
    {
        Notices.ShowNotice("panel_separ", picture, words, 2);
        Audio.Play("block_destroy");
    }

    /// <summary>The other kicker's last move: until he runs, two taps on the keeper take the dive back.</summary>
    private IEnumerator R_AkharHarkat()
    {
        btn_darvazeban.Active = true;
        var clock = World.Current.Clock;
        for (var end = clock.Time + KickerPauseSeconds; clock.Time < end && center_btn_click < 2;) yield return null;
        btn_darvazeban.Active = false;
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
