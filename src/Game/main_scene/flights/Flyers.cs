namespace Tarnvik.MainPage;

/// <summary>
/// A coin, gem or heart on its way to its counter: it waits a moment, climbs straight there, and flashes. It changes no
/// number. Without its counter on the screen it is gone.
/// </summary>
public abstract class CurrencyFlyer(string tag, string picture, string sound, float yspeed = 800) : Component
{
    private const float Rest = 0.7f, Flash = 1;

    private readonly Image animPart = new("animPart", picture) { Size = (62, 62) };
    private readonly SceneObject arrival = new Element("arrival")
    {
        Active = false,
        Size = (0, 0),
        Children =
        [
            new Image("shaine_residan", "shine_rays") { Size = (190, 190), Color = Palette.Sunlight, Components = [new Flashing()] },
            new Image("big", picture) { Size = (92, 92), Components = [new Flashing()] },
        ],
        Components = [Audio.WhileActive(sound)],
    };

    /// <summary>Lets one start at the middle of an element.</summary>
    public static void Launch(CurrencyFlyer flyer, Element from)
    {
        if (World.Current.Scenes.FindTag(flyer.Tag) is not Element { ActiveInHierarchy: true } counter) return;
        // In front of the window that it starts from.
        var copy = new Canvas("flyer", Layers.Windows, order: 10)
        {
            Size = (0, 0), Touchable = false, Children = [flyer.animPart, flyer.arrival], Components = [flyer],
        };
        counter.Add(copy);
        copy.Position = counter.PositionOf(from);
    }

    public string Tag => tag;

    protected override void OnStart() => Run(move_toEnd());

    protected override void OnEnabled() => Window.Turned.Add(StandBack);

    protected override void OnDisabled()
    {
        Window.Turned.Remove(StandBack);
        Object.Destroy();
    }

    /// <summary>A window that opens meanwhile covers it, as it does the counter.</summary>
    private void StandBack(bool opens)
    {
        if (opens) ((Canvas)Object).Sorts = false;
    }

    private IEnumerator move_toEnd()
    {
        animPart.Popping();
        yield return Wait.RealSeconds(Rest);
        // The counter is where the copy's own place is zero.
        while (Object.Position is { Y: < 0 } place)
        {
            var step = MathF.Min(yspeed * World.Current.Clock.RealDeltaTime, -place.Y);
            Object.Position = place * (1 + step / place.Y);
            yield return null;
        }
        Object.Position = default;
        animPart.Active = false;
        arrival.Active = true;
        yield return Wait.RealSeconds(Flash);
        Object.Destroy();
    }

    private sealed class Flashing : Component
    {
        protected override void OnEnabled()
        {
            var image = (Image)Object;
            image.Animate(Flash, share =>
            {
                image.Scale = new Vector2(0.6f + 0.6f * MathF.Sqrt(share));
                image.Alpha = 1 - share * share;
            }).InRealTime();
        }
    }
}

public sealed class get_one_coin() : CurrencyFlyer(Counters.CoinTag, "coin", "coin");

/// <summary>To the counter of a shop that stands over another screen.</summary>
public sealed class get_one_coin_morvCanvas() : CurrencyFlyer(CoinTag, "coin", "coin", 1600)
{
    public const string CoinTag = "iconSekkeShop_BigCanvas";
}

public sealed class get_one_gem() : CurrencyFlyer(Counters.GemTag, "gem", "gem");

public sealed class get_one_heart() : CurrencyFlyer(Counters.HeartTag, "heart_life", "heart");

/// <summary>Sends flyers off from where it stands, one after the other.</summary>
public abstract class FlyerSource(Func<CurrencyFlyer> template) : Component
{
    public int Count { get; init; } = 1;
    public float Apart { get; init; } = 0.2f;

    protected void Begin() => Run(Instantiate());

    private IEnumerator Instantiate()
    {
        for (var i = 0; i < Count; i++)
        {
            CurrencyFlyer.Launch(template(), (Element)Object);
            yield return Wait.RealSeconds(Apart);
        }
    }
}

public sealed class tolid_delkhah_coin(Func<CurrencyFlyer> template) : FlyerSource(template)
{
    public void tolidCoin() => Begin();
}

public sealed class tolid_delkhah_gem() : FlyerSource(static () => new get_one_gem())
{
    public void tolidGem() => Begin();
}

public sealed class tolid_delkhah_heart() : FlyerSource(static () => new get_one_heart())
{
    public void tolidHeart() => Begin();
}
