/*
 * Runs one start gift from waiting for a settled board to handing the level back. The owning
 * component calls Tick on each update, and the current phase, which is stored in that component,
 * selects the method that runs. The normal order is waiting, entering, opening, dispensing,
 * closing and exiting, with a detour to the intro wait if needed. Gift.End clears the component's
 * reference to this object, so code that raises events or may end the gift must check IsRunning
 * before it continues. Skipping uses the same Land and Finish methods as the animation.
 */
using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

public sealed partial class BrenmarStartGift
{
    /// <summary>Animates a start gift. Once all pieces on the board have stopped moving, a box opens and throws special pieces onto the board.</summary>
    private sealed class Delivery(BrenmarStartGift gift, LevelAttempt attempt, List<GiftBooster> rewards, Action? resumeLevel)
    {
        private const double MinSecondsBetweenShortSounds = 0.06;

        /// <summary>
        /// The piece type and color are fixed when the drop is prepared, so the flying artwork
        /// matches the piece that is placed. HasLanded means that the landing was handled, even if
        /// no piece could be placed.
        /// </summary>
        private sealed record Drop(GiftBooster Booster, ItemsTypes PieceType, Square TargetCell, int Color)
        {
            public BrenmarGiftFlight? Flight { get; set; }
            public bool HasLanded { get; set; }
        }

        private readonly List<Drop> drops = [];
        private BrenmarGiftVisual? visual;
        /// <summary>
        /// Seconds since the current phase began. TryChangePhase resets it.
        /// </summary>
        private float elapsed;
        /// <summary>
        /// Starts far in the past, so that the first sound isn't held back when the clock is still
        /// near 0.
        /// </summary>
        private double lastShortSound = -100;
        private bool introCompleted, skip;

        public LevelAttempt Attempt => attempt;

        /// <summary>
        /// Read during construction, before Begin blocks dragging. End restores this value, so a
        /// block that existed before the gift survives it.
        /// </summary>
        public bool WasDragBlocked { get; } = attempt.Manager.DragBlocked;

        /// <summary>False if the level no longer waits for this gift, for example because the player has left or restarted the level.</summary>
        public bool IsValid => attempt.IsStillCurrent && attempt.Manager.IsActive && attempt.Board.Object.IsActiveInHierarchy
            && (IsBeforeFirstMove(attempt.Manager.GameStatus) || (resumeLevel == null && attempt.Manager.GameStatus == GameState.BlockedGame));

        private StartGiftSettings Settings => gift.Settings;

        /// <summary>False once the gift animation has ended. Check this after raising an event, because an event handler may cancel the animation.</summary>
        private bool IsRunning => gift.run == this;
        /// <summary>
        /// An external hold applies at any time before the drops are prepared, but the configured
        /// delay is waited for just once.
        /// </summary>
        private bool IsWaitingForIntro => gift.introHold || (!introCompleted && Settings.preGiftDelay > 0);

        public void Tick(float seconds)
        {
            elapsed += seconds;
            visual?.Step(seconds);
            switch (gift.Phase)
            {
                case GiftPhase.WaitingForBoard: WaitForBoard(); break;
                case GiftPhase.WaitingForIntro: WaitForIntro(); break;
                case GiftPhase.Entering: Enter(GetPhaseProgress(Settings.enterDuration)); break;
                case GiftPhase.Opening: Open(GetPhaseProgress(Settings.openDuration)); break;
                case GiftPhase.Dispensing: UpdatePieceFlights(); break;
                case GiftPhase.Closing: UpdateClosing(GetPhaseProgress(Settings.closeDuration)); break;
                case GiftPhase.Exiting: Exit(GetPhaseProgress(Settings.exitDuration)); break;
            }
        }

