// Tests may use all modules of the game.
global using Tarnvik.Account;
global using Tarnvik.Board;
global using Tarnvik.Feedback;
global using Tarnvik.Football;
global using Tarnvik.LevelUi;
global using Tarnvik.MainPage;
global using Tarnvik.Mechanics;
global using Tarnvik.Minigames;
global using Tarnvik.Net;
global using Tarnvik.Pieces;
global using Tarnvik.Progression;
global using Tarnvik.Social;
