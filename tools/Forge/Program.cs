using Tarnvik.Forge;

return ForgeCommands.Run(args);
