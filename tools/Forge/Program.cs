using Tarnvik.Forge;

return Commands.Run(args);