        /// <summary>Places all pieces at once instead of animating them. If the board isn't ready yet, the pieces are placed as soon as it is ready.</summary>
        public void SkipAnimation()
        {
            // The flag stays set, so WaitForBoard repeats the skip once the board has settled and
            // the intro is over.
            skip = true;
            // An empty list means that the drops aren't prepared yet. If PrepareDrops returns
            // false, it has already ended the gift.
            if (drops.Count == 0 && (IsWaitingForIntro || !BrenmarGiftBoard.Settled(attempt.Board) || !PrepareDrops())) return;
            foreach (var drop in drops)
            {
                Land(drop);
                if (!IsRunning) return;
            }
            Finish();
        }

        /// <summary>Starts the level after the gift, or lets the player move again if the level had already begun.</summary>
        public void ResumeLevel()
        {
            // Without a callback, Begin had set the state to BlockedGame, so it is set back to
            // Playing here.
            if (resumeLevel != null) resumeLevel();
            else attempt.Manager.GameStatus = GameState.Playing;
        }

        public void DisposeVisual() => visual?.Dispose();

        /// <summary>Starts the next phase of the gift animation. Returns false if an event handler has cancelled the animation.</summary>
        public bool TryChangePhase(GiftPhase phase)
        {
            // Time and phase are updated before the event, so handlers see the new phase, and a
            // handler that cancels isn't overwritten afterwards.
            elapsed = 0;
            gift.Phase = phase;
            gift.onPhaseChanged.Raise(phase);
            return IsRunning;
        }

        /// <summary>
        /// With a duration of 0, any positive elapsed time gives infinity, which is capped to 1, so
        /// the phase ends at once.
        /// </summary>
        private float GetPhaseProgress(float duration) => MathF.Min(1, elapsed / duration);

        private void WaitForBoard()
        {
            if (!BrenmarGiftBoard.Settled(attempt.Board))
            {
                if (elapsed > Settings.boardReadyTimeout) gift.End(GiftOutcome.Failed);
            }
            else if (IsWaitingForIntro) TryChangePhase(GiftPhase.WaitingForIntro);
            else if (skip) SkipAnimation();
            else if (PrepareDrops())
            {
                if (resumeLevel != null) attempt.Manager.panel_start_level_car?.Active = false;
                // The visual must exist before the phase changes, because the later phases use it
                // without a null check and End disposes it if a handler cancels.
                visual = new BrenmarGiftVisual(attempt.Board, Settings);
                if (TryChangePhase(GiftPhase.Entering)) Play("GiftBigEnter");
            }
        }

        private void WaitForIntro()
        {
            // Goes back to waiting for the board instead of straight to the entrance, because
            // pieces may have started to move during the intro.
            if (elapsed >= Settings.preGiftDelay && !gift.introHold)
            {
                introCompleted = true;
                TryChangePhase(GiftPhase.WaitingForBoard);
            }
            else if (elapsed > MathF.Max(Settings.introWaitTimeout, Settings.preGiftDelay + 1))
            {
                Log.Warning("Start gift intro wait timed out. Call ReleaseIntro when the external intro ends.");
                // The hold belongs to the component and would otherwise also stop the next gift.
                gift.ReleaseIntro();
                gift.End(GiftOutcome.Failed);
            }
        }

        /// <summary>Chooses a cell for each special piece. If no cell is free or a sprite is missing, cancels the gift and returns false.</summary>
        private bool PrepareDrops()
        {
            var random = World.Current.GameplayRandom;
            // Zip stops at the shorter list. With four rewards and two free cells, two drops are
            // made, and Finish later reports Partial. The new piece takes the color of the item in
            // its cell.
            foreach (var (kind, cell) in rewards.Zip(BrenmarGiftBoard.Candidates(attempt.Board, random)))
                drops.Add(new Drop(kind, BrenmarGiftRules.ItemType(kind, random), cell, cell.Item!.color));

            if (drops.Count == 0) gift.End(GiftOutcome.NoSpace);
            else if (drops.Find(static drop => BrenmarGiftBoard.BoosterSprite(drop.PieceType, drop.Color) == null) is { } dropWithoutSprite)
            {
                Log.Warning($"Start gift skipped: template or sprite missing from Settings/PoolSettings: {dropWithoutSprite.PieceType}");
                gift.End(GiftOutcome.Failed);
            }
            // Both failures above go through End, which makes IsRunning false.
            return IsRunning;
        }

