using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>This part of the class manages chains of lanterns. The player must light them in order, and each lit lantern sends a flame to the next.</summary>
public sealed partial class MechanicBoard
{
    private const int MaxRelayFlames = 8;
    private const float RelayFlameFlightSeconds = 0.32f;
    private const float FlameTrailIntervalSeconds = 0.06f;

    private sealed class RelayTransfer(SceneObject flame, Vector2 startPosition, Vector2 endPosition, float startTime)
    {
        public readonly SceneObject FlameObject = flame;
        public readonly Vector2 StartPosition = startPosition, EndPosition = endPosition;
        public readonly float At = startTime;
        public float TrailAt;
    }

    private readonly Dictionary<MechanicDefinition, List<MechanicInstance>> relayChains = [];
    private readonly List<RelayTransfer> relayTransfers = new(MaxRelayFlames);

    private void InitializeRelays()
    {
        relayChains.Clear();
        var lanterns = instances.Where(static instance => instance.Placement.definition!.mode == MechanicMode.RelayLantern);
        foreach (var chain in lanterns.GroupBy(static lantern => lantern.Placement.definition!))
        {
            var relays = chain.OrderBy(GetRelayOrder).ToList();
            relayChains.Add(chain.Key, relays);
            relays[0].State.UnlockRelay(default);
            relays[0].RefreshRelay();
        }
    }

    /// <summary>Returns the number by which the lanterns of a chain are sorted. By default, a chain goes row by row, from left to right.</summary>
    private int GetRelayOrder(MechanicInstance relayLantern) => relayLantern.Placement is { relayOrder: > 0 } placement
        ? placement.relayOrder
        : relayLantern.Placement.column + field.fieldData.maxCols * relayLantern.Placement.row + 1;

    /// <summary>Unlocks the next lantern of the chain, and lets a flame fly to it.</summary>
    public void AdvanceRelay(MechanicInstance completed, MechanicHit hit)
    {
        if (!relayChains.TryGetValue(completed.Placement.definition!, out var chain)) return;
        if (chain.Find(static relay => !relay.State.IsComplete) is not { } next) return;
        // Unlock the next lantern, but let it ignore the event that unlocked it. Otherwise, one explosion could damage both lanterns.
        next.State.UnlockRelay(hit);
        next.RefreshRelay();
        if (relayTransfers.Count < MaxRelayFlames && completed.Placement.Skin?.feedingSprite is { } flame)
        {
            SendRelayFlame(flame, GetRelayCell(completed), GetRelayCell(next));
        }
    }

    private Square GetRelayCell(MechanicInstance relayLantern) => field.GetSquare(relayLantern.Placement.column, relayLantern.Placement.row)!;

    private void SendRelayFlame(Sprite sprite, Square startCell, Square endCell)
    {
        const float Size = 0.45f;
        var flame = new SceneObject("Relay flame");
        flame.Add(new SpriteRenderer
        {
            Sprite = sprite, Layer = startCell.mainRenderer?.Layer ?? default, OrderInLayer = (startCell.mainRenderer?.OrderInLayer ?? 0) + 66
        });
        flame.Scale = new Vector2(Size * field.squareHeight / Math.Max(0.01f, Math.Max(sprite.WorldSize.X, sprite.WorldSize.Y)));
        Object.Add(flame);
        flame.WorldPosition = startCell.Object.WorldPosition;
        relayTransfers.Add(new RelayTransfer(flame, startCell.Object.WorldPosition, endCell.Object.WorldPosition, Now));
    }

    private void TickRelayTransfers(float now)
    {
        for (var i = relayTransfers.Count - 1; i >= 0; i--)
        {
            var transfer = relayTransfers[i];
            var progress = Math.Clamp((now - transfer.At) / RelayFlameFlightSeconds, 0, 1);
            var lift = MathF.Sin(MathF.PI * progress) * 0.45f * field.squareHeight;
            transfer.FlameObject.WorldPosition = Vector2.Lerp(transfer.StartPosition, transfer.EndPosition, progress) + new Vector2(0, lift);
            if (now - transfer.TrailAt > FlameTrailIntervalSeconds)
            {
                CollectionFx.Trail(transfer.FlameObject.WorldPosition, field.squareHeight / 2, now);
                transfer.TrailAt = now;
            }
            if (progress < 1) continue;
            transfer.FlameObject.Destroy();
            relayTransfers.RemoveAt(i);
        }
    }

    private void ClearRelayTransfers()
    {
        foreach (var transfer in relayTransfers) transfer.FlameObject.Destroy();
        relayTransfers.Clear();
    }
}
