#include "logic/game/client_game_runner.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/game/connection/over_news.h"
#include "logic/game/game_logger.h"
#include "logic/networking/room_server.h"
#include "logic/screens/models/lobby_screen_model.h"

namespace Logic {

using Engine::Ref;
using Tech::NextFrame;
using Tech::Routine;
using Tech::Log::Info;

static const RoomServer* roomOf(const IServer& server) { return dynamic_cast<const RoomServer*>(&server); }

ClientGameRunner::ClientGameRunner(Ref<GameSettings> gameSettings, Ref<IServer> server, GameRunnerSettings gameRunnerSettings, std::string name)
    : GameRunner(std::move(gameSettings), std::move(gameRunnerSettings), std::move(name)), Server(std::move(server)) {
    On(Server->PacketManager().MessageReceived, [this, news = OverNews()](const Tech::Networking::NetworkMessage& message) mutable {
        const auto& packet = *message.Packet;
        if (!roomOf(*Server)) return receive(packet); // only a room can deliver packets twice
        bool isOld = false;
        if (const auto type = TypeOf(packet); type == PacketType::PlayerRoundScore) {
            news.Hear(Read<PlayerRoundScore>(packet));
        } else if (type == PacketType::EndOfPlayerOVer) {
            auto end = Read<EndOfPlayerOver>(packet);
            isOld = !news.Take(end, GameModel.CurrentOver, GameModel.Mode().NumberOfRounds);
            if (!isOld) return receive(*ToPacket(end));
        } else if (type == PacketType::ReadyToContinueGame) {
            isOld = !news.IsNews(Read<ReadyToContinueGame>(packet));
        }
        if (isOld)
            Tech::Log::Warning("ClientGameRunner.receive => Dropped " + packet.ToString() + ", which doesn't belong to this over");
        else
            receive(packet);
    });
    On(Deleted, [this] { saveMatchLog(); });
}

bool ClientGameRunner::isOfThisMatch(const std::string& playerSessionID) const {
    // A room doesn't return this device's own packets. If a packet from the room has the local player's session id, the opponent has forged it.
    if (playerSessionID == HumanPlayerView->PlayerData->PlayerSessionID) return Server->ServerType() != ServerType::RoomService;
    return std::any_of(Players.begin(), Players.end(), [&](const auto& view) { return view->PlayerData->PlayerSessionID == playerSessionID; });
}

/// False if the opponent picks a card that isn't in the deck that his device sent before the match, or if the card's level is different.
bool ClientGameRunner::mayPick(std::uint32_t card, std::uint32_t level) const {
    if (Server->ServerType() != ServerType::RoomService) return true; // without a room, the player's own picks also arrive here
    const auto& deck = GetTarvelOpponent()->PlayerData->CardDeck;
    const auto i = static_cast<std::size_t>(std::ranges::find(deck.CharacterDeckCardIDs, card) - deck.CharacterDeckCardIDs.begin());
    return i < deck.CharacterDeckLevels.size() && deck.CharacterDeckLevels[i] == level;
}

void ClientGameRunner::receive(const Packet& packet) {
    std::string player;
    bool isInDeck = true;
    switch (TypeOf(packet)) {
    case PacketType::ReadyForGame:
    case PacketType::AllPlayersReadyForGame: _messageQueue.push_back(std::make_shared<Packet>(packet)); return;
    case PacketType::BowlerSelection: {
        const auto pick = Read<BowlerSelectionData>(packet);
        player = pick.PlayerSessionID;
        isInDeck = mayPick(pick.SelectedBowlerID, pick.SelectedBowlerLevel);
        break;
    }
    case PacketType::BatSelection: {
        const auto pick = Read<BatSelectionData>(packet);
        player = pick.PlayerSessionID;
        isInDeck = mayPick(pick.SelectedBatID, pick.SelectedBatLevel);
        break;
    }
    case PacketType::EndOfPlayerOVer: player = Read<EndOfPlayerOver>(packet).PlayerSessionID; break;
    case PacketType::ReadyToContinueGame: player = Read<ReadyToContinueGame>(packet).PlayerSessionID; break;
    default: return; // other classes, such as the players' views, handle all other packets
    }
    const char* fault = !isOfThisMatch(player) ? " of a player who isn't in this match"
                        : !isInDeck            ? ", because the opponent's deck doesn't contain this card"
                                               : nullptr;
    if (fault) Tech::Log::Warning("ClientGameRunner.receive => Dropped " + packet.ToString() + fault);
    else _messageQueue.push_back(std::make_shared<Packet>(packet));
}

/// A local server delivers the packets of both players, a room only those of the opponent. In an event, the first packet is enough, because the only
/// opponent is a placeholder.
int ClientGameRunner::expectedCount() const {
    return Server->ServerType() == ServerType::Local || Server->ServerType() == ServerType::LocalTutorial ? 2 : 1;
}

GameRunner::Steps ClientGameRunner::everyView(ViewStep step) {
    Steps steps;
    for (const auto& view : Players) steps.push_back(((*view).*step)(GameModel.CurrentOver));
    return steps;
}

bool ClientGameRunner::drain(Wait& wait, const Take& take) {
    const auto isAwaited = [this](PacketType type) {
        return std::any_of(_waits.begin(), _waits.end(), [&](const auto* w) { return w->LooksFor(type); });
    };
    for (std::size_t i = 0; i < _messageQueue.size() && wait.Left > 0;) {
        const auto packet = _messageQueue[i];
        const bool isMine = wait.LooksFor(TypeOf(*packet));
        if (!isMine && isAwaited(TypeOf(*packet))) {
            ++i;
            continue;
        }
        _messageQueue.erase(_messageQueue.begin() + static_cast<std::ptrdiff_t>(i));
        if (isMine && take(*packet)) --wait.Left;
    }
    return wait.Left <= 0;
}

Routine ClientGameRunner::waitForAllPlayersToBeReady() {
    Info("ClientGameRunner.waitForAllPlayersToBeReady => begin");
    Wait wait(*this, {PacketType::ReadyForGame, PacketType::AllPlayersReadyForGame});
    wait.Left = 1;
    while (!drain(wait, [](const Packet&) { return true; })) co_await NextFrame();
    // Wait until the room has received this device's `ReadyForGame`, and the opponent is in the room. Otherwise, only one of the players could start
    // the match.
    if (const auto* room = roomOf(*Server))
        while (!room->IsAllConfirmed() || room->Rooms->PlayersInRoomCount() < 2) co_await NextFrame();
}

Routine ClientGameRunner::waitForPackets(PacketType type, ViewStep step, bool ClientGameRunner::*isDone, Take take) {
    Wait wait(*this, {type});
    const auto steps = everyView(step);
    const auto all = waitForAll(steps);
    co_await all;
    throwIfBrokenOff(steps);
    while (isDone && !(this->*isDone)) co_await NextFrame();
    wait.Left = expectedCount();
    const bool isLastStepOfOver = type == PacketType::ReadyToContinueGame;
    while (!drain(wait, take) && !(isLastStepOfOver && mayEndAlone())) co_await NextFrame();
    if (!isLastStepOfOver) co_return;
    // Wait until the room has received all packets of this device. Without them, the opponent's device could get another result for the over.
    // `MatchClocks` limits this wait.
    if (const auto* room = roomOf(*Server))
        while (!room->IsAllConfirmed() && !mayEndAlone()) co_await NextFrame();
}

bool ClientGameRunner::IsDecided() const {
    if (const auto mode = GameModel.Mode().Type; mode != ModeType::RoundBased && mode != ModeType::ForcedBot) return false;
    if (GameModel.ScoreModel->IsWinConditionMet()) return true; // the last over has just been counted
    if (!std::ranges::all_of(Players, [this](const auto& view) { return view->HasBatted(GameModel.CurrentOver); })) return false;
    const auto scores = GameModel.ScoreModel->GetScoresForAllPlayers();
    const auto isBehind = [](const auto& one, const auto& other) { return one->ScoreForCurrentOver() < other->ScoreForCurrentOver(); };
    const auto [lowest, highest] = std::minmax_element(scores.begin(), scores.end(), isBehind);
    return isBehind(*lowest, *highest) && GameModel.IsWonBy(PlayerGameStandings::getTotalRoundsWon(**highest) + 1);
}

bool ClientGameRunner::IsResultSettled() const {
    if (!IsDecided()) return false;
    if (GameModel.ScoreModel->IsWinConditionMet()) return true;
    const auto runsOf = [this](const IPlayerView& view) { return GameModel.ScoreModel->GetScoreForPlayer(*view.PlayerData)->ScoreForCurrentOver(); };
    const auto& opponent = *GetTarvelOpponent();
    // A player with fewer runs still wins if his opponent has left, so he must wait until the opponent is ready.
    return opponent.GameIsReadyToContinue || runsOf(*HumanPlayerView) > runsOf(opponent);
}

bool ClientGameRunner::IsResultCertain() const {
    const auto* room = roomOf(*Server);
    return IsResultSettled() && (!room || room->IsAllConfirmed());
}

/// True if the connection was lost after the last ball of a decided match, and the opponent's device ends the match with the same result. Also true
/// if `GameDisconnectionHandler` has found this out earlier.
bool ClientGameRunner::mayEndAlone() const {
    if (!IsDecided()) return false;
    const auto* side = dynamic_cast<const LocalSide*>(HumanPlayerView.get());
    if (side && side->GameDisconnectionManager && side->GameDisconnectionManager->GameEnded()) return true;
    const auto* room = roomOf(*Server);
    return room && !room->IsConnected() && IsResultCertain();
}

void ClientGameRunner::tellOther(const std::string& player, void (IPlayerView::*tell)(std::uint32_t, std::uint32_t), std::uint32_t card,
                                 std::uint32_t level) {
    for (const auto& view : Players)
        if (view->PlayerData->PlayerSessionID != player) ((*view).*tell)(card, level);
}

Ref<Tech::Coroutine> ClientGameRunner::WaitForGameToStart() {
    return NewCoroutine(waitForAllPlayersToBeReady(), true, "ClientGameRunner.WaitForGameToStart.waitForAllPlayersToBeReady");
}

Ref<Tech::Coroutine> ClientGameRunner::WaitForBowlerSelections() {
    Info("ClientGameRunner.waitForBowlerSelections => begin");
    const Take take = [this](const Packet& packet) {
        const auto pick = Read<BowlerSelectionData>(packet);
        Info("ClientGameRunner.waitForBowlerSelections => Sent from player " + pick.PlayerSessionID);
        tellOther(pick.PlayerSessionID, &IPlayerView::SetBowlingDataForRound, pick.SelectedBowlerID, pick.SelectedBowlerLevel);
        return true;
    };
    return NewCoroutine(waitForPackets(PacketType::BowlerSelection, &IPlayerView::SelectBowlers, &ClientGameRunner::IsBowlerSent, take), true,
                        "ClientGameRunner.WaitForBowlerSelections.waitForBowlerSelections");
}

Ref<Tech::Coroutine> ClientGameRunner::WaitForBatSelections() {
    const Take take = [this](const Packet& packet) {
        const auto pick = Read<BatSelectionData>(packet);
        Info("ClientGameRunner.waitForBatSelections => Sent from player " + pick.PlayerSessionID);
        tellOther(pick.PlayerSessionID, &IPlayerView::SetBattingDataForRound, pick.SelectedBatID, pick.SelectedBatLevel);
        return true;
    };
    return NewCoroutine(waitForPackets(PacketType::BatSelection, &IPlayerView::SelectBats, &ClientGameRunner::IsBatSent, take), true,
                        "ClientGameRunner.WaitForBatSelections.waitForBatSelections");
}

Ref<Tech::Coroutine> ClientGameRunner::WaitForOverEndMessages() {
    Info("ClientGameRunner.waitForOverEndMessage => begin");
    const Take take = [this, over = GameModel.CurrentOver](const Packet& packet) {
        const auto end = Read<EndOfPlayerOver>(packet);
        if (end.OverNumber < over) return false; // a safeguard: `OverNews` already drops duplicates from earlier overs
        Info("ClientGameRunner.waitForOverEndMessage => Received " + end.ToString());
        for (const auto& view : Players)
            if (view->PlayerData->PlayerSessionID == end.PlayerSessionID)
                view->ValidateBallStates();
            else
                view->SetEndOfOverData(end.OverNumber, end.PlayerRoundScores);
        // In an event, the placeholder bot's packet may end this wait before the player's own packet arrives. So the bot's packet also updates the
        // states of the player's balls.
        if (GameModel.Mode().UsesSinglePlayerRules() && end.PlayerSessionID != HumanPlayerView->PlayerData->PlayerSessionID)
            HumanPlayerView->ValidateBallStates();
        return true;
    };
    return NewCoroutine(waitForPackets(PacketType::EndOfPlayerOVer, &IPlayerView::ValidateEndOfOver, &ClientGameRunner::OverIsCompleted, take), true,
                        "ClientGameRunner.WaitForOverEndMessages.waitForOverEndMessage");
}

Ref<Tech::Coroutine> ClientGameRunner::WaitForGameContinueMessages() {
    Info("ClientGameRunner.waitForAllPlayersToBeReadyToContinue => begin");
    const Take take = [this, over = GameModel.CurrentOver](const Packet& packet) {
        const auto ready = Read<ReadyToContinueGame>(packet);
        if (ready.OverNumber < over) return false; // a safeguard, as in `WaitForOverEndMessages`
        Info("ClientGameRunner.waitForAllPlayersToBeReadyToContinue => Received " + ready.ToString());
        for (const auto& view : Players)
            if (view->PlayerData->PlayerSessionID == ready.PlayerSessionID) view->GameIsReadyToContinue = true;
        return true;
    };
    return NewCoroutine(waitForPackets(PacketType::ReadyToContinueGame, &IPlayerView::MarkGameAsReadyToContinue, nullptr, take), true,
                        "ClientGameRunner.WaitForGameContinueMessages.waitForAllPlayersToBeReadyToContinue");
}

Ref<Tech::Coroutine> ClientGameRunner::StartOver(std::uint32_t) { return NewCoroutine(prepareOver()); }

Routine ClientGameRunner::prepareOver() {
    const auto steps = everyView(&IPlayerView::StartOver);
    const auto ready = waitForAll(steps);
    co_await ready;
    throwIfBrokenOff(steps);
    for (const auto& view : Players) // the device of a human opponent chooses his deliveries itself
        if (isLocalPlayer(*view) || view->PlayerData->PlayerType == PlayerType::AI)
            view->SetDeliveriesForRound(calculatePlayerDeliveriesForNextOver(*view));
}

Deliveries ClientGameRunner::calculatePlayerDeliveriesForNextOver(const IPlayerView& view) const {
    const auto& mode = GameModel.Mode();
    if (isLocalPlayer(view) && mode.Type == ModeType::FirstMatchMode) return DeliveryCalculator::GetDeliveriesForTutorial(view.SelectedBatter());
    if (mode.UsesSinglePlayerRules())
        return DeliveryCalculator::GetDeliveriesForLimitedAttemptMode(
            *Globals::ScreenModels->GetDataModel<LobbyScreenModel>()->ActiveLimitedAttemptData);
    return DeliveryCalculator::CalculateDeliveriesForBowler(view.CurrentOpponentBowler(), view.CurrentOpponentBowlerLevel, mode.NumberOfRounds,
                                                            view.SelectedBatter());
}

void ClientGameRunner::saveMatchLog() const {
    const auto* logger = dynamic_cast<const GameLogger*>(Logger.get());
    if (!logger)
        Tech::Log::Error("ClientGameRunner.Delete => Was expecting Logger to be of type GameLogger. Unable to retrieve match history.");
    ThisPhone()->SetMatchLogs(logger ? logger->GetHistory() : "");
    Globals::LocalPlayerData->SaveAsync();
}

}
