#pragma once
#include "logic/game/opponents/bot_player_data.h"
#include "logic/game/opponents/opponent_run_over_data.h"
#include "logic/networking/base_server.h"
#include "view/game/sides/wendrock_player_view.h"

namespace Logic {
class CricketGameplayHitBall;
}

namespace View {

class HumanPlayerView;

/// An opponent played on this device. Talks to the match only through packets, exactly those that another device would send, so nobody else
/// needs to know. Strikes with a ball of its own that nobody sees.
class BaseBotPlayerView : public WendrockPlayerView {
public:
    BaseBotPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType, std::string name);

protected:
    /// All that belongs to one ball: the next may begin before this one is told.
    struct Ball {
        const Logic::BowlingAction* Delivery = nullptr;
        /// The runner's number, and the place in the over's lists; a super ball replays any of them.
        std::uint32_t Round = 1;
        std::size_t Source = 0;
        Logic::HitBallLaunchData Launch;
        bool IsOut = false;
    };

    Tech::Routine LoadGame() override;
    Tech::Routine SelectBowlersForOver(std::uint32_t over) override;
    Tech::Routine PrepareForStartOfOver(std::uint32_t over) override;
    Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) override;
    Tech::Routine CheckGameReadyToContinue(std::uint32_t over) override;
    void ValidateSelectedBowler(const Logic::GameMode& mode) override;
    void ValidateSelectedBat(const Logic::GameMode& mode) override;
    void OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message) override;

    /// The ball of the over that is to be played now.
    Ball makeBall(const Logic::CardCharacter& bowler, std::uint32_t round) const;
    /// Takes the deck's level of the card that bats.
    void chooseBatter(std::uint32_t card, const char* who);
    void strikeBall(Ball& ball);
    /// A ball that breaks off counts without runs: the match would wait for it.
    void play(Tech::Routine ball, std::uint32_t round, const Logic::BallFuture& future);
    /// Some seconds after the strike, when the hidden ball has come to rest.
    Logic::RoundScore scoreOf(const Ball& ball) const;
    void sendStrike(const Ball& ball);
    void sendScore(std::uint32_t round, const Logic::RoundScore& score);
    /// Until the local player's over has lasted so long.
    Tech::Routine waitForSecond(int second);
    Tech::Routine waitForSuperBall();
    Tech::Routine waitForReplay();
    /// From its disconnect ball on it says nothing more. Balls count through the whole match.
    bool isSilentFrom(std::uint32_t ball) const { return _selectionData.DisconnectBallNumber - 1 < ball; } // 0 wraps round: never
    float secondsFor(const std::vector<float>& timings, std::uint32_t over, float usual) const {
        return timings.empty() ? usual : timings[(over - 1) % timings.size()];
    }
    Logic::ClientGameRunner& runner() const { return *GameModel->GameRunner; }
    /// None in the tutorial.
    Ref<HumanPlayerView> human() const;
    std::uint32_t ballsAnOver() const;

    const Ref<Logic::IServer> Server;
    const Logic::ModeType _modeType;
    const Logic::OpponentSelectionData _selectionData;
    Logic::OpponentRunOverData _currentOverData;
    Ref<Logic::CricketGameplayHitBall> _localBotHitBall;
    // Of this over, super balls included.
    std::size_t _ballsBegun = 0;
    std::vector<Logic::RoundScore> _overScores;

private:
    void miss(Ball& ball, const Ref<const Logic::BattingAction>& shot, float offset, Logic::BattingShotResult result, bool isOut);

    const Ref<Logic::IScoreGenerator> _scoreGenerator;
};

}
