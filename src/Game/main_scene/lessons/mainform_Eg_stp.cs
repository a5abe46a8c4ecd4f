namespace Tarnvik.MainPage;

/// <summary>The lessons of the main page. One whose icon isn't there comes with it; where any other control is missing, it is passed over.</summary>
internal sealed class mainform_Eg_stp(Page page) : Component
{
    /// <summary>Stands for a full star chest in the place of a level.</summary>
    private const int FullChestLevel = -1;

    private const string OfferedLevelKey = "eventEg_arr.level", ChestLessonKey = "SandooghSetare", ChestLessonDone = "Amoozesh_dadeShod";
    private const string RatingWindowName = "Panel_like_in_market";

    /// <summary>What a lesson points at, and what it says: an icon is found by its place, any other control by the end of its path.</summary>
    private sealed record LessonTarget(IconSlot? Icon, string? ControlPath, string Text)
    {
        public LessonTarget(IconSlot icon, string words) : this(icon, null, words)
        {
        }

        public LessonTarget(string path, string words) : this(null, path, words)
        {
        }

        public bool Matches(Element element) => element.ActiveInHierarchy
            && (element is PageIcon icon ? icon.Slot == Icon : ControlPath != null && $"{element}".EndsWith($"/{ControlPath}", StringComparison.Ordinal));
    }

    private static readonly Dictionary<string, LessonTarget> targets = new()
    {
        ["btn_marhalei"] = new("btnStart", "بازی از اینجا شروع میشود.\nبزن بریم!"),
        ["kart_ruzane"] = new(IconSlot.DailyReward, "هر روز یک کارت جایزه داری.\nکارت امروز را بردار!"),
        ["btn_dastan"] = new("btn_dastan", "داستان سفر فندق اینجاست.\nجلوتر که بروی،\nفصلهای تازه باز میشوند."),
        ["btn_chalesh_zur"] = new(IconSlot.DailyChallenge, "هر روز یک چالش تازه داری،\nبا جایزهٔ خودش."),
        ["Amoozesh_online"] = new(IconSlot.Stadium, "ورزشگاه باز شد!\nبیا پنالتی بزنیم و الماس بگیریم!"),
        ["SandughSetare_Eg"] = new("SandughSetare/filling/chest", "ستارههای مرحلههای تازه\nدر این صندوق جمع میشوند.\nپر که شد، جایزه دارد."),
        ["baazKardan_sanugh_setare"] = new("SandughSetare_Open", "صندوق ستاره پر شد! بازش کن."),
        ["sandugh_marhaleii"] = new("SandughMarhale/filling/chest", "این صندوق هر چند مرحله یک بار باز میشود."),
        ["baazKardan_sandugh_marhale"] = new("SandughMarhale_Open", "این صندوق هر چند مرحله یک بار باز میشود.\nبازش کن!"),
        ["btn_news"] = new(IconSlot.News, "خبر بازیکنها و گروهها را\nاینجا بخوان."),
        ["Amoozesh_Daryaft_heart_in_inbox"] = new(IconSlot.Inbox, "قلبهایی که هدیه میگیری\nدر نامهها منتظرت میمانند."),
        ["btn_tournament"] = new(IconSlot.Tournament, "با ستارههای مرحلههای تازه\nدر این مسابقه بالا میروی.\nده نفر اول جایزه میگیرند!"),
        ["Eshare_be_join_group_btn"] = new("tab_dustan", "گروهها باز شدند!\nدوستانت در گروه برایت قلب میفرستند."),
        ["btn_battle"] = new(IconSlot.Battle, "در نبرد، دو گروه ستاره جمع میکنند و برنده سکه میگیرد."),
        ["icon_iranCup"] = new(IconSlot.NationalCup, "در جام قهرمانان با بهترینهای کشور رقابت کن!"),
        ["btn_club"] = new(IconSlot.Club, "هر کس ده پله را تا آخر بالا برود، عضو این باشگاه میشود."),
    };

    private readonly Engage_mgr lessons = Engage_mgr.ForMainPage();
    private readonly LessonSpotlight spotlight = new();
    private readonly Dictionary<string, Action> featureLessons = [];
    private bool isChestFull;

    /// <summary>The level of the lesson that runs.</summary>
    public int LessonLevel { get; private set; }

    private static Store Store => World.Current.Store;

    private bool IsChestLessonDue => isChestFull && Store.Text(ChestLessonKey) != ChestLessonDone;

    private bool CanShowLesson => page.Windows.CanOpenQueued() && !page.Windows.HasQueued;

    /// <param name="chestFoundFull">Heard when the star chest can be opened.</param>
    public static mainform_Eg_stp AddTo(Page page, Signal chestFoundFull)
    {
        var steps = page.Add(new mainform_Eg_stp(page));
        chestFoundFull.Add(() => steps.isChestFull = true);
        return steps;
    }

    /// <summary>A feature gives the lesson of this name itself.</summary>
    public void RegisterLesson(string name, Action give) => featureLessons.Add(name, give);

    protected override void OnStart()
    {
        Object.Add(spotlight);
        lessons.RegisterHandler(this, Engage_mgr.MainScreen, mainform_Engage);
        // Who gets an old game back from the server knows the page.
        page.ProgressRestored.Add(MarkLevelsOffered);
        RunCoroutine(OfferLessons());
    }

