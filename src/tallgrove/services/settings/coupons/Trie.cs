/*
 * Keeps values in a tree with one node for each char, shared by texts that begin alike; Insert
 * makes the missing nodes, and GetValue walks them without adding any.
 */
namespace Tallgrove.Services;

/// <summary>Finds what belongs to a text, letter by letter.</summary>
public sealed class Trie<T>
{
    private sealed class TrieNode
    {
        public Dictionary<char, TrieNode> Children { get; } = [];
        public T? Value { get; set; }
    }

    private readonly TrieNode _rootNode = new();

    public void Insert(string text, T value)
    {
        var node = _rootNode;
        foreach (var letter in text)
        {
            if (!node.Children.TryGetValue(letter, out var next))
                node.Children[letter] = next = new TrieNode();
            node = next;
        }
        // Inserting the same text again replaces its value.
        node.Value = value;
    }

    /// <returns>Nothing for the mere beginning of a text.</returns>
    public T? GetValue(string text)
    {
        var node = _rootNode;
        foreach (var letter in text)
            if (!node.Children.TryGetValue(letter, out node))
                return default;
        // With only "AB" inserted, "A" ends on a node without a value and gives the default, as
        // "X" does.
        return node.Value;
    }

    public void Clear()
    {
        _rootNode.Children.Clear();
        _rootNode.Value = default;
    }
}
