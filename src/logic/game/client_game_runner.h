#pragma once
#include "logic/game/ball/delivery_calculator.h"
#include "logic/game/game_runner.h"
#include "logic/networking/match_packets.h"
#include "logic/networking/base_server.h"
#include <deque>

namespace Logic {

/// The runner of every match: waits for the packets that come through the match's server. Over a server on this device both sides' packets
/// come, over the room only the other side's.
class ClientGameRunner : public GameRunner {
public:
    ClientGameRunner(Engine::Ref<GameSettings> gameSettings, Engine::Ref<IServer> server, GameRunnerSettings gameRunnerSettings,
                     std::string name);

    // Set by the local player's view: its pick is sent, its last ball of the over is played.
    bool IsBowlerSent = false, IsBatSent = false, OverIsCompleted = false;
    const Engine::Ref<IServer> Server;

    std::uint32_t GetCurrentPlayerBowlerID() const { return HumanPlayerView->SelectedBowlerID; }
    CardIDs GetPreviousBowlerIDs() const { return HumanPlayerView->GetPreviousBowlerIDs(); }
    CardIDs GetPreviousBatterIDs() const { return HumanPlayerView->GetPreviousBatIDs(); }
    std::uint32_t GetCurrentOpponentBowlerID() const { return HumanPlayerView->CurrentOpponentBowlerID; }
    const BowlingAction* GetCurrentDelivery() const { return HumanPlayerView->CurrentOpponentDelivery; }
    /// Both have batted the over, and its runs decide the match: neither side needs anything more than the other's balls.
    bool IsDecided() const;

protected:
    Engine::Ref<Tech::Coroutine> WaitForGameToStart() override;
    Engine::Ref<Tech::Coroutine> WaitForBowlerSelections() override;
    Engine::Ref<Tech::Coroutine> WaitForBatSelections() override;
    Engine::Ref<Tech::Coroutine> StartOver(std::uint32_t currentOver) override;
    Engine::Ref<Tech::Coroutine> WaitForOverEndMessages() override;
    Engine::Ref<Tech::Coroutine> WaitForGameContinueMessages() override;

private:
    using ViewStep = Engine::Ref<Transient> (IPlayerView::*)(std::uint32_t);
    /// How much of what was expected a packet settles; none: it doesn't count.
    using Take = std::function<int(const Packet&)>;
    /// What a step is waiting for, from its beginning to its end.
    struct Wait {
        Wait(ClientGameRunner& runner, std::vector<PacketType> types) : Runner(runner), Types(std::move(types)) { Runner._waits.push_back(this); }
        Wait(const Wait&) = delete;
        ~Wait() { std::erase(Runner._waits, this); }
        bool LooksFor(PacketType type) const { return std::find(Types.begin(), Types.end(), type) != Types.end(); }
        ClientGameRunner& Runner;
        std::vector<PacketType> Types;
        int Left = 0;
    };

    void receive(const Packet& packet);
    bool isOfThisMatch(const std::string& playerSessionID) const;
    bool mayPick(const std::string& playerSessionID, std::uint32_t card, std::uint32_t level) const;
    Steps everyView(ViewStep step);
    int expectedCount() const;
    bool mayEndAlone() const;
    /// Gives a player's pick to all others; how many.
    int tellOthers(const std::string& player, void (IPlayerView::*tell)(std::uint32_t, std::uint32_t), std::uint32_t card, std::uint32_t level);
    /// Takes packets out of the queue; true once all that `wait` needs were there.
    bool drain(Wait& wait, const Take& take);

    Tech::Routine waitForAllPlayersToBeReady();
    /// Every view's step, then the flag that the local player's view sets, then the packets.
    Tech::Routine waitForPackets(PacketType type, ViewStep step, bool ClientGameRunner::*isDone, Take take);
    Tech::Routine prepareOver();
    Deliveries calculatePlayerDeliveriesForNextOver(const IPlayerView& view) const;
    void saveMatchLog() const;

    std::deque<Engine::Ref<Packet>> _messageQueue;
    /// After a super ball there are two, and neither may throw away what the other needs.
    std::vector<Wait*> _waits;
};

}
