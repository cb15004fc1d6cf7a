using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace FumbleStar;

/// <summary>A dictionary that is stored as two arrays, for formats that have no dictionaries. The game doesn't use it.</summary>
public abstract class SerializableDictionaryBase<TKey, TValue>(IEqualityComparer<TKey>? _comparer = null)
    : DrawableDictionary, IDictionary<TKey, TValue>
    where TKey : notnull
{
    private Dictionary<TKey, TValue>? _dict;
    public TKey[]? _keys;
    public TValue[]? _values;

    private Dictionary<TKey, TValue> Entries => _dict ??= new Dictionary<TKey, TValue>(_comparer);

    /// <summary>Copies the entries into the arrays. For an empty dictionary, the arrays are null.</summary>
    public void OnBeforeSerialize()
    {
        _keys = Count == 0 ? null : [.. Entries.Keys];
        _values = Count == 0 ? null : [.. Entries.Values];
    }

    /// <summary>Moves the entries from the arrays into the dictionary. A key without a value gets the default value.</summary>
    public void OnAfterDeserialize()
    {
        _dict = null;
        for (var i = 0; i < _keys?.Length; i++) Entries[_keys[i]] = i < _values?.Length ? _values[i] : default!;
        _keys = null;
        _values = null;
    }

    public TValue this[TKey key] { get => Entries[key]; set => Entries[key] = value; }
    public ICollection<TKey> Keys => Entries.Keys;
    public ICollection<TValue> Values => Entries.Values;
    public int Count => _dict?.Count ?? 0;
    public bool IsReadOnly => false;

    public void Add(TKey key, TValue value) => Entries.Add(key, value);
    public bool Remove(TKey key) => Entries.Remove(key);
    public void Clear() => Entries.Clear();
    public bool ContainsKey(TKey key) => Entries.ContainsKey(key);
    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => Entries.TryGetValue(key, out value);

    void ICollection<KeyValuePair<TKey, TValue>>.Add(KeyValuePair<TKey, TValue> entry) => Entries.Add(entry.Key, entry.Value);
    bool ICollection<KeyValuePair<TKey, TValue>>.Contains(KeyValuePair<TKey, TValue> entry) => Entries.Contains(entry);

    bool ICollection<KeyValuePair<TKey, TValue>>.Remove(KeyValuePair<TKey, TValue> entry) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)Entries).Remove(entry);

    void ICollection<KeyValuePair<TKey, TValue>>.CopyTo(KeyValuePair<TKey, TValue>[] array, int index) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)Entries).CopyTo(array, index);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => Entries.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
