/*
 * Moves the developer options between the fields of `QuenbarDebug` and the settings. The functions
 * that handle all options expand `QUENBAR_OPTIONS`, each with its own `OPTION`, so an option added
 * to that list needs no change here. `read` and `write` convert the values according to the
 * option's type. In submission builds, `Load` and `Save` return at once.
 */
#include "view/core/quenbar_debug.h"
#include "engine/core/settings.h"
#include "logic/core/build_info.h"

namespace View {

namespace {

template <class T> std::optional<T> read(const std::string& text) {
    if constexpr (std::is_same_v<T, std::string>)
        return text;
    else if constexpr (std::is_same_v<T, bool>)
        return Engine::ParseBool(text);
    else if constexpr (std::is_enum_v<T>)
        return Engine::FromName<T>(text);
    else {
        const auto number = Engine::ParseInt(text);
        // A number that doesn't fit the option's type, such as 3000000000 for `std::int32_t`,
        // counts as unreadable instead of being cut off.
        return number && std::in_range<T>(*number) ? std::optional(static_cast<T>(*number)) : std::nullopt;
    }
}

template <class T> std::string write(const T& value) {
    if constexpr (std::is_same_v<T, std::string>)
        return value;
    else if constexpr (std::is_same_v<T, bool>)
        return value ? "true" : "false";
    else if constexpr (std::is_enum_v<T>)
        return Engine::NameOf(value);
    else
        return std::to_string(value);
}

template <class T> void load(const std::string& name, T& option) {
    const std::string key = QuenbarDebug::PrefsPrefix + name;
    // An absent setting is normal: the option keeps its value and nothing is logged.
    if (!Engine::Config::Has(key)) return;
    if (auto value = read<T>(Engine::Config::Get(key)))
        option = std::move(*value);
    else
        Tech::Log::Error("QuenbarDebug.Load => the setting " + key + " can't be read");
}

}

bool QuenbarDebug::IsKesuVersion() const { return Logic::BuildInfo::IsKesuBuild(); }

bool QuenbarDebug::IsOption(std::string_view key) {
    if (!key.starts_with(PrefsPrefix)) return false;
    // "debug.Matchmaking" becomes "Matchmaking", which must match an option's name exactly,
    // including upper and lower case.
    key.remove_prefix(std::string_view(PrefsPrefix).size());
#define OPTION(TYPE, NAME, DEFAULT)                                                                                                                  \
    if (key == #NAME) return true;
    QUENBAR_OPTIONS(OPTION)
#undef OPTION
    return false;
}

void QuenbarDebug::Load() {
    if (Logic::BuildInfo::IsSubmissionBuild()) return;
#define OPTION(TYPE, NAME, DEFAULT) load(#NAME, NAME);
    QUENBAR_OPTIONS(OPTION)
#undef OPTION
}

void QuenbarDebug::Save() const {
    if (Logic::BuildInfo::IsSubmissionBuild()) return;
#define OPTION(TYPE, NAME, DEFAULT) Engine::Config::Set(std::string(PrefsPrefix) + #NAME, write(NAME));
    QUENBAR_OPTIONS(OPTION)
#undef OPTION
}

// The fields must be set first, because `Save` writes their current values.
void QuenbarDebug::Reset() {
#define OPTION(TYPE, NAME, DEFAULT) NAME = NAME##_Default;
    QUENBAR_OPTIONS(OPTION)
#undef OPTION
    Save();
}

std::optional<Tech::Networking::PacketManagerDebugOptions> QuenbarDebug::CreatePacketManagerDebugOptions() const {
    if (!EnableSimulatedNetworkIssues) return {};
    // The values are matched by position. Swapped latencies would still compile, since both have
    // the same type.
    return Tech::Networking::PacketManagerDebugOptions{SimulatePacketLoss, SimulationPacketLossChanceInPercent, SimulateLatency,
                                                       MinSimulatedLatencyInMilliSeconds, MaxSimulatedLatencyInMilliSeconds};
}

}
