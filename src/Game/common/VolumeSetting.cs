namespace Tarnvik.Common;

/// <summary>How loud the player wants the music or the sounds. Stored in decibels, so that silence is a number, too.</summary>
public sealed class VolumeSetting(string key, Func<SoundGroup> group)
{
    public static readonly VolumeSetting Music = new("Music", static () => World.Current.Sound.Music);
    public static readonly VolumeSetting Sounds = new("Sound", static () => World.Current.Sound.Effects);

    private const int SilentDecibels = -80;

    /// <summary>What a switch that is turned on again goes back to.</summary>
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

    /// <summary>For a new player, who has 1 there: it only means that it is on.</summary>
    public void SetDefault()
    {
        if (!Store.Has(key)) Store.Set(key, 1);
    }

    /// <summary>0 to 1.</summary>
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

    /// <summary>At the start of a scene.</summary>
    public void Apply() => group().Decibels = Math.Min(0, Store.Int(key));

    private void Set(int decibels)
    {
        Store.Set(key, decibels);
        Apply();
    }
}
