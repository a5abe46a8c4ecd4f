namespace Press;

/// <summary>Something in the content is wrong; the build shows the file and the message.</summary>
public sealed class ContentException(string file, string message, Exception? cause = null) : Exception(message, cause)
{
    public string File => file;
}
