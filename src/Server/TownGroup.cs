using Tarnvik.Common;
using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>A group of players. What only one office needs is declared in that office's file.</summary>
public sealed partial class TownGroup
{
    /// <summary>Code and name of no group.</summary>
    public const string None = Player.NoGroup;

    public const int MostMembers = GroupRecord.MaxMembers;

    public string Code { get; set; } = "";
    public string Name { get; set; } = "";

    /// <summary>In the order of their founding, from 1.</summary>
    public int Number { get; set; }

    public string Text { get; set; } = "";
    public int Avatar { get; set; }
    public int LevelNeed { get; set; }

    /// <summary>New members have to be let in.</summary>
    public bool IsPrivate { get; set; }
}
