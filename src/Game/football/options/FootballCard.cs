/*
 * Defines the catalogue of football cards, which is built once when the type is first used and
 * then looked up by ID. CreateAllCards makes the fixed cards through one small factory per kind,
 * and adds characters, portraits and slogans from the ID lists in CardPools. What a card does to a
 * kick is carried by its KickEffect flags, which ActiveCardEffects merges into the active ones.
 * Character cards store no name or image, and find both through the player's current team when
 * asked.
 */
namespace Tarnvik.Football;

/// <summary>
/// CardCollection puts the names of these values into its storage keys for equipped cards, so
/// renaming one would lose the player's choice for that kind.
/// </summary>
public enum FootballCardKind { Aid, Trick, Cheer, Style, Trail, Character, Avatar, Slogan }

/// <summary>A card of the football game. Some cards influence a kick, others only change how something looks.</summary>
public sealed record FootballCard(int Id, FootballCardKind Kind, string Name, string SpriteName, string Description)
{
    /// <summary>
    /// IDs are part of the storage keys for card counts and of ItemCode, so a card must keep its
    /// number.
    /// </summary>
    public const int ShieldCardId = 17, StrongShieldCardId = 27, FrozenKeeperCardId = 49, DizzyKeeperCardId = 31, FireBallCardId = 19;
    public const int SmokeCardId = 18, OilCardId = 21, FirecrackerCardId = 30, MagicHatCardId = 36, LaserCardId = 37, DizzyPlayerCardId = 39, BirdCardId = 40,
        PowerCutCardId = 42, DecoyKeepersCardId = 48;
    /// <summary>
    /// Equal to Cheer.total_shodi_gitar, because the ID of a celebration card is also its Cheer
    /// value.
    /// </summary>
    public const int GuitarCelebrationCardId = 38;

    /// <summary>The base price of all cards, in coins.</summary>
    private const int darsad_takhfif_1 = 100;

    /// <summary>The names of the portraits, in the order of their sprite numbers.</summary>
    private static readonly string[] avatarNames =
        ["گربه", "هدهد", "بره", "جوجه", "بز", "سیاهگوش", "یوز", "خارپشت", "انار", "بستنی", "کیک"];

    /// <summary>
    /// Must stay below avatarNames: static fields are initialised in textual order, and
    /// CreateAllCards reads those names. Two cards with the same ID make ToDictionary throw, which
    /// would leave the whole type unusable.
    /// </summary>
    private static readonly Dictionary<int, FootballCard> cardsById = CreateAllCards().ToDictionary(static card => card.Id);

    /// <summary>
    /// Cards whose factory doesn't set this, such as celebrations and ball trails, keep the enum's
    /// zero value and add no flag when activated.
    /// </summary>
    public KickEffects KickEffect { get; init; }

    /// <summary>Colours the card's image. If the card gives the ball a trail, the trail has the same colour.</summary>
    public Color Tint { get; init; } = Color.White;

    /// <summary>
    /// CardCollectionWindow shows cards in the order of this sequence.
    /// </summary>
    public static IEnumerable<FootballCard> All => cardsById.Values;

    /// <summary>True if playing the card uses it up. Players buy other cards once and keep them.</summary>
    public bool IsConsumable => Kind is FootballCardKind.Aid or FootballCardKind.Trick || Id >= (int)Cheer.total_shodi_gun && Kind == FootballCardKind.Cheer;

    /// <summary>False for cards that the player can neither buy nor win. No footballers exist for cards 57 and 58.</summary>
    public bool IsObtainable => Id is not (MagicHatCardId or DizzyKeeperCardId or 57 or 58);

    /// <summary>
    /// The switch binds more tightly than the multiplication, so it yields the factor first: 150
    /// coins for the shield, 200 for the strong shield, 250 for the frozen goalkeeper and 50 for
    /// the rest.
    /// </summary>
    public int Price => (int)(darsad_takhfif_1 * Id switch { ShieldCardId => 1.5, StrongShieldCardId => 2, FrozenKeeperCardId => 2.5, _ => 0.5 });

    /// <summary>Identifies the card when its purchase is reported to the server.</summary>
    public string ItemCode => $"card{Id}";

    /// <summary>
    /// Throws a KeyNotFoundException for an unknown ID, so callers must pass the ID of a card in
    /// the catalogue.
    /// </summary>
    public static FootballCard GetById(int id) => cardsById[id];

