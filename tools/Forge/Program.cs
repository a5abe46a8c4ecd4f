/*
 * Hands the command line to LevelToolCommands and returns its result as exit code.
 */
using Tarnvik.Forge;

return LevelToolCommands.Run(args);
