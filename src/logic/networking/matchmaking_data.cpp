/*
 * Builds the criteria for an opponent search and converts them to bytes, back from bytes, and to a
 * text for logs. ToBytes and FromBytes depend on each other: both go through the six fields in the
 * same order and with the same integer types, so a change to one needs the same change in the
 * other.
 */
#include "logic/networking/matchmaking_data.h"
#include "tech/networking/payload.h"
#include <fmt/format.h>

namespace Logic {

MatchmakingData MatchmakingData::CreateFromStadiumData(const Stadium& stadium, const Stadium& highestStadium, std::uint32_t playerTrophyCount) {
    // Keeps the low 16 bits and reads them as a signed number: 50 stays 50, but 40000 becomes
    // -25536 and 70000 becomes 4464.
    const auto lowBits = [](std::uint32_t range) { return static_cast<std::int16_t>(static_cast<std::uint16_t>(range & 0xFFFF)); };
    // The two sweep modifiers aren't listed and therefore stay 0.
    return {stadium.ID, playerTrophyCount, lowBits(highestStadium.SearchRangeAbove), lowBits(highestStadium.SearchRangeBelow)};
}

Engine::Bytes MatchmakingData::ToBytes() const {
    Tech::Networking::PayloadWriter writer;
    writer.Put(StadiumID);
    writer.Put(TargetTrophyCount);
    // All four values are 16-bit integers, which is what GetShort reads back.
    for (const auto value : {TrophySearchAmountAboveTarget, TrophySearchAmountBelowTarget, FirstSearchSweepModifier, SecondSearchSweepModifier})
        writer.Put(value);
    return writer.GetPayload();
}

MatchmakingData MatchmakingData::FromBytes(const Engine::Bytes& bytes) {
    Tech::Networking::PayloadReader reader(bytes);
    MatchmakingData data;
    data.StadiumID = reader.GetUInt();
    data.TargetTrophyCount = reader.GetUInt();
    // The list holds pointers so that the loop writes into the fields of `data` and not into
    // copies.
    for (auto* value : {&data.TrophySearchAmountAboveTarget, &data.TrophySearchAmountBelowTarget, &data.FirstSearchSweepModifier,
                        &data.SecondSearchSweepModifier})
        *value = reader.GetShort();
    return data;
}

std::string MatchmakingData::ToString() const {
    return fmt::format("MatchMakingData:[StadiumID: {0}, TargetTrophyCount: {1}, TrophySearchAmountAboveTarget:{2}, "
                       "TrophySearchAmountBelowTarget:{3}, FirstSearchSweepModifier:{4}. SecondSearchSweepModifier:{5}]",
                       StadiumID, TargetTrophyCount, TrophySearchAmountAboveTarget, TrophySearchAmountBelowTarget, FirstSearchSweepModifier,
                       SecondSearchSweepModifier);
}

}
