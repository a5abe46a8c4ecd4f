namespace Tarnvik.Common;

/// <summary>Tells the player, once in a run, that the game can't be saved.</summary>
public static class SaveWarning
{
    private const float Seconds = 8;

    public static void Watch(World world)
    {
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
}
