namespace Tarnvik.MainPage;

/// <summary>Shows the lessons that explain the main page. A lesson about a hidden icon waits until the icon is visible again.</summary>
internal sealed class mainform_Eg_stp(MainPageController page) : Component
{
    /// <summary>Used instead of a level number for lessons that are due when the star chest is full.</summary>
    private const int FullChestMarker = -1;

    private const string LastOfferedLevelKey = "eventEg_arr.level", LastShownLessonKey = "eventEg_arr.shown";
    private const string ChestLessonStatusKey = "SandooghSetare", ChestLessonDoneStatus = "Amoozesh_dadeShod";
    private const string RatingWindowName = "Panel_like_in_market";

    /// <summary>The control that a lesson points at, and the lesson's text.</summary>
    /// <param name="ControlPath">The last part of the control's path in the scene. Null if the control is an icon of the main page.</param>
    private sealed record LessonTarget(IconSlot? Icon, string? ControlPath, string Text)
    {
        public LessonTarget(IconSlot icon, string text) : this(icon, null, text)
        {
        }

        public LessonTarget(string controlPath, string text) : this(null, controlPath, text)
        {
        }

        /// <summary>Returns true if the player already uses the feature that this lesson announces. The lesson is then skipped.</summary>
        public Func<bool> IsFeatureInUse { get; init; } = static () => false;

        public bool Matches(Element element) => element.IsActiveInHierarchy
            && (element is MainPageIcon icon
                ? icon.Slot == Icon
                : ControlPath != null && $"{element}".EndsWith($"/{ControlPath}", StringComparison.Ordinal));
    }

    private static readonly Dictionary<string, LessonTarget> targets = new()
    {
        ["btn_marhalei"] = new("btnStart", "بازی از اینجا شروع میشود.\nبزن بریم!"),
        ["kart_ruzane"] = new(IconSlot.DailyReward, "هر روز یک کارت جایزه داری.\nکارت امروز را بردار!"),
        ["btn_dastan"] = new("btn_dastan", "داستان سفر فندق اینجاست.\nجلوتر که بروی،\nفصلهای تازه باز میشوند."),
        ["btn_chalesh_zur"] = new(IconSlot.DailyChallenge, "هر روز یک چالش تازه داری،\nبا جایزهٔ خودش."),
        ["Amoozesh_online"] = new(IconSlot.Stadium, "ورزشگاه باز شد!\nبیا پنالتی بزنیم و الماس بگیریم!")
        {
            IsFeatureInUse = static () => StadiumTeamWindow.WasTeamChosenInStadium,
        },
        ["SandughSetare_Eg"] = new("SandughSetare/filling/chest", "ستارههای مرحلههای تازه\nدر این صندوق جمع میشوند.\nپر که شد، جایزه دارد."),
        ["baazKardan_sanugh_setare"] = new("SandughSetare_Open", "صندوق ستاره پر شد! بازش کن."),
        ["sandugh_marhaleii"] = new("SandughMarhale/filling/chest", "این صندوق هر چند مرحله یک بار باز میشود."),
        ["baazKardan_sandugh_marhale"] = new("SandughMarhale_Open", "این صندوق هر چند مرحله یک بار باز میشود.\nبازش کن!"),
        ["btn_news"] = new(IconSlot.News, "خبر بازیکنها و گروهها را\nاینجا بخوان."),
        ["Amoozesh_Daryaft_heart_in_inbox"] = new(IconSlot.Inbox, "قلبهایی که هدیه میگیری\nدر نامهها منتظرت میمانند."),
        ["btn_tournament"] = new(IconSlot.Tournament, "با ستارههای مرحلههای تازه\nدر این مسابقه بالا میروی.\nده نفر اول جایزه میگیرند!"),
        ["Eshare_be_join_group_btn"] = new("tab_dustan", "گروهها باز شدند!\nدوستانت در گروه برایت قلب میفرستند.")
        {
            IsFeatureInUse = static () => Player.IsInGroup,
        },
        ["btn_battle"] = new(IconSlot.Battle, "در نبرد، دو گروه ستاره جمع میکنند و برنده سکه میگیرد."),
        ["icon_iranCup"] = new(IconSlot.NationalCup, "در جام قهرمانان با بهترینهای کشور رقابت کن!"),
        ["btn_club"] = new(IconSlot.Club, "هر کس ده پله را تا آخر بالا برود، عضو این باشگاه میشود."),
    };

