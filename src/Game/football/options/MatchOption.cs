/*
 * Defines the fixed table of stadium cards and derives price, use and picture from a card's id and
 * kind. Table builds the cards once, during static initialisation, and byId serves Of, All and
 * InNews from them. Locker keeps the counts by card id, LockerWindow lists the cards, and
 * OptionFlags reads Effect when one is played. Character cards take their name and figure from the
 * player's team at each call instead of from the table.
 */
namespace Tarnvik.Football;

/// <summary>
/// Locker puts the member's name into the key of the worn card, such as football_worn_Avatar, so
/// renaming a member loses the saved choice.
/// </summary>
public enum OptionKind { Aid, Trick, Cheer, Style, Trail, Character, Avatar, Slogan }

/// <summary>A card of the stadium. The puzzle's chests have a table of their own.</summary>
/// <param name="Tells">What it does, in the player's words.</param>
public sealed record MatchOption(int Id, OptionKind Kind, string Name, string Picture, string Tells)
{
    /// <summary>
    /// Locker saves counts under these numbers, for example football_option_17, so a changed id
    /// would cut players off from cards they own.
    /// </summary>
    public const int Separ_sade1 = 17, Separ_ghodrati1 = 27, darvazeban_hang = 49, DizzyKeeper = 31, FireBall = 19;
    public const int Smoke = 18, Oil = 21, Cracker = 30, FirstMagician = 36, Laser = 37, DizzyPlayer = 39, Bird = 40, PowerCut = 42, Phantoms = 48;
    public const int Guitar = 38;

    /// <summary>Prices in percent.</summary>
    private const int darsad_takhfif_1 = 100;

    /// <summary>In the order of their pictures.</summary>
    private static readonly string[] faces =
        ["گربه", "هدهد", "بره", "جوجه", "بز", "سیاهگوش", "یوز", "خارپشت", "انار", "بستنی", "کیک"];

    /// <summary>
    /// Must stay below faces: static initialisers run in textual order, and Table reads that array.
    /// ToDictionary throws on a repeated id, so the ids written out in Table must not turn up again
    /// in the CardPools arrays it draws from.
    /// </summary>
    private static readonly Dictionary<int, MatchOption> byId = Table().ToDictionary(static option => option.Id);

    /// <summary>
    /// OptionFlags.active_option adds this to the effects of the kick. None doesn't make a card
    /// idle: the plain shield has no flag and works through a counter that active_option sets to 1.
    /// </summary>
    public KickEffects Effect { get; init; }

    /// <summary>Of its picture, and of the trail that it gives the ball.</summary>
    public Color Tint { get; init; } = Color.White;

    public static IEnumerable<MatchOption> All => byId.Values;

    /// <summary>Is used up; the others are had once and for all.</summary>
    public bool IsSpent => Kind is OptionKind.Aid or OptionKind.Trick || Id >= (int)Cheer.total_shodi_gun && Kind == OptionKind.Cheer;

    /// <summary>No match offers these two from the locker, and nobody has a fifth or sixth player: they are neither sold nor dealt.</summary>
    public bool CanBeHad => Id is not (FirstMagician or DizzyKeeper or 57 or 58);

    /// <summary>
    /// The switch binds tighter than the multiplication, so the factor is picked first: 100 times
    /// 1.5 gives 150 for the plain shield, then 200 and 250 for the next two, and 50 for the rest.
    /// </summary>
    public int Price => (int)(darsad_takhfif_1 * Id switch { Separ_sade1 => 1.5, Separ_ghodrati1 => 2, darvazeban_hang => 2.5, _ => 0.5 });

    /// <summary>In the news of a group.</summary>
    public string NewsName => $"card{Id}";

    /// <summary>
    /// Throws for an unknown id, unlike InNews.
    /// </summary>
    public static MatchOption Of(int id) => byId[id];

    /// <summary>Null for what is no card.</summary>
    public static MatchOption? InNews(string name) => All.FirstOrDefault(option => option.NewsName == name);

    /// <summary>The name on the card. A character has that of the player's team.</summary>
    public string Title => Kind == OptionKind.Character ? Character.Name : Name;

    internal Image Icon(float size)
    {
        // A figure is slimmer than a thing.
        var icon = Kind == OptionKind.Character ? Parts.Icon(Character.Picture, size * 1.25f) : Parts.Icon(Picture, size);
        icon.Color = Tint;
        return icon;
    }

    /// <summary>
    /// The career team is searched before the first squad, so its player wins if both have this
    /// card. First throws if neither does, which means that each character id needs a player in one
    /// of them.
    /// </summary>
    private Footballer Character => Career.Team.Players.Concat(Squad.All[0].Players).First(player => player.Card == Id);

