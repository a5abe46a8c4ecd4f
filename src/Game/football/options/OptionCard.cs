/*
 * Holds the catalogue of football cards, with the data and rules that offers and card buttons
 * need. CreateAll produces the cards through one helper per group, and byId keeps them for lookup
 * by id. OptionOffers picks ids or cards for a match, and OptionButton shows a card's name and
 * icon and acts on its kind. The records are fixed after static initialisation, but Title and Icon
 * of a character card depend on the current team.
 */
namespace Tarnvik.Football;

/// <summary>
/// The kind drives behaviour as well as grouping: IsConsumable tests it, Title and Icon treat
/// Character apart, and OptionButton gives Trick its own motion.
/// </summary>
public enum OptionKind { Aid, Trick, Cheer, Style, Trail, Character, Avatar, Slogan }

/// <summary>A card of the stadium. The puzzle's chests have a table of their own.</summary>
/// <param name="Description">What it does, in the player's words.</param>
public sealed record OptionCard(int Id, OptionKind Kind, string Name, string SpriteName, string Description)
{
    /// <summary>
    /// OptionOffers refers to these ids for the aids lent in practice. The dizzy goalkeeper is
    /// among them although IsObtainable excludes it, so that card can appear in a match without
    /// being owned.
    /// </summary>
    public const int PlainShieldId = 17, StrongShieldId = 27, FrozenKeeperId = 49, DizzyKeeperId = 31, FireBallId = 19;
    public const int SmokeId = 18, OilId = 21, CrackerId = 30, FirstMagicianId = 36, LaserId = 37, DizzyPlayerId = 39, BirdId = 40, PowerCutId = 42, PhantomsId = 48;
    public const int GuitarId = 38;

    /// <summary>Prices in percent.</summary>
    private const int darsad_takhfif_1 = 100;

    /// <summary>In the order of their pictures.</summary>
    private static readonly string[] avatarNames =
        ["گربه", "هدهد", "بره", "جوجه", "بز", "سیاهگوش", "یوز", "خارپشت", "انار", "بستنی", "کیک"];

    /// <summary>
    /// CreateAll reads avatarNames, so that array has to be initialised first, and static fields
    /// are initialised in the order they are written. Two cards with one id would make ToDictionary
    /// throw and leave the type unusable.
    /// </summary>
    private static readonly Dictionary<int, OptionCard> byId = CreateAll().ToDictionary(static option => option.Id);

    /// <summary>
    /// Stays None for cheers, trails, characters, avatars and slogans, and also for the plain
    /// shield and the first magician.
    /// </summary>
    public KickEffects Effect { get; init; }

    /// <summary>Of its picture, and of the trail that it gives the ball.</summary>
    public Color Tint { get; init; } = Color.White;

    /// <summary>
    /// Includes cards that can't be had. Code that sells or deals cards has to filter by
    /// IsObtainable itself.
    /// </summary>
    public static IEnumerable<OptionCard> All => byId.Values;

    /// <summary>Is used up; the others are had once and for all.</summary>
    public bool IsConsumable => Kind is OptionKind.Aid or OptionKind.Trick || Id >= (int)Cheer.total_shodi_gun && Kind == OptionKind.Cheer;

    /// <summary>No match offers these two from the locker, and nobody has a fifth or sixth player: they are neither sold nor dealt.</summary>
    public bool IsObtainable => Id is not (FirstMagicianId or DizzyKeeperId or 57 or 58);

    /// <summary>
    /// The id selects a factor and the percentage scales it: at 100 the plain shield costs 150, the
    /// strong one 200, the frozen goalkeeper 250 and other cards 50. At 50 the plain shield would
    /// cost 75. The cast cuts off any fraction.
    /// </summary>
    public int Price => (int)(darsad_takhfif_1 * Id switch { PlainShieldId => 1.5, StrongShieldId => 2, FrozenKeeperId => 2.5, _ => 0.5 });

    /// <summary>In the news of a group.</summary>
    public string NewsName => $"card{Id}";

