using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Chains of lanterns: each one that burns out opens the next, and a flame runs there.</summary>
public sealed partial class MechanicBoard
{
    private const int MaxFlames = 8;
    private const float FlameFlightSeconds = 0.32f;
    private const float TrailIntervalSeconds = 0.06f;

    private sealed class RelayTransfer(SceneObject flame, Vector2 from, Vector2 to, float at)
    {
        public readonly SceneObject Flame = flame;
        public readonly Vector2 From = from, To = to;
        public readonly float At = at;
        public float TrailAt;
    }

    private readonly Dictionary<MechanicDefinition, List<MechanicInstance>> relayChains = [];
    private readonly List<RelayTransfer> relayTransfers = new(MaxFlames);

    private void InitializeRelays()
    {
        relayChains.Clear();
        var lanterns = instances.Where(static one => one.Placement.definition!.mode == MechanicMode.RelayLantern);
        foreach (var chain in lanterns.GroupBy(static one => one.Placement.definition!))
        {
            var relays = chain.OrderBy(RelayIndex).ToList();
            relayChains.Add(chain.Key, relays);
            relays[0].State.UnlockRelay(default);
            relays[0].RefreshRelay();
        }
    }

    /// <summary>Without an order of their own, lanterns follow each other like words on a page.</summary>
    private int RelayIndex(MechanicInstance relay) => relay.Placement is { relayOrder: > 0 } placement
        ? placement.relayOrder
        : relay.Placement.column + field.fieldData.maxCols * relay.Placement.row + 1;

    /// <summary>Opens the lantern after a completed one; the event that completed that one doesn't count here.</summary>
    public void AdvanceRelay(MechanicInstance completed, MechanicHit hit)
    {
        if (!relayChains.TryGetValue(completed.Placement.definition!, out var chain)) return;
        if (chain.Find(static relay => !relay.State.IsComplete) is not { } next) return;
        next.State.UnlockRelay(hit);
        next.RefreshRelay();
        if (relayTransfers.Count < MaxFlames && completed.Placement.Skin?.feedingSprite is { } flame)
        {
            SendFlame(flame, CellOf(completed), CellOf(next));
        }
    }

    private Square CellOf(MechanicInstance relay) => field.GetSquare(relay.Placement.column, relay.Placement.row)!;

    private void SendFlame(Sprite sprite, Square from, Square to)
    {
        const float Size = 0.45f;
        var flame = new SceneObject("Relay flame");
        flame.Add(new SpriteRenderer { Sprite = sprite, Layer = from.mainRenderer?.Layer ?? default, Order = (from.mainRenderer?.Order ?? 0) + 66 });
        flame.Scale = new Vector2(Size * field.squareHeight / Math.Max(0.01f, Math.Max(sprite.WorldSize.X, sprite.WorldSize.Y)));
        Object.Add(flame);
        flame.WorldPosition = from.Object.WorldPosition;
        relayTransfers.Add(new RelayTransfer(flame, from.Object.WorldPosition, to.Object.WorldPosition, Now));
    }

    private void TickRelayTransfers(float now)
    {
        for (var i = relayTransfers.Count - 1; i >= 0; i--)
        {
            var transfer = relayTransfers[i];
            var t = Math.Clamp((now - transfer.At) / FlameFlightSeconds, 0, 1);
            var lift = MathF.Sin(MathF.PI * t) * 0.45f * field.squareHeight;
            transfer.Flame.WorldPosition = Vector2.Lerp(transfer.From, transfer.To, t) + new Vector2(0, lift);
            if (now - transfer.TrailAt > TrailIntervalSeconds)
            {
                CollectionFx.Trail(transfer.Flame.WorldPosition, field.squareHeight / 2, now);
                transfer.TrailAt = now;
            }
            if (t < 1) continue;
            transfer.Flame.Destroy();
            relayTransfers.RemoveAt(i);
        }
    }

    private void ClearRelayTransfers()
    {
        foreach (var transfer in relayTransfers) transfer.Flame.Destroy();
        relayTransfers.Clear();
    }
}
