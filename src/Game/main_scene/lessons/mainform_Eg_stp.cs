namespace Tarnvik.MainPage;

/// <summary>The lessons of the main page. One whose icon isn't there comes with it; where any other control is missing, it is passed over.</summary>
internal sealed class mainform_Eg_stp(Page page) : Component
{
    /// <summary>Stands for a full star chest in the place of a level.</summary>
    private const int FullChest = -1;

    private const string OfferedKey = "eventEg_arr.level", ChestKey = "SandooghSetare", ChestTaught = "Amoozesh_dadeShod";
    private const string LikeWindow = "Panel_like_in_market";

    /// <summary>What a lesson points at, and what it says: an icon is found by its place, any other control by the end of its path.</summary>
    private sealed record Pointer(IconPlace? Icon, string? Path, string Words)
    {
        public Pointer(IconPlace icon, string words) : this(icon, null, words)
        {
        }

        public Pointer(string path, string words) : this(null, path, words)
        {
        }

        public bool IsAt(Element element) => element.ActiveInHierarchy
            && (element is PageIcon icon ? icon.Place == Icon : Path != null && $"{element}".EndsWith($"/{Path}", StringComparison.Ordinal));
    }

    private static readonly Dictionary<string, Pointer> pointers = new()
    {
        ["btn_marhalei"] = new("btnStart", "بازی از اینجا شروع میشود.\nبزن بریم!"),
        ["kart_ruzane"] = new(IconPlace.DailyReward, "هر روز یک کارت جایزه داری.\nکارت امروز را بردار!"),
        ["btn_dastan"] = new("btn_dastan", "داستان سفر فندق اینجاست.\nجلوتر که بروی،\nفصلهای تازه باز میشوند."),
        ["btn_chalesh_zur"] = new(IconPlace.DailyChallenge, "هر روز یک چالش تازه داری،\nبا جایزهٔ خودش."),
        ["Amoozesh_online"] = new(IconPlace.Stadium, "ورزشگاه باز شد!\nبیا پنالتی بزنیم و الماس بگیریم!"),
        ["SandughSetare_Eg"] = new("SandughSetare/filling/chest", "ستارههای مرحلههای تازه\nدر این صندوق جمع میشوند.\nپر که شد، جایزه دارد."),
        ["baazKardan_sanugh_setare"] = new("SandughSetare_Open", "صندوق ستاره پر شد! بازش کن."),
        ["sandugh_marhaleii"] = new("SandughMarhale/filling/chest", "این صندوق هر چند مرحله یک بار باز میشود."),
        ["baazKardan_sandugh_marhale"] = new("SandughMarhale_Open", "این صندوق هر چند مرحله یک بار باز میشود.\nبازش کن!"),
        ["btn_news"] = new(IconPlace.News, "خبر بازیکنها و گروهها را\nاینجا بخوان."),
        ["Amoozesh_Daryaft_heart_in_inbox"] = new(IconPlace.Inbox, "قلبهایی که هدیه میگیری\nدر نامهها منتظرت میمانند."),
        ["btn_tournament"] = new(IconPlace.Tournament, "با ستارههای مرحلههای تازه\nدر این مسابقه بالا میروی.\nده نفر اول جایزه میگیرند!"),
        ["Eshare_be_join_group_btn"] = new("tab_dustan", "گروهها باز شدند!\nدوستانت در گروه برایت قلب میفرستند."),
        ["btn_battle"] = new(IconPlace.Battle, "در نبرد، دو گروه ستاره جمع میکنند و برنده سکه میگیرد."),
        ["icon_iranCup"] = new(IconPlace.NationalCup, "در جام قهرمانان با بهترینهای کشور رقابت کن!"),
        ["btn_club"] = new(IconPlace.Club, "هر کس ده پله را تا آخر بالا برود، عضو این باشگاه میشود."),
    };

    private readonly Engage_mgr lessons = Engage_mgr.OfMainPage();
    private readonly Spotlight spotlight = new();
    private readonly Dictionary<string, Action> ofFeatures = [];
    private bool chestIsFull;

    /// <summary>The level of the lesson that runs.</summary>
    public int Level { get; private set; }

    private static Store Store => World.Current.Store;

    private bool IsChestNew => chestIsFull && Store.Text(ChestKey) != ChestTaught;

    private bool IsQuiet => page.Windows.MayAnnounce() && !page.Windows.HasAnnounced;

    /// <param name="chestFoundFull">Heard when the star chest can be opened.</param>
    public static mainform_Eg_stp AddTo(Page page, Signal chestFoundFull)
    {
        var steps = page.Add(new mainform_Eg_stp(page));
        chestFoundFull.Add(() => steps.chestIsFull = true);
        return steps;
    }

    /// <summary>A feature gives the lesson of this name itself.</summary>
    public void Entrust(string name, Action give) => ofFeatures.Add(name, give);

