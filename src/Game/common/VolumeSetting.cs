namespace Tarnvik.Common;

/// <summary>The player's volume setting for music or for sounds. Stored in decibels: 0 is full volume, -80 is off.</summary>
public sealed class VolumeSetting(string key, Func<SoundGroup> group)
{
    public static readonly VolumeSetting Music = new("Music", static () => World.Current.Sound.Music);
    public static readonly VolumeSetting Sounds = new("Sound", static () => World.Current.Sound.Effects);

    private const int SilentDecibels = -80;

    /// <summary>Store key for the volume to restore when the setting is switched on again.</summary>
    private string LastVolumeKey => key + "Volume";

    private static Store Store => World.Current.Store;

    public bool IsOn
    {
        get => Store.Int(key) > SilentDecibels;
        set
        {
            if (value != IsOn) Set(value ? Store.Int(LastVolumeKey) : SilentDecibels);
        }
    }

    /// <summary>Stores 1 for a new player. Like any value of 0 or more, it means full volume.</summary>
    public void SetDefault()
    {
        if (!Store.Has(key)) Store.Set(key, 1);
    }

    /// <summary>From 0 to 1.</summary>
    public float Volume
    {
        get => IsOn ? Math.Clamp(MathF.Pow(10, Store.Int(key) / 20f), 0, 1) : 0;
        set
        {
            var decibels = value <= 0.01f ? SilentDecibels : (int)MathF.Round(20 * MathF.Log10(value));
            if (decibels > SilentDecibels) Store.Set(LastVolumeKey, decibels);
            Set(decibels);
        }
    }

    /// <summary>Passes the stored volume on to the sound player. Called at the start of each scene.</summary>
    public void Apply() => group().Decibels = Math.Min(0, Store.Int(key));

    private void Set(int decibels)
    {
        Store.Set(key, decibels);
        Apply();
    }
}
