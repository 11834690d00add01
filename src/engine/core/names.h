#pragma once
// Names of enumerators and of classes, for texts, logs, files and messages.
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>
#include "engine/core/text.h"

namespace Engine {

/// The names of an enumeration, given once beside it, outside all namespaces and in order of declaration:
///     NAMES_OF(Logic::ModeType, {Logic::ModeType::Single, "Single"}, {Logic::ModeType::Rounds, "Rounds"});
template <class E> struct EnumNames;

#define NAMES_OF(TYPE, ...)                                                          \
    template <> struct Engine::EnumNames<TYPE> {                                     \
        static constexpr std::pair<TYPE, std::string_view> Table[] = {__VA_ARGS__};  \
    }

/// The first name of the value; its number when it has none.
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

/// Exact, or in any letter case and also as a number.
template <class E> std::optional<E> FromName(std::string_view text, bool lenient = false) {
    for (const auto& [value, name] : EnumNames<E>::Table)
        if (name == text || (lenient && ToLower(name) == ToLower(text))) return value;
    if (lenient)
        if (const auto number = ParseInt(text)) return static_cast<E>(*number);
    return {};
}

/// In order of declaration, each value once.
template <class E> std::vector<E> AllOf() {
    std::vector<E> all;
    for (const auto& entry : EnumNames<E>::Table)
        if (all.empty() || all.back() != entry.first) all.push_back(entry.first);
    return all;
}

/// What the compiler calls "_Z4stepf" is "step(float)".
std::string PlainName(const char* symbol);
/// "Tech.Flow.Transient"; kept once made.
const std::string& ClassName(const std::type_info& type);
template <class T> const std::string& ClassNameOf(const T& object) { return ClassName(typeid(object)); }
/// "Transient"
std::string ShortClassName(const std::type_info& type);

}
