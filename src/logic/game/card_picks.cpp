/*
 * Stores the local player's selected bowler and batter in his view, sends them to the server, and
 * notes how long either player took for each pick. Selecting a card clears a flag in the match's
 * `ClientGameRunner`, and sending the card sets it again. Both players' times are read from the
 * same stopwatch, so `StartStopwatch` must run before each kind of pick.
 */
#include "logic/game/card_picks.h"
#include "logic/game/client_game_runner.h"

namespace Logic {

CardPicks::CardPicks(BasePlayerView& player, LocalSide& side, Engine::Ref<GameScreenModel> match, Engine::Ref<IServer> server)
    : Service("Card Picks"), _player(player), _side(side), _match(std::move(match)), _server(std::move(server)) {
    On(_server->PacketManager().MessageReceived, [this](const Tech::Networking::NetworkMessage& message) { onMessageReceived(*message.Packet); });
}

void CardPicks::StartStopwatch() {
    constexpr float Longest = 100; // seconds
    StopStopwatch();
    _stopwatch = NewTimerInSeconds(Longest);
}

void CardPicks::SetNewBowler(std::uint32_t id, std::uint32_t level) {
    _player.SelectedBowlerID = id;
    _player.SelectedBowlerLevel = level;
    // The runner's selection step counts packets only once this flag is true. If it were still
    // true from the previous over, the step could end before the new bowler is sent.
    _match->GameRunner->IsBowlerSent = false;
}
void CardPicks::SetNewBat(std::uint32_t id, std::uint32_t level) {
    _player.SelectedBatterID = id;
    _player.SelectedBatterLevel = level;
    _match->GameRunner->IsBatSent = false;
}

void CardPicks::SendBowler() {
    _server->Send(BowlerSelectionData{_player.PlayerData->PlayerSessionID, _player.SelectedBowlerID, _player.SelectedBowlerLevel});
    _match->GameRunner->IsBowlerSent = true;
    // The time runs until the pick is sent, so selecting another card before that adds no entry.
    record(_side.BowlerSelectionTimings);
}
void CardPicks::SendBat() {
    _server->Send(BatSelectionData{_player.PlayerData->PlayerSessionID, _player.SelectedBatterID, _player.SelectedBatterLevel});
    _match->GameRunner->IsBatSent = true;
    record(_side.BatterSelectionTimings);
}

void CardPicks::onMessageReceived(const Packet& packet) {
    if (TypeOf(packet) == PacketType::BowlerSelection)
        recordOpponent(Read<BowlerSelectionData>(packet).PlayerSessionID, _side.OpponentBowlerSelectionTimings);
    if (TypeOf(packet) == PacketType::BatSelection)
        recordOpponent(Read<BatSelectionData>(packet).PlayerSessionID, _side.OpponentBatterSelectionTimings);
}

/// Adds the seconds since `StartStopwatch` to the list, rounded to tenths. Adds 0 if the stopwatch isn't running, for example because the opponent
/// has picked before the local player could.
void CardPicks::record(std::vector<float>& timings) const {
    // For example, 3.27 s becomes 32.7, is rounded to 33 and stored as 3.3.
    timings.push_back(_stopwatch ? std::nearbyint(_stopwatch->ElapsedTimeInSeconds() * 10) / 10 : 0);
}

void CardPicks::recordOpponent(const std::string& playerSessionID, std::vector<float>& timings) const {
    if (playerSessionID == _player.PlayerData->PlayerSessionID) return; // a local server also delivers this device's own packets
    if (!_stopwatch) Tech::Log::Warning("Selection timer is null");
    // Also runs without a stopwatch, so that the list still gets an entry for this pick.
    record(timings);
}

}
