/*
 * Turns one recipe line into sound and adds it to a clip. The constructor splits the words into
 * kind, colour and settings. Mix then hands "play" to the instruments of Band, and renders other
 * kinds sample by sample from a generator made by Sources. Both paths call ExpectAllRead once
 * their settings have been read, so a new setting has to be read ahead of that call. Times are in
 * seconds, and gains stay in decibels until they are turned into factors.
 */
namespace Tallgrove.Sounds;

/// <summary>One line of a recipe: a source, what shapes it, and where it sits.</summary>
internal sealed class Layer
{
    private readonly string _kind;
    private readonly string _colour;
    private readonly Settings _settings;

    public Layer(string[] line)
    {
        _kind = line[0];
        // Settings are taken to come as a name and a value, so parity tells whether a colour
        // follows the kind: "tone sine pitch 440" has four words and a colour, "crackle rate 80"
        // has three and none.
        var hasColour = line.Length % 2 == 0;
        _colour = hasColour ? line[1] : "";
        _settings = new Settings(line.Skip(hasColour ? 2 : 1));
    }

    /// <summary>Mixes the layer into a clip and gives the second at which it ends.</summary>
    public double Mix(Clip clip, Random random, Band band)
    {
        double at = _settings.Number("at", 0);
        double gain = Math.Pow(10, _settings.Number("gain", 0) / 20);
        double pan = _settings.Number("pan", 0);
        if (_kind == "play")
            return at + Play(clip, band, at, gain, pan);

        double length = _settings.Number("length", .3);
        double every = _settings.Number("every", .1);
        double climb = _settings.Number("climb", 0);
        double fade = _settings.Number("fade", 0);
        var times = (int)_settings.Number("times", 1);
        for (var i = 0; i < times; i++)
        {
            // A new source is opened for each repeat, so its phases and filters start afresh. With
            // climb 12 the second repeat (i = 1) gets a tune of 2, an octave up; with fade -6 its
            // gain drops to about half.
            var sound = Render(length, Math.Pow(2, climb * i / 12), random);
            clip.Add(sound, Clip.Samples(at + i * every), gain * Math.Pow(10, fade * i / 20), pan);
        }
        return at + (times - 1) * every + length;
    }

    private float[] Render(double length, double tune, Random random)
    {
        var source = Sources.Open(_kind, _colour, _settings, length, tune, random);
        var amp = _settings.Curve("amp", "0>1@.002>0");
        Curve? low = _settings.Curve("low");
        Curve? band = _settings.Curve("band");
        Curve? high = _settings.Curve("high");
        Curve? shake = _settings.Curve("shake");
        double quality = _settings.Number("q", 1);
        double drive = _settings.Number("drive", 0);
        _settings.ExpectAllRead();

        Filter lowPass = new();
        Filter bandPass = new();
        Filter highPass = new();
        var sound = new float[Clip.Samples(length)];
        for (var i = 0; i < sound.Length; i++)
        {
            double time = (double)i / Clip.Rate;
            double value = source(time);
            // Retuning on one sample in 16 is enough to follow a gliding curve. Sample 0 is one of
            // them, so no filter is fed before it has been tuned.
            if (i % 16 == 0)
            {
                if (low is not null)
                    lowPass.Tune(low.Glide(time, length), Math.Max(.7, quality * .7));
                if (band is not null)
                    bandPass.Tune(band.Glide(time, length), quality);
                if (high is not null)
                    highPass.Tune(high.Glide(time, length), .7);
            }
            if (band is not null)
            {
                bandPass.Feed(value);
                value = bandPass.Band;
            }
            if (low is not null)
            {
                lowPass.Feed(value);
                value = lowPass.Low;
            }
            if (high is not null)
            {
                highPass.Feed(value);
                value = highPass.High;
            }
            if (shake is not null)
                value *= .5 + .5 * Math.Sin(2 * Math.PI * shake.At(time, length) * time);

            // Squared, a straight line to zero fades as things in a room do.
            var loud = amp.At(time, length);
            value *= loud * loud;
            // Without drive the value passes unchanged. With it, tanh rounds the peaks and keeps
            // them between -1 and 1: drive 1 turns .5 into tanh(1), about .76.
            sound[i] = (float)(drive > 0 ? Math.Tanh(value * (1 + drive)) : value);
        }
        return sound;
    }

    /// <summary>Notes of a real instrument: in "c5,e5,-,g5+c6" the second is held for two steps and the last are two at once.</summary>
    private double Play(Clip clip, Band band, double at, double gain, double pan)
    {
        double step = _settings.Number("step", .1);
        double hold = _settings.Number("hold", 0);
        double force = _settings.Number("force", .8);
        double ring = _settings.Number("ring", 1.5);
        var signs = (_settings.Text("notes") ?? "c5").Split(',');
        _settings.ExpectAllRead();
        var notes = new List<Note>();
        for (var i = 0; i < signs.Length; i++)
        {
            if (signs[i] is "-" or ".")
                continue;
            // Counts the "-" signs that follow directly: with step .1, e5 in "c5,e5,-" gets .2
            // seconds and sounds for .92 of that, .184, unless hold is longer.
            var length = (1 + signs.Skip(i + 1).TakeWhile(sign => sign == "-").Count()) * step;
            foreach (var name in signs[i].Split('+'))
                notes.Add(
                    new Note(
                        i * step,
                        Math.Max(hold, length * .92),
                        Pitch.Parse(name) ?? throw new TextException($"'{name}' is not a note"),
                        force
                    )
                );
        }
        var seconds = signs.Length * step + hold + ring;
        var played = band.Play(_colour.Replace('_', ' '), notes, seconds);
        for (var i = 0; i < played.Length; i++)
        {
            // What rings longer than asked for dies away instead of being cut off.
            double left = Math.Min(1, (seconds - (double)i / Clip.Rate) / (ring * .7));
            // With ring 1.5 the fade takes the last 1.05 seconds. Band.Play returns whole blocks,
            // so the clip runs on past the wanted end; there left is no longer positive and the
            // samples become zero.
            double loud = left > 0 ? left * left : 0;
            played.Left[i] *= (float)(loud * Math.Min(1, 1 - pan));
            played.Right[i] *= (float)(loud * Math.Min(1, 1 + pan));
        }
        clip.Add(played, Clip.Samples(at), gain * 4);
        return seconds;
    }
}
