using System.Globalization;

namespace Tarnvik.Social;

/// <summary>The player's letters with hearts.</summary>
public sealed partial class inboxList : Component
{
    private const string CountKey = "tedad_heart_in_inbox1";

    public Label? txt_tedad_heart_in_inbox;

    /// <summary>The sign that something waits.</summary>
    public SceneObject? img_notify_inbox;

    private static Store Store => World.Current.Store;

    /// <summary>Hearts as the page tells them: those that still fly in are not counted yet.</summary>
    public int Shown
    {
        get => Store.Int(CountKey);
        set
        {
            Store.Set(CountKey, value);
            if (txt_tedad_heart_in_inbox != null) txt_tedad_heart_in_inbox.Text = value.ToString(CultureInfo.InvariantCulture);
        }
    }

    public void Read_Inbox()
    {
        Shown = HeartSlots.Full;
        if (Shown > 0 && img_notify_inbox != null) img_notify_inbox.Active = true;
    }

    /// <summary>Takes a heart out of the inbox. Who has all of them keeps it there.</summary>
    public static void UseHeart()
    {
        if (Hearts.IsFull) return;
        using var _ = Store.Batch();
        if (!HeartSlots.TryTake()) return;
        Store.Set(CountKey, Math.Max(0, Store.Int(CountKey) - 1));
        Hearts.Add();
    }

    /// <summary>Puts a heart from a chest into the inbox; false when there is no room. The caller saves.</summary>
    public bool save_heart_in_myGame_sandoogh(string name) => HeartSlots.TryPut(name);

    /// <summary>Puts hearts of the level chest into the inbox and tells how many found room. The caller saves.</summary>
    public int StageLevelChestHearts91(int count)
    {
        var put = 0;
        while (put < count && HeartSlots.TryPut("sandugh_marhaleii")) put++;
        return put;
    }
}
