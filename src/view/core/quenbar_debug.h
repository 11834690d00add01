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

/// What developers switch: the setting `debug.DisableTutorial = true`, and so on for each option. Builds that ship run with the defaults.
class QuenbarDebug {
public:
    static constexpr const char* PrefsPrefix = "debug.";

#define OPTION(TYPE, NAME, DEFAULT)                                                                                                                  \
    static inline const TYPE NAME##_Default = DEFAULT;                                                                                               \
    TYPE NAME = NAME##_Default;
    QUENBAR_OPTIONS(OPTION)
#undef OPTION

    QuenbarDebug() { Load(); }

    /// Which edition runs is a setting of the engine, because the tables ask before there are options.
    bool IsKesuVersion() const;

    /// From the settings. One that can't be read is told in the console, and the option keeps its value.
    void Load();
    /// Into the settings, for this run.
    void Save() const;
    /// To the defaults, also in the settings.
    void Reset();

    /// None unless somebody wants a bad connection.
    std::optional<Tech::Networking::PacketManagerDebugOptions> CreatePacketManagerDebugOptions() const;
};

}
