namespace SoundMaker.Blocks;

/// <summary>The drums and bells that the game uses from the recorded drum set. The numbers are the MIDI keys that play them.</summary>
internal enum Percussion
{
    Sticks = 31, Clap = 39, Tambourine = 54, Splash = 55, Bongo = 60, Slap = 62, HighConga = 63, LowConga = 64,
    Woodblock = 76, Triangle = 81, Shaker = 82, BellTree = 84, Taiko = 86
}
