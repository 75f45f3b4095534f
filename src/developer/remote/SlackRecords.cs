/*
 * Holds the shapes of the JSON that SlackLogger sends and reads. Field names are the JSON keys,
 * letter for letter, so renaming one changes the request or leaves an answer's value unread.
 * Fields to be sent start empty rather than null; most fields of answers may be null, as the
 * service can leave them out.
 */
namespace Tallgrove.Developer;

#pragma warning disable IDE1006 // as the chat service writes them

public sealed class SlackMessage
{
    public string channel = "";
    public string text = "";
    public string username = "";
    public string icon_emoji = "";
    public string thread_ts = "";
    public List<SlackAttachment> attachments = [];
}

/// <summary>
/// SlackLogger sets only color, title and text; the others still go out, as empty strings, an empty
/// list and 0.
/// </summary>
public sealed class SlackAttachment
{
    public string fallback = "";
    public string color = "";
    public string pretext = "";
    public string author_name = "";
    public string author_link = "";
    public string author_icon = "";
    public string title = "";
    public string title_link = "";
    public string text = "";
    public List<SlackField> fields = [];
    public string image_url = "";
    public string thumb_url = "";
    public string footer = "";
    public string footer_icon = "";
    public long ts;
}

public sealed class SlackField
{
    public string title = "";
    public string value = "";
    /// <summary>
    /// The "@" only lets a keyword serve as a name; the JSON key is "short".
    /// </summary>
    public bool @short;
}

/// <summary>What the service says to a message, or to a file.</summary>
public class SlackResponse
{
    public bool ok;
    public string? error;
    public string? warning;
    /// <summary>
    /// Names the posted message; Co_Send passes it on as the thread for the next step.
    /// </summary>
    public string? ts;
}

public sealed class SlackUploadUrlResponse : SlackResponse
{
    public string? upload_url;
    public string? file_id;
}

public sealed class SlackFileResponse : SlackResponse
{
    public SlackFile? file;
}

public sealed class SlackFile
{
    public string? id;
    public string? name;
    public string? title;
    public string? mimetype;
    public int size;
}

public sealed class CompleteUploadRequest
{
    /// <summary>
    /// Nested, so that a bare FileInfo elsewhere in this namespace still means the one of
    /// System.IO.
    /// </summary>
    public sealed class FileInfo
    {
        public string id = "";
        public string title = "";
    }

    public FileInfo[] files = [];
    public string initial_comment = "";
    public string thread_ts = "";
    public string channels = "";
    public string channel_id = "";
}
