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

        /// <summary>True for the delay right after two special pieces were swapped. False for the delay right before special pieces take effect.</summary>
        public bool Presentation { get; private set; }

        /// <summary>
        /// The length of this delay in seconds. 0 if the special pieces can take effect at once, for example because their animation was already shown.
        /// </summary>
        public float Duration { get; private set; }

        public float Age { get; private set; }
        public float ReadyAge { get; private set; }
        public bool Cancelled { get; private set; }
        public bool Committed { get; private set; }

        /// <summary>
        /// True if this object can be reused for another delay. Coroutines that waited for the previous delay may still read this object in the next frame.
        /// </summary>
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

        /// <summary>
        /// False if the special pieces can't take effect any more, for example because one of them was removed. Stays true while the game is paused.
        /// </summary>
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

        /// <summary>
        /// Call this after the beat, which is a short delay before special pieces take effect. Start their effect only if the result is true.
        /// </summary>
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

        /// <summary>True if the piece still belongs to this board, and hasn't been removed or reused since the handle was created.</summary>
        internal static bool Live(PieceHandle piece, FieldBoard board) => piece.IsStillValid && piece.Item!.square?.field == board;
    }
}
