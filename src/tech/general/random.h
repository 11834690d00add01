#pragma once
#include <cstdint>
#include <stdexcept>
#include <vector>

/// The random generator for everything that affects the game. Upper bounds are excluded.
namespace Tech::Random {

/// Makes a run deterministic. Without it, the generator starts with a random seed.
void Seed(std::uint64_t seed);

std::int32_t NextInt();
std::int32_t NextInt(std::int32_t maxExclusive);
std::int32_t NextInt(std::int32_t minInclusive, std::int32_t maxExclusive);
std::uint32_t NextUInt(std::uint32_t maxExclusive);
std::uint32_t NextUInt(std::uint32_t minInclusive, std::uint32_t maxExclusive);
float NextFloat(float minInclusive, float maxExclusive);

/// Draws a random item. Each entry of `excludedItems` removes one equal item first.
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

/// Draws random items without repetition until all were drawn, then starts again.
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
