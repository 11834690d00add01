#pragma once
#include <cstdint>
#include <stdexcept>
#include <vector>

/// Random numbers of the game logic. Effects and the directions of shots use `Engine::Dice`. Upper bounds are excluded, but `NextFloat` can return
/// its upper bound because of rounding. If both bounds are equal, that number is returned.
namespace Tech::Random {

/// Makes the random numbers of a run deterministic. Without this call, the seed is random.
void Seed(std::uint64_t seed);

std::int32_t NextInt();
std::int32_t NextInt(std::int32_t maxExclusive);
std::int32_t NextInt(std::int32_t minInclusive, std::int32_t maxExclusive);
std::uint32_t NextUInt(std::uint32_t maxExclusive);
std::uint32_t NextUInt(std::uint32_t minInclusive, std::uint32_t maxExclusive);
float NextFloat(float minInclusive, float maxExclusive);

/// Returns a random item. For each entry of `excludedItems`, one equal item is excluded.
template <class T> T RandomItem(std::vector<T> items, const std::vector<T>& excludedItems = {}) {
    for (const auto& excluded : excludedItems)
        for (auto place = items.begin(); place != items.end(); ++place)
            if (*place == excluded) {
                items.erase(place);
                break;
            }
    if (items.empty()) throw std::out_of_range("There is no item to choose from");
    return items[static_cast<std::size_t>(NextInt(static_cast<std::int32_t>(items.size())))];
}

template <class T> void Shuffle(std::vector<T>& list) {
    for (auto n = static_cast<std::int32_t>(list.size()); n > 1;) {
        const auto k = NextInt(n--);
        std::swap(list[static_cast<std::size_t>(k)], list[static_cast<std::size_t>(n)]);
    }
}

}

namespace Tech {

/// Returns random items from `currentPool`, each once. Then starts again with all items of `basePool`.
template <class T> class Pool {
public:
    Pool(std::vector<T> currentPool, std::vector<T> basePool) : _current(std::move(currentPool)), _base(std::move(basePool)) {}

    T GetRandomObject() {
        if (_current.empty()) throw std::out_of_range("The pool is empty");
        const auto place = _current.begin() + Random::NextInt(static_cast<std::int32_t>(_current.size()));
        T item = std::move(*place);
        _current.erase(place);
        if (_current.empty()) ResetPool();
        return item;
    }
    void ResetPool() { _current = _base; }

private:
    std::vector<T> _current, _base;
};

}
