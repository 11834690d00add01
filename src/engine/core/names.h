#pragma once
// Names of enumerators and classes, for texts, logs and files.
#include "engine/core/text.h"
#include <algorithm>
#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

namespace Engine {

/// The names of an enumeration, declared with `NAMES_OF` in order of declaration. Place it after the enumeration, outside all namespaces:
///     NAMES_OF(Logic::PlayerState, InGame, Disconnected);
template <class E> struct EnumNames;

#define NAMES_OF(TYPE, ...)                                                  \
    template <> struct Engine::EnumNames<TYPE> {                             \
        static constexpr auto Table = [] {                                   \
            using enum TYPE;                                                 \
            return Engine::Detail::Named<TYPE>({__VA_ARGS__}, #__VA_ARGS__); \
        }();                                                                 \
    }

namespace Detail {
/// Pairs each value with its name in the list "A, B, C".
template <class E, std::size_t N> constexpr auto Named(const E (&values)[N], std::string_view list) {
    std::array<std::pair<E, std::string_view>, N> table;
    for (std::size_t i = 0; i < N; ++i) {
        const auto end = std::min(list.find(','), list.size());
        table[i].first = values[i];
        table[i].second = list.substr(0, end);
        list.remove_prefix(std::min(list.find_first_not_of(", ", end), list.size()));
    }
    return table;
}
/// For lists of pairs such as {Logic::MatchType::Local, "Local"}.
template <class E, std::size_t N> constexpr auto Named(const std::pair<E, std::string_view> (&table)[N], std::string_view) {
    return std::to_array(table);
}
}

/// Returns the value's name. If the value has several names, returns the first; if it has none, its number.
template <class E> std::string NameOf(E value) {
    for (const auto& [known, name] : EnumNames<E>::Table)
        if (known == value) return std::string(name);
    return std::to_string(static_cast<long long>(value));
}

template <class E> bool IsKnown(E value) {
    for (const auto& entry : EnumNames<E>::Table)
        if (entry.first == value) return true;
    return false;
}

/// Returns nothing if no value has this name. `lenient`: ignores case, and also accepts any integer as a value.
template <class E> std::optional<E> FromName(std::string_view text, bool lenient = false) {
    for (const auto& [value, name] : EnumNames<E>::Table)
        if (name == text || (lenient && ToLower(name) == ToLower(text))) return value;
    if (lenient)
        if (const auto number = ParseInt(text)) return static_cast<E>(*number);
    return {};
}

/// All values in order of declaration. A value with several names appears only once if these names follow one another.
template <class E> std::vector<E> AllOf() {
    std::vector<E> all;
    for (const auto& entry : EnumNames<E>::Table)
        if (all.empty() || all.back() != entry.first) all.push_back(entry.first);
    return all;
}

/// Demangles a symbol: "_Z4stepf" becomes "step(float)".
std::string PlainName(const char* symbol);
/// Returns the name with its namespaces, such as "Tech.Flow.Transient". The result is cached.
const std::string& ClassName(const std::type_info& type);
template <class T> const std::string& ClassNameOf(const T& object) { return ClassName(typeid(object)); }
/// Returns the name without namespaces, such as "Transient".
std::string ShortClassName(const std::type_info& type);

}
