namespace Tarnvik.MainPage;

/// <summary>
/// A coin, gem or heart on its way to its counter: it waits a moment, climbs straight there, and flashes. It changes no
/// number. Without its counter on the screen it is gone.
/// </summary>
public abstract class FlyingCurrency(string tag, string picture, string sound, float yspeed = 800) : Component
{
    private const float DelaySeconds = 0.7f, FlashSeconds = 1;

    private readonly Image animPart = new("animPart", picture) { Size = (62, 62) };
    private readonly SceneObject arrivalEffect = new Element("arrival")
    {
        Active = false,
        Size = (0, 0),
        Children =
        [
            new Image("shaine_residan", "shine_rays") { Size = (190, 190), Color = Palette.Sunlight, Components = [new FlashAnimation()] },
            new Image("big", picture) { Size = (92, 92), Components = [new FlashAnimation()] },
        ],
        Components = [Audio.SoundWhileActive(sound)],
    };

    /// <summary>Lets one start at the middle of an element.</summary>
    public static void Launch(FlyingCurrency flyer, Element from)
    {
        if (World.Current.Scenes.FindTag(flyer.CounterTag) is not Element { ActiveInHierarchy: true } counter) return;
        // In front of the window that it starts from.
        var copy = new Canvas("flyer", Layers.Windows, order: 10)
        {
            Size = (0, 0), Touchable = false, Children = [flyer.animPart, flyer.arrivalEffect], Components = [flyer],
        };
        counter.Add(copy);
        copy.Position = counter.PositionOf(from);
    }

    public string CounterTag => tag;

    protected override void OnStart() => RunCoroutine(move_toEnd());

    protected override void OnEnabled() => Window.AnyOpenedOrClosed.Add(OnWindowOpenedOrClosed);

    protected override void OnDisabled()
    {
        Window.AnyOpenedOrClosed.Remove(OnWindowOpenedOrClosed);
        Object.Destroy();
    }

    /// <summary>A window that opens meanwhile covers it, as it does the counter.</summary>
    private void OnWindowOpenedOrClosed(bool opens)
    {
        if (opens) ((Canvas)Object).OverridesSorting = false;
    }

    private IEnumerator move_toEnd()
    {
        animPart.PopIn();
        yield return Wait.RealSeconds(DelaySeconds);
        // The counter is where the copy's own place is zero.
        while (Object.Position is { Y: < 0 } place)
        {
            var step = MathF.Min(yspeed * World.Current.Clock.RealDeltaTime, -place.Y);
            Object.Position = place * (1 + step / place.Y);
            yield return null;
        }
        Object.Position = default;
        animPart.Active = false;
        arrivalEffect.Active = true;
        yield return Wait.RealSeconds(FlashSeconds);
        Object.Destroy();
    }

    private sealed class FlashAnimation : Component
    {
        protected override void OnEnabled()
        {
            var image = (Image)Object;
            image.Animate(FlashSeconds, share =>
            {
                image.Scale = new Vector2(0.6f + 0.6f * MathF.Sqrt(share));
                image.Alpha = 1 - share * share;
            }).InRealTime();
        }
    }
}

public sealed class get_one_coin() : FlyingCurrency(CurrencyBar.CoinIconTag, "coin", "coin");

/// <summary>To the counter of a shop that stands over another screen.</summary>
public sealed class get_one_coin_morvCanvas() : FlyingCurrency(CoinTag, "coin", "coin", 1600)
{
    public const string CoinTag = "iconSekkeShop_BigCanvas";
}

public sealed class get_one_gem() : FlyingCurrency(CurrencyBar.GemIconTag, "gem", "gem");

public sealed class get_one_heart() : FlyingCurrency(CurrencyBar.HeartIconTag, "heart_life", "heart");

/// <summary>Sends flyers off from where it stands, one after the other.</summary>
public abstract class CurrencyEmitter(Func<FlyingCurrency> template) : Component
{
    public int Count { get; init; } = 1;
    public float IntervalSeconds { get; init; } = 0.2f;

    protected void StartLaunching() => RunCoroutine(LaunchAll());

    private IEnumerator LaunchAll()
    {
        for (var i = 0; i < Count; i++)
        {
            FlyingCurrency.Launch(template(), (Element)Object);
            yield return Wait.RealSeconds(IntervalSeconds);
        }
    }
}

public sealed class tolid_delkhah_coin(Func<FlyingCurrency> template) : CurrencyEmitter(template)
{
    public void tolidCoin() => StartLaunching();
}

public sealed class tolid_delkhah_gem() : CurrencyEmitter(static () => new get_one_gem())
{
    public void tolidGem() => StartLaunching();
}

public sealed class tolid_delkhah_heart() : CurrencyEmitter(static () => new get_one_heart())
{
    public void tolidHeart() => StartLaunching();
}
