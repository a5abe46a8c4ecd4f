using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>
/// The one door to what makes destruction feel good. Each answer is either "done" or a neutral one,
/// upon which the caller plays its own plain effect. Nothing in here may ever stop a move.
/// </summary>
public static class DestructionJuice
{
    private const string SettingsPath = "BrenmarDestructionJuice/Settings";

    /// <summary>From this gain on an impact counts as a combination.</summary>
    private const float MinComboGain = 1.35f;

    private static readonly PerWorldValue<OptionalSettingsFile<DestructionJuiceSettings>> settings = new(() => new(SettingsPath));

    /// <summary>Null when the game has none: the layer is off.</summary>
    public static DestructionJuiceSettings? Settings
    {
        get => settings.Value.Value;
        set => settings.Value.Value = value;
    }

    public static float Strength => Settings?.Strength ?? 0;
    public static bool Enabled => Strength > 0;
    public static bool SyncImpact => Enabled && Settings!.synchronizeImpact;

    /// <summary>The effects of a board are made with it: the first explosion has enough to do.</summary>
    public static void Prepare(FieldBoard board)
    {
        if (!World.Current.WorldRenderer.CanDraw) return;
        ParticleRenderer.EnsureCreated();
        FlyToGoalEffects.GetOrCreate();
        HapticsGameplayMe.EnsureCreated();
        if (!Enabled) return;
        board.Object.GetOrAdd<JuiceImpact24>();
        board.Object.GetOrAdd<DestructionJuiceBoard>();
        board.Object.GetOrAdd<RainbowImpactAudio38>();
    }

    /// <summary>A booster strikes here: the board shakes, rings and speeds up its chain, and the hand feels it.</summary>
    public static JuiceImpact Impact(Square? cell, bool isCombo, JuiceImpactKind kind, int radius)
    {
        var impact = JuiceImpact.Neutral;
        if (Enabled && cell.NullIfDestroyed()?.field.NullIfDestroyed() is { } board)
        {
            impact = SafeCall.GetOrDefault((board, cell, isCombo, kind, radius), static strike =>
                strike.board.Object.GetOrAdd<DestructionJuiceBoard>().Impact(strike.cell!, strike.isCombo, strike.kind, strike.radius), impact);
        }
        HapticsGameplayMe.Pulse(isCombo || impact.Gain >= MinComboGain ? HapticIdMe.Combo : HapticIdMe.PowerUp);
        return impact;
    }

    /// <summary>True when the sound was played here or must not be heard; false leaves it to the caller.</summary>
    public static bool PlaySound(FieldBoard? board, SoundClip? clip, JuiceImpact impact)
    {
        if (!SyncImpact || !board.Exists()) return false;
        if (!impact.SoundAllowed || clip == null) return true;
        return SafeCall.GetOrDefault((board, clip, impact.Pitch), static sound =>
        {
            if (sound.board.Get<DestructionJuiceBoard>() is not { } feedback) return false;
            feedback.PlaySound(sound.clip, sound.Pitch);
            return true;
        }, false);
    }

    public static void PlayDoubleRainbowSound(FieldBoard? board, JuiceImpact impact)
    {
        if (SoundBase.Instance.NullIfDestroyed() is not { } sounds) return;
        if (!PlaySound(board, sounds.colorBombExpl, impact)) sounds.PlayOneShot(sounds.colorBombExpl);
        SafeCall.Run(static on => on.board.NullIfDestroyed()?.Object.GetOrAdd<RainbowImpactAudio38>().Play(on.clip),
            (board, clip: sounds.destroyPackage ?? sounds.explosion2 ?? sounds.explosion));
    }

    /// <summary>How much brighter the debris of a mechanic is.</summary>
    public static float FragmentGain(SceneObject? owner)
    {
        if (!Enabled || !Settings!.materialFragments || !owner.Exists()) return 1;
        var chain = owner.Get<DestructionJuiceBoard>()?.ChainGain ?? 1;
        return 1 + 0.22f * Strength + 0.35f * (chain - 1);
    }

    /// <summary>The settings are read afresh when they are next asked for.</summary>
    public static void ResetStatics() => settings.Value = new(SettingsPath);
}
