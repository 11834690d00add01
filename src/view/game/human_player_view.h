#pragma once
#include "logic/game/player_game_input.h"
#include "logic/networking/base_server.h"
#include "view/core/game_audio.h"
#include "view/game/game_split_screen_sequence.h"
#include "view/game/wendrock_player_view.h"

namespace Logic {
class CricketGameplayBallMover;
class CricketGameplayBatter;
class CricketGameplayBowler;
class CricketGameplayHitBall;
}

namespace View {

class BatterPhysical;
class BowlerPhysical;
class GameCameraController;
class GameDisconnectionHandler;

/// The local human's side of a match: what he sees, taps and sends. One for each match; the screens listen to it.
class HumanPlayerView : public WendrockPlayerView {
public:
    // In the order in which they come in an over.
    Event<> BowlerSelectionComplete, BatSelectionBegins, BatSelectionComplete;
    /// The opponent's bowler stands on the field: his card.
    Event<std::uint32_t> BowlerChanged;
    Event<const Logic::BowlingAction*> StartOfRound;
    Event<> StartOfSuperBallRound, BallReleased;
    /// A tap was taken; true is the left half.
    Event<bool> BatterSwing;
    /// With the moment that the tap counts for, in seconds since the ball left the hand.
    Event<const Logic::BowlingAction&, float> BallHitDelegate;
    Event<> BallHit, PlayerDismissal, BallMissed;
    Event<const Logic::BowlingAction&> EndOfBallDelivery;
    Event<> PlayerVictoryBegins, PlayerVictoryComplete;
    /// True: the connection is in trouble late in an over.
    Event<bool> PlayerConnectivityIssues;
    Event<const Logic::EmojiMessage&> EmojiMessageReceived;
    /// Raised in pauses between the picks, for lessons that stop the match there. With a listener an over takes longer.
    Event<> OverInterstitialPaused;
    Event<> PlayerResumed;

    HumanPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType);

    Ref<Logic::CricketGameplayBowler> Bowler;
    Ref<Logic::CricketGameplayBatter> Batter;
    Ref<Logic::CricketGameplayBallMover> BallMover;
    Ref<GameCameraController> GameCam;
    Ref<View::GameAudio> GameAudio;
    Ref<GameSplitScreenSequence> SplitScreenSequence;
    Ref<GameDisconnectionHandler> GameDisconnectionManager;
    Ref<Logic::PlayerGameInput> PlayerInput;
    /// The over's clock, and the one of the pick; none, or deleted, while they don't count.
    Ref<Tech::Timer> TotalOverTimer, TotalCharacterSelectionTimer;
    virtual Ref<Logic::CricketGameplayHitBall> HitBall() const;

    /// The app was away since the last ball began.
    bool DidDoBackgroundDisconnect = false;
    /// Every ball of this over that hasn't begun ends with 0 runs.
    bool DoingEarlyRoundEnds = false;
    bool HasHitBall() const { return _hasHitBallLeft || _hasHitBallRight; }

    // Seconds that each pick of the match took; 99 for one that never came.
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings, OpponentBowlerSelectionTimings, OpponentBatterSelectionTimings;
    // The over as it was batted, an entry a ball: frames off, second of the over's clock, side, angle, shot. Emptied as an over starts.
    std::vector<std::int32_t> PlayerHitTimings, PlayerOverHitTimings, PlayerHitAngles, BatActionArray;
    std::vector<std::string> PlayerHitDirections;

    // The lobby and the screens call these.
    void NotifyReadyForGame();
    /// While the player looks through his cards.
    void SetNewBowler(std::uint32_t id, std::uint32_t level);
    void SetNewBat(std::uint32_t id, std::uint32_t level);
    /// The pick is made, or its clock has run out.
    void ValidateSelectedBowler(const Logic::GameMode& mode) override;
    void ValidateSelectedBat(const Logic::GameMode& mode) override;
    void NotifyOpponentOfEmoji(Logic::EmojiType emoji);
    void ForceInputActive(bool isActive) { _allowInput = isActive; }
    void DoRoundEnd(bool playerWonLastRound, bool isLastRound);
    void ClearAllTimeoutTimers();
    virtual void DoGameVictory(bool hasPlayerWon);
    /// The connection has decided the match.
    void DoEarlyAutoVictory(bool didWin);
    /// Strikes the ball for developers, lessons and the robot.
    virtual void ForceDevScore(int score);

    void Reset() override;
    void Pause() override;
    void Resume() override;

protected:
    bool _allowInput = true, _hasHitBallLeft = false, _hasHitBallRight = false;
};

}
