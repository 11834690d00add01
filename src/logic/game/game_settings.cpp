/*
 * Converts match settings to bytes and back, with the stadium sent as its ID and looked up again
 * in the data tables.
 */
#include "logic/game/game_settings.h"
#include "logic/meta/meta_data.h"
#include "tech/networking/payload.h"

namespace Logic {

Engine::Bytes GameSettings::ToBytes() const {
    Tech::Networking::PayloadWriter writer;
    writer.PutArray(Mode.ToBytes());
    // `StadiumData` must not be null here. `FromBytes` reads the fields in this same order, so
    // change both together.
    writer.Put(StadiumData->ID);
    writer.Put(static_cast<std::uint32_t>(MatchmakingBracketType));
    return writer.GetPayload();
}

Engine::Ref<GameSettings> GameSettings::FromBytes(const Engine::Bytes& bytes) {
    Tech::Networking::PayloadReader reader(bytes);
    const auto mode = GameMode::FromBytes(reader.GetByteArray());
    const auto* stadium = MetaData::Instance->StadiumData.Find(reader.GetUInt());
    const auto bracket = static_cast<Logic::MatchMakingBracketType>(reader.GetUInt());
    return std::make_shared<GameSettings>(mode, stadium ? *stadium : nullptr, bracket);
}

}
