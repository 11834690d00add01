#pragma once
#include <cstddef>
#include <utility>
#include <vector>

namespace Engine {

/// Appends to a list of limited length: if it already holds `most` items, the oldest fifth is removed first.
template <class T> void AddNewest(std::vector<T>& all, T one, std::size_t most = 1000) {
    if (all.size() >= most) all.erase(all.begin(), all.begin() + static_cast<std::ptrdiff_t>((most + 4) / 5));
    all.push_back(std::move(one));
}

}
