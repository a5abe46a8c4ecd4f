namespace Tarnvik.Football;

/// <summary>The mascot Fandogh, who stands beside the pitch in football levels and comments on many kicks.</summary>
internal sealed class zur_motion_marhaleii : Element
{
    private const float ReactionSeconds = 5;

    /// <summary>The poses and messages with which the mascot can react to an event, such as a goal. One reaction is chosen at random.</summary>
    /// <param name="MinMessageNumber">The lower limit for the random choice of a message number. If this limit is negative, the mascot sometimes doesn't
    /// react.</param>
    /// <param name="MaxSilentPose">The index of the last pose that can be shown without a message.</param>
    /// <param name="Messages">The messages, each with the index of its pose.</param>
    private sealed record MascotReaction(int MinMessageNumber, int MaxSilentPose, string[] Poses, params (string Words, int Pose)[] Messages);

    private static readonly MascotReaction Action_goalZadan = new(1, 3,
        ["idle_rest_00", "encourage_08", "encourage_17", "encourage_25", "encourage_12"],
        ("چه گلی!", 2), ("هورا!", 3), ("گل گل گل!", 3), ("دمت گرم!", 2), ("تور پاره شد!", 3), ("باورم نمیشود!", 1), ("معرکه بود!", 3),
        ("شیرین زدی!", 2), ("یکی دیگر!", 1), ("آفرین!", 2), ("وای، چه شوتی!", 1), ("تو قهرمانی!", 3), ("نوش جان!", 2), ("گلر ندید!", 1),
        ("مثل برق!", 1), ("همین است!", 1));

    private static readonly MascotReaction Action_goalNaZadan = new(1, 4,
        ["idle_rest_00", "stress_enter_02", "stress_enter_04", "stress_loop_02", "stress_loop_10"],
        ("حیف شد!", 2), ("ای داد!", 4), ("وقت میگذرد!", 4), ("کم مانده بود!", 3), ("آخ آخ!", 3), ("چه شد؟", 1), ("دوباره بزن!", 2),
        ("نگران نباش.", 0));

    private static readonly MascotReaction Action_khordanZamin = new(1, 4,
        ["idle_rest_00", "stress_enter_01", "stress_enter_03", "stress_loop_00", "stress_loop_09"],
        ("آخ!", 3), ("خوبی؟", 3), ("لیز بود!", 2), ("بلند شو!", 0), ("دلم ریخت!", 4), ("بند کفشت!", 1), ("مواظب باش!", 1), ("اوه!", 1),
        ("چیزی نشد؟", 1));

    private static readonly MascotReaction Action_avalRand = new(-10, 2,
        ["idle_rest_00", "idle_glance_02", "encourage_07", "idle_glance_04", "idle_blink_01"],
        ("خوب نگاه کن.", 0), ("برو ببینم!", 2), ("", 1));

    private readonly Image mascotImage = UiFactory.CreateIcon("mascot_idle_rest_00", 150).At(660, 356);
    private readonly Label messageLabel = FootballUi.CreateTextLine("", TextStyles.BodyText with { FontSize = 25 }, 180).WithOffsetFromTopCentre(0, 42);
    private readonly Image speechBubble;
    private Tween? reactionTimer;

    public zur_motion_marhaleii() : base("zur")
    {
        Size = (720, 1280);
        IsTouchable = false;
        speechBubble = UiFactory.CreatePanelImage(Skin.SpeechBubble, 220, 112, "reaction").At(506, 304).WithChildren(messageLabel);
        mascotImage.Add(new PulseAnimation());
        this.WithChildren(mascotImage, speechBubble);
        ReturnToIdle();
    }

    public void avalRand_zur()
    {
        if (reactionTimer is not { IsDone: false }) ShowReaction(Action_avalRand);
    }

    public void ReactToShot(ShotResult shotResult) => ShowReaction(shotResult switch
    {
        ShotResult.Goal => Action_goalZadan,
        ShotResult.KickerFell => Action_khordanZamin,
        _ => Action_goalNaZadan,
    });

    private void ShowReaction(MascotReaction reaction)
    {
        var random = World.Current.EffectsRandom;
        // Message number 0 stands for a pose without a message. Choose it in at least half of all cases.
        var messageNumber = random.NextInRange(1, 3) == 1 ? 0 : random.NextInRange(reaction.MinMessageNumber, reaction.Messages.Length + 1);
        if (messageNumber < 0) return;
        var (text, pose) = messageNumber == 0 ? ("", random.NextInRange(1, reaction.MaxSilentPose + 1)) : reaction.Messages[messageNumber - 1];
        mascotImage.ShowSprite($"mascot_{reaction.Poses[pose]}");
        mascotImage.Animate(0.4f, progress => mascotImage.Position = new Vector2(0, 24 * MathF.Sin(progress * MathF.PI)));
        messageLabel.Text = text;
        speechBubble.PopIn().Active = text.Length > 0;
        reactionTimer?.Cancel();
        reactionTimer = World.Current.Tweens.CallAfter(ReactionSeconds, ReturnToIdle, this);
    }

    private void ReturnToIdle()
    {
        mascotImage.ShowSprite("mascot_idle_rest_00");
        speechBubble.Active = false;
    }
}
