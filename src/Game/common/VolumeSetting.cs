namespace Tarnvik.Common;

/// <summary>The player's volume setting for music or for sounds. Stored in decibels: 0 is full volume, -80 is off.</summary>
public sealed class VolumeSetting(string storeKey, Func<SoundGroup> getSoundGroup)
{
    public static readonly VolumeSetting Music = new("Music", static () => World.Current.SoundPlayer.MusicGroup);
    public static readonly VolumeSetting Sounds = new("Sound", static () => World.Current.SoundPlayer.EffectsGroup);

    private const int SilentDecibels = -80;

    /// <summary>A quarter of the full volume.</summary>
    private const int MinClearlyAudibleDecibels = -12;

    /// <summary>The key under which the last audible volume is stored. Switching the setting on again restores this volume.</summary>
    private string LastAudibleVolumeKey => storeKey + "Volume";

    private static KeyValueStorage Storage => World.Current.Storage;

    public bool IsOn
    {
        get => Storage.GetInt(storeKey) > SilentDecibels;
        set
        {
            if (value == IsOn) return;
            if (!value) Storage.Set(LastAudibleVolumeKey, Storage.GetInt(storeKey));
            SetDecibels(value ? Storage.GetInt(LastAudibleVolumeKey) : SilentDecibels);
        }
    }

    public void StoreDefaultIfMissing()
    {
        // The default is full volume. The value is in decibels, and every value from 0 upwards means full volume.
        if (!Storage.HasKey(storeKey)) Storage.Set(storeKey, 1);
    }

    /// <summary>The volume as a fraction, from 0 (off) to 1 (full volume).</summary>
    public float Volume
    {
        get => IsOn ? Math.Clamp(MathF.Pow(10, Storage.GetInt(storeKey) / 20f), 0, 1) : 0;
        set
        {
            var decibels = value <= 0.01f ? SilentDecibels : (int)MathF.Round(20 * MathF.Log10(value));
            // While the player drags the slider to zero, it passes volumes that can hardly be heard. Don't restore one of those.
            if (decibels > SilentDecibels) Storage.Set(LastAudibleVolumeKey, Math.Max(decibels, MinClearlyAudibleDecibels));
            SetDecibels(decibels);
        }
    }

    /// <summary>
    /// Passes the stored volume to the sound player. Called after each change and when the loading screen, the main page, a level or the football scene starts.
    /// </summary>
    public void Apply() => getSoundGroup().Decibels = Math.Min(0, Storage.GetInt(storeKey));

    private void SetDecibels(int decibels)
    {
        Storage.Set(storeKey, decibels);
        Apply();
    }
}
