#pragma once
#include "logic/game/ball/delivery_calculator.h"
#include "logic/game/game_runner.h"
#include "logic/networking/base_server.h"
#include "logic/networking/match_packets.h"
#include <deque>

namespace Logic {

/// Runs all matches, online and offline. Most steps of a match wait for packets from the match's server. A local server delivers the packets of both
/// players; a room delivers only the opponent's packets.
class ClientGameRunner : public GameRunner {
public:
    ClientGameRunner(Engine::Ref<GameSettings> gameSettings, Engine::Ref<IServer> server, GameRunnerSettings gameRunnerSettings,
                     std::string name);

    // `IsBowlerSent`, `IsBatSent`: the local player's pick for this over was sent. `OverIsCompleted`: his last ball has ended.
    bool IsBowlerSent = false, IsBatSent = false, OverIsCompleted = false;
    const Engine::Ref<IServer> Server;

    std::uint32_t GetCurrentPlayerBowlerID() const { return HumanPlayerView->SelectedBowlerID; }
    CardIDs GetPreviousBowlerIDs() const { return HumanPlayerView->GetPreviousBowlerIDs(); }
    CardIDs GetPreviousBatterIDs() const { return HumanPlayerView->GetPreviousBatIDs(); }
    std::uint32_t GetCurrentOpponentBowlerID() const { return HumanPlayerView->CurrentOpponentBowlerID; }
    const BowlingAction* GetCurrentDelivery() const { return HumanPlayerView->CurrentOpponentDelivery; }
    /// True if both players have batted the current over, and the winner of this over also wins the match. No further ball can change the result.
    /// Always false in other modes than `RoundBased` and `ForcedBot`.
    bool IsDecided() const;
    /// True if the match is decided, and the opponent's device gets the same result once it has received all packets of this device. Call it only
    /// after this device has sent `ReadyToContinueGame`.
    bool IsResultSettled() const;
    /// True if, in addition, the room service has received these packets. The result then stays the same even if this device is offline from now on.
    bool IsResultCertain() const;

protected:
    Engine::Ref<Tech::Coroutine> WaitForGameToStart() override;
    Engine::Ref<Tech::Coroutine> WaitForBowlerSelections() override;
    Engine::Ref<Tech::Coroutine> WaitForBatSelections() override;
    Engine::Ref<Tech::Coroutine> StartOver(std::uint32_t currentOver) override;
    Engine::Ref<Tech::Coroutine> WaitForOverEndMessages() override;
    Engine::Ref<Tech::Coroutine> WaitForGameContinueMessages() override;

private:
    using ViewStep = Engine::Ref<Transient> (IPlayerView::*)(std::uint32_t);
    /// Handles a packet. Returns false if the packet is ignored, so that it doesn't count as one of the expected packets.
    using Take = std::function<bool(const Packet&)>;
    /// The packet types that a step of the match waits for. The step must keep this object as long as it waits.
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
    bool mayPick(std::uint32_t card, std::uint32_t level) const;
    Steps everyView(ViewStep step);
    int expectedCount() const;
    bool mayEndAlone() const;
    /// Passes a player's pick to the other player's view.
    void tellOther(const std::string& player, void (IPlayerView::*tell)(std::uint32_t, std::uint32_t), std::uint32_t card, std::uint32_t level);
    /// Handles the queued packets for `wait`, and drops packets that no step waits for. Returns true once all expected packets have arrived.
    bool drain(Wait& wait, const Take& take);

    Tech::Routine waitForAllPlayersToBeReady();
    /// Runs `step` in all views, and waits in this order: for the end of the step, until the flag `isDone` is true (null: no flag), and for the
    /// packets.
    Tech::Routine waitForPackets(PacketType type, ViewStep step, bool ClientGameRunner::*isDone, Take take);
    Tech::Routine prepareOver();
    Deliveries calculatePlayerDeliveriesForNextOver(const IPlayerView& view) const;
    void saveMatchLog() const;

    std::deque<Engine::Ref<Packet>> _messageQueue;
    /// The active waits. After a super ball, two steps wait at the same time, and must not drop each other's packets.
    std::vector<Wait*> _waits;
};

}