    /// <summary>
    /// Reverses ItemCode by comparing it with each card: "card17" finds the plain shield. An
    /// unknown code gives null, and the comparison is case-sensitive.
    /// </summary>
    public static FootballCard? FindByItemCode(string itemCode) => All.FirstOrDefault(card => card.ItemCode == itemCode);

    /// <summary>The name that is shown on the card. For a character, this depends on the player's team.</summary>
    public string Title => Kind == FootballCardKind.Character ? FootballerOnCard.Name : Name;

    /// <summary>
    /// A character requested at size 88 is created at 110. Its image comes from the footballer,
    /// since the card's own SpriteName is empty.
    /// </summary>
    internal Image CreateIcon(float size)
    {
        // Characters are narrower than the images of other cards, so show them larger.
        var icon = Kind == FootballCardKind.Character
            ? UiFactory.CreateIcon(FootballerOnCard.SpriteName, size * 1.25f)
            : UiFactory.CreateIcon(SpriteName, size);
        icon.Color = Tint;
        return icon;
    }

    /// <summary>
    /// Searches the player's current team first and then the first team in the list, so the same
    /// card can show another footballer after a change of team. First throws if neither team has a
    /// player with this card ID, which is why cards without a footballer must not reach Title or
    /// CreateIcon.
    /// </summary>
    private Footballer FootballerOnCard => FootballCareer.Team.Players.Concat(FootballTeam.All[0].Players).First(player => player.CardId == Id);

    /// <summary>
    /// Every ID must occur only once across the fixed cards and the pools. Portraits and slogans
    /// are paired with their texts by position, and Zip stops at the shorter list, so an ID without
    /// a text gets no card. The position also gives the portrait's image: the first one uses
    /// avatar_01. Characters get a general name and an empty image, because the real ones depend on
    /// the team.
    /// </summary>
    private static IEnumerable<FootballCard> CreateAllCards() =>
    [
        CreatePowerUpCard(ShieldCardId, "سپر", "shield", "یک حقهٔ حریف را برمیگرداند.", KickEffects.None),
        CreatePowerUpCard(StrongShieldCardId, "سپر قدرتی", "shield_strong", "هر حقه را برمیگرداند و نمیگذارد بیفتی یا بیرون بزنی.",
            KickEffects.total_Separ_ghodrati_badan),
        CreatePowerUpCard(FrozenKeeperCardId, "گلر یخی", "frozen_keeper", "گلر یخ میزند و سر جایش میماند.", KickEffects.ghoflGoaler),
        CreatePowerUpCard(DizzyKeeperCardId, "گلر گیج", "dizzy_keeper", "سر گلر گیج میرود.", KickEffects.goaler_gij),
        CreatePowerUpCard(FireBallCardId, "توپ آتشین", "fire_ball", "هیچ گلری نمیتواند آن را نگه دارد.", KickEffects.total_Ball_atashi),

        CreateTrickCard(SmokeCardId, "دود پشمکی", "smoke", "جلوی دید شوتزن را میگیرد.", KickEffects.doodza_makan),
        CreateTrickCard(OilCardId, "روغن", "oil", "شوتزن سر راهش لیز میخورد.", KickEffects.roghan_makan),
        CreateTrickCard(FirecrackerCardId, "انار ترقه", "grenade", "جلوی پای شوتزن میترکد.", KickEffects.enfejari_makan),
        CreateTrickCard(MagicHatCardId, "کلاه شعبده", "magician_1", "هیچ چیز از آن بیرون نمیآید.", KickEffects.None),
        CreateTrickCard(LaserCardId, "لیزر", "laser", "چشم شوتزن را میزند تا توپ بیرون برود.", KickEffects.leyzer1),
        CreateTrickCard(DizzyPlayerCardId, "سرگیجه", "dizzy_player", "شوتزن تلوتلو میخورد و کج میزند.", KickEffects.masti),
        CreateTrickCard(BirdCardId, "پرندهٔ شیطون", "bird", "جلوی دروازه میپرد و توپ را کج میکند.", KickEffects.kalagh),
        CreateTrickCard(PowerCutCardId, "قطع برق", "power_cut", "ورزشگاه تاریک میشود.", KickEffects.barghe_varzeshgah),
        CreateTrickCard(DecoyKeepersCardId, "جادوگر", "magician_2", "دو گلر خیالی کنار گلر میایستند.", KickEffects.jadoogar2),
        CreateTrickCard(50, "ضد سپر", "anti_shield", "سپر را میشکند و شوتزن را دستپاچه میکند.", KickEffects.zaribZedSepar),

        CreateCelebrationCard(3, "جست و خیز"), CreateCelebrationCard(4, "فرفره"), CreateCelebrationCard(5, "قر کمر"), CreateCelebrationCard(6, "سرسره"),
        CreateCelebrationCard(7, "فنر"), CreateCelebrationCard(8, "پرش بلند"),
        CreateCelebrationCard(15, "کفش طلا", "shoe_gold"), CreateCelebrationCard(28, "کاغذ رنگی", "fb_cheer_popper"),
        CreateCelebrationCard(GuitarCelebrationCardId, "گیتار", "fb_cheer_guitar"),
        CreateCelebrationCard(46, "شال هوادار", "fb_cheer_scarf"), CreateCelebrationCard(47, "موشک کاغذی", "fb_cheer_jet"),

        CreateShotStyleCard(9, "شوت جهشی", "shoe_bronze", KickEffects.total_shoot_sade_bezan),
        CreateShotStyleCard(14, "برگردان", "shoe_silver", KickEffects.total_shoot_bargardoon_bezan),
        CreateShotStyleCard(26, "شوت چرخشی", "shoe_gold", KickEffects.total_shoot_acrobat_bezan),

        CreateBallTrailCard(2, "توپ نعنایی", "#7DF0C8"), CreateBallTrailCard(10, "توپ صورتی", "#FF8CC6"), CreateBallTrailCard(16, "توپ آبی", "#7CCBFF"),
        CreateBallTrailCard(20, "توپ طلایی", "#FFD84A"),
        CreateBallTrailCard(29, "توپ لیمویی", "#C8F55A"), CreateBallTrailCard(51, "توپ بنفش", "#C98CFF"), CreateBallTrailCard(52, "توپ اناری", "#FF6A6A"),

        .. CardPools.bazikonha2_arr.Select(static id => new FootballCard(id, FootballCardKind.Character, "بازیکن", "", "")),
        .. CardPools.avatorha_arr.Zip(avatarNames, static (id, name) => (id, name)).Select(static (face, at) =>
            new FootballCard(face.id, FootballCardKind.Avatar, face.name, $"avatar_{at + 1:00}", "در ورزشگاه تو را با این چهره میبینند.")),
        .. CardPools.shoaarha_arr.Zip(["ما میبریم!", "شیرین بزن!", "تا گل آخر!", "توپ مال ما!", "کی حریفه؟"], static (id, words) =>
            new FootballCard(id, FootballCardKind.Slogan, words, "chat", "پیش از مسابقه روی پرچمت نوشته میشود.")),
    ];

