namespace Press;

/// <summary>Reports a mistake in a content file. The build prints the name of the file and the message, and then fails.</summary>
public sealed class ContentException(string file, string message, Exception? cause = null) : Exception(message, cause)
{
    public string File => file;
}
