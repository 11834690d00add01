/*
 * Keeps the entries in a vector, in order of insertion, and a hash index from each key to its
 * position there. Lookups go through the index, iteration through the vector, so a change to one
 * must be matched in the other. Pointers and references to values become invalid when the vector
 * reallocates or an entry at or before them is removed.
 */
#pragma once
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Engine {

/// A map that iterates in the order of insertion.
template <class K, class V, class Hash = std::hash<K>> class OrderedMap {
public:
    using Entry = std::pair<K, V>;

    // Keys must not be changed through these iterators, because the index would still hold the old
    // key.
    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    std::size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }

    bool Has(const K& key) const { return _index.contains(key); }
    V* Find(const K& key) {
        const auto place = _index.find(key);
        return place == _index.end() ? nullptr : &_entries[place->second].second;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    /// Throws if the key is missing.
    V& At(const K& key) {
        if (V* value = Find(key)) return *value;
        throw std::out_of_range("The given key was not present in the dictionary.");
    }
    const V& At(const K& key) const { return const_cast<OrderedMap*>(this)->At(key); }
    /// Throws if the key exists.
    V& Add(K key, V value) {
        if (Has(key)) throw std::invalid_argument("An item with the same key has already been added.");
        return Set(std::move(key), std::move(value));
    }
    V& Set(K key, V value) {
        // An existing key keeps its place in the order; only its value changes.
        if (V* old = Find(key)) return *old = std::move(value);
        _index.emplace(key, _entries.size());
        return _entries.emplace_back(std::move(key), std::move(value)).second;
    }
    bool Remove(const K& key) {
        const auto place = _index.find(key);
        if (place == _index.end()) return false;
        const auto at = place->second;
        _entries.erase(_entries.begin() + static_cast<std::ptrdiff_t>(at));
        _index.erase(place);
        // Entries behind the gap have moved up by one: after removing position 1 of 0..2, index 2
        // becomes 1.
        for (auto& [other, index] : _index)
            if (index > at) --index;
        return true;
    }
    void Clear() {
        _entries.clear();
        _index.clear();
    }

private:
    std::vector<Entry> _entries;
    std::unordered_map<K, std::size_t, Hash> _index;
};

}
