using Tarnvik.Board;

namespace Tarnvik.Pieces;

public sealed partial class JuiceCombo24
{
    /// <summary>
    /// One wait for two boosters (or one). Whoever waits looks at it in every frame; soon after its end it serves another pair.
    /// </summary>
    public sealed class Beat
    {
        private readonly JuiceCombo24 host;
        private long endedFrame;

        internal Beat(JuiceCombo24 host) => this.host = host;

        internal PieceHandle HandleOfA { get; private set; }
        internal PieceHandle HandleOfB { get; private set; }
        public Item A => HandleOfA.Item!;
        public Item? B => HandleOfB.Item;
        public LevelManager Manager { get; private set; } = null!;
        public FieldBoard Board => host.board;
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
        internal bool IsReusable => HandleOfA == default || (Cancelled || Committed) && World.Current.Clock.FrameNumber > endedFrame + 1;

        internal Beat Begin(Item a, Item? b, LevelManager manager, bool presentation, float duration)
        {
            HandleOfA = a.Handle;
            HandleOfB = b?.Handle ?? default;
            Manager = manager;
            State = manager.GameStatus;
            Presentation = presentation;
            Duration = duration;
            Age = ReadyAge = 0;
            Cancelled = Committed = false;
            return this;
        }

        internal bool Contains(Item item) => item == A || item == B;
        internal bool IsForPair(Item a, Item? b) => (A == a && B == b) || (A == b && B == a);

        /// <summary>Level, board, state and pieces are still those with which it began.</summary>
        public bool Current
        {
            get
            {
                if (Cancelled || !host.IsActive || !Manager.Exists() || Manager != LevelManager.THIS) return false;
                if (!Board.Exists() || !Board.Object.ActiveInHierarchy || Manager.field != Board) return false;
                if (Manager.GameStatus != State && Manager.GameStatus != GameState.Pause) return false;
                return Live(HandleOfA, Board) && (B == null || Live(HandleOfB, Board));
            }
        }

        public bool Waiting => !Committed && Current && (Age < Duration || host.IsTimePaused);

        /// <summary>True when the combination may play now.</summary>
        public bool Commit()
        {
            if (Committed || !Current || Waiting) return false;
            Committed = true;
            endedFrame = World.Current.Clock.FrameNumber;
            host.Committed(this);
            return true;
        }

        internal void Cancel()
        {
            Cancelled = true;
            endedFrame = World.Current.Clock.FrameNumber;
        }

        internal void Advance(float seconds)
        {
            if (Age < Duration) Age = Math.Min(Duration, Age + seconds);
            else ReadyAge += seconds;
        }

        /// <summary>What is being destroyed may have left its cell already.</summary>
        internal static bool Live(PieceHandle piece, FieldBoard board) => piece.IsValid && piece.Item!.square?.field == board;
    }
}