    /// <summary>
    /// Adds the prefix here, so callers pass only the ending: "shield" becomes "fb_option_shield".
    /// The other factories expect complete sprite names.
    /// </summary>
    private static FootballCard CreatePowerUpCard(int id, string name, string spriteName, string description, KickEffects effect) =>
        new(id, FootballCardKind.Aid, name, $"fb_option_{spriteName}", description) { KickEffect = effect };

    /// <summary>
    /// Builds an Aid card and copies it with another kind, so tricks share the sprite prefix and
    /// keep the effect. The kind decides whether the card is listed under attack or defence.
    /// </summary>
    private static FootballCard CreateTrickCard(int id, string name, string spriteName, string description, KickEffects effect) =>
        CreatePowerUpCard(id, name, spriteName, description, effect) with { Kind = FootballCardKind.Trick };

    /// <summary>
    /// The ID must be a Cheer value. It also decides the card's use: from 28 upwards a celebration
    /// is used up when played, while lower ones are kept.
    /// </summary>
    private static FootballCard CreateCelebrationCard(int id, string name, string spriteName = "fb_cheer_general") =>
        new(id, FootballCardKind.Cheer, name, spriteName, "شادی بعد از گل؛ تجربه هم میآورد.");

    /// <summary>
    /// The effect selects the kind of shot. Style cards aren't consumable, so one purchase is
    /// enough.
    /// </summary>
    private static FootballCard CreateShotStyleCard(int id, string name, string spriteName, KickEffects effect) =>
        new(id, FootballCardKind.Style, name, spriteName, "کاپیتانت گاهی اینطور شوت میزند.") { KickEffect = effect };

    /// <summary>
    /// All trails share one ball image and are told apart by Tint, which is parsed from the hex
    /// text when the catalogue is built.
    /// </summary>
    private static FootballCard CreateBallTrailCard(int id, string name, string color) =>
        new(id, FootballCardKind.Trail, name, "fb_ball", "شوتهایت گاهی ردی به این رنگ میگذارند.") { Tint = Color.FromHex(color) };
}
