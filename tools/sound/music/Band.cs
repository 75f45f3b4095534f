/*
 * Plays lists of notes through a SoundFont and returns them as a stereo clip. The font is loaded
 * once and shared by all calls, also by those that Mix makes in parallel, while each call to Play
 * builds its own Synthesizer, so no held note or controller passes from one to the next. Play
 * turns notes into timed starts and ends, then goes block by block: events first, then Breathe,
 * then Render.
 */
using MeltySynth;

namespace Tallgrove.Sounds;

/// <summary>Players for every instrument of a General MIDI SoundFont.</summary>
internal sealed class Band(string soundFontPath)
{
    private const int DrumBank = 128;
    private const int DrumChannel = 9;

    private readonly SoundFont _soundFont = new(soundFontPath);

    /// <summary>Plays notes without any room around them. With breath, long notes swell and begin to tremble as a player's do.</summary>
    public Clip Play(string instrument, IReadOnlyList<Note> notes, double seconds, double breath = 0)
    {
        const int block = 64;
        // Where several banks hold the same name, the lowest bank wins. The name must match
        // exactly, including case.
        var preset =
            _soundFont.Presets.OrderBy(preset => preset.BankNumber).FirstOrDefault(preset => preset.Name == instrument)
            ?? throw new TextException($"the SoundFont has no '{instrument}'");
        var player = new Synthesizer(
            _soundFont,
            new SynthesizerSettings(Clip.Rate)
            {
                BlockSize = block,
                EnableReverbAndChorus = false,
                MaximumPolyphony = 128,
            }
        );
        var channel = preset.BankNumber == DrumBank ? DrumChannel : 0;
        // A MIDI value ends at 127, so bank 128 is sent as 0 and the drums are reached by their
        // channel. The bank goes before the program, as MIDI expects.
        player.ProcessMidiMessage(channel, 0xB0, 0, preset.BankNumber % DrumBank);
        player.ProcessMidiMessage(channel, 0xC0, preset.PatchNumber, 0);

        // Ends come before starts at the same moment, so that a repeated note sounds again.
        var events = notes
            .SelectMany(note =>
                new[]
                {
                    (At: Clip.Samples(note.Start + Math.Max(.03, note.Length)), note.Pitch, Velocity: 0),
                    (At: Clip.Samples(note.Start), note.Pitch, Velocity: Math.Max(1, (int)(note.Force * 127))),
                }
            )
            .OrderBy(e => e.At)
            .ThenBy(e => e.Velocity)
            .ToList();

        // Rounds down to whole blocks and adds one: 1000 samples become 960 + 64 = 1024. Each
        // Render below thus has a full block to write to, and callers get slightly more than they
        // asked for.
        var clip = new Clip(Clip.Samples(seconds) / block * block + block);
        int next = 0;
        int sounding = 0;
        for (var at = 0; at < clip.Length; at += block)
        {
            // Events that fall inside a block take effect at its start, so a note may sound up to
            // 63 samples early.
            for (; next < events.Count && events[next].At < at + block; next++)
                if (events[next].Velocity > 0)
                    player.NoteOn(channel, events[next].Pitch, events[next].Velocity);
                else
                    player.NoteOff(channel, events[next].Pitch);
            if (breath > 0)
            {
                var time = (double)at / Clip.Rate;
                // Finds the last note begun by now. This needs notes in order of their start, and
                // at least one of them.
                while (sounding + 1 < notes.Count && notes[sounding + 1].Start <= time)
                    sounding++;
                Breathe(player, channel, time - notes[sounding].Start, notes[sounding].Length, breath);
            }
            player.Render(clip.Left.AsSpan(at, block), clip.Right.AsSpan(at, block));
        }
        return clip;
    }

    private static void Breathe(Synthesizer player, int channel, double age, double length, double breath)
    {
        const int modulation = 1;
        const int expression = 11;
        // A long note opens at sin(.2π), about .59, peaks halfway and sinks back; with breath .5
        // it starts at expression 100 of 127. Notes under .4 seconds stay level. The tremble sets
        // in after .25 seconds and is full at .65.
        var swell = length < .4 ? 1 : Math.Sin(Math.PI * Math.Clamp(.2 + .6 * age / length, 0, 1));
        var tremble = Math.Clamp((age - .25) / .4, 0, 1);
        player.ProcessMidiMessage(channel, 0xB0, expression, (int)(127 * (1 - breath * (1 - swell))));
        player.ProcessMidiMessage(channel, 0xB0, modulation, (int)(80 * breath * tremble));
    }
}
