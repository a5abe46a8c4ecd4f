using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>
/// The game's mascot, a jerboa called Fandogh, behind the start button. He greets the player, blinks, looks around, and says something when he is tapped.
/// </summary>
public sealed class GardenMascot : Element
{
    public const string SpriteSheetName = "mascot";

    private const float MascotSize = 168, GreetingDelaySeconds = 0.5f, FadeSeconds = 0.18f;

    private static readonly string[] mascotPhrases =
    [
        "بزن بریم!", "امروز چه بپزیم؟", "قلقلکم نده!", "بوی باقلوا میآید…", "تو از پسش برمیآیی!", "یک مرحلهٔ دیگر؟", "دلم برایت تنگ شده بود!",
    ];

    /// <summary>The mascot greets the player with one of these animations, chosen at random: he hops, sways, or rises from behind the start button.</summary>
    private static readonly AnimationClip[] greetingAnimations =
    [
        new(0.8f, static (body, time) => body.Position = new Vector2(0, 22 * MathF.Abs(MathF.Sin(time / 0.8f * MathF.Tau)))),
        new(1.2f, static (body, time) => body.Rotation = 7 * MathF.Sin(time / 0.6f * MathF.Tau) * (1 - time / 1.2f)),
        new(0.7f, static (body, time) => body.Position = new Vector2(0, -90 * (1 - Easings.OutBack(time / 0.7f)))),
    ];

    private readonly Image speechBubble;
    private readonly entekhab_random_BeduneTekrar phrasePicker;

    internal GardenMascot() : base("companion")
    {
        Anchor = Anchor.At(0.5f, 656 / 1280f);
        Pivot = (0.5f, 1);
        Offset = (118, 20);
        Size = (MascotSize, MascotSize);
        BlocksTouches = true;

        var flipbook = new MascotFlipbook(MascotAtlasLibrary43.Load()!.CreateSequences());
        var animator = new Animator();
        for (var i = 0; i < greetingAnimations.Length; i++) animator.AddClip($"{i + 1}", greetingAnimations[i]);
        AnimationPlayer = new MascotStatePlayer(flipbook);
        Add(new Image("body", "mascot_idle_rest_00")
        {
            Anchor = Anchor.Stretch, Pivot = (0.5f, 1), Components = [flipbook, AnimationPlayer, animator, new selectAnim(animator, greetingAnimations.Length)],
        });
        // The greeting needs two large sprite sheets. Load them a moment after the page has opened, so that the page appears without delay.
        AnimationPlayer.CallAfter(GreetingDelaySeconds / 2, static () => World.Current.Assets.PreloadSpriteSheets("mascot_glad", "mascot_glad_end"))
            .UseRealTime();
        AnimationPlayer.CallAfter(GreetingDelaySeconds, Greet).UseRealTime();

        Label[] sayingLabels = [.. mascotPhrases.Select(
            static text => new Label("txt_saying", text, TextStyles.BodyText with { FontSize = 25 }) { Offset = (0, -8) })];
        phrasePicker = new entekhab_random_BeduneTekrar(sayingLabels) { Enabled = false };
        Add(speechBubble = new Image("bubble", Skin.SpeechBubble.SpriteName)
        {
            Active = false, IsTouchable = false, Anchor = Anchor.Top, Pivot = (0.85f, 1), Offset = (-6, 6), Size = (330, 112),
            Children = sayingLabels, Components = [phrasePicker, new TimedPopup(1.8f)],
        });
        Add(new TouchEvents { OnClicked = _ => RespondToTap() });
    }

    public MascotStatePlayer AnimationPlayer { get; }

    /// <summary>Hides the mascot on the main page, or shows him again. He is hidden during a lesson, because the lesson has its own picture of him.</summary>
    public void SetHidden(bool isHidden)
    {
        IsTouchable = !isHidden;
        this.CancelTweens();
        var (from, to) = (Alpha, isHidden ? 0 : 1);
        this.Animate(FadeSeconds, progress => Alpha = from + (to - from) * progress).UseRealTime();
    }

    private void Greet()
    {
        AnimationPlayer.PlayThenIdle("encourage");
        AnimationPlayer.AddAnimation("idle_glance", loop: false);
    }

    private void RespondToTap()
    {
        if (speechBubble.Active) return;
        phrasePicker.RandomSelect();
        speechBubble.Active = true;
        AnimationPlayer.PlayThenIdle("encourage");
        Audio.Play("star_pop");
    }
}
