using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Fandogh waits behind the start button: waves when the page opens, then blinks and looks about.</summary>
internal static class Companion
{
    public const string Sheet = "mascot";

    private const float Side = 168, BeforeWave = 0.6f;

    public static Image Build()
    {
        var flipbook = new MascotFlipbook(MascotAtlasLibrary43.Load()!.CreateSequences());
        flipbook.Later(BeforeWave, flipbook.Cheer);
        return new Image("companion", "mascot_idle_rest_00")
        {
            Anchor = Anchor.At(0.5f, 656 / 1280f), Pivot = (0.5f, 1), Offset = (118, 20), Size = (Side, Side), Components = [flipbook],
        };
    }
}