        private void Enter(float t)
        {
            visual!.Enter(t);
            if (t >= 1) TryChangePhase(GiftPhase.Opening);
        }

        private void Open(float t)
        {
            visual!.Opening(t);
            if (t < 1) return;
            visual.OpenBurst();
            Play("GiftBigOpen");
            // The opened event follows the phase change and is left out if a phase handler has
            // cancelled the gift.
            if (TryChangePhase(GiftPhase.Dispensing)) gift.onGiftOpened.Raise();
        }

        private void UpdatePieceFlights()
        {
            visual!.Idle(elapsed);
            // The running check is repeated for every piece, because Land raises an event that may
            // cancel the gift and dispose the visual.
            for (var i = 0; i < drops.Count && IsRunning; i++)
            {
                var drop = drops[i];
                // With a launch delay of 0.2, an interval of 0.1 and a flight of 0.5 seconds, the
                // piece at index 2 starts at 0.4 and lands at 0.9. A negative value means that it
                // hasn't started.
                var t = (elapsed - Settings.launchDelay - i * Settings.launchInterval) / Settings.flightDuration;
                if (drop.HasLanded || t < 0) continue;
                if (drop.Flight == null)
                {
                    drop.Flight = visual.CreateFlight(drop.PieceType, drop.Color);
                    PlayShortSound("GiftLaunch");
                }
                // The cap makes the last pose end exactly on the cell, even if a long frame
                // overshoots.
                visual.Fly(drop.Flight, drop.TargetCell.Object.WorldPosition, MathF.Min(t, 1), i);
                if (t >= 1) Land(drop);
            }
            if (IsRunning && drops.TrueForAll(static drop => drop.HasLanded)) TryChangePhase(GiftPhase.Closing);
        }

        private void Land(Drop drop)
        {
            // Skipping walks through all drops, including those that landed earlier. Setting the
            // flag before the event also stops a handler that skips the animation from placing
            // this piece twice.
            if (drop.HasLanded) return;
            drop.HasLanded = true;
            drop.Flight?.Dispose();
            // The cell was chosen before the box appeared and may have changed since, so Place can
            // refuse it. The drop still counts as landed, and the gift goes on without it.
            if (!BrenmarGiftBoard.Place(drop.TargetCell, drop.PieceType))
            {
                Log.Warning($"Start gift landing failed: {drop.PieceType}; target no longer eligible. No reward was placed.");
                return;
            }
            gift.PlacedCount++;
            visual?.Land(drop.TargetCell.Object.WorldPosition);
            PlayShortSound("GiftLand");
            // Raised last, when the count is up to date and the visual is no longer needed here.
            gift.onBoosterPlaced.Raise(drop.Booster);
        }

        private void UpdateClosing(float t)
        {
            visual!.Closing(t);
            if (t < 1) return;
            Play("GiftClose");
            TryChangePhase(GiftPhase.Exiting);
        }

        private void Exit(float t)
        {
            visual!.Exit(t);
            if (t >= 1) Finish();
        }

        private void Finish()
        {
            // RequestedCount is the number of rewards, not of drops, so both missing cells and
            // refused placements lead to Partial.
            gift.End(gift.PlacedCount == gift.RequestedCount ? GiftOutcome.Completed : GiftOutcome.Partial);
            Play("GiftBigFinish");
        }

        private static string GetSoundPath(string name) => $"BrenmarStartGift/{name}";

        private static void Play(string name) => Audio.Play(GetSoundPath(name));

        private void PlayShortSound(string name)
        {
            var now = World.Current.Clock.RealTime;
            // Launch and landing sounds share this limit: a landing 0.03 seconds after a launch
            // sound is silent. Dropped sounds don't update the time, so they don't prolong the
            // silence.
            if (now - lastShortSound < MinSecondsBetweenShortSounds) return;
            lastShortSound = now;
            SoundBase.Instance.PlayLimitedSound(World.Current.Assets.GetSound(GetSoundPath(name)));
        }
    }
}
