/*
 * Turns each reported explosion into a camera shake, a shock wave or simpler blast, and a decision
 * about sound. Impact registers the explosion in the chain, derives gain and pitch from the
 * resulting stage, and returns what the caller still has to do itself. Update moves the shake and
 * the rings forward, or clears everything while the app is paused or unfocused or the effects are
 * off. Enabling and disabling must stay paired, because they attach and detach the turn event and
 * the camera.
 */
using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Shows the effects of special pieces on one board. The effects become stronger in a chain of explosions.</summary>
public sealed class DestructionJuiceBoard : BoardEffectComponent, IUpdate
{
    private const double MinSecondsBetweenSounds = 0.075;

    private readonly DestructionJuiceTiming chain = new();
    private readonly BoardShake boardShake = new();
    private readonly ImpactSoundPool voices = new();
    private ImpactRingRenderer rings = null!;
    /// <summary>
    /// Negative infinity makes the time since the last sound infinite, so the first sound passes.
    /// </summary>
    private double lastSound = double.NegativeInfinity;
    private bool lastSoundCombo;

    private static Clock Clock => World.Current.Clock;
    private static DestructionJuiceSettings Settings => DestructionJuice.Settings!;

    /// <summary>The strength of the effects in the current chain of explosions. 1 if there is no chain.</summary>
    public float ChainGain => DestructionJuice.Enabled && Settings.chainEscalation
        ? DestructionJuiceTiming.Gain(chain.Current(Clock.GameTime, Settings.chainWindow), DestructionJuice.Strength)
        : 1;

    /// <summary>Shows the effects of a special piece that goes off in this cell.</summary>
    /// <param name="radius">The radius of a bomb's explosion, in cells.</param>
    public JuiceImpact Impact(Square cell, bool isCombo, JuiceImpactKind kind, int radius)
    {
        // Returns before the chain is touched, so an explosion ignored here doesn't raise the
        // stage.
        if (IsAppPausedOrUnfocused || Clock.TimeScale <= 0 || !DestructionJuice.Enabled) return JuiceImpact.Neutral with { SoundAllowed = false };

        var strength = DestructionJuice.Strength;
        var stage = Settings.chainEscalation ? chain.Register(Clock.GameTime, Clock.FrameNumber, Math.Clamp(Settings.chainWindow, 0.3f, 1.5f)) : 1;
        var gain = DestructionJuiceTiming.Gain(stage, strength);
        var position = cell.Object.WorldPosition;
        // Still in cells. Kick multiplies it by a factor for the kind and caps the result: 0.12
        // for a combo becomes 0.198, then 0.13.
        var force = gain * strength * Math.Clamp(Settings.shakeCells, 0, 0.12f);
        if (Settings.boardShake) boardShake.Kick(Board.squareHeight, force, isCombo, kind, fromLeft: position.X < Board.Object.WorldPosition.X);

        var isWaveShown = JuiceImpact24.Pulse(Board, position, kind, radius, isCombo);
        // At strength 1, stage 1 gives 1, stage 5 gives 1.112, and stage 6 would give 1.14 but is
        // capped at 1.13.
        var pitch = MathF.Min(1 + (stage - 1) * 0.028f * strength, 1.13f);
        // TryReserveSound starts the waiting time at once, whether or not the caller then plays a
        // sound.
        return new JuiceImpact(gain, pitch, TryReserveSound(isCombo), TryShowBlast(position, isCombo, kind, radius, gain, isWaveShown));
    }

    /// <summary>
    /// If no shock wave is shown, shows a simpler explosion or a ring. Returns true if a bomb's explosion is visible, so that the caller needn't draw one.
    /// </summary>
    private bool TryShowBlast(Vector2 position, bool isCombo, JuiceImpactKind kind, int radius, float gain, bool isWaveShown)
    {
        if (isWaveShown) return kind == JuiceImpactKind.Bomb;
        if (!Settings.synchronizeImpact || kind == JuiceImpactKind.Stripe) return false;
        // If the layered blast can't be shown, the code goes on to the ring below.
        if (kind == JuiceImpactKind.Bomb && Settings.layeredBombBlast
            && DestructionJuiceVisuals.Ensure(Board)!.Bomb(position, (radius + 0.5f) * Board.squareHeight, isCombo)) return true;
        // The extra half cell reaches from the centre of the bomb's cell to the outer edge of the
        // last one: radius 1 gives 1.5 cells.
        var radiusInCells = kind switch { JuiceImpactKind.Bomb => radius + 0.5f, JuiceImpactKind.Rainbow => 2, _ => 0.75f };
        rings.Start(Object.WorldToLocal(position), radiusInCells * Board.squareHeight, gain);
        return false;
    }

    private bool TryReserveSound(bool isCombo)
    {
        // A combo may interrupt the waiting time after an ordinary sound, but not after another
        // combo. For example, a combo 0.03 seconds after a normal explosion is heard, and a second
        // one 0.03 seconds later is not.
        if (Clock.GameTime - lastSound < MinSecondsBetweenSounds && !(isCombo && !lastSoundCombo)) return false;
        lastSound = Clock.GameTime;
        lastSoundCombo = isCombo;
        return true;
    }

    /// <summary>
    /// Doesn't check the spacing of sounds; that was decided in the result of Impact.
    /// </summary>
    public void PlaySound(SoundClip clip, float pitch) => voices.Play(clip, pitch);

    public void Update()
    {
        // With a time scale of 0 neither branch runs, so shake and rings keep their state and
        // continue later.
        if (IsAppPausedOrUnfocused || !DestructionJuice.Enabled) Clear();
        else if (Clock.TimeScale > 0)
        {
            boardShake.Advance(Clock.DeltaTime);
            rings.Advance(Clock.DeltaTime);
        }
    }

    protected override void OnCreated()
    {
        rings = new ImpactRingRenderer { Layer = Layers.Effects, OrderInLayer = (int)BoardEffectDrawOrder.Rings };
        Object.Add(new SceneObject("juice rings") { Components = [rings] });
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        LevelManager.OnTurnEnd += chain.Reset;
        // The condition is evaluated anew whenever the camera is about to shake, so the camera
        // stays still once the level shows another board.
        boardShake.SetCamera(LevelManager.THIS.NullIfDestroyed()?.BoardCamera, () => LevelManager.THIS.NullIfDestroyed()?.field == Board);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        LevelManager.OnTurnEnd -= chain.Reset;
        // Also puts the camera back if it is displaced at this moment, before its render handlers
        // are removed.
        boardShake.SetCamera(null, null);
    }

    /// <summary>
    /// Update repeats this in every frame while the effects are off, so it must remain harmless to
    /// call again.
    /// </summary>
    protected override void Clear()
    {
        chain.Reset();
        boardShake.Stop();
        rings.Clear();
        voices.Stop();
        lastSound = double.NegativeInfinity;
        lastSoundCombo = false;
    }
}
