namespace Tarnvik.Football;

/// <summary>
/// The screen on which kicks are taken, in a match as in a level. Whoever runs the game
/// puts its own boards on <see cref="Hud"/>.
/// </summary>
internal sealed class Arena : Element
{
    /// <summary>How long the other kicker looks at the goal before he runs, and how long a kick that came too late is mourned.</summary>
    private const float WindUp = 0.7f, LateSeconds = 4;

    private readonly Stadium stadium;
    private readonly ShotClock clock = new();
    private readonly Label question = Props.Line("", Props.OnGrass, 400, "txt_question");
    private readonly Image glove = new("glove", "fb_glove") { Active = false, Size = (64, 64), Touchable = false };
    private readonly Element btn_darvazeban = new Element("btn_darvazeban") { Active = false, Size = (130, 220), IsTarget = true }
        .At(360, 630);
    private Celebration? celebration;
    private int center_btn_click;

    /// <param name="questionAt">Where the player is asked for a place.</param>
    public Arena(Stadium stadium, Squad ours, Squad theirs, Point questionAt) : base("Panel_Game")
    {
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        Ours = ours;
        Theirs = theirs;
        Pitch = new Pitch(Flags, ours, theirs);
        glove.Add(new MousePointerUI());
        btn_darvazeban.Add(new TouchEvents { Pressed = _ => onClick_harakat_darvazeban() });
        this.With(Pitch, Props.Stage().With(question.At(questionAt.X, questionAt.Y), btn_darvazeban, clock, Offers, Hud, Notices),
            glove);
        Add(Audio.WhileActive("crowd_loop", Strength.Soft, loop: true));
        Flags.Parried.Add(() => TellOfShield("fb_option_shield", "سپر حقه را برگرداند!"));
        Flags.Broken.Add(() => TellOfShield("fb_option_anti_shield", "سپر شکست!"));
        World.Current.Sound.StopMusic();
    }

    public static string[] Sheets => ["football", "fb_pitch", "kickers", "kits"];

    public Squad Ours { get; }
    public Squad Theirs { get; }
    public OptionFlags Flags { get; } = new();
    public Pitch Pitch { get; }
    public PitchNotices Notices { get; } = new();
    public Element Hud { get; } = Props.Stage("hud");

    /// <summary>Holds the buttons of the options that are on offer for this kick.</summary>
    public Element Offers { get; } = Props.Stage("offers");

    /// <summary>The other side has the ball.</summary>
    public bool playWithEnemy { get; private set; }

    /// <summary>No clock runs: something is being bought or explained.</summary>
    public bool stop_timeMarhale { get; set; }

    /// <summary>The next kick that the player aims is the one that the coach teaches.</summary>
    public bool IsTaught { get; set; }

    /// <summary>How the last kick went, and how long the player took to choose.</summary>
    public PenaltyShot Shot { get; private set; }

    public float TimeTaken => clock.Taken;

    public bool IsCelebrating => celebration.Exists();

    public void LineUp(bool ours)
    {
        playWithEnemy = !ours;
        Flags.all_option_false();
        ClearOffers();
        Pitch.LineUp(ours ? Ours : Theirs, ours ? Theirs : Ours, ours);
    }

    /// <summary>Opens the goal until the player has chosen a place or the time is over.</summary>
    /// <param name="isCalledOff">Ends the wait early.</param>
    public IEnumerator timer_shoot(Func<bool>? isCalledOff = null)
    {
        clock.Wind();
        do
        {
            Ask(true);
            while (Pitch.Mouth.IsOpen && !clock.etmame_time_shoot && isCalledOff?.Invoke() != true)
            {
                if (!stop_timeMarhale) clock.Run(World.Current.Clock.DeltaTime);
                yield return null;
            }
            Ask(false);
            if (playWithEnemy && Pitch.Mouth.Chosen != 0) yield return R_AkharHarkat();
        }
        while (playWithEnemy && center_btn_click >= 2);
    }