    private readonly Engage_mgr lessons = Engage_mgr.CreateForMainPage();
    private readonly LessonSpotlight spotlight = page.LessonSpotlight;
    private readonly Dictionary<string, Action> featureLessonActions = [];
    private bool isStarChestFull;

    /// <summary>The level that triggered the current lesson. -1 if the full star chest triggered it.</summary>
    public int CurrentLessonLevel { get; private set; }

    private static KeyValueStorage Storage => World.Current.Storage;

    private bool IsChestLessonDue => isStarChestFull && Storage.GetText(ChestLessonStatusKey) != ChestLessonDoneStatus;

    private bool CanShowLesson => page.Windows.CanOpenQueuedWindows() && !page.Windows.HasQueuedWindows;

    public static mainform_Eg_stp AddTo(MainPageController page, Signal starChestFilled)
    {
        var mainPageLessons = page.Add(new mainform_Eg_stp(page));
        starChestFilled.Add(() => mainPageLessons.isStarChestFull = true);
        return mainPageLessons;
    }

    /// <summary>Registers a lesson that runs its own action, for example opens a window. Most other lessons point at a control on the page.</summary>
    public void RegisterLesson(string name, Action showLesson) => featureLessonActions.Add(name, showLesson);

    protected override void OnStart()
    {
        Object.Add(spotlight);
        lessons.RegisterLessonHandler(this, Engage_mgr.MainScreenStep, mainform_Engage);
        // A player whose progress was restored from the server knows the page already, so skip the lessons of earlier levels.
        page.ProgressChangedByServer.Add(MarkLevelsAsOffered);
        RunCoroutine(ShowDueLessons());
    }

    protected override void OnEnabled() => Button.AnyClicked.Add(OnButtonClicked);

    protected override void OnDisabled() => Button.AnyClicked.Remove(OnButtonClicked);

    /// <summary>Marks a lesson as done if the player presses its control before the lesson is shown, because the lesson is then no longer needed.</summary>
    private void OnButtonClicked(Button button)
    {
        if (spotlight.IsLessonShown || FindDueLesson() is not { } lesson) return;
        if (targets.TryGetValue(lesson.eventEg, out var target) && FindControl(target) == button) lessons.MarkLessonDone(lesson);
    }

    /// <summary>
    /// Shows at most one lesson at each visit to the page, and none if several windows have already opened automatically. The lesson about the full star
    /// chest may follow later.
    /// </summary>
    private IEnumerator ShowDueLessons()
    {
        if (!Storage.HasKey(LastOfferedLevelKey)) MarkLevelsAsOffered();
        yield return Wait.Seconds(0.5f);
        yield return ShowNextLesson(FindDueLesson, _ => page.Windows.HasReachedMaxAutoOpenedWindows);
        if (FindDueLesson() == null) MarkLevelsAsOffered();
        // Wait until the star chest is full, and then show its lesson, even if another lesson was already shown.
        yield return Wait.Until(() => isStarChestFull);
        yield return ShowNextLesson(FindDueChestLesson, lesson => lesson.marhale != FullChestMarker && !IsControlMissing(lesson));
    }

    private static void MarkLevelsAsOffered() => Storage.Set(LastOfferedLevelKey, Player.HighestLevel);

    private eventEg_struc? FindDueLesson() => lessons.PostponedLessons.FirstOrDefault(lesson => !IsControlMissing(lesson))
        ?? lessons.FindFirstDueLesson(Engage_mgr.MainScreenStep, level => level == FullChestMarker
            ? IsChestLessonDue
            // Also include lower levels whose lessons haven't been shown yet, for example because the player has won several levels since the last visit.
            : level >= Math.Min(Storage.GetInt(LastOfferedLevelKey), Player.HighestLevel) && level <= Player.HighestLevel);

    private eventEg_struc? FindDueChestLesson() => lessons.FindFirstDueLesson(Engage_mgr.MainScreenStep, level => level == FullChestMarker && IsChestLessonDue);

    private bool IsControlMissing(eventEg_struc lesson) => targets.TryGetValue(lesson.eventEg, out var target) && FindControl(target) == null;

    /// <summary>True if the lesson's icon is hidden, for example because today's prize was already taken or the server has disabled the feature.</summary>
    private bool IsIconMissing(eventEg_struc lesson) => IsControlMissing(lesson) && targets[lesson.eventEg].Icon != null;

