using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>
/// What one board makes of the impacts of its boosters: quick ones escalate, the board gives way and swings back,
/// a ring runs out where nothing richer is drawn, and only so many sounds are allowed.
/// </summary>
public sealed class DestructionJuiceBoard : BoardFeedback, IUpdate
{
    /// <summary>Closer together than this, only a combination is heard after a plain impact.</summary>
    private const double MinSoundIntervalSeconds = 0.075;

    private readonly DestructionJuiceTiming chain = new();
    private readonly BoardShake shake = new();
    private readonly ImpactSoundPool voices = new();
    private ImpactRingRenderer rings = null!;
    private double lastSound = double.NegativeInfinity;
    private bool lastSoundCombo;

    private static Clock Clock => World.Current.Clock;
    private static DestructionJuiceSettings Settings => DestructionJuice.Settings!;

    /// <summary>How much the present chain of impacts has escalated; 1 for none.</summary>
    public float ChainGain => DestructionJuice.Enabled && Settings.chainEscalation
        ? DestructionJuiceTiming.Gain(chain.Current(Clock.Time, Settings.chainWindow), DestructionJuice.Strength)
        : 1;

    /// <param name="radius">Of a blast, in cells.</param>
    public JuiceImpact Impact(Square cell, bool combo, JuiceImpactKind kind, int radius)
    {
        if (IsAppInactive || Clock.TimeScale <= 0 || !DestructionJuice.Enabled) return JuiceImpact.Neutral with { SoundAllowed = false };

        var strength = DestructionJuice.Strength;
        var stage = Settings.chainEscalation ? chain.Register(Clock.Time, Clock.FrameNumber, Math.Clamp(Settings.chainWindow, 0.3f, 1.5f)) : 1;
        var gain = DestructionJuiceTiming.Gain(stage, strength);
        var place = cell.Object.WorldPosition;
        var force = gain * strength * Math.Clamp(Settings.shakeCells, 0, 0.12f);
        if (Settings.boardShake) shake.Kick(Board.squareHeight, force, combo, kind, fromLeft: place.X < Board.Object.WorldPosition.X);

        var waved = JuiceImpact24.Pulse(Board, place, kind, radius, combo);
        var pitch = MathF.Min(1 + (stage - 1) * 0.028f * strength, 1.13f);
        return new JuiceImpact(gain, pitch, AllowSound(combo), ShowBlast(place, combo, kind, radius, gain, waved));
    }

    /// <summary>True when the blast of a bomb is seen; whatever else nobody shows gets a ring.</summary>
    private bool ShowBlast(Vector2 place, bool combo, JuiceImpactKind kind, int radius, float gain, bool waved)
    {
        if (waved) return kind == JuiceImpactKind.Bomb;
        if (!Settings.synchronizeImpact || kind == JuiceImpactKind.Stripe) return false;
        if (kind == JuiceImpactKind.Bomb && Settings.layeredBombBlast
            && DestructionJuiceVisuals.Ensure(Board)!.Bomb(place, (radius + 0.5f) * Board.squareHeight, combo)) return true;
        var cells = kind switch { JuiceImpactKind.Bomb => radius + 0.5f, JuiceImpactKind.Rainbow => 2, _ => 0.75f };
        rings.Start(Object.ToLocal(place), cells * Board.squareHeight, gain);
        return false;
    }

    private bool AllowSound(bool combo)
    {
        if (Clock.Time - lastSound < MinSoundIntervalSeconds && !(combo && !lastSoundCombo)) return false;
        lastSound = Clock.Time;
        lastSoundCombo = combo;
        return true;
    }

    public void PlaySound(SoundClip clip, float pitch) => voices.Play(clip, pitch);

    public void Update()
    {
        if (IsAppInactive || !DestructionJuice.Enabled) Clear();
        else if (Clock.TimeScale > 0)
        {
            shake.Advance(Clock.DeltaTime);
            rings.Advance(Clock.DeltaTime);
        }
    }

    // ---- life

    protected override void OnCreated()
    {
        rings = new ImpactRingRenderer { Layer = Layers.Effects, Order = (int)OverlayOrder.Rings };
        Object.Add(new SceneObject("juice rings") { Components = [rings] });
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        LevelManager.OnTurnEnd += chain.Reset;
        shake.SetCamera(LevelManager.THIS.Live()?.BoardCamera, () => LevelManager.THIS.Live()?.field == Board);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        LevelManager.OnTurnEnd -= chain.Reset;
        shake.SetCamera(null, null);
    }

    protected override void Clear()
    {
        chain.Reset();
        shake.Stop();
        rings.Clear();
        voices.Stop();
        lastSound = double.NegativeInfinity;
        lastSoundCombo = false;
    }
}
