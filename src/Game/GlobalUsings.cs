global using System.Collections;
global using System.Numerics;
global using Tarnvik.Common;
global using Tarnvik.Engine;
global using Type = Tarnvik.Common.TextStyles;