    protected override void OnStart()
    {
        Object.Add(spotlight);
        lessons.Teaches(this, Engage_mgr.MainScreen, mainform_Engage);
        // Who gets an old game back from the server knows the page.
        page.Restored.Add(MarkOffered);
        Run(OfferLevels());
    }

    protected override void OnEnabled() => Button.Clicked.Add(PassOver);

    protected override void OnDisabled() => Button.Clicked.Remove(PassOver);

    /// <summary>Who presses a control by themselves just before its lesson comes has no need of it, least of all some levels later.</summary>
    private void PassOver(Button pressed)
    {
        if (spotlight.IsShown || Due() is not { } step) return;
        if (pointers.TryGetValue(step.eventEg, out var pointer) && Find(pointer) == pressed) lessons.PassOver(step);
    }

    /// <summary>
    /// The map leads from level to level, so every level that was won since the page was last seen has its turn: but only one
    /// lesson at each visit, and none where windows have told enough. The rest wait for the next one, but for that of a full chest.
    /// </summary>
    private IEnumerator OfferLevels()
    {
        if (!Store.Has(OfferedKey)) MarkOffered();
        yield return Wait.Seconds(0.5f);
        yield return OfferOne(Due, _ => page.Windows.HasToldEnough);
        if (Due() == null) MarkOffered();
        yield return Wait.Until(() => chestIsFull);
        yield return OfferOne(DueOfChest, step => step.marhale != FullChest && !IsAbsent(step));
    }

    private static void MarkOffered() => Store.Set(OfferedKey, Player.HighestLevel);

    private eventEg_struc? Due() => lessons.Later.FirstOrDefault(step => !IsAbsent(step))
        ?? lessons.FirstDue(Engage_mgr.MainScreen, at => at == FullChest
            ? IsChestNew
            : at >= Math.Min(Store.Int(OfferedKey), Player.HighestLevel) && at <= Player.HighestLevel);

    private eventEg_struc? DueOfChest() => lessons.FirstDue(Engage_mgr.MainScreen, at => at == FullChest && IsChestNew);

    private bool IsAbsent(eventEg_struc step) => pointers.TryGetValue(step.eventEg, out var pointer) && Find(pointer) == null;

    /// <summary>Icons come and go: a prize was taken for today, or the server has switched something off.</summary>
    private bool IsAway(eventEg_struc step) => IsAbsent(step) && pointers[step.eventEg].Icon != null;

    /// <summary>Gives the first lesson that is due. One whose control isn't there gives way to the next.</summary>
    /// <param name="wanted">Null when none of those that this is about is due any more.</param>
    /// <param name="waits">Whether that first lesson is for another visit, and all behind it.</param>
    private IEnumerator OfferOne(Func<eventEg_struc?> wanted, Func<eventEg_struc, bool> waits)
    {
        while (wanted() != null)
        {
            yield return Wait.Until(() => IsQuiet);
            yield return Wait.Seconds(0.6f);
            if (!IsQuiet || Due() is not { } step) continue;
            if (waits(step)) yield break;
            if (IsAway(step))
            {
                lessons.PutOff(step);
                continue;
            }
            Level = step.marhale;
            lessons.Give(step);
            if (Level == FullChest) sandoogh_Amoozesh_dadeShod();
            if (spotlight.IsShown) yield return Listen();
            else if (page.Windows.IsEmpty) continue;
            yield break;
        }
    }

    private IEnumerator Listen()
    {
        page.Companion.StepAside(true);
        yield return Wait.Until(() => !spotlight.IsShown || !page.IsHome);
        spotlight.Drop();
        page.Companion.StepAside(false);
    }

    private static void sandoogh_Amoozesh_dadeShod() => Store.Set(ChestKey, ChestTaught);

    private void mainform_Engage(string name)
    {
        if (pointers.TryGetValue(name, out var pointer)) Point(name, pointer);
        else if (name == "like_market") AskForLike();
        else ofFeatures.GetValueOrDefault(name)?.Invoke();
    }

    private void Point(string name, Pointer pointer)
    {
        if (Find(pointer) is not { } found) return;
        Action? then = found is PageIcon { Place: IconPlace.Inbox } inbox ? () => close_Amoozesh_inbox(inbox) : null;
        spotlight.Show($"Panel_Amoozesh_{name}", found, pointer.Words, "mascot_encourage_08", holds: false, then);
    }

    /// <summary>Opens the inbox, unless the press that ended its lesson has led somewhere itself.</summary>
    private void close_Amoozesh_inbox(Button inbox) => Later(0.1f, () =>
    {
        if (IsQuiet) inbox.Press();
    });

    private void AskForLike() => page.Windows.Open(Rating.Question(LikeWindow)
        ?? Dialog.Telling(LikeWindow, "خوش میگذرد؟", Parts.Icon("heart_life", 220), "ترنویک را به دوستانت هم معرفی کن."));

    private Element? Find(Pointer pointer) => page.main_form.Canvas!.Tree().OfType<Element>().FirstOrDefault(pointer.IsAt);
}
