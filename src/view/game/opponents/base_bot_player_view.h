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

/// Base of the bots, which play the opponent on this device. Sends the same packets as the device of a real opponent. The shots of a bot move an
/// invisible ball, which usually determines their runs.
class BaseBotPlayerView : public WendrockPlayerView {
public:
    BaseBotPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType, std::string name);

protected:
    /// The data of one ball. The next ball may begin before the score of this ball is sent.
    struct Ball {
        const Logic::BowlingAction* Delivery = nullptr;
        /// `Round`: number of the ball in the match's packets. `Source`: index of the ball in the lists of `_currentOverData`; random for a super
        /// ball.
        std::uint32_t Round = 1;
        std::size_t Source = 0;
        /// Number of the ball in the over, from 1. Super balls continue the count, unlike in `Round`.
        std::size_t Number = 1;
        /// Second of the local player's over at which the score is sent. 0 for a super ball: the score is sent as soon as the ball has stopped.
        int ScoreSecond = 0;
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

    /// Creates the data of a ball. `round`: the ball's number, from 1.
    Ball makeBall(const Logic::CardCharacter& bowler, std::uint32_t round);
    /// Picks the card of the next batter, with the card's level in the deck. `who`: the bot's name in the log.
    void chooseBatter(std::uint32_t card, const char* who);
    void strikeBall(Ball& ball);
    /// Runs the coroutine that plays `ball`. If an error prevents the ball's score, sends 0 runs, because the match would wait forever for the score.
    void play(Tech::Routine routine, const Ball& ball, const Logic::BallFuture& future);
    /// Returns the ball's score. Call it some seconds after the shot, when the invisible ball has stopped.
    Logic::RoundScore scoreOf(const Ball& ball) const;
    void sendStrike(const Ball& ball);
    void sendScore(const Ball& ball, const Logic::RoundScore& score);
    /// Waits until the local player's over has lasted for `second` seconds, or has ended.
    Tech::Routine waitForSecond(int second);
    Tech::Routine waitForSuperBall();
    Tech::Routine waitForReplay();
    /// True from the ball at which the bot simulates a lost connection. `ball` is counted from the beginning of the match.
    bool isSilentFrom(std::uint32_t ball) const { return _selectionData.DisconnectBallNumber != 0 && ball >= _selectionData.DisconnectBallNumber; }
    float secondsFor(const std::vector<float>& timings, std::uint32_t over, float usual) const {
        return timings.empty() ? usual : timings[(over - 1) % timings.size()];
    }
    Logic::ClientGameRunner& runner() const { return *GameModel->GameRunner; }
    /// The local player's side.
    HumanPlayerView& human() const;
    std::uint32_t ballsAnOver() const;

    const Ref<Logic::IServer> Server;
    const Logic::ModeType _modeType;
    const Logic::OpponentSelectionData _selectionData;
    Logic::OpponentRunOverData _currentOverData;
    Ref<Logic::CricketGameplayHitBall> _localBotHitBall;
    // The current over, including super balls: number of balls that have begun, and the scores that were sent, by `Ball::Number`.
    std::size_t _ballsBegun = 0;
    std::map<std::size_t, Logic::RoundScore> _overScores;

private:
    std::size_t chooseBowler(std::uint32_t over) const;
    void miss(Ball& ball, const Ref<const Logic::BattingAction>& shot, float offset, Logic::BattingShotResult result, bool isOut);

    const Ref<Logic::IScoreGenerator> _scoreGenerator;
};

}
