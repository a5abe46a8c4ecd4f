namespace Tarnvik.Common;

/// <summary>Warns the player if the saved game was damaged, and once per run if the game can't be saved.</summary>
public static class SaveWarning
{
    private const float Seconds = 8;

    public static void Watch(World world)
    {
        if (world.Store is DiskStore { Repair: not StoreRepair.None and var repair }) ShowRepair(repair);
        world.Store.Failed += Tell;

        void Tell(StoreException error)
        {
            world.Store.Failed -= Tell;
            world.Do(() =>
            {
                Log.Warning(error.Message);
                Toast.Show("panel_save_failed", "بازی ذخیره نشد", "شاید حافظهٔ دستگاه پر است. کمی جا باز کن تا پیشرفتت از دست نرود.", Seconds);
            });
        }
    }

    private static void ShowRepair(StoreRepair repair) => Toast.Show("panel_save_damaged", "بازی ذخیرهشده خراب بود", repair == StoreRepair.Copy
        ? "بازی با آخرین نسخهٔ سالم ادامه دارد. شاید چند دقیقهٔ آخر در آن نباشد."
        : "نسخهٔ سالمی هم نبود، پس بازی از نو شروع شد.", Seconds);
}
