using Tarnvik.Board;

namespace Tarnvik.Pieces;

public sealed partial class JuiceCombo24
{
    /// <summary>
    /// One wait for two boosters (or one). Whoever waits looks at it in every frame; soon after its end it serves another pair.
    /// </summary>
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

        /// <summary>The pose after a swap; otherwise the charge of a combination.</summary>
        public bool Presentation { get; private set; }

        /// <summary>0 when the pair has posed already: the beat is ready at once.</summary>
        public float Duration { get; private set; }

        public float Age { get; private set; }
        public float ReadyAge { get; private set; }
        public bool Cancelled { get; private set; }
        public bool Committed { get; private set; }

        /// <summary>It is over, and whoever waited for it has seen that.</summary>
        internal bool CanBeReused => FirstPieceHandle == default || (Cancelled || Committed) && World.Current.Clock.FrameNumber > endFrameNumber + 1;

        internal Beat Begin(Item firstPiece, Item? secondPiece, LevelManager manager, bool isPose, float duration)
        {
            FirstPieceHandle = firstPiece.CurrentHandle;
            SecondPieceHandle = secondPiece?.CurrentHandle ?? default;
            Manager = manager;
            State = manager.GameStatus;
            Presentation = isPose;
            Duration = duration;
            Age = ReadyAge = 0;
            Cancelled = Committed = false;
            return this;
        }

        internal bool Contains(Item item) => item == FirstPiece || item == SecondPiece;
        internal bool IsForSamePair(Item firstPiece, Item? secondPiece) => (FirstPiece == firstPiece && SecondPiece == secondPiece) || (FirstPiece == secondPiece && SecondPiece == firstPiece);

        /// <summary>Level, board, state and pieces are still those with which it began.</summary>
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

        /// <summary>True when the combination may play now.</summary>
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

        /// <summary>What is being destroyed may have left its cell already.</summary>
        internal static bool Live(PieceHandle piece, FieldBoard board) => piece.IsSamePieceInUse && piece.Item!.square?.field == board;
    }
}
