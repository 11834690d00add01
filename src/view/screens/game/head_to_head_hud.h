#pragma once
#include "logic/game/sides/player_data.h"
#include "view/screens/game/game_ball_score_view.h"

namespace View {

/// A bat against a bowler: their cards and levels.
struct MatchUp {
    std::uint32_t Bowler = 0, BowlerLevel = 0, Batter = 0, BatterLevel = 0;
};

/// What two who play each other read while they bat: who leads, ball by ball and over by over, and what their cards are worth against each
/// other. It knows how things look, and nothing of the match.
class HeadToHeadHud final : public Tech::Service {
public:
    enum class Side { Player, Opponent };

    HeadToHeadHud(HeadToHeadGameplayLayout& layout, std::uint32_t overs);

    void ShowPlayer(Side side, const Logic::PlayerData& player, int trophies, const Engine::Ref<Engine::Sprite>& avatar);
    void SetScore(Side side, const std::string& text);

    void StartOver();
    /// The player's bat, and the other side's bat, each against the bowler that the other has sent.
    void ShowMatchUps(const MatchUp& own, const MatchUp& other);
    /// `lostPower`: 0..1, what a tired arm no longer has.
    void StartBall(bool isSuperBall, float lostPower);
    /// From here on there is no time to read.
    void ReleaseBall();
    void StartSuperBall();
    void ShowBalls(Side side, const std::map<std::uint32_t, GameplayBallState>& balls);
    void ShowBallScore(Side side, const Logic::RoundScore& ball, int overScore);

    // Whether the other side is heard of. After 7.5 s of silence its score counts as provisional.
    /// Its picture is what there is to see for a while.
    void SetOpponentForward(bool isForward);
    void OpponentHeard();
    void OpponentSilent();
    /// The player's own ball comes first.
    void PauseOpponent();
    void SetPlayerConnection(bool isPoor);
    void ShowOverClock(float secondsLeft);
    void ShowDeveloperClock(std::optional<float> secondsLeft);

    struct OverResult {
        /// Of the over that comes next.
        std::uint32_t NextOver = 1;
        int OwnOvers = 0, OtherOvers = 0;
        bool HasWonOver = false, IsMatchOver = false, HasWonMatch = false;
    };
    /// Makes room for the result; the last ball's score still stands.
    void EndOver();
    void ShowOverResult(const OverResult& result);
    void HideOverResult();

protected:
    void Start() override;

private:
    struct Parts;
    Parts partsOf(Side side) const;
    void showRow(Side side);
    void setGrey(bool isGrey);
    void awaitOpponent();
    void forgetTroubles();
    void showPower(float lostPower);

    const Handle<HeadToHeadGameplayLayout> _layout;
    const int _overs; // of the match
    std::map<Side, Engine::Ref<GameBallScoreView>> _ballScores;
    std::map<Side, std::map<std::uint32_t, GameplayBallState>> _balls;
    MatchUp _own, _other;
    Engine::Ref<Tech::Timer> _silence; // of the other side
    bool _isPlayerPoor = false, _isOpponentPoor = false;
};

}
