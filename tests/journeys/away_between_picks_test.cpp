// The player is away for some seconds between two picks of a match, while his opponent continues. The opponent's device claims the win if the
// player's next pick is missing 14.5 s after the end of an over, 10.5 s after both bowlers were picked, or 9 s after the match has begun.
#include "logic/game/connection/game_disconnection_handler.h"
#include "tests/journeys/opponent_device.h"

using namespace Engine;
using Logic::PacketType;
using Ui::StepUntil;

namespace {

struct AwayBetweenPicks : OpponentTest {
    using Packet = Ref<Logic::Packet>;

    void findOpponent() {
        StartInMenu();
        _opponent = std::make_unique<OpponentDevice>();
        _ear.On(_opponent->Packets.MessageReceived,
                [this](const Tech::Networking::NetworkMessage& message) { _heard[Logic::TypeOf(*message.Packet)] = Clock::Uptime(); });
        Search();
        _opponent->Greet();
        ASSERT_TRUE(hears(PacketType::ReadyForGame));
    }
    /// Waits for the player's next packet of this type.
    bool hears(PacketType type) {
        return StepUntil([&, now = Clock::Uptime()] { return _heard[type] >= now; }, 25);
    }
    static void wait(double seconds) { Wait(static_cast<float>(seconds)); }

    // ---- absences of `seconds`; the opponent continues when he sends `packet`; return when the player's device continues

    double leaveApp(double seconds, const Packet& packet) {
        App::Pause(true);
        _opponent->Send(packet);
        Clock::Advance(seconds);
        App::Pause(false);
        return Clock::Uptime();
    }
    double loseNetwork(double seconds, const Packet& packet) {
        Network::SetReach(Reach::None);
        DropConnection();
        _opponent->Send(packet);
        wait(seconds);
        Network::SetReach(Reach::Local);
        return Clock::Uptime();
    }
    double leaveAppLater(double seconds, const Packet& packet) {
        const double now = Clock::Uptime();
        _opponent->Send(packet);
        wait(1);
        BeAway(seconds);
        return now;
    }
    double freezeLater(double seconds, const Packet& packet) {
        const double now = Clock::Uptime();
        _opponent->Send(packet);
        wait(4);
        Clock::Advance(seconds - 0.2); // a simulated clock only advances by the 0.2 s that a long frame counts
        App::StepFor(seconds);
        return now;
    }

    struct Absence {
        const char* Name;
        double (AwayBetweenPicks::*GoAway)(double seconds, const Packet& packet);
        double Seconds;
        /// When the player's next pick arrives, in seconds after the opponent has continued.
        double PickArrives;
    };
    /// The player is away, and then makes a pick of type `pick`. `secondsUntilClaim`: time limit of the opponent's device for this pick.
    void expectPickAfter(const Absence& absence, const Packet& packet, PacketType pick, double secondsUntilClaim) {
        SCOPED_TRACE(absence.Name);
        const double start = Clock::Uptime(), continued = (this->*absence.GoAway)(absence.Seconds, packet);
        ASSERT_TRUE(hears(pick)) << Ui::Read();
        EXPECT_NEAR(_heard[pick] - start, absence.PickArrives, 0.2);
        // If the opponent has continued only when this device did, his pick may arrive this late.
        wait(continued + secondsUntilClaim - 3 - Clock::Uptime());
        EXPECT_FALSE(Match()->EarlyDisconnectException) << "the player's device has ended the match";
    }
    /// Ends the over in which both players have picked their bowlers.
    void finishOver(std::uint32_t over) {
        _opponent->Send(OpponentDevice::Batter());
        ASSERT_TRUE(StepUntil([] { return Player()->OverSince.has_value(); }, 20));
        EXPECT_TRUE(!Player()->HasScore(1) && Player()->CurrentOverBallStates.empty()) << "the last over's scores are still there";
        EXPECT_FALSE(Player()->DoingEarlyRoundEnds) << "after a late over, all later balls of the player end with 0 runs";
        Player()->GameDisconnectionManager->UpdateBackgroundTime(12); // allowed in each over
        Player()->DoingEarlyRoundEnds = true; // ends all balls of the player with 0 runs
        const std::vector<Logic::RoundScore> balls(6, {over % 2 == 0 ? 1 : -2, over % 2 != 0}); // the players win in turn
        _opponent->SendEndOfOver(balls, over);
        ASSERT_TRUE(hears(PacketType::ReadyToContinueGame)) << Ui::Read();
    }
    static Packet ready(std::uint32_t over) { return Logic::ToPacket(Logic::ReadyToContinueGame{OpponentDevice::Session, over}); }

    std::unique_ptr<OpponentDevice> _opponent;
    std::map<PacketType, double> _heard; // when the player's last packet of each type has arrived at the opponent
    Ear _ear;
};

TEST_F(AwayBetweenPicks, APlayerWhoWasAwayBetweenTwoPicksPicksBeforeTheOpponentClaimsTheWin) {
    using Away = AwayBetweenPicks;
    findOpponent();
    expectPickAfter({"before the first pick", &Away::leaveApp, 6, 7.5}, Logic::ToPacket(Logic::ReadyForGame{}), PacketType::BowlerSelection, 9);
    Match()->GameRunner->GameModel.Settings->Mode.NumberOfOvers = 7;
    expectPickAfter({"between the picks", &Away::leaveApp, 6, 9}, OpponentDevice::Bowler(), PacketType::BatSelection, 10.5);
    std::uint32_t over = 0;
    for (const Absence& absence : {Absence{"left the app before the opponent continued", &Away::leaveApp, 8, 13},
                                   {"had no network when the opponent continued", &Away::loseNetwork, 8, 13},
                                   {"left the app during the pause after the over", &Away::leaveAppLater, 4, 10.7},
                                   {"the app froze during the pause after the over", &Away::freezeLater, 4, 13}}) {
        finishOver(++over);
        if (HasFatalFailure()) return;
        expectPickAfter(absence, ready(over), PacketType::BowlerSelection, 14.5);
        expectPickAfter({"the app froze during the batter's pick", &Away::freezeLater, 4, 8}, OpponentDevice::Bowler(), PacketType::BatSelection,
                        10.5);
    }

    // If he was away for too long, he must accept the opponent's claim, although a new over has begun for him.
    finishOver(++over);
    leaveApp(13, ready(over));
    wait(1.5);
    EXPECT_FALSE(Match()->EarlyDisconnectException);
    _opponent->SendClaim();
    wait(0.2);
    EXPECT_TRUE(Match()->EarlyDisconnectException) << "both players have won";
}

}
