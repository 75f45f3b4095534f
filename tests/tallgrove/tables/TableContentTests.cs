/*
 * Checks the written tables by themselves, against the game's classes, and against the layouts,
 * maps and sources that name their keys. Some tests read the raw rows of Table.All; others want
 * the data as the game sees it. Those that ask DataBase or StaticsRewardInfo call Load first,
 * which fills them through Helper. File tests go through Files and the generated patterns, so a
 * change in how a layout or a call is written may need a change in its pattern. Most tests collect
 * sentences and give them to Complaints.None, so that one run names as many mistakes as it can.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Corvane.Engine.Landscape;

namespace Tallgrove.Tests.Tables;

/// <summary>What somebody can get wrong while writing a table, found before anybody plays.</summary>
public sealed partial class TableContentTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so each has a stage of its own and
    /// disposes of it afterwards. AllTablesLoad reads the errors that were gathered on it.
    /// </summary>
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Returns what the callback was told by the time Helper.Load came back; a callback that came
    /// later would leave the answer at false. Init has to give Helper its parser before Load. The
    /// tests that only need the data ignore the answer, as AllTablesLoad is there to judge it.
    /// </summary>
    private static bool Load()
    {
        var isLoaded = false;
        Helper.Init(new Parser());
        Helper.Load(isSuccess => isLoaded = isSuccess);
        return isLoaded;
    }

    /// <summary>
    /// Asks for both: success reported by the loader, and no error left on the stage.
    /// </summary>
    [Fact]
    public void AllTablesLoad()
    {
        Assert.True(Load());
        Complaints.None(_stage.Errors);
    }

    /// <summary>
    /// Compares each table with the class of its rows, then looks at kinds of cells, layout of
    /// lines, order and duplicates. Complaints are gathered over all the tables before the test
    /// fails.
    /// </summary>
    [Fact]
    public void TablesAreWrittenAsTheirRowsWantThem()
    {
        var complaints = new List<string>();
        foreach (var table in Table.All.Values)
        {
            // Without a row class there is nothing to compare the columns with, so the other
            // checks are skipped for this table.
            var type = Parser.RowType(table.Name);
            if (type is null)
            {
                complaints.Add($"{table.Name}: there is no such table");
                continue;
            }
            // A column needs a public instance field of exactly its name, and the declared kind
            // has to be the word for that field's type: a long field declared as "int" is
            // reported.
            foreach (var (column, kind) in table.Columns)
                if (
                    type.GetField(column, BindingFlags.Instance | BindingFlags.Public) is not { } field
                    || Word(field.FieldType) != kind!.ToString()
                )
                    complaints.Add($"{table.Name}: no column {column} with {kind}");
            foreach (var row in table.Rows)
            {
                // A cell whose column is not declared has no kind, and Fits refuses it whatever it
                // holds.
                foreach (var (column, cell) in row)
                    if (!Fits(cell!, table.Columns[column]?.ToString()))
                        complaints.Add($"{table.Name}: {column} in {row.ToJsonString()}");
            }

            // The three besides the rows are the lines of the opening bracket, the column
            // declaration and the closing bracket, each with its line end. Two rows thus make 5
            // line ends, and the file has to end with one.
            if (table.Text.Count(letter => letter == '\n') != table.Rows.Length + 3)
                complaints.Add($"{table.Name}: one row a line");
            // Keys are sorted by character code, so the order does not depend on the language of
            // the machine. The sort is stable: rows with the same id, or with none, stay as they
            // were written and are no fault.
            var order = table.Columns.ContainsKey("key")
                ? table.Rows.OrderBy(row => row["key"]!.ToString(), StringComparer.Ordinal)
                : table.Rows.OrderBy(row => (int?)row["id"]);
            // Lays the sorted rows beside the written ones and stops at the first pair that is not
            // the same object. Ids 1, 3, 2 sort to 1, 2, 3, so the pair is 2 and 3, and 2 belongs
            // before 3. If nothing differs, FirstOrDefault gives a pair of nulls, which the
            // pattern does not match.
            if (order.Zip(table.Rows).FirstOrDefault(static pair => pair.First != pair.Second) is { First: { } wanted, Second: { } found })
                complaints.Add($"{table.Name}: rows are not in order, {Name(wanted)} belongs before {Name(found)}");
            if (UniqueValidator.HasDuplicates(table.Name, table.Text, out var report))
                complaints.Add(report!);
        }
        Complaints.None(complaints);
    }

    private static string Name(JsonObject row) => $"{row["key"] ?? row["id"]}";

    /// <summary>
    /// Field types other than these four, enums among them, have to be declared as "string".
    /// </summary>
    private static string Word(Type type) =>
        type == typeof(int) ? "int"
        : type == typeof(long) ? "long"
        : type == typeof(float) ? "float"
        : type == typeof(bool) ? "bool"
        : "string";

    /// <summary>
    /// A whole number fits a float column, but 1.5 does not fit an int or long one, because
    /// long.TryParse refuses it. "or" joins the two words within the pattern, so the parse applies
    /// to both. Null, arrays and objects fit nowhere.
    /// </summary>
    private static bool Fits(JsonNode cell, string? kind) =>
        cell.GetValueKind() switch
        {
            JsonValueKind.True or JsonValueKind.False => kind == "bool",
            JsonValueKind.String => kind == "string",
            JsonValueKind.Number => kind == "float" || kind is "int" or "long" && long.TryParse(cell.ToString(), out _),
            _ => false,
        };

    [Fact]
    public void EveryOfferedLanguageIsWhole()
    {
        Load();
        // Each offered language is tried with each key. A text must not be empty and must have the
        // same gaps as the English one; their order and how often they come are free, since sets
        // are compared. Braces left over once the whole gaps are taken out are a fault only in
        // texts that have gaps, so a text without any may show a brace.
        Complaints.None(
            from offered in Assets.Load<FontManagerSettings>("FontManagerSettings")!.SupportedLanguageInfos
            from row in DataBase.GetValues<Locale>(DataBase.TYPE_BY.KEY)
            let text = In(offered.Language, row.key)
            where
                text.Length == 0
                || !Places(text).SetEquals(Places(row.en))
                || Places(text).Count > 0 && Whole().Replace(text, "").AsSpan().ContainsAny('{', '}')
            select $"{row.key} in {offered.Language}"
        );

        // The language is global and Locale() takes no other, so it has to be set before each
        // lookup. It stays at the last one asked for.
        static string In(SystemLanguage language, string key)
        {
            App.Language = language;
            return key.Locale();
        }
    }

    /// <summary>Some texts are shown before the tables are there, or beside the game.</summary>
    [Fact]
    public void EveryOfferedLanguageIsSpokenWhereTablesDoNotReach()
    {
        var offered = Assets.Load<FontManagerSettings>("FontManagerSettings")!.SupportedLanguageInfos;
        // Besides the offered languages, those that a text already has are checked too, so one
        // begun but not yet offered has to be complete as well. "places" stands beside the
        // languages but is none. A missing language has no count, which differs from the English
        // count and is reported. Lines are compared in pairs, so each has to keep the gaps of its
        // English line.
        Complaints.None(
            from what in ReadOwnTexts()
            from code in offered
                .Select(static language => language.Code)
                .Concat(what.Value!.AsObject().Select(static language => language.Key))
                .Distinct()
            where code != "places"
            let own = what.Value[code]?.AsArray()
            let english = what.Value["en"]!.AsArray()
            where
                own?.Count != english.Count
                || own.Zip(english).Any(static pair => !Places($"{pair.First}").SetEquals(Places($"{pair.Second}")))
            select $"OwnTexts.json: {what.Key} in {code}"
        );

        // A language can be offered and spoken and still have no button, so the options page is
        // searched for each by name.
        var page = File.ReadAllText(Path.Combine(Assets.Folder, "UI/OptionPopupView.view.xml"));
        Complaints.None(
            offered
                .Where(language => !page.Contains($"language=\"{language.Language}\"", StringComparison.Ordinal))
                .Select(static language => $"Nobody can choose {language.Language}")
        );
    }

    /// <summary>
    /// The texts are embedded in the assembly of OwnTexts under that very name, so they are read
    /// from there and not from the content folder.
    /// </summary>
    internal static JsonObject ReadOwnTexts() =>
        JsonNode.Parse(typeof(OwnTexts).Assembly.GetManifestResourceStream(nameof(OwnTexts))!)!.AsObject();

    /// <summary>
    /// The gaps of a text without their form: "{0:N0} of {1}" gives "{0" and "{1". A translation
    /// may therefore format a number differently from the English text.
    /// </summary>
    private static HashSet<string> Places(string text) => [.. Place().Matches(text).Select(match => match.Value)];

    [GeneratedRegex(@"\{\d")]
    private static partial Regex Place();

    /// <summary>With its form, such as {0:N0}. A stray brace would spoil the whole text.</summary>
    [GeneratedRegex(@"\{\d[^{}]*\}")]
    private static partial Regex Whole();

    /// <summary>
    /// From the tables to Locale: columns are found by the ends of their names, and an empty cell
    /// wants no text.
    /// </summary>
    [Fact]
    public void EveryKeyHasItsText()
    {
        var texts = Table.All[nameof(Locale)].Cells("key").ToHashSet();

        Complaints.None(
            from place in Table.ColumnsWhere(column =>
                column.EndsWith("_locale", StringComparison.Ordinal) || column.EndsWith("locale_key", StringComparison.Ordinal)
            )
            from cell in place.Table.Cells(place.Column)
            where !texts.Contains(cell)
            select $"{place.Table.Name}: {cell} has no row in Locale_1.json"
        );
    }

    [Fact]
    public void EveryPathLeadsSomewhere()
    {
        // Relative and with forward slashes, as the cells are written; otherwise no path with a
        // gap would be found on Windows.
        var files = Files("").Select(file => Path.GetRelativePath(Assets.Folder, file).Replace('\\', '/')).ToList();
        var sounds = Table.All[nameof(SoundData)].Cells("key").ToHashSet(); // GeneratorQuestResourceData has them among its paths

        // A cell with one {0} splits in two and stands for a family of files: "icons/{0}_big" is
        // content if some file starts with "icons/" and has "_big." in its path. One match is
        // enough, as the numbers that fill the gap are not known here. A cell without a gap has to
        // be an asset or the key of a sound.
        Complaints.None(
            from place in Table.ColumnsWhere(column => column == "path" || column.EndsWith("_path", StringComparison.Ordinal))
            from cell in place.Table.Cells(place.Column)
            where
                cell.Split("{0}") is [var start, var end]
                    ? !files.Any(file =>
                        file.StartsWith(start, StringComparison.Ordinal) && file.Contains(end + ".", StringComparison.Ordinal)
                    )
                    : !Assets.Has(cell) && !sounds.Contains(cell)
            select $"{place.Table.Name}: there is no file {cell} in content"
        );
    }

    [Fact]
    public void EveryCurrencyHasANameAndADescription()
    {
        Load();
        // Left out of the check, so these four may go without name and description.
        ECurrencyType[] prices = [ECurrencyType.Unknown, ECurrencyType.Ads, ECurrencyType.Free, ECurrencyType.USD];

        Assert.All(
            Enum.GetValues<ECurrencyType>().Except(prices),
            currency =>
                Assert.True(
                    StaticsRewardInfo.GetDefWithParam(ERewardType.Currency, (int)currency)
                        is { NameLocaleKey.Length: > 0, DescLocaleKey.Length: > 0 }
                )
        );
    }

    [Fact]
    public void EveryRewardHasItsPicture()
    {
        Load();
        // The path belongs to the kind, and the param of the single reward fills its {0}. The
        // general entry of a kind with a picture for each param is skipped, because its path has a
        // gap and no param to fill it. A kind with one picture for all is checked by that path.
        Complaints.None(
            from reward in StaticsRewardInfo.GetAll()
            let kind = StaticsRewardInfo.GetDef(reward.RewardType)!
            where reward != kind || !kind.UseThumbnailByParam
            where !Assets.Has(kind.ThumbnailPath.Replace("{0}", reward.RewardType.GetParamAsString(reward.Param), StringComparison.Ordinal))
            select $"{reward.RewardType} {reward.Param}"
        );
    }

    [Fact]
    public void EveryFriendIsAPresentWithHisOwnPicture()
    {
        Load();
        var friends = StaticsAlly.GetAll().ToList();
        // OfType drops friends without a picture and Distinct merges those who share one, so
        // either makes the count fall short: 5 friends of whom two look alike give 4.
        Assert.Equal(
            friends.Count,
            friends
                .Select(static friend => RewardThumbnailView.GetRewardThumbnail(ERewardType.Ally, friend.ID))
                .OfType<Sprite>()
                .Distinct()
                .Count()
        );
    }

    [Fact]
    public void EveryQuestHasAPictureOfWhatItAsksFor()
    {
        Load();
        // The picture is asked for by the same helper that the quest display uses, with the kind
        // of goal and its param together.
        Complaints.None(
            from quest in DataBase.GetValues<RenewalQuestData>()
            where QuestUIHelper.GetThumbnail((EGlobalEventType)quest.completion_cond_type, quest.completion_cond_param) is null
            select $"quest {quest.id}"
        );
    }

    [Fact]
    public void EveryLevelLeadsToTheNext()
    {
        // Each group has to count from 1 to 50 without gap or repeat, and in the order of the
        // file, since sequences are compared item by item. A longer or shorter ladder means
        // changing the 50 here. Level 50 needs its experience above 0 too.
        foreach (var group in Table.All[nameof(LevelUpData_Exp)].Rows.GroupBy(row => (int)row["group"]!))
        {
            Assert.Equal(Enumerable.Range(1, 50), group.Select(row => (int)row["level"]!));
            Assert.All(group, row => Assert.True((int)row["require_exp"]! > 0));
        }
    }

    /// <summary>Else the way ends there without a word.</summary>
    [Fact]
    public void AGateIsSeenAsSoonAsOneCanWalkUpToIt() =>
        Assert.Empty(
            from zone in StaticsZone.GetAll()
            from before in StaticsZone.GetAll()
            where before.Chapter == zone.Chapter && before.ID == zone.ID - 1 && zone.ExposeLevel > before.UnlockLevel
            select zone.ID
        );

    /// <summary>Else whoever had learned all of it before would have that quest for ever.</summary>
    [Fact]
    public void NoQuestWantsMoreOfAnAbilityThanThereIs()
    {
        // Two rows for one ability_type would throw here, and so would a quest below that asks for
        // an ability without a row. With a max_level of 20, a quest for 20 passes and one for 21
        // is reported. One that counts from its activation is reported whatever its number.
        var most = Table.All[nameof(AbilityData)].Rows.ToDictionary(row => (int)row["ability_type"]!, row => (int)row["max_level"]!);
        Complaints.None(
            from quest in Table.All[nameof(RenewalQuestData)].Rows
            where
                (int?)quest["completion_cond_type"] == (int)EGlobalEventType.Upgrade_SpecificAbility
                && (
                    (bool?)quest["count_since_activation"] == true
                    || (int)quest["completion_cond_count"]! > most[(int)quest["completion_cond_param"]!]
                )
            select $"quest {quest["id"]} may want more of its ability than there is"
        );
    }

    [Fact]
    public void EveryLevelOfAnUpgradeHasItsPriceAndItsValue()
    {
        // Only a price above 0 counts as one, so a row that costs nothing is reported as missing.
        // A row without a level stands for level 0. A lookup answers an unknown group with nothing
        // instead of throwing, so a group that is missing altogether is reported level by level.
        var prices = Table
            .All[nameof(AbilityCostData)]
            .Rows.Where(row => (int?)row["cost"] > 0)
            .ToLookup(row => (int)row["group"]!, row => (int?)row["level"] ?? 0);
        var values = Table
            .All[nameof(AbilityValueData)]
            .Rows.Where(row => (float?)row["value"] > 0)
            .ToLookup(row => (int)row["group"]!, row => (int?)row["level"] ?? 0);
        // Prices are kept under the level one climbs from, values under the level one has reached.
        // With a max_level of 3 there have to be prices at 0, 1 and 2 and values at 1, 2 and 3.
        Complaints.None(
            from upgrade in Table.All[nameof(AbilityData)].Rows
            let levels = Enumerable.Range(1, (int)upgrade["max_level"]!)
            from missing in levels
                .Select(static level => level - 1)
                .Except(prices[(int)upgrade["ability_cost_group"]!])
                .Select(static level => $"AbilityCostData has no price at level {level}")
                .Concat(
                    levels
                        .Except(values[(int)upgrade["ability_value_group"]!])
                        .Select(static level => $"AbilityValueData has no value at level {level}")
                )
            select $"upgrade {upgrade["id"]}: {missing}"
        );
    }

    /// <summary>Whoever hands it out, and whoever is to be found.</summary>
    [Fact]
    public void EveryPersonOfAQuestStandsInAChapter()
    {
        // All chapters in one text, as it does not matter in which of them the person stands.
        var chapters = string.Concat(
            Files(".object.xml")
                .Where(static file => Path.GetFileName(file).StartsWith("Chapter", StringComparison.Ordinal))
                .Select(File.ReadAllText)
        );
        // -1 means that nobody is meant and is skipped, while 0 is a person like others: a FindNPC
        // quest without a param looks for person 0. The closing quote in the search keeps person 5
        // from being found in 51, and _id has to come first in the tag.
        Complaints.None(
            from quest in Table.All[nameof(RenewalQuestData)].Rows
            let sought = (int?)quest["completion_cond_type"] == (int)EGlobalEventType.FindNPC
                ? (int?)quest["completion_cond_param"] ?? 0
                : -1
            from person in (int[])[sought, (int?)quest["owner_npc_id"] ?? -1]
            where person >= 0 && !chapters.Contains($"<NPC _id=\"{person}\"", StringComparison.Ordinal)
            select $"quest {quest["id"]}: no content/Chapters/ChapterN.object.xml has the person {person}"
        );
    }

    /// <summary>Else no arrow comes. Who is to be bitten is found in the field.</summary>
    [Fact]
    public void EveryQuestThatShowsTheWayHasItsPlace()
    {
        var places = string.Concat(
            Files(".xml")
                .Where(static file => Path.GetFileName(file).StartsWith("QuestPlaces", StringComparison.Ordinal))
                .Select(File.ReadAllText)
        );
        // The goal is searched by its enum name. With a param of 7 the text has to go on directly
        // with _questParam="7"; with none, or 0, a place of that kind is enough, whatever follows.
        // Goals whose names start with "Kill" are let off.
        Complaints.None(
            from quest in Table.All[nameof(RenewalQuestData)].Rows
            where (bool?)quest["show_path_on_activate"] == true
            let goal = $"{(EGlobalEventType)(int)quest["completion_cond_type"]!}"
            let param = (int?)quest["completion_cond_param"] is > 0 and var id ? $" _questParam=\"{id}\"" : ""
            where
                !goal.StartsWith("Kill", StringComparison.Ordinal)
                && !places.Contains($"_questType=\"{goal}\"{param}", StringComparison.Ordinal)
            select $"quest {quest["id"]} shows the way, but no QuestPlaces_N.object.xml has _questType=\"{goal}\"{param}"
        );
    }

    /// <summary>Gates, nests, buildings, people: whatever a chapter puts somewhere.</summary>
    [Fact]
    public void WhatStandsInAChapterHasItsPlaceOnTheMap()
    {
        // Keyed by the id as text, because the pattern below delivers the zone as text.
        var zones = Files(".zone.xml")
            .Select(static file => Assets.Load<ZoneFile>($"World/{Path.GetFileName(file)[..^".zone.xml".Length]}")!)
            .ToDictionary(static zone => $"{zone.Id}");
        // Counts the places in the zone that bear the name, and wants at least as many as the
        // number asks for; no number means the first. The space put after both sides makes whole
        // words match: "Building 1" does not find "Building 12", yet a kind alone finds all places
        // of that kind. A zone without a file throws at the lookup.
        Complaints.None(
            from file in Files(".object.xml")
            from place in AtPlaces().Matches(File.ReadAllText(file))
            let name = place.Groups[1].Value
            let zone = place.Groups[2].Value
            let number = place.Groups[3].Value is { Length: > 0 } text ? int.Parse(text) : 1
            where zones[zone].Places.Count(there => $"{there.Kind} {there.Name} ".StartsWith(name + " ", StringComparison.Ordinal)) < number
            select $"{Path.GetFileName(file)}: Zone_{zone}.zone.xml has no {name}{(number > 1 ? $", number {number}" : "")}"
        );
        // The other way round: what was checked above is that places exist, here that each
        // building of the table is put on one.
        var built = string.Concat(Files(".object.xml").Select(File.ReadAllText));
        Complaints.None(
            from building in Table.All[nameof(BuildingData)].Rows
            where !built.Contains($"<AtPlace place=\"Building {building["id"]}\"", StringComparison.Ordinal)
            select $"building {building["id"]} stands in no content/Chapters/ChapterN.object.xml"
        );
    }

    /// <summary>
    /// Expects place, zone and number in this order with single spaces. A tag written otherwise is
    /// passed over, or loses its number and counts as 1.
    /// </summary>
    [GeneratedRegex("""<AtPlace place="([^"]+)" zone="(\d+)"(?: number="(\d+)")?""")]
    private static partial Regex AtPlaces();

    /// <summary>A key in the code whose row is missing shows the bare key, plays nothing or counts as 0.</summary>
    [Theory]
    [InlineData(typeof(LocaleKey), nameof(Locale))]
    [InlineData(typeof(RemoteConfig), nameof(RemoteConfig))]
    [InlineData(typeof(StaticDefine), nameof(StaticDefine))]
    [InlineData(typeof(SoundData), nameof(SoundData))]
    public void EveryKeyThatTheGameNamesHasItsRow(Type catalogue, string table)
    {
        string[] free = [RemoteConfig.ABD_HOST]; // without a row the settings name the host
        // Takes the constants of the catalogue by their names, not their values, so a constant has
        // to be called exactly as its key.
        var keys = catalogue
            .GetFields()
            .Where(field => field.IsLiteral)
            .Select(field => field.Name)
            .Where(key => key.Contains('_', StringComparison.Ordinal)) // "HP" and "GET" mean other things too
            .Except(free)
            .ToHashSet();
        // If the table is not loaded there are no rows, and each key in use is reported.
        var rows = Table.All.TryGetValue(table, out var filled) ? filled.Cells("key") : [];

        // Starts from the texts in use, so a constant that nobody uses needs no row.
        Complaints.None(TextsInCode().Concat(TextsInContent()).Where(keys.Contains).Except(rows));
    }

    /// <summary>In layouts, and in calls that write or read a text.</summary>
    [Fact]
    public void EveryTextKeyHasItsText()
    {
        // NOP_KEY may be named without having a row.
        var texts = Table.All[nameof(Locale)].Cells("key").Append(LocaleHelper.NOP_KEY).ToHashSet();
        // The sources are read as text, so the tests have to run where src lies beside the content
        // folder.
        var code = Path.Combine(Assets.Folder, "../src/tallgrove");

        Complaints.None(
            from file in Files(".xml").Concat(Directory.EnumerateFiles(code, "*.cs", SearchOption.AllDirectories))
            from match in TextKeys().Matches(File.ReadAllText(file))
            let key = match.Groups["key"].Value
            where !texts.Contains(key)
            select $"{Path.GetFileName(file)}: {key} has no row in content/text/statics/Locale_1.json"
        );
    }

    /// <summary>
    /// By the code, a table or a layout. Some keys are put together, as "CHAPTER{n}_NAME" is: a gap stands for anything, and one at the
    /// beginning for another key.
    /// </summary>
    [Fact]
    public void EveryTextIsUsed()
    {
        // LocaleKey.cs is left out because it names the keys merely to declare them; with it, they
        // would look used. Locale_1.json is left out of the content below for the same reason.
        var code = Directory
            .EnumerateFiles(Path.Combine(Assets.Folder, "../src"), "*.cs", SearchOption.AllDirectories)
            .Where(static file => Path.GetFileName(file) != "LocaleKey.cs")
            .Select(File.ReadAllText)
            .ToList();
        var content = Files(".xml")
            .Concat(Files(".json"))
            .Where(static file => Path.GetFileName(file) != "Locale_1.json")
            .Select(File.ReadAllText);
        // In content any whole word counts as a use, wherever it stands. In code it has to follow
        // "LocaleKey." or fill a pair of quotes by itself.
        var named = content
            .SelectMany(static text => Words().Matches(text))
            .Concat(code.SelectMany(static text => NamedInCode().Matches(text)))
            .Select(static match => match.Value)
            .ToHashSet();
        // Makes a pattern of each text with gaps: "CHAPTER{n}_NAME" becomes ^CHAPTER(.*)_NAME$,
        // which takes in CHAPTER3_NAME.
        var partly = code.SelectMany(static text => PartlyNamed().Matches(text))
            .Select(static match => match.Groups[1].Value)
            .Distinct()
            .Select(static text => new Regex($"^{Gaps().Replace(text, "(.*)")}$"))
            .ToList();

        // A form that begins with a gap would match far too much, so what fills the gap has to be
        // named somewhere itself: with "{key}_DESC", SWORD_DESC counts as used only if SWORD is
        // named. Forms that begin with letters need no such proof.
        Complaints.None(
            from key in Table.All[nameof(Locale)].Cells("key")
            where
                !named.Contains(key)
                && !partly.Exists(form =>
                    form.Match(key) is { Success: true } match
                    && (!$"{form}".StartsWith("^(", StringComparison.Ordinal) || named.Contains(match.Groups[1].Value))
                )
            select $"{key}: nobody shows this text. Delete its row in Locale_1.json"
        );
    }

    [GeneratedRegex(@"\w+")]
    private static partial Regex Words();

    [GeneratedRegex("""(?<=LocaleKey\.)\w+|(?<=")\w+(?=")""")]
    private static partial Regex NamedInCode();

    /// <summary>With a part of its own: a single letter before a gap says nothing.</summary>
    [GeneratedRegex("""\$"(?=[^"]*_)((?:[A-Z0-9_]|\{[^{}"]*\})*)["]""")]
    private static partial Regex PartlyNamed();

    /// <summary>
    /// Each gap up to its next closing brace; one with braces inside it is not taken whole.
    /// </summary>
    [GeneratedRegex(@"\{[^{}]*\}")]
    private static partial Regex Gaps();

    /// <summary>Without a row a currency has no name, no events, no way home, and what lies in the field is worth nothing.</summary>
    [Fact]
    public void EveryCurrencyHasItsRow()
    {
        Load();
        // Sorted on both sides, so the order of declaration is free and only a missing or surplus
        // currency fails. The next line asks the same of the items, where several currencies may
        // share one.
        Assert.Equal(Enum.GetValues<ECurrencyType>().Order(), CurrencyKind.All.Keys.Order());
        Assert.Equal(Enum.GetValues<EItemType>().Order(), CurrencyKind.All.Values.Select(static kind => kind.Item).Distinct().Order());
        // The name stands in two places, in CurrencyKind and in RewardInfoData, and they have to
        // agree. An empty NameKey marks a currency without a name, which is not compared.
        Complaints.None(
            from currency in CurrencyKind.All
            where currency.Value.NameKey != ""
            let reward = StaticsRewardInfo.GetDefWithParam(ERewardType.Currency, (int)currency.Key)!.NameLocaleKey
            where reward != currency.Value.NameKey
            select $"{currency.Key} is {currency.Value.NameKey} in CurrencyKind, {reward} in RewardInfoData"
        );
    }

    /// <summary>
    /// Reads the literal texts out of the compiled program. A constant is copied to where it is
    /// used, so its text turns up here through its uses and not through its declaration. The walk
    /// starts from the empty entry at 0 and ends at the nil handle; the file stays open until the
    /// caller has finished or dropped the enumeration.
    /// </summary>
    private static IEnumerable<string> TextsInCode()
    {
        using var program = new PEReader(File.OpenRead(typeof(App).Assembly.Location));
        var code = program.GetMetadataReader();
        for (var text = code.GetNextHandle(MetadataTokens.UserStringHandle(0)); !text.IsNil; text = code.GetNextHandle(text))
            yield return code.GetUserString(text);
    }

    /// <summary>
    /// Takes whatever stands in quotes and looks like a name, keys or not; the caller sifts out
    /// those it knows.
    /// </summary>
    private static IEnumerable<string> TextsInContent() =>
        from file in Files(".xml").Concat(Files(".asset.json"))
        from match in Quoted().Matches(File.ReadAllText(file))
        select match.Groups[1].Value;

    /// <summary>
    /// Looks through all folders below the content. An empty ending gives every file.
    /// </summary>
    private static IEnumerable<string> Files(string ending) =>
        Directory.EnumerateFiles(Assets.Folder, "*" + ending, SearchOption.AllDirectories);

    /// <summary>
    /// Three ways to name a text: the _localeKey of a layout, the quoted last argument of a
    /// Localize call, and a quoted key with .Locale( behind it. All fill the same group, so the
    /// caller need not ask which it was. A key with an opening brace is not matched, since it is
    /// put together only at run time.
    /// </summary>
    [GeneratedRegex("""_localeKey="(?<key>[^"{]+)"|Localize\([^;"]*"(?<key>[^"{]+)"\)|"(?<key>[A-Z0-9_]+)"\.Locale\(""")]
    private static partial Regex TextKeys();

    [GeneratedRegex("\"([A-Za-z0-9_]+)\"")]
    private static partial Regex Quoted();
}
