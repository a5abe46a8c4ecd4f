using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>Fandogh waits behind the start button: waves when the page opens, then blinks and looks about.</summary>
internal static class Companion
{
    public const string Sheet = "mascot";

    private const float Side = 168;

    private static readonly (string Name, float[] Seconds) wave = ("encourage", [.. Enumerable.Repeat(0.042f, 37)]);
    private static readonly (string Name, float[] Seconds) rest = ("idle_rest", [0.24f, 0.24f, 0.24f, 0.24f]);
    private static readonly (string Name, float[] Seconds) blink = ("idle_blink", [0.05f, 0.07f, 0.05f, 0.05f]);
    private static readonly (string Name, float[] Seconds) glance = ("idle_glance", [0.07f, 0.09f, 0.7f, 0.07f, 0.7f, 0.09f]);

    public static Image Build() => new("companion", "mascot_idle_rest_00")
    {
        Anchor = Anchor.At(0.5f, 656 / 1280f), Pivot = (0.5f, 1), Offset = (118, 20), Size = (Side, Side), Components = [new Idling()],
    };

    private sealed class Idling : Component
    {
        private bool greeted;

        protected override void OnEnabled() => Run(Live());

        private IEnumerator Live()
        {
            yield return Wait.Seconds(0.6f);
            if (!greeted) yield return Play(wave);
            greeted = true;
            var random = World.Current.Decoration;
            while (true)
            {
                for (var breath = random.Range(2, 5); breath > 0; breath--) yield return Play(rest);
                yield return Play(random.Value < 0.7f ? blink : glance);
            }
        }

        private IEnumerator Play((string Name, float[] Seconds) track)
        {
            for (var i = 0; i < track.Seconds.Length; i++)
            {
                ((Image)Object).Sprite = World.Current.Assets.Sprite(string.Create(CultureInfo.InvariantCulture, $"mascot_{track.Name}_{i:00}"));
                yield return Wait.Seconds(track.Seconds[i]);
            }
        }
    }
}
