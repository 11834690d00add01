/*
 * Converts a match's rules to bytes and back, finds the earlier picks that are blocked, and builds
 * the rules for a requested mode. `ToBytes` and `FromBytes` must keep the same order of four
 * 16-bit values.
 */
#include "logic/game/game_mode.h"
#include "tech/networking/payload.h"

namespace Logic {

Engine::Bytes GameMode::ToBytes() const {
    Tech::Networking::PayloadWriter writer;
    for (const auto value : {static_cast<std::uint16_t>(Type), NumberOfPlayers, NumberOfOvers, NumberOfRounds}) writer.Put(value);
    return writer.GetPayload();
}

GameMode GameMode::FromBytes(const Engine::Bytes& bytes) {
    Tech::Networking::PayloadReader reader(bytes);
    const auto type = static_cast<ModeType>(reader.GetUShort());
    const auto players = reader.GetUShort(), overs = reader.GetUShort(), rounds = reader.GetUShort();
    return {type, players, overs, rounds};
}

// An empty list takes the first branch, so `back()` always has an element. In `RoundBased` (limit
// 5), 4 earlier picks are all returned, but of 5 only the last.
std::vector<std::uint32_t> GameMode::Resting(const std::vector<std::uint32_t>& picks) const {
    return std::cmp_less(picks.size(), GetRestOversForMode()) ? picks : std::vector{picks.back()};
}

GameMode ModeFactory::Create(ModeType mode, std::uint16_t bestOf) {
    switch (mode) {
    case ModeType::HeadToHead: return HeadToHeadMode(bestOf);
    case ModeType::ForcedBot: return ForcedBotHeadToHeadMode(bestOf);
    case ModeType::RoundBased: return RoundBasedMode(bestOf);
    case ModeType::FirstMatchMode: return FirstMatchMode(bestOf);
    case ModeType::Limited_Attempt: return LimitedAttemptMode(1, 1);
    default: throw std::logic_error("No Mode Class Defined for mode: " + Engine::NameOf(mode));
    }
}

}
