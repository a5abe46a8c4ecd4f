namespace Tarnvik.Feedback;

/// <summary>
/// Shakes the board after an explosion: it is pushed down and to one side, and swings back. The board's own position doesn't change. Instead, the camera is
/// moved before a frame is drawn, and moved back afterwards.
/// </summary>
internal sealed class BoardShake
{
    /// <summary>The maximum distance by which the board is pushed away, in cells. A larger distance would look like an error.</summary>
    private const float MaxOffsetInCells = 0.13f;

    private static readonly Vector2 downRightDirection = Vector2.Normalize(new Vector2(0.32f, -1));

    private Camera? shakenCamera;
    private Func<bool>? isBoardShown;
    private Vector2? unshakenCameraPosition;
    private Vector2 direction;
    private float age, duration, amplitude;
    private long startFrameNumber = -1;

    /// <summary>How far the board appears to be away from its normal position at this moment.</summary>
    public Vector2 CurrentOffset => duration > 0 ? direction * (amplitude * GetOffsetFactor(age / duration)) : default;

    /// <summary>Sets the camera that is moved to shake the board. It is only moved while <paramref name="isBoardShown"/> returns true.</summary>
    public void SetCamera(Camera? camera, Func<bool>? isBoardShown)
    {
        RestoreCamera();
        this.shakenCamera?.BeforeRender.Remove(MoveCamera);
        this.shakenCamera?.AfterRender.Remove(RestoreCamera);
        this.shakenCamera = camera;
        this.isBoardShown = isBoardShown;
        camera?.BeforeRender.Add(MoveCamera);
        camera?.AfterRender.Add(RestoreCamera);
    }

    /// <param name="force">How far the board is pushed away, in cells. This number is then adjusted to the kind of explosion.</param>
    public void Kick(float cellSize, float force, bool isCombo, JuiceImpactKind kind, bool fromLeft)
    {
        var kindFactor = isCombo ? 1.65f : kind switch { JuiceImpactKind.Flyer => 0.45f, JuiceImpactKind.Stripe => 0.7f, _ => 1 };
        var newAmplitude = cellSize * MathF.Min(kindFactor * force, MaxOffsetInCells);
        var seconds = isCombo ? 0.38f : 0.3f;
        var frame = World.Current.Clock.FrameNumber;
        if (startFrameNumber == frame)
        {
            amplitude = MathF.Max(amplitude, newAmplitude);
            duration = MathF.Max(duration, seconds);
            return;
        }
        var remainingAmplitude = amplitude * DestructionJuiceTiming.Envelope(age, duration);
        if (duration > 0 && age < 0.075f && newAmplitude <= remainingAmplitude) return;
        amplitude = MathF.Max(remainingAmplitude, newAmplitude);
        duration = seconds;
        age = 0;
        startFrameNumber = frame;
        direction = fromLeft ? downRightDirection * new Vector2(-1, 1) : downRightDirection;
    }

    public void Advance(float seconds)
    {
        if (startFrameNumber != World.Current.Clock.FrameNumber) age += seconds;
        if (age >= duration) duration = amplitude = 0;
    }

    public void Stop()
    {
        RestoreCamera();
        age = 0;
        duration = 0;
        amplitude = 0;
        startFrameNumber = -1;
    }

    /// <summary>
    /// Returns the board's position during the shake. 0 is the normal position. The board starts at 1, swings past 0 to the other side, and comes to rest at 0.
    /// </summary>
    public static float GetOffsetFactor(float progress) => progress switch
    {
        < 0 or >= 1 => 0,
        < 0.1f => 1,
        < 0.36f => 1 - 1.45f * Interpolation.SmoothStep((progress - 0.1f) / 0.26f),
        < 0.65f => -0.45f + 0.57f * Interpolation.SmoothStep((progress - 0.36f) / 0.29f),
        _ => 0.12f - 0.12f * Interpolation.SmoothStep((progress - 0.65f) / 0.35f),
    };

    private void MoveCamera()
    {
        var offset = CurrentOffset;
        if (unshakenCameraPosition != null || offset == default || World.Current.Clock.TimeScale <= 0 || !isBoardShown!()) return;
        unshakenCameraPosition = shakenCamera!.Object.Position;
        shakenCamera.Object.Position = unshakenCameraPosition.Value - offset;
    }

    private void RestoreCamera()
    {
        if (unshakenCameraPosition is { } position && shakenCamera.Exists()) shakenCamera.Object.Position = position;
        unshakenCameraPosition = null;
    }
}
