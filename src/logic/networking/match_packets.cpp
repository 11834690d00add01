/*
 * Holds the parts of the match packets that their declarations don't generate: the payload of the
 * opponent's data, the hand-written format of an emoji, and the log texts. The log texts share one
 * helper, which puts the session id in front of the fields and the text of the serialised packet
 * behind them.
 */
#include "logic/networking/match_packets.h"

namespace Logic {

Engine::Ref<Packet> OpponentDataPacket(const PlayerData& player) {
    return std::make_shared<Packet>(static_cast<std::uint32_t>(PacketType::OpponentData), player.ToBytes());
}

// The order and the types of the fields must be the same here and in ReadFrom, as the payload is
// read back in sequence.
void EmojiMessage::Write(PayloadWriter& to) const {
    Wire::Put(to, PlayerID);
    Wire::Put(to, EmojiType);
}
void EmojiMessage::ReadFrom(PayloadReader& from) {
    Wire::Get(from, PlayerID);
    Wire::Get(from, EmojiType);
    // Replaces a number without a matching emoji, so that listeners get a value they can handle.
    if (!Engine::IsKnown(EmojiType)) EmojiType = EmojiType::Unknown;
}

/// Returns a text for the log. Don't add the missing closing bracket, because logs are searched for exactly these texts.
template <class T> static std::string text(const T& record, const std::string& fields) {
    return "[" + Engine::ShortClassName(typeid(T)) + " => PlayerID: " + record.PlayerSessionID + ", " + fields + "\n" + ToPacket(record)->ToString();
}
std::string PlayerRoundScore::ToString() const {
    return text(*this, "RoundNumber: " + std::to_string(RoundNumber) + ", RoundScore: " + RoundScore.ToString());
}
std::string EndOfPlayerOver::ToString() const {
    std::string scores;
    // The separator is left out before the first score, so scores of 4, 0 and 6 give "4 / 0 / 6".
    for (const auto& score : PlayerRoundScores) scores += (scores.empty() ? "" : " / ") + std::to_string(score.Score);
    return text(*this, "OverNumber: " + std::to_string(OverNumber) + ", RoundScores: " + scores);
}
std::string ReadyToContinueGame::ToString() const { return text(*this, "OverNumber: " + std::to_string(OverNumber)); }
std::string PlayerStateChange::ToString() const { return text(*this, "State: " + Engine::NameOf(State)); }

}
