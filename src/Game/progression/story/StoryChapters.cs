namespace Tarnvik.Progression;

/// <summary>A chapter of the story, which spans many levels. The game announces a new chapter after the player has won the first of these levels.</summary>
/// <param name="Number">The number of the chapter, starting at 1.</param>
public sealed record StoryChapter(int Number, int FirstLevel, string Title, string StoryText)
{
    public int LastLevel => StoryChapters.FindByNumber(Number + 1)?.FirstLevel - 1 ?? StoryChapters.LastStoryLevel;
    public string SpriteName => $"chapter_{Number:00}";

    public string ThumbnailSpriteName => $"chapters/{SpriteName}";
}

/// <summary>The chapters of the story. The first ones are the shortest, so that a new player reaches the second chapter within a few days.</summary>
public static class StoryChapters
{
    public const int LastStoryLevel = 800;

    public const string NewestShownChapterKey = "number_fasl_dastan";

    public static readonly StoryChapter[] steps_of_dastan =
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

    public static StoryChapter NewestShownChapter =>
        steps_of_dastan[Math.Clamp(World.Current.Storage.GetInt(NewestShownChapterKey), 1, steps_of_dastan.Length) - 1];

    /// <summary>The next chapter to announce. Null if the player hasn't won the chapter's first level yet, or if no chapters are left.</summary>
    public static StoryChapter? NextUnseenChapter =>
        FindByNumber(NewestShownChapter.Number + 1) is { } next && Player.HighestLevel >= next.FirstLevel ? next : null;

    /// <summary>
    /// Marks the chapters after the given level as unseen, so that they are announced again. Call this when resetting the player to a lower level. The caller
    /// must save the storage afterwards.
    /// </summary>
    public static void MarkLaterChaptersUnseen(int level) =>
        World.Current.Storage.Set(NewestShownChapterKey, Math.Min(NewestShownChapter.Number, GetChapterForLevel(level).Number));

    /// <summary>
    /// Marks the chapters up to the given level as seen, so that they aren't announced. Call this when restoring a player who reached them on another device.
    /// The caller must save the storage afterwards.
    /// </summary>
    public static void MarkReachedChaptersSeen(int level) =>
        World.Current.Storage.Set(NewestShownChapterKey, Math.Max(NewestShownChapter.Number, GetChapterForLevel(level).Number));

    public static StoryChapter? FindByNumber(int number) => number >= 1 && number <= steps_of_dastan.Length ? steps_of_dastan[number - 1] : null;

    public static StoryChapter GetChapterForLevel(int level) => steps_of_dastan.LastOrDefault(chapter => chapter.FirstLevel <= level) ?? steps_of_dastan[0];
}
