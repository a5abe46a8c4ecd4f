global using System.Collections;
global using System.Numerics;
global using Tarnvik.Board;
global using Tarnvik.Common;
global using Tarnvik.Engine;
global using Tarnvik.Feedback;
global using Tarnvik.Mechanics;
global using Tarnvik.Pieces;
global using Type = Tarnvik.Common.Type;
