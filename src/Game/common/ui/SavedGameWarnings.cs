/*
 * Reports a repair that storage has already applied, then listens for failed saves with a handler
 * that removes itself when first called.
 */
namespace Tarnvik.Common;

/// <summary>Warns the player if the saved game was damaged, and once per run if the game can't be saved.</summary>
public static class SavedGameWarnings
{
    private const float DisplaySeconds = 8;

    public static void WatchForSaveErrors(World world)
    {
        // Storage of another type, or a DiskStorage that repaired nothing, shows no notice.
        if (world.Storage is DiskStorage { AppliedRepair: not SavedGameRepair.None and var repair }) ShowRepairNotice(repair);
        world.Storage.SaveFailed += ShowSaveError;

        void ShowSaveError(StorageException error)
        {
            // Unsubscribing before the toast is shown keeps repeated failures from warning again.
            world.Storage.SaveFailed -= ShowSaveError;
            world.RunAsCurrentWorld(() =>
            {
                Log.Warning(error.Message);
                Toast.Show("panel_save_failed", "بازی ذخیره نشد", "شاید حافظهٔ دستگاه پر است. کمی جا باز کن تا پیشرفتت از دست نرود.", DisplaySeconds);
            });
        }
    }

    /// <summary>
    /// The caller rules out None, so any value but RestoredBackup is announced as a fresh start.
    /// </summary>
    private static void ShowRepairNotice(SavedGameRepair repair) =>
        Toast.Show("panel_save_damaged", "بازی ذخیرهشده خراب بود", repair == SavedGameRepair.RestoredBackup
            ? "بازی با آخرین نسخهٔ سالم ادامه دارد. شاید چند دقیقهٔ آخر در آن نباشد."
            : "نسخهٔ سالمی هم نبود، پس بازی از نو شروع شد.", DisplaySeconds);
}