    /// <summary>Shows the next lesson that is due. Lessons whose icon is hidden are skipped until the icon is visible.</summary>
    /// <param name="findLesson">Returns null if there is no lesson left to show.</param>
    /// <param name="mustWait">If this function returns true for the next lesson, no lesson is shown.</param>
    private IEnumerator ShowNextLesson(Func<eventEg_struc?> findLesson, Func<eventEg_struc, bool> mustWait)
    {
        while (findLesson() != null)
        {
            yield return Wait.Until(() => CanShowLesson);
            yield return Wait.Seconds(0.6f);
            if (!CanShowLesson || FindDueLesson() is not { } lesson) continue;
            if (targets.TryGetValue(lesson.eventEg, out var target) && target.IsFeatureInUse())
            {
                lessons.MarkLessonDone(lesson);
                continue;
            }
            if (mustWait(lesson)) yield break;
            if (IsIconMissing(lesson))
            {
                lessons.PostponeLesson(lesson);
                continue;
            }
            CurrentLessonLevel = lesson.marhale;
            var wasCutOff = Storage.GetText(LastShownLessonKey) == lesson.eventEg;
            Storage.Set(LastShownLessonKey, lesson.eventEg);
            lessons.RunLesson(lesson);
            if (CurrentLessonLevel == FullChestMarker) sandoogh_Amoozesh_dadeShod();
            if (spotlight.IsLessonShown) yield return WaitForLessonEnd(lesson, canRepeat: !wasCutOff);
            else if (page.Windows.HasNoOpenWindow) continue;
            yield break;
        }
    }

    /// <summary>
    /// Waits until the player has closed the lesson. If the player leaves the page instead, they may not have noticed the lesson, so it appears again later.
    /// </summary>
    /// <param name="canRepeat">False if the lesson was already cut off at the last visit. Otherwise, players who always leave quickly would see the same lesson
    /// at each visit, and never another one.</param>
    private IEnumerator WaitForLessonEnd(eventEg_struc lesson, bool canRepeat)
    {
        page.Mascot.SetHidden(true);
        if (canRepeat) lessons.PostponeLesson(lesson);
        yield return Wait.Until(() => !spotlight.IsLessonShown || !page.IsHomeViewFullyVisible);
        // A press can close the lesson and open a tab at the same time. Wait a frame, so that the lesson is closed in any case.
        yield return null;
        if (!spotlight.IsLessonShown) lessons.MarkLessonDone(lesson);
        spotlight.Cancel();
        page.Mascot.SetHidden(false);
    }

    private static void sandoogh_Amoozesh_dadeShod() => Storage.Set(ChestLessonStatusKey, ChestLessonDoneStatus);

    private void mainform_Engage(string name)
    {
        if (targets.TryGetValue(name, out var target)) PointAtControl(name, target);
        else if (name == "like_market") AskForRating();
        else featureLessonActions.GetValueOrDefault(name)?.Invoke();
    }

    private void PointAtControl(string name, LessonTarget target)
    {
        if (FindControl(target) is not { } control) return;
        Action? onClosed = control is MainPageIcon { Slot: IconSlot.Inbox } inboxIcon ? () => close_Amoozesh_inbox(inboxIcon) : null;
        spotlight.Show($"Panel_Amoozesh_{name}", control, target.Text, "mascot_encourage_08", pausesGame: false, onClosed);
    }

    /// <summary>
    /// Opens the inbox after the player has closed the lesson about it. Does nothing if the press that closed the lesson has already opened a window.
    /// </summary>
    private void close_Amoozesh_inbox(Button inboxIcon) => CallAfter(0.1f, () =>
    {
        if (CanShowLesson) inboxIcon.ClickIfUsable();
    });

    private void AskForRating() => page.Windows.Open(RatingPrompt.CreateRatingWindowIfAllowed(RatingWindowName)
        ?? Dialog.CreateMessageDialog(RatingWindowName, "خوش میگذرد؟", UiFactory.CreateIcon("heart_life", 220), "ترنویک را به دوستانت هم معرفی کن."));

    private Element? FindControl(LessonTarget target) => page.main_form.Canvas!.GetSelfAndDescendants().OfType<Element>().FirstOrDefault(target.Matches);
}
