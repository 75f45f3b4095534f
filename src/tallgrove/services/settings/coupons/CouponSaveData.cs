/*
 * Keeps the used codes, encrypted, in two shapes that must hold the same: the list is what gets
 * saved, and the trie answers whether a code is used. AddUsedCode and ClearAllUsedCode change both
 * together. Neither asks for a save, so the caller must call ReserveSave.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Services;

/// <summary>The codes that the player has had, on all of his devices.</summary>
public sealed class CouponSaveData : SaveDataBase
{
    private const string KEY_USED_CODES = "uc";

    private readonly List<string> _usedCodes = [];
    private readonly Trie<bool> _usedCodeTrie = new();

    public override string Filename => "coupon";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    public bool IsUsedCode(string encryptedCode) => _usedCodeTrie.GetValue(encryptedCode);

    public void AddUsedCode(string encryptedCode)
    {
        if (IsUsedCode(encryptedCode))
            return;
        _usedCodes.Add(encryptedCode);
        _usedCodeTrie.Insert(encryptedCode, true);
    }

    public void ClearAllUsedCode()
    {
        _usedCodes.Clear();
        _usedCodeTrie.Clear();
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces and does not add: codes held before would otherwise mix with the loaded
        // ones.
        ClearAllUsedCode();
        foreach (var code in node.Member(KEY_USED_CODES) as JsonArray ?? [])
            if (code.AsText().Trim() is { Length: > 0 } text)
                AddUsedCode(text);
    }

    protected override void OnSave(JsonObject node) =>
        node[KEY_USED_CODES] = new JsonArray([.. _usedCodes.Select(static code => JsonValue.Create(code))]);
}
