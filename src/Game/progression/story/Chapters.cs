namespace Tarnvik.Progression;

/// <param name="Number">From 1.</param>
/// <param name="FirstLevel">Its first level.</param>
public sealed record Chapter(int Number, int FirstLevel, string Title, string StoryText)
{
    public int LastLevel => Chapters.FromNumber(Number + 1)?.FirstLevel - 1 ?? Chapters.LastLevel;
    public string SpriteName => $"chapter_{Number:00}";

    /// <summary>The same for a card, half as large.</summary>
    public string CardSprite => $"chapters/{SpriteName}";
}

/// <summary>The story. Its chapters grow longer: a new player hears of the second on the first days.</summary>
public static class Chapters
{
    public const int LastLevel = 800;

    /// <summary>The number of the newest chapter that has been told.</summary>
    public const string NewestToldKey = "number_fasl_dastan";

    public static readonly Chapter[] steps_of_dastan =
    [
        new(1, 1, "باغ سرو", "فندق، قناد کوچک باغ سرو، میخواهد\nبرای شب یلدا شیرینترین سفره را بچیند.\nبقچهاش را میبندد و راه میافتد."),
        new(2, 21, "دهکدهٔ میوه", "انارها رسیدهاند و دستی برای چیدن نیست.\nفندق آستین بالا میزند\nو یک سبد پر هدیه میگیرد."),
        new(3, 61, "بازار شیرینی", "زیر طاقهای بازار بوی هل و گلاب پیچیده است.\nاستاد پیر راز باقلوا را تنها به کسی میگوید\nکه کم نیاورد."),
        new(4, 121, "کویر پرستاره", "کاروان زعفران در کویر راهش را گم کرده است.\nفندق ستارهها را میشمارد\nو آن را به کاروانسرا میرساند."),
        new(5, 201, "کوههای قندی", "سفیدترین قند دنیا بر قله است.\nراه سرد و لغزنده است، ولی دل فندق گرم است."),
        new(6, 301, "دریای شربت", "با قایقی از نان قندی به دریا میزند.\nآن سوی موجها چیزی در دل کوه میدرخشد."),
        new(7, 401, "غار نبات", "شاخههای نبات مثل چلچراغ از سقف آویزاناند.\nفندق درخشانترین را برمیدارد؛\nدیگر چیزی کم ندارد."),
        new(8, 501, "شب یلدا", "دوستانی که در راه پیدا کرد همه آمدهاند\nو سفره پهن است.\nبلندترین شب سال، شیرینترین شب سال میشود."),
    ];

    public static Chapter NewestTold => steps_of_dastan[Math.Clamp(World.Current.Store.Int(NewestToldKey), 1, steps_of_dastan.Length) - 1];

    /// <summary>The chapter after the newest, once the player has reached it.</summary>
    public static Chapter? NextReached => FromNumber(NewestTold.Number + 1) is { } next && Player.HighestLevel >= next.FirstLevel ? next : null;

    /// <summary>For a game that was put back to a lower level: the later chapters will be told again. The caller saves.</summary>
    public static void RevertToLevel(int level) => World.Current.Store.Set(NewestToldKey, Math.Min(NewestTold.Number, ForLevel(level).Number));

    public static Chapter? FromNumber(int number) => number >= 1 && number <= steps_of_dastan.Length ? steps_of_dastan[number - 1] : null;

    public static Chapter ForLevel(int level) => steps_of_dastan.LastOrDefault(chapter => chapter.FirstLevel <= level) ?? steps_of_dastan[0];
}