    protected override void OnEnabled() => Button.AnyClicked.Add(OnButtonClicked);

    protected override void OnDisabled() => Button.AnyClicked.Remove(OnButtonClicked);

    /// <summary>Who presses a control by themselves just before its lesson comes has no need of it, least of all some levels later.</summary>
    private void OnButtonClicked(Button pressed)
    {
        if (spotlight.IsShown || FindDueStep() is not { } step) return;
        if (targets.TryGetValue(step.eventEg, out var pointer) && FindControl(pointer) == pressed) lessons.MarkDone(step);
    }

    /// <summary>
    /// The map leads from level to level, so every level that was won since the page was last seen has its turn: but only one
    /// lesson at each visit, and none where windows have told enough. The rest wait for the next one, but for that of a full chest.
    /// </summary>
    private IEnumerator OfferLessons()
    {
        if (!Store.Has(OfferedLevelKey)) MarkLevelsOffered();
        yield return Wait.Seconds(0.5f);
        yield return OfferNextLesson(FindDueStep, _ => page.Windows.HasReachedAutoOpenLimit);
        if (FindDueStep() == null) MarkLevelsOffered();
        yield return Wait.Until(() => isChestFull);
        yield return OfferNextLesson(FindDueChestStep, step => step.marhale != FullChestLevel && !IsControlMissing(step));
    }

    private static void MarkLevelsOffered() => Store.Set(OfferedLevelKey, Player.HighestLevel);

    private eventEg_struc? FindDueStep() => lessons.Postponed.FirstOrDefault(step => !IsControlMissing(step))
        ?? lessons.FindFirstDue(Engage_mgr.MainScreen, at => at == FullChestLevel
            ? IsChestLessonDue
            : at >= Math.Min(Store.Int(OfferedLevelKey), Player.HighestLevel) && at <= Player.HighestLevel);

    private eventEg_struc? FindDueChestStep() => lessons.FindFirstDue(Engage_mgr.MainScreen, at => at == FullChestLevel && IsChestLessonDue);

    private bool IsControlMissing(eventEg_struc step) => targets.TryGetValue(step.eventEg, out var pointer) && FindControl(pointer) == null;

    /// <summary>Icons come and go: a prize was taken for today, or the server has switched something off.</summary>
    private bool IsIconMissing(eventEg_struc step) => IsControlMissing(step) && targets[step.eventEg].Icon != null;

    /// <summary>Gives the first lesson that is due. One whose control isn't there gives way to the next.</summary>
    /// <param name="wanted">Null when none of those that this is about is due any more.</param>
    /// <param name="waits">Whether that first lesson is for another visit, and all behind it.</param>
    private IEnumerator OfferNextLesson(Func<eventEg_struc?> wanted, Func<eventEg_struc, bool> waits)
    {
        while (wanted() != null)
        {
            yield return Wait.Until(() => CanShowLesson);
            yield return Wait.Seconds(0.6f);
            if (!CanShowLesson || FindDueStep() is not { } step) continue;
            if (waits(step)) yield break;
            if (IsIconMissing(step))
            {
                lessons.Postpone(step);
                continue;
            }
            LessonLevel = step.marhale;
            lessons.RunLesson(step);
            if (LessonLevel == FullChestLevel) sandoogh_Amoozesh_dadeShod();
            if (spotlight.IsShown) yield return WaitForLessonEnd();
            else if (page.Windows.IsEmpty) continue;
            yield break;
        }
    }

    private IEnumerator WaitForLessonEnd()
    {
        page.Mascot.SetHidden(true);
        yield return Wait.Until(() => !spotlight.IsShown || !page.IsHomeUncovered);
        spotlight.Cancel();
        page.Mascot.SetHidden(false);
    }

    private static void sandoogh_Amoozesh_dadeShod() => Store.Set(ChestLessonKey, ChestLessonDone);

    private void mainform_Engage(string name)
    {
        if (targets.TryGetValue(name, out var pointer)) PointAtControl(name, pointer);
        else if (name == "like_market") AskForRating();
        else featureLessons.GetValueOrDefault(name)?.Invoke();
    }

    private void PointAtControl(string name, LessonTarget pointer)
    {
        if (FindControl(pointer) is not { } found) return;
        Action? then = found is PageIcon { Slot: IconSlot.Inbox } inbox ? () => close_Amoozesh_inbox(inbox) : null;
        spotlight.Show($"Panel_Amoozesh_{name}", found, pointer.Text, "mascot_encourage_08", holds: false, then);
    }

    /// <summary>Opens the inbox, unless the press that ended its lesson has led somewhere itself.</summary>
    private void close_Amoozesh_inbox(Button inbox) => CallAfter(0.1f, () =>
    {
        if (CanShowLesson) inbox.Press();
    });

    private void AskForRating() => page.Windows.Open(RatingPrompt.CreateIfAllowed(RatingWindowName)
        ?? Dialog.CreateMessage(RatingWindowName, "خوش میگذرد؟", UiParts.Icon("heart_life", 220), "ترنویک را به دوستانت هم معرفی کن."));

    private Element? FindControl(LessonTarget pointer) => page.main_form.Canvas!.SelfAndDescendants().OfType<Element>().FirstOrDefault(pointer.Matches);
}