    /// <summary>
    /// For ids known to be in the table; another id throws KeyNotFoundException. Names from group
    /// news go through FindByNewsName, where no match is a normal result.
    /// </summary>
    public static OptionCard Of(int id) => byId[id];

    /// <summary>Null for what is no card.</summary>
    public static OptionCard? FindByNewsName(string name) => All.FirstOrDefault(option => option.NewsName == name);

    /// <summary>The name on the card. A character has that of the player's team.</summary>
    public string Title => Kind == OptionKind.Character ? TeamCharacter.Name : Name;

    internal Image Icon(float size)
    {
        // A figure is slimmer than a thing.
        var icon = Kind == OptionKind.Character ? UiParts.Icon(TeamCharacter.SpriteName, size * 1.25f) : UiParts.Icon(SpriteName, size);
        // The seven trail cards share the picture fb_ball, so this colour is what tells their
        // icons apart. Other cards keep the default white.
        icon.Color = Tint;
        return icon;
    }

    /// <summary>
    /// Looked up at each use and not stored, so a character card follows a change of team. The
    /// first team in FootballTeam.All serves as the fallback, and a card that no player in either
    /// carries makes First throw.
    /// </summary>
    private Footballer TeamCharacter => FootballCareer.Team.Players.Concat(FootballTeam.All[0].Players).First(player => player.CardId == Id);

    /// <summary>
    /// The lists from CardPools are paired by position, and the longer side is cut off. With eleven
    /// avatar names, a twelfth avatar id would get no card until a name is added. Character cards
    /// have an empty picture because Icon asks the team's player for it.
    /// </summary>
    private static IEnumerable<OptionCard> CreateAll() =>
    [
        CreateAid(PlainShieldId, "سپر", "shield", "یک حقهٔ حریف را برمیگرداند.", KickEffects.None),
        CreateAid(StrongShieldId, "سپر قدرتی", "shield_strong", "هر حقه را برمیگرداند و نمیگذارد بیفتی یا بیرون بزنی.",
            KickEffects.total_Separ_ghodrati_badan),
        CreateAid(FrozenKeeperId, "گلر یخی", "frozen_keeper", "گلر یخ میزند و سر جایش میماند.", KickEffects.ghoflGoaler),
        CreateAid(DizzyKeeperId, "گلر گیج", "dizzy_keeper", "سر گلر گیج میرود.", KickEffects.goaler_gij),
        CreateAid(FireBallId, "توپ آتشین", "fire_ball", "هیچ گلری نمیتواند آن را نگه دارد.", KickEffects.total_Ball_atashi),

        CreateTrick(SmokeId, "دود پشمکی", "smoke", "جلوی دید شوتزن را میگیرد.", KickEffects.doodza_makan),
        CreateTrick(OilId, "روغن", "oil", "شوتزن سر راهش لیز میخورد.", KickEffects.roghan_makan),
        CreateTrick(CrackerId, "انار ترقه", "grenade", "جلوی پای شوتزن میترکد.", KickEffects.enfejari_makan),
        CreateTrick(FirstMagicianId, "کلاه شعبده", "magician_1", "هیچ چیز از آن بیرون نمیآید.", KickEffects.None),
        CreateTrick(LaserId, "لیزر", "laser", "چشم شوتزن را میزند تا توپ بیرون برود.", KickEffects.leyzer1),
        CreateTrick(DizzyPlayerId, "سرگیجه", "dizzy_player", "شوتزن تلوتلو میخورد و کج میزند.", KickEffects.masti),
        CreateTrick(BirdId, "پرندهٔ شیطون", "bird", "جلوی دروازه میپرد و توپ را کج میکند.", KickEffects.kalagh),
        CreateTrick(PowerCutId, "قطع برق", "power_cut", "ورزشگاه تاریک میشود.", KickEffects.barghe_varzeshgah),
        CreateTrick(PhantomsId, "جادوگر", "magician_2", "دو گلر خیالی کنار گلر میایستند.", KickEffects.jadoogar2),
        CreateTrick(50, "ضد سپر", "anti_shield", "سپر را میشکند و شوتزن را دستپاچه میکند.", KickEffects.zaribZedSepar),

        CreateCheer(3, "جست و خیز"), CreateCheer(4, "فرفره"), CreateCheer(5, "قر کمر"), CreateCheer(6, "سرسره"), CreateCheer(7, "فنر"), CreateCheer(8, "پرش بلند"),
        CreateCheer(15, "کفش طلا", "shoe_gold"), CreateCheer(28, "کاغذ رنگی", "fb_cheer_popper"), CreateCheer(GuitarId, "گیتار", "fb_cheer_guitar"),
        CreateCheer(46, "شال هوادار", "fb_cheer_scarf"), CreateCheer(47, "موشک کاغذی", "fb_cheer_jet"),

        CreateShotStyle(9, "شوت جهشی", "shoe_bronze", KickEffects.total_shoot_sade_bezan),
        CreateShotStyle(14, "برگردان", "shoe_silver", KickEffects.total_shoot_bargardoon_bezan),
        CreateShotStyle(26, "شوت چرخشی", "shoe_gold", KickEffects.total_shoot_acrobat_bezan),

        CreateBallTrail(2, "توپ نعنایی", "#7DF0C8"), CreateBallTrail(10, "توپ صورتی", "#FF8CC6"), CreateBallTrail(16, "توپ آبی", "#7CCBFF"),
        CreateBallTrail(20, "توپ طلایی", "#FFD84A"),
        CreateBallTrail(29, "توپ لیمویی", "#C8F55A"), CreateBallTrail(51, "توپ بنفش", "#C98CFF"), CreateBallTrail(52, "توپ اناری", "#FF6A6A"),

        .. CardPools.bazikonha2_arr.Select(static id => new OptionCard(id, OptionKind.Character, "بازیکن", "", "")),
        .. CardPools.avatorha_arr.Zip(avatarNames, static (id, name) => (id, name)).Select(static (face, at) =>
            new OptionCard(face.id, OptionKind.Avatar, face.name, $"avatar_{at + 1:00}", "در ورزشگاه تو را با این چهره میبینند.")),
        .. CardPools.shoaarha_arr.Zip(["ما میبریم!", "شیرین بزن!", "تا گل آخر!", "توپ مال ما!", "کی حریفه؟"], static (id, words) =>
            new OptionCard(id, OptionKind.Slogan, words, "chat", "پیش از مسابقه روی پرچمت نوشته میشود.")),
    ];

