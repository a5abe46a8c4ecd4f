using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Fandogh waits behind the start button: greets when the page opens, blinks and looks about, and answers a touch.</summary>
public sealed class GardenMascot : Element
{
    public const string SpriteSheet = "mascot";

    private const float SideLength = 168, GreetingDelaySeconds = 0.5f, FadeSeconds = 0.18f;

    private static readonly string[] sayings =
    [
        "بزن بریم!", "امروز چه بپزیم؟", "قلقلکم نده!", "بوی باقلوا میآید…", "تو از پسش برمیآیی!", "یک مرحلهٔ دیگر؟", "دلم برایت تنگ شده بود!",
    ];

    /// <summary>His ways to greet: he hops, sways, or comes up from behind the button.</summary>
    private static readonly AnimationClip[] greetings =
    [
        new(0.8f, static (body, time) => body.Position = new Vector2(0, 22 * MathF.Abs(MathF.Sin(time / 0.8f * MathF.Tau)))),
        new(1.2f, static (body, time) => body.Rotation = 7 * MathF.Sin(time / 0.6f * MathF.Tau) * (1 - time / 1.2f)),
        new(0.7f, static (body, time) => body.Position = new Vector2(0, -90 * (1 - Eases.OutBack(time / 0.7f)))),
    ];

    private readonly Image speechBubble;
    private readonly entekhab_random_BeduneTekrar sayingPicker;

    internal GardenMascot() : base("companion")
    {
        Anchor = Anchor.At(0.5f, 656 / 1280f);
        Pivot = (0.5f, 1);
        Offset = (118, 20);
        Size = (SideLength, SideLength);
        BlocksTouches = true;

        var flipbook = new MascotFlipbook(MascotAtlasLibrary43.Load()!.CreateSequences());
        var animator = new Animator();
        for (var i = 0; i < greetings.Length; i++) animator.Define($"{i + 1}", greetings[i]);
        Animation = new MascotStatePlayer(flipbook);
        Add(new Image("body", "mascot_idle_rest_00")
        {
            Anchor = Anchor.Stretch, Pivot = (0.5f, 1), Components = [flipbook, Animation, animator, new selectAnim(animator, greetings.Length)],
        });
        // He greets with frames of a large sheet, which is read when the page has been seen.
        Animation.CallAfter(GreetingDelaySeconds / 2, static () => World.Current.Assets.PreloadSheets("mascot_glad", "mascot_glad_end")).InRealTime();
        Animation.CallAfter(GreetingDelaySeconds, Greet).InRealTime();

        Label[] lines = [.. sayings.Select(static text => new Label("txt_saying", text, TextStyles.Body with { Size = 25 }) { Offset = (0, -8) })];
        sayingPicker = new entekhab_random_BeduneTekrar(lines) { Enabled = false };
        Add(speechBubble = new Image("bubble", Skin.Bubble.SpriteName)
        {
            Active = false, Touchable = false, Anchor = Anchor.Top, Pivot = (0.85f, 1), Offset = (-6, 6), Size = (330, 112),
            Children = lines, Components = [sayingPicker, new TimedPopup(1.8f)],
        });
        Add(new TouchEvents { Clicked = _ => RespondToTap() });
    }

    public MascotStatePlayer Animation { get; }

    /// <summary>Whoever speaks in front of the page isn't seen behind it, too.</summary>
    public void SetHidden(bool away)
    {
        Touchable = !away;
        this.StopMotion();
        var (from, to) = (Alpha, away ? 0 : 1);
        this.Animate(FadeSeconds, share => Alpha = from + (to - from) * share).InRealTime();
    }

    private void Greet()
    {
        Animation.PlayThenIdle("encourage");
        Animation.AddAnimation("idle_glance", loop: false);
    }

    private void RespondToTap()
    {
        if (speechBubble.Active) return;
        sayingPicker.RandomSelect();
        speechBubble.Active = true;
        Animation.PlayThenIdle("encourage");
        Audio.Play("star_pop");
    }
}
