using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Each object in its own small level, with real moves.</summary>
public class ObjectLevelTests
{
    private const int First = 20_101;
    private const int Last = 20_134;

    public static TheoryData<int> Numbers => [.. Enumerable.Range(First, Last - First + 1)];

    [Theory]
    [MemberData(nameof(Numbers))]
    public void A_patient_player_wins_and_every_count_lands_once(int number)
    {
        using var game = new PlayedLevel(Assets.Open(AssetMode.NoPictures).Text($"Levels/Level_{number}")!, number).Start();
        var counted = 0;
        game.Do(() => MechanicBoard.Ensure(game.Manager.field!).Progressed += change => counted += change.TargetDelta);
        var wanted = game.Data.TargetCounters.Sum(static goal => goal.MechanicGoal?.Remaining ?? 0);
        Assert.True(wanted > 0);

        game.Data.limit = 3000;
        var end = game.Play(number, 9000);
        Assert.True(end == GameState.Win, game.Report);
        Assert.Equal(wanted, counted);
        Assert.Equal(0, game.Do(() => game.Manager.Repairs));
        Assert.Empty(game.Errors);
    }
}
