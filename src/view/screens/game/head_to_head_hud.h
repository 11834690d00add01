#pragma once
#include "logic/game/sides/player_data.h"
#include "view/screens/game/game_ball_score_view.h"

namespace View {

/// A batter and the bowler whom he faces: IDs and levels of their cards.
struct MatchUp {
    std::uint32_t Bowler = 0, BowlerLevel = 0, Batter = 0, BatterLevel = 0;
};

/// The HUD of a match between two players: scores, balls, overs won, and how their cards compare. Only displays data, and doesn't access the match.
class HeadToHeadHud final : public Tech::Service {
public:
    enum class Side { Player, Opponent };

    HeadToHeadHud(HeadToHeadGameplayLayout& layout, std::uint32_t overs);

    void ShowPlayer(Side side, const Logic::PlayerData& player, int trophies, const Engine::Ref<Engine::Sprite>& avatar);
    void SetScore(Side side, const std::string& text);

    void StartOver();
    /// `own`: the player's batter against the opponent's bowler. `other`: the opponent's batter against the player's bowler.
    void ShowMatchUps(const MatchUp& own, const MatchUp& other);
    /// `lostPower`: share of the hitting power that is lost by fatigue, 0..0.5.
    void StartBall(bool isSuperBall, float lostPower);
    /// Hides details that the player has no time to read during a ball.
    void ReleaseBall();
    void StartSuperBall();
    void ShowBalls(Side side, const std::map<std::uint32_t, GameplayBallState>& balls);
    void ShowBallScore(Side side, const Logic::RoundScore& ball, int overScore);

    /// true: enlarges the opponent's part of the split screen, while nothing happens in the player's part.
    void SetOpponentForward(bool isForward);
    /// Call it when a packet from the opponent has arrived, or when his ball is shown. After 7.5 s without this call, his score counts as provisional
    /// if it isn't complete.
    void OpponentHeard();
    void OpponentSilent();
    /// Darkens the opponent's part of the split screen during the player's own ball.
    void PauseOpponent();
    void SetPlayerConnection(bool isPoor);
    void ShowOverClock(float secondsLeft);
    void ShowDeveloperClock(std::optional<float> secondsLeft);

    struct OverResult {
        /// Number of the next over.
        std::uint32_t NextOver = 1;
        int OwnOvers = 0, OtherOvers = 0;
        bool HasWonOver = false, IsMatchOver = false, HasWonMatch = false;
    };
    /// Makes room for the over's result. The score of the last ball stays visible.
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
    const int _overs; // number of overs of the match
    std::map<Side, Engine::Ref<GameBallScoreView>> _ballScores;
    std::map<Side, std::map<std::uint32_t, GameplayBallState>> _balls;
    MatchUp _own, _other;
    // restarted by `awaitOpponent`; when it elapses, the opponent's score counts as provisional if it isn't complete
    Engine::Ref<Tech::Timer> _silence;
    bool _isPlayerConnectionPoor = false, _isOpponentConnectionPoor = false;
};

}
