using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Starts the effects and sounds of exploding special pieces. An error in an effect never interrupts a move.</summary>
public static class DestructionJuice
{
    private const string SettingsPath = "BrenmarDestructionJuice/Settings";

    /// <summary>Explosions of at least this strength cause the same controller vibration as two combined special pieces.</summary>
    private const float MinGainForComboVibration = 1.35f;

    private static readonly PerWorldValue<OptionalSettingsFile<DestructionJuiceSettings>> settings = new(() => new(SettingsPath));

    /// <summary>Null if there is no settings file. The enhanced explosion effects are then turned off.</summary>
    public static DestructionJuiceSettings? Settings
    {
        get => settings.Value.Value;
        set => settings.Value.Value = value;
    }

    public static float Strength => Settings?.Strength ?? 0;
    public static bool Enabled => Strength > 0;
    public static bool SyncImpact => Enabled && Settings!.synchronizeImpact;

    /// <summary>Creates the objects for the effects together with the board, so that the first explosion isn't delayed.</summary>
    public static void Prepare(FieldBoard board)
    {
        if (!World.Current.WorldRenderer.CanShowVisualEffects) return;
        ParticleRenderer.EnsureCreated();
        FlyToGoalEffects.GetOrCreate();
        HapticsGameplayMe.EnsureCreated();
        if (!Enabled) return;
        board.Object.GetOrAddComponent<JuiceImpact24>();
        board.Object.GetOrAddComponent<DestructionJuiceBoard>();
        board.Object.GetOrAddComponent<RainbowImpactAudio38>();
    }

    /// <summary>Shakes the board and shows other effects when a special piece explodes. Also makes the controller vibrate.</summary>
    public static JuiceImpact Impact(Square? cell, bool isCombo, JuiceImpactKind kind, int radius)
    {
        var impact = JuiceImpact.Neutral;
        if (Enabled && cell.NullIfDestroyed()?.field.NullIfDestroyed() is { } board)
        {
            impact = SafeCall.GetOrDefault((board, cell, isCombo, kind, radius), static strike =>
                strike.board.Object.GetOrAddComponent<DestructionJuiceBoard>().Impact(strike.cell!, strike.isCombo, strike.kind, strike.radius), impact);
        }
        HapticsGameplayMe.Pulse(isCombo || impact.Gain >= MinGainForComboVibration ? HapticIdMe.Combo : HapticIdMe.PowerUp);
        return impact;
    }

    /// <summary>Plays the sound of an explosion. Returns false if the caller must play it instead.</summary>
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
        SafeCall.Run(static on => on.board.NullIfDestroyed()?.Object.GetOrAddComponent<RainbowImpactAudio38>().Play(on.clip),
            (board, clip: sounds.destroyPackage ?? sounds.explosion2 ?? sounds.explosion));
    }

    /// <summary>Returns a factor for the size and speed of an obstacle's fragments. The factor is higher in a chain of explosions.</summary>
    public static float FragmentGain(SceneObject? owner)
    {
        if (!Enabled || !Settings!.materialFragments || !owner.Exists()) return 1;
        var chain = owner.Get<DestructionJuiceBoard>()?.ChainGain ?? 1;
        return 1 + 0.22f * Strength + 0.35f * (chain - 1);
    }

    /// <summary>Discards the settings, so that they are read from the file again when they are next needed.</summary>
    public static void ResetStatics() => settings.Value = new(SettingsPath);
}
