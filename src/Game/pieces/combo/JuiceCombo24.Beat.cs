using Tarnvik.Board;

namespace Tarnvik.Pieces;

public sealed partial class JuiceCombo24
{
    /// <summary>A short delay before special pieces take effect. Wait while <see cref="Waiting"/> is true, and then call <see cref="Commit"/>.</summary>
    public sealed class Beat
    {
        private readonly JuiceCombo24 boardCombo;
        private long endFrameNumber;

        internal Beat(JuiceCombo24 boardCombo) => this.boardCombo = boardCombo;

        internal PieceHandle FirstPieceHandle { get; private set; }
        internal PieceHandle SecondPieceHandle { get; private set; }
        public Item FirstPiece => FirstPieceHandle.Item!;
        public Item? SecondPiece => SecondPieceHandle.Item;
        public LevelManager Manager { get; private set; } = null!;
        public FieldBoard Board => boardCombo.board;
        public GameState State { get; private set; }

        /// <summary>True if the animation of a swapped pair is shown during this delay. False for the delay just before the effect.</summary>
        public bool Presentation { get; private set; }

        /// <summary>The length of the delay in seconds. 0 if the effect can start at once, for example because the pair animation was already shown.</summary>
        public float Duration { get; private set; }

        public float Age { get; private set; }
        public float ReadyAge { get; private set; }
        public bool Cancelled { get; private set; }
        public bool Committed { get; private set; }

        /// <summary>True if the object was never used, or if its delay ended at least two frames ago, so that no caller still needs the object.</summary>
        internal bool CanBeReused => FirstPieceHandle == default || (Cancelled || Committed) && World.Current.Clock.FrameNumber > endFrameNumber + 1;

        internal Beat Begin(Item firstPiece, Item? secondPiece, LevelManager manager, bool isPairAnimation, float duration)
        {
            FirstPieceHandle = firstPiece.CurrentHandle;
            SecondPieceHandle = secondPiece?.CurrentHandle ?? default;
            Manager = manager;
            State = manager.GameStatus;
            Presentation = isPairAnimation;
            Duration = duration;
            Age = ReadyAge = 0;
            Cancelled = Committed = false;
            return this;
        }

        internal bool Contains(Item item) => item == FirstPiece || item == SecondPiece;
        internal bool IsForSamePair(Item firstPiece, Item? secondPiece) =>
            (FirstPiece == firstPiece && SecondPiece == secondPiece) || (FirstPiece == secondPiece && SecondPiece == firstPiece);

        /// <summary>True while the level, the board and the pieces are the same as at the start of the delay. The game may be paused.</summary>
        public bool Current
        {
            get
            {
                if (Cancelled || !boardCombo.IsActive || !Manager.Exists() || Manager != LevelManager.THIS) return false;
                if (!Board.Exists() || !Board.Object.IsActiveInHierarchy || Manager.field != Board) return false;
                if (Manager.GameStatus != State && Manager.GameStatus != GameState.Pause) return false;
                return Live(FirstPieceHandle, Board) && (SecondPiece == null || Live(SecondPieceHandle, Board));
            }
        }

        public bool Waiting => !Committed && Current && (Age < Duration || boardCombo.IsGameTimePaused);

        /// <summary>Confirms that the effect starts now. Call this after the delay. Returns false if the effect must not start.</summary>
        public bool Commit()
        {
            if (Committed || !Current || Waiting) return false;
            Committed = true;
            endFrameNumber = World.Current.Clock.FrameNumber;
            boardCombo.Committed(this);
            return true;
        }

        internal void Cancel()
        {
            Cancelled = true;
            endFrameNumber = World.Current.Clock.FrameNumber;
        }

        internal void Advance(float seconds)
        {
            if (Age < Duration) Age = Math.Min(Duration, Age + seconds);
            else ReadyAge += seconds;
        }

        /// <summary>True if the piece is still in use on this board. It may already have left its cell.</summary>
        internal static bool Live(PieceHandle piece, FieldBoard board) => piece.IsStillValid && piece.Item!.square?.field == board;
    }
}