    /// <summary>
    /// Zip stops at the shorter list, so a face id without a name, or a slogan id without words,
    /// yields no card. Names, pictures and pool ids are matched by position: the first face id gets
    /// the first name and avatar_01.
    /// </summary>
    private static IEnumerable<MatchOption> Table() =>
    [
        Aid(Separ_sade1, "سپر", "shield", "یک حقهٔ حریف را برمیگرداند.", KickEffects.None),
        Aid(Separ_ghodrati1, "سپر قدرتی", "shield_strong", "هر حقه را برمیگرداند و نمیگذارد بیفتی یا بیرون بزنی.",
            KickEffects.total_Separ_ghodrati_badan),
        Aid(darvazeban_hang, "گلر یخی", "frozen_keeper", "گلر یخ میزند و سر جایش میماند.", KickEffects.ghoflGoaler),
        Aid(DizzyKeeper, "گلر گیج", "dizzy_keeper", "سر گلر گیج میرود.", KickEffects.goaler_gij),
        Aid(FireBall, "توپ آتشین", "fire_ball", "هیچ گلری نمیتواند آن را نگه دارد.", KickEffects.total_Ball_atashi),

        Trick(Smoke, "دود پشمکی", "smoke", "جلوی دید شوتزن را میگیرد.", KickEffects.doodza_makan),
        Trick(Oil, "روغن", "oil", "شوتزن سر راهش لیز میخورد.", KickEffects.roghan_makan),
        Trick(Cracker, "انار ترقه", "grenade", "جلوی پای شوتزن میترکد.", KickEffects.enfejari_makan),
        Trick(FirstMagician, "کلاه شعبده", "magician_1", "هیچ چیز از آن بیرون نمیآید.", KickEffects.None),
        Trick(Laser, "لیزر", "laser", "چشم شوتزن را میزند تا توپ بیرون برود.", KickEffects.leyzer1),
        Trick(DizzyPlayer, "سرگیجه", "dizzy_player", "شوتزن تلوتلو میخورد و کج میزند.", KickEffects.masti),
        Trick(Bird, "پرندهٔ شیطون", "bird", "جلوی دروازه میپرد و توپ را کج میکند.", KickEffects.kalagh),
        Trick(PowerCut, "قطع برق", "power_cut", "ورزشگاه تاریک میشود.", KickEffects.barghe_varzeshgah),
        Trick(Phantoms, "جادوگر", "magician_2", "دو گلر خیالی کنار گلر میایستند.", KickEffects.jadoogar2),
        Trick(50, "ضد سپر", "anti_shield", "سپر را میشکند و شوتزن را دستپاچه میکند.", KickEffects.zaribZedSepar),

        Joy(3, "جست و خیز"), Joy(4, "فرفره"), Joy(5, "قر کمر"), Joy(6, "سرسره"), Joy(7, "فنر"), Joy(8, "پرش بلند"),
        Joy(15, "کفش طلا", "shoe_gold"), Joy(28, "کاغذ رنگی", "fb_cheer_popper"), Joy(Guitar, "گیتار", "fb_cheer_guitar"),
        Joy(46, "شال هوادار", "fb_cheer_scarf"), Joy(47, "موشک کاغذی", "fb_cheer_jet"),

        Style(9, "شوت جهشی", "shoe_bronze", KickEffects.total_shoot_sade_bezan),
        Style(14, "برگردان", "shoe_silver", KickEffects.total_shoot_bargardoon_bezan),
        Style(26, "شوت چرخشی", "shoe_gold", KickEffects.total_shoot_acrobat_bezan),

        Trail(2, "توپ نعنایی", "#7DF0C8"), Trail(10, "توپ صورتی", "#FF8CC6"), Trail(16, "توپ آبی", "#7CCBFF"),
        Trail(20, "توپ طلایی", "#FFD84A"),
        Trail(29, "توپ لیمویی", "#C8F55A"), Trail(51, "توپ بنفش", "#C98CFF"), Trail(52, "توپ اناری", "#FF6A6A"),

        .. CardPools.bazikonha2_arr.Select(static id => new MatchOption(id, OptionKind.Character, "بازیکن", "", "")),
        .. CardPools.avatorha_arr.Zip(faces, static (id, name) => (id, name)).Select(static (face, at) =>
            new MatchOption(face.id, OptionKind.Avatar, face.name, $"avatar_{at + 1:00}", "در ورزشگاه تو را با این چهره میبینند.")),
        .. CardPools.shoaarha_arr.Zip(["ما میبریم!", "شیرین بزن!", "تا گل آخر!", "توپ مال ما!", "کی حریفه؟"], static (id, words) =>
            new MatchOption(id, OptionKind.Slogan, words, "chat", "پیش از مسابقه روی پرچمت نوشته میشود.")),
    ];

    private static MatchOption Aid(int id, string name, string picture, string tells, KickEffects effect) =>
        new(id, OptionKind.Aid, name, $"fb_option_{picture}", tells) { Effect = effect };

    /// <summary>
    /// The copy changes the kind and keeps the rest, so Smoke ends up with the picture
    /// fb_option_smoke and its effect.
    /// </summary>
    private static MatchOption Trick(int id, string name, string picture, string tells, KickEffects effect) =>
        Aid(id, name, picture, tells, effect) with { Kind = OptionKind.Trick };

    /// <summary>
    /// The id decides whether a cheer is used up: 28, 38, 46 and 47 are, while 3 to 8 and 15 stay
    /// with the player.
    /// </summary>
    private static MatchOption Joy(int id, string name, string picture = "fb_cheer_general") =>
        new(id, OptionKind.Cheer, name, picture, "شادی بعد از گل؛ تجربه هم میآورد.");

    private static MatchOption Style(int id, string name, string picture, KickEffects effect) =>
        new(id, OptionKind.Style, name, picture, "کاپیتانت گاهی اینطور شوت میزند.") { Effect = effect };

    private static MatchOption Trail(int id, string name, string color) =>
        new(id, OptionKind.Trail, name, "fb_ball", "شوتهایت گاهی ردی به این رنگ میگذارند.") { Tint = Color.Hex(color) };
}
