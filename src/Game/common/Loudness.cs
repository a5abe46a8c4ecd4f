namespace Tarnvik.Common;

/// <summary>How loud the player wants the music or the sounds. Stored in decibels, so that silence is a number, too.</summary>
public sealed class Loudness(string key, Func<SoundGroup> group)
{
    public static readonly Loudness Music = new("Music", static () => World.Current.Sound.Music);
    public static readonly Loudness Sounds = new("Sound", static () => World.Current.Sound.Effects);

    private const int Silence = -80;

    /// <summary>What a switch that is turned on again goes back to.</summary>
    private string BeforeKey => key + "Volume";

    private static Store Store => World.Current.Store;

    public bool IsOn
    {
        get => Store.Int(key) > Silence;
        set
        {
            if (value != IsOn) Set(value ? Store.Int(BeforeKey) : Silence);
        }
    }

    /// <summary>For a new player, who has 1 there: it only means that it is on.</summary>
    public void Begin()
    {
        if (!Store.Has(key)) Store.Set(key, 1);
    }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get => IsOn ? Math.Clamp(MathF.Pow(10, Store.Int(key) / 20f), 0, 1) : 0;
        set
        {
            var decibels = value <= 0.01f ? Silence : (int)MathF.Round(20 * MathF.Log10(value));
            if (decibels > Silence) Store.Set(BeforeKey, decibels);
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
