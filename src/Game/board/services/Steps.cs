namespace Tarnvik.Board;

public static class Steps
{
    /// <summary>
    /// A resumable method whose inner ones are run as part of it: whoever drives it sees every single wait,
    /// and can leave at any of them. Leaving disposes the inner ones too, innermost first.
    /// </summary>
    public static IEnumerator Flat(IEnumerator first)
    {
        var steps = new Stack<IEnumerator>();
        steps.Push(first);
        try
        {
            while (steps.TryPeek(out var top))
            {
                if (!top.MoveNext()) (steps.Pop() as IDisposable)?.Dispose();
                else if (top.Current is IEnumerator inner) steps.Push(inner);
                else yield return top.Current;
            }
        }
        finally
        {
            while (steps.TryPop(out var left)) (left as IDisposable)?.Dispose();
        }
    }
}