    private static OptionCard CreateAid(int id, string name, string picture, string tells, KickEffects effect) =>
        new(id, OptionKind.Aid, name, $"fb_option_{picture}", tells) { Effect = effect };

    /// <summary>
    /// Goes through CreateAid for the fb_option_ prefix and the effect, then replaces the kind
    /// alone.
    /// </summary>
    private static OptionCard CreateTrick(int id, string name, string picture, string tells, KickEffects effect) =>
        CreateAid(id, name, picture, tells, effect) with { Kind = OptionKind.Trick };

    /// <summary>
    /// Cards without a picture of their own share the general one. Ids from 28 up are consumable by
    /// the test in IsConsumable, so the number chosen for a new cheer also settles whether it is
    /// used up.
    /// </summary>
    private static OptionCard CreateCheer(int id, string name, string picture = "fb_cheer_general") =>
        new(id, OptionKind.Cheer, name, picture, "شادی بعد از گل؛ تجربه هم میآورد.");

    private static OptionCard CreateShotStyle(int id, string name, string picture, KickEffects effect) =>
        new(id, OptionKind.Style, name, picture, "کاپیتانت گاهی اینطور شوت میزند.") { Effect = effect };

    /// <summary>
    /// A trail sets no effect flag; its colour is carried in Tint, which also colours the icon.
    /// </summary>
    private static OptionCard CreateBallTrail(int id, string name, string color) =>
        new(id, OptionKind.Trail, name, "fb_ball", "شوتهایت گاهی ردی به این رنگ میگذارند.") { Tint = Color.Hex(color) };
}