    /// <summary>Takes the kick that the player has chosen, and calls out how it went.</summary>
    public IEnumerator Kick(float pressure = 0)
    {
        var chosen = Pitch.Mouth.Chosen;
        var random = World.Current.Rules;
        Shot = playWithEnemy
            ? PenaltyShot.Against(chosen, Flags.Effects, random)
            : PenaltyShot.Aimed(chosen, Flags.Effects | (IsTaught ? KickEffects.Taught : KickEffects.None), pressure, random);
        if (!playWithEnemy && chosen != 0) IsTaught = false;
        ClearOffers();
        if (Shot.End != ShotEnd.Late) yield return Pitch.Play(Shot);
        var isGood = Shot.IsGoal != playWithEnemy;
        Notices.Shout(Verdict(), isGood, Shot.End == ShotEnd.Late ? LateSeconds - 1 : 1.1f);
        if (isGood) Audio.Play("goal_cheer");
        else Audio.Play(Shot.End == ShotEnd.Late ? "timeOut" : "goal_cheer", Strength.Soft, pitch: 0.7f);
        if (Shot.End == ShotEnd.Late) yield return Wait.Seconds(LateSeconds);
    }

    public void Celebrate(Footballer player)
    {
        celebration?.Destroy();
        Pitch.Host(celebration = new Celebration(player, Flags.Cheer, Flags.Has(KickEffects.total_jump_poshtak_bezan)));
        if (Flags.Cheer >= Cheer.total_shodi_setare) Audio.Play("celebration");
    }

    /// <summary>The other side plays an option. The first magician comes to nothing, and nobody hears of it.</summary>
    public void Suffer(int option)
    {
        if (option != MatchOption.FirstMagician) Notices.show_option_recive(MatchOption.Of(option));
        Flags.active_option(option);
        if (Pitch.Mouth.IsOpen) question.Text = Question();
    }

    /// <summary>Lets the player's cards that are only seen show in this kick.</summary>
    public void Flourish(OptionOffers offers)
    {
        if (offers.Flourish(OptionKind.Style) is { } style) Flags.active_option(style.Id);
        if (offers.Flourish(OptionKind.Trail) is { } trail) Pitch.Ball.Trail = trail.Tint;
    }

    public void ClearOffers()
    {
        foreach (var offer in Offers.Children.ToArray())
        {
            // One that has been used flies on.
            if (offer is Element { Touchable: true }) offer.Destroy();
        }
    }

    /// <summary>Gives the screen its pause button, which the back key presses, too.</summary>
    /// <param name="words">Of what leaving costs.</param>
    /// <param name="task">What can be read again meanwhile.</param>
    public void AllowPause(float x, float y, string words, Func<Column>? task = null)
    {
        var button = Parts.Round("btn_pause", Skin.RoundViolet, "fb_pause", 72,
            () => stadium.Open(PausePlane.active_pause_plane(stadium, words, task?.Invoke())));
        Hud.Add(button.At(x, y));
        Back = button.Press;
    }

    /// <summary>The game is decided: there is nothing left to hold.</summary>
    public void ForbidPause()
    {
        Hud.Find("btn_pause")?.Destroy();
        Back = null;
    }

    private void Ask(bool asks)
    {
        if (asks) Pitch.Mouth.Open();
        else if (Pitch.Mouth.Chosen == 0) Pitch.Mouth.Active = false;
        question.Text = asks ? Question() : "";
        question.Popping();
        clock.Active = asks;
        glove.Active = asks && playWithEnemy;
        center_btn_click = 0;
    }

    private string Question() =>
        !playWithEnemy ? "کجا شوت میزنی؟" : Flags.Has(KickEffects.ghoflGoaler) ? "گلرت یخ زده!" : "کجا شیرجه میزنی؟";

    private void TellOfShield(string picture, string words)
    {
        Notices.Tell("panel_separ", picture, words, 2);
        Audio.Play("block_destroy");
    }

    /// <summary>The other kicker's last move: until he runs, two taps on the keeper take the dive back.</summary>
    private IEnumerator R_AkharHarkat()
    {
        btn_darvazeban.Active = true;
        var clock = World.Current.Clock;
        for (var end = clock.Time + WindUp; clock.Time < end && center_btn_click < 2;) yield return null;
        btn_darvazeban.Active = false;
    }

    private void onClick_harakat_darvazeban() => center_btn_click++;

    private string Verdict() => Shot.End switch
    {
        ShotEnd.Goal => playWithEnemy ? "گل خوردی" : "گل!",
        ShotEnd.Saved => playWithEnemy ? "گرفتی!" : "گلر گرفت",
        ShotEnd.Wide => "بیرون رفت!",
        ShotEnd.Fell => playWithEnemy ? "زمین خورد!" : "زمین خوردی",
        _ => "دیر شد!",
    };
}
