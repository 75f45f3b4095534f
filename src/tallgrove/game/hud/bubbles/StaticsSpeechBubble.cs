/*
 * Turns raw rows into lines and gathers them by group_id, so that a speaker's next line can be
 * drawn by weight. StaticsSpeechBubble makes the defs and groups, and the group's
 * GetRandomByWeight does the drawing.
 */
namespace Tallgrove.Game;

/// <summary>Something that somebody in the field says.</summary>
public sealed class SpeechBubbleDef(SpeechBubbleData rawData) : DefBase<SpeechBubbleData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public string LocaleKey => _rawData.locale_key;
    public float RandomWeight => _rawData.random;
    public float ShowDuration => _rawData.active_duration;

    /// <summary>Silence after it.</summary>
    public float HideDuration => _rawData.inactive_duration;

    /// <summary>All that one of them has to say.</summary>
    public sealed class SpeechBubbleGroup(int groupID, IEnumerable<SpeechBubbleDef> lines)
    {
        private readonly SpeechBubbleDef[] _list = [.. lines.OrderBy(static line => line.ID)];

        public int GroupID => groupID;
        public int Count => _list.Length;

        /// <param name="excludeDef">Nobody says the same thing twice in a row, if he knows something else.</param>
        public SpeechBubbleDef? GetRandomByWeight(SpeechBubbleDef? excludeDef)
        {
            // A lone line is returned even if it is excluded; otherwise its speaker would fall
            // silent after saying it once.
            if (_list.Length == 1)
                return _list[0];
            var total = 0f;
            foreach (var line in _list)
                total += line == excludeDef ? 0 : line.RandomWeight;
            // With weights 2, 3 and 5 and the second excluded, total is 7. A draw of 4 leaves 2
            // after the first and -3 after the third, which is chosen.
            var left = Dice.Range(0, total);
            SpeechBubbleDef? last = null;
            foreach (var line in _list)
            {
                if (line == excludeDef)
                    continue;
                last = line;
                left -= line.RandomWeight;
                if (left <= 0)
                    break;
            }
            // Null for an empty group. If rounding leaves a remainder above 0, the last line
            // allowed is taken.
            return last;
        }
    }

    public sealed class StaticsSpeechBubble
        : StaticsBaseWithGroups<StaticsSpeechBubble, SpeechBubbleDef, SpeechBubbleData, SpeechBubbleGroup>
    {
        protected override SpeechBubbleDef GenerateDef(SpeechBubbleData rawData) => new(rawData);

        protected override int GroupOf(SpeechBubbleDef def) => def.GroupID;

        protected override SpeechBubbleGroup GenerateGroup(int groupID, IEnumerable<SpeechBubbleDef> defs) => new(groupID, defs);
    }
}
