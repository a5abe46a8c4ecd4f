namespace Tarnvik.MainPage;

/// <summary>A coin, gem or heart that flies to its counter. This is only an animation and doesn't change the player's balance.</summary>
public abstract class FlyingCurrency(string counterTag, string spriteName, string arrivalSoundName, float yspeed = 800) : Component
{
    private const float FlightDelaySeconds = 0.7f, FlashSeconds = 1;

    private readonly Image animPart = new("animPart", spriteName) { Size = (62, 62), Scale = Vector2.Zero };
    private readonly SceneObject arrivalFlash = new Element("arrival")
    {
        Active = false,
        Size = (0, 0),
        Children =
        [
            new Image("shaine_residan", "shine_rays") { Size = (190, 190), Color = Palette.LightRays, Components = [new FlashAnimation()] },
            new Image("big", spriteName) { Size = (92, 92), Components = [new FlashAnimation()] },
        ],
        Components = [Audio.CreateSoundComponent(arrivalSoundName)],
    };

    /// <summary>Shows a coin, gem or heart at the centre of an element and lets it fly to its counter.</summary>
    public static void Launch(FlyingCurrency flyingCurrency, Element startElement)
    {
        if (World.Current.Scenes.FindObjectByTag(flyingCurrency.CounterIconTag) is not Element { IsActiveInHierarchy: true } counter) return;
        // Draw the animation in front of the window from which it starts.
        var canvas = new Canvas("flyer", Layers.Windows, order: 10)
        {
            Size = (0, 0), IsTouchable = false, Children = [flyingCurrency.animPart, flyingCurrency.arrivalFlash], Components = [flyingCurrency],
        };
        counter.Add(canvas);
        canvas.Position = counter.GetLocalPositionOf(startElement);
    }

    public string CounterIconTag => counterTag;

    protected override void OnStart() => RunCoroutine(move_toEnd());

    protected override void OnEnabled() => Window.AnyOpenedOrClosed.Add(MoveBehindWindowIfOpening);

    protected override void OnDisabled()
    {
        Window.AnyOpenedOrClosed.Remove(MoveBehindWindowIfOpening);
        Object.Destroy();
    }

    /// <summary>If a window opens during the flight, moves the flying icon behind that window, because the window covers the counter, too.</summary>
    private void MoveBehindWindowIfOpening(bool isOpening)
    {
        if (isOpening) ((Canvas)Object).HasOwnDrawOrder = false;
    }

    private IEnumerator move_toEnd()
    {
        animPart.PopIn();
        yield return Wait.RealSeconds(FlightDelaySeconds);
        // Move to position 0. That is the counter's position, because this object is a child of the counter.
        while (Object.Position is { Y: < 0 } position)
        {
            var step = MathF.Min(yspeed * World.Current.Clock.RealDeltaTime, -position.Y);
            Object.Position = position * (1 + step / position.Y);
            yield return null;
        }
        Object.Position = default;
        animPart.Active = false;
        arrivalFlash.Active = true;
        yield return Wait.RealSeconds(FlashSeconds);
        Object.Destroy();
    }

    private sealed class FlashAnimation : Component
    {
        protected override void OnEnabled()
        {
            var image = (Image)Object;
            image.Animate(FlashSeconds, progress =>
            {
                image.Scale = new Vector2(0.6f + 0.6f * MathF.Sqrt(progress));
                image.Alpha = 1 - progress * progress;
            }).UseRealTime();
        }
    }
}

public sealed class get_one_coin() : FlyingCurrency(CurrencyBar.CoinIconTag, "coin", "coin");

/// <summary>A bought coin that flies to the coin counter in the shop window. The shop tab of the main page uses <see cref="get_one_coin"/> instead.</summary>
public sealed class get_one_coin_morvCanvas() : FlyingCurrency(ShopCoinIconTag, "coin", "coin", 1600)
{
    public const string ShopCoinIconTag = "iconSekkeShop_BigCanvas";
}

public sealed class get_one_gem() : FlyingCurrency(CurrencyBar.GemIconTag, "gem", "gem");

public sealed class get_one_heart() : FlyingCurrency(CurrencyBar.HeartIconTag, "heart_life", "heart");

/// <summary>
/// Launches a coin, gem or heart that flies from this component's element to its counter. If <see cref="Count"/> is more than 1, launches several, one after
/// the other.
/// </summary>
public abstract class CurrencyEmitter(Func<FlyingCurrency> createFlyingCurrency) : Component
{
    public int Count { get; init; } = 1;
    public float LaunchIntervalSeconds { get; init; } = 0.2f;

    protected void StartLaunchingCurrency() => RunCoroutine(LaunchOneByOne());

    private IEnumerator LaunchOneByOne()
    {
        for (var i = 0; i < Count; i++)
        {
            FlyingCurrency.Launch(createFlyingCurrency(), (Element)Object);
            yield return Wait.RealSeconds(LaunchIntervalSeconds);
        }
    }
}

/// <summary>Launches coins from this component's element to the coin counter.</summary>
public sealed class tolid_delkhah_coin(Func<FlyingCurrency> createFlyingCoin) : CurrencyEmitter(createFlyingCoin)
{
    public void tolidCoin() => StartLaunchingCurrency();
}

/// <summary>Launches gems from this component's element to the gem counter.</summary>
public sealed class tolid_delkhah_gem() : CurrencyEmitter(static () => new get_one_gem())
{
    public void tolidGem() => StartLaunchingCurrency();
}

/// <summary>Launches hearts from this component's element to the heart counter.</summary>
public sealed class tolid_delkhah_heart() : CurrencyEmitter(static () => new get_one_heart())
{
    public void tolidHeart() => StartLaunchingCurrency();
}
