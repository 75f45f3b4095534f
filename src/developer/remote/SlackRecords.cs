namespace Tallgrove.Developer;

#pragma warning disable IDE1006 // as the chat service writes them

public sealed class SlackMessage
{
    public string channel = "", text = "", username = "", icon_emoji = "", thread_ts = "";
    public List<SlackAttachment> attachments = [];
}

public sealed class SlackAttachment
{
    public string fallback = "", color = "", pretext = "", author_name = "", author_link = "", author_icon = "", title = "", title_link = "", text = "";
    public List<SlackField> fields = [];
    public string image_url = "", thumb_url = "", footer = "", footer_icon = "";
    public long ts;
}

public sealed class SlackField
{
    public string title = "", value = "";
    public bool @short;
}

/// <summary>What the service says to a message, or to a file.</summary>
public class SlackResponse
{
    public bool ok;
    public string? error, warning, ts;
}

public sealed class SlackUploadUrlResponse : SlackResponse
{
    public string? upload_url, file_id;
}

public sealed class SlackFileResponse : SlackResponse
{
    public SlackFile? file;
}

public sealed class SlackFile
{
    public string? id, name, title, mimetype;
    public int size;
}

public sealed class CompleteUploadRequest
{
    public sealed class FileInfo
    {
        public string id = "", title = "";
    }

    public FileInfo[] files = [];
    public string initial_comment = "", thread_ts = "", channels = "", channel_id = "";
}
