#pragma once
#include "logic/game/game_mode.h"
#include "logic/networking/base_server.h"

namespace View {

// Type, name and default of each option.
#define QUENBAR_OPTIONS(OPTION)                                                                                                                      \
    OPTION(bool, DisableTutorial, false)                                                                                                             \
    OPTION(Logic::ModeType, DefaultGameMode, Logic::ModeType::RoundBased)                                                                            \
    OPTION(bool, Matchmaking, true)                                                                                                                  \
    OPTION(bool, DisablePostTutorialBots, false)                                                                                                     \
    OPTION(std::int32_t, PresetMatchNumber, 0)                                                                                                       \
    OPTION(bool, OverridePlayerID, false)                                                                                                            \
    OPTION(std::string, PlayerIDToSet, "")                                                                                                           \
    OPTION(bool, ResetSaveDataOnStart, false)                                                                                                        \
    OPTION(bool, IgnoreRemoteConfigData, false)                                                                                                      \
    OPTION(bool, IgnoreRemoteConfigServer, false)                                                                                                    \
    OPTION(Logic::ServerType, DefaultServerType, Logic::ServerType::RoomService)                                                                     \
    OPTION(std::string, CustomServerIPAddress, "localhost")                                                                                          \
    OPTION(bool, EnableSimulatedNetworkIssues, false)                                                                                                \
    OPTION(bool, SimulatePacketLoss, false)                                                                                                          \
    OPTION(std::int32_t, SimulationPacketLossChanceInPercent, 10)                                                                                    \
    OPTION(bool, SimulateLatency, false)                                                                                                             \
    OPTION(std::int32_t, MinSimulatedLatencyInMilliSeconds, 30)                                                                                      \
    OPTION(std::int32_t, MaxSimulatedLatencyInMilliSeconds, 100)

/// Options for developers. Each is a setting, such as `debug.DisableTutorial = true`. Store builds always use the defaults.
class QuenbarDebug {
public:
    static constexpr const char* PrefsPrefix = "debug.";

#define OPTION(TYPE, NAME, DEFAULT)                                                                                                                  \
    static inline const TYPE NAME##_Default = DEFAULT;                                                                                               \
    TYPE NAME = NAME##_Default;
    QUENBAR_OPTIONS(OPTION)
#undef OPTION

    QuenbarDebug() { Load(); }

    /// True if the setting `key`, such as "debug.DisableTutorial", is one of the options.
    static bool IsOption(std::string_view key);

    /// True in the partner's edition, which the setting `edition.partner` selects.
    bool IsKesuVersion() const;

    /// Reads the options from the settings. If a value is invalid, logs an error and keeps the option's value.
    void Load();
    /// Writes the options into the settings of this run.
    void Save() const;
    /// Resets the options to their defaults, also in the settings.
    void Reset();

    /// nullopt unless `EnableSimulatedNetworkIssues` is set.
    std::optional<Tech::Networking::PacketManagerDebugOptions> CreatePacketManagerDebugOptions() const;
};

}
