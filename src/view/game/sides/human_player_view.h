#pragma once
#include "logic/game/ball/player_game_input.h"
#include "logic/game/card_picks.h"
#include "logic/game/connection/match_clocks.h"
#include "logic/game/pick_steps.h"
#include "logic/screens/screen_types.h"
#include "view/core/game_audio.h"
#include "view/game/ball/wicket.h"
#include "view/game/sides/game_split_screen_sequence.h"
#include "view/game/sides/wendrock_player_view.h"

namespace Logic {
class ClientGameRunner;
}

namespace View {

class CinematicIntroView;
class CinematicVictoryView;

/// The local player's side of a match: shows his balls, handles his taps and sends his packets. Created for each match; the screens subscribe to its
/// events. The code in `logic/game/connection` handles lost connections, and then decides the winner.
class HumanPlayerView : public WendrockPlayerView, public Logic::PickSteps, public Logic::LocalSide {
public:
    /// Pause before a super ball in seconds. Bots wait equally long.
    static constexpr float SuperBallWaitSeconds = 7;

    // `PickSteps` contains the events of the picks.
    /// Raised with the card's ID when the opponent's bowler has loaded.
    Event<std::uint32_t> BowlerChanged;
    Event<const Logic::BowlingAction*> StartOfRound;
    Event<> StartOfSuperBallRound, BallReleased;
    /// Raised when a tap was accepted. True: the tap was on the left half of the screen.
    Event<bool> BatterSwing;
    /// Raised for each accepted tap, even if it misses, with its time in seconds after the release, rounded to the frames of `TapClock`.
    Event<const Logic::BowlingAction&, float> BallHitDelegate;
    Event<> BallHit, PlayerDismissal, BallMissed;
    Event<const Logic::BowlingAction&> EndOfBallDelivery;
    Event<> PlayerVictoryBegins, PlayerVictoryComplete;
    Event<const Logic::EmojiMessage&> EmojiMessageReceived;
    /// Raised three times before an over, so that lessons can pause the match: when the bowler's pick has begun, before the time for the batter's
    /// pick starts, and after the batter's pick. If there is a listener, the match first waits 0.1 s, 2 s and 2 s.
    Event<> OverInterstitialPaused;
    Event<> PlayerResumed;

    HumanPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType);

    const Ref<View::Wicket> Wicket;
    // Short names for the parts of `Wicket`.
    const Ref<Logic::CricketGameplayBowler>& Bowler = Wicket->Bowler;
    const Ref<Logic::CricketGameplayBatter>& Batter = Wicket->Batter;
    const Ref<Logic::CricketGameplayBallMover>& BallMover = Wicket->BallMover;
    const Ref<GameCameraController>& GameCam = Wicket->GameCam;
    const Ref<Logic::CricketGameplayHitBall>& HitBall = Wicket->HitBall;
    Ref<View::GameAudio> GameAudio;
    Ref<GameSplitScreenSequence> SplitScreenSequence;
    Ref<Logic::PlayerGameInput> PlayerInput;
    Ref<Logic::MatchClocks> Clocks;

    bool HasHitBall() const { return _hasHitBallLeft || _hasHitBallRight; }

    // Data of the player's taps in this over, with at most one entry for each ball. `PlayerHitTimings`: frames between the perfect moment and the
    // tap. `PlayerOverHitTimings`: seconds since the start of the over. `PlayerHitAngles`: angles of the shots in degrees. `BatActionArray`: IDs of
    // the shots. `PlayerHitDirections`: "l", "r", or empty without a tap.
    std::vector<std::int32_t> PlayerHitTimings, PlayerOverHitTimings, PlayerHitAngles, BatActionArray;
    std::vector<std::string> PlayerHitDirections;

    void NotifyReadyForGame();
    /// Selects a card without sending it. The player can select another card until `ValidateSelectedBowler` or `ValidateSelectedBat` is called.
    void SetNewBowler(std::uint32_t id, std::uint32_t level) { _picks->SetNewBowler(id, level); }
    void SetNewBat(std::uint32_t id, std::uint32_t level) { _picks->SetNewBat(id, level); }
    /// Sends the selected card. Called when the player has confirmed the card, or when his time is up.
    void ValidateSelectedBowler(const Logic::GameMode& mode) override;
    void ValidateSelectedBat(const Logic::GameMode& mode) override;
    void NotifyOpponentOfEmoji(Logic::EmojiType emoji);
    void ForceInputActive(bool isActive) { _allowInput = isActive; }
    void DoRoundEnd(bool playerWonLastRound, bool isLastRound);
    void ClearAllTimeoutTimers() { Clocks->EndAll(); }
    virtual void DoGameVictory(bool hasPlayerWon);
    void DoEarlyAutoVictory(bool didWin) override;
    /// Hits the ball with a timing that should bring this score. For developers and lessons.
    void ForceDevScore(int score);

    void EndRoundEarly(std::uint32_t round) override;
    bool HasScore(std::uint32_t round) const override { return IsRoundScoreReceived(round); }
    bool IsWatchingOpponent() const override { return SplitScreenSequence->SequenceIsRunning(); }
    void NoteMissingBowler() override { PreviousOpponentBowlerIDs.push_back(0); }

    void Reset() override;
    void Resume() override;

protected:
    void Start() override;
    Tech::Routine LoadGame() override;
    Ref<Transient> StartRound(std::uint32_t round) override;
    Logic::BallFuture runRound(const Logic::CardCharacter* bowler, const Logic::BowlingAction* delivery, std::uint32_t round) override;
    Tech::Routine SelectBowlersForOver(std::uint32_t over) override;
    Tech::Routine SelectBatForOver(std::uint32_t over) override;
    Tech::Routine PrepareForStartOfOver(std::uint32_t over) override;
    Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) override;
    Tech::Routine CheckGameReadyToContinue(std::uint32_t over) override;
    void OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message) override;

    const Ref<Logic::IServer> Server;
    const Logic::ModeType _currentGameModeType;
    Ref<Logic::CardPicks> _picks;
    bool _allowInput = true, _hasHitBallLeft = false, _hasHitBallRight = false;

    Logic::ClientGameRunner& runner() const { return *GameModel->GameRunner; }
    /// True in a new player's first match, between the lessons.
    bool isFirstMatch() const { return _currentGameModeType == Logic::ModeType::FirstMatchMode; }
    /// False in the practice lesson and in events, which have no split screen.
    bool hasOpponent() const { return _currentGameModeType != Logic::ModeType::Tutorial && _currentGameModeType != Logic::ModeType::Limited_Attempt; }
    void loadBalls();
    void setupBalls();
    void showProgress(float progress) const;
    /// Loads everything that was requested before, then the sounds.
    Tech::Routine loadContent();
    Tech::Routine createBowler(std::uint32_t card);
    Tech::Routine createBatter(std::uint32_t card);
    /// Starts the coroutine `_intro`, which shows the bowlers and the batters, and then the field.
    Ref<Tech::Coroutine> introduce(std::uint32_t over);
    /// Starts a ball and returns the future of its score, for which the match's runner waits.
    Logic::BallFuture startBall(const Logic::BowlingAction* delivery, std::uint32_t round);
    const Ref<BowlerPhysical>& _bowlerPhysical = Wicket->BowlerPhysical;
    const Ref<BatterPhysical>& _batterPhysical = Wicket->BatterPhysical;

private:
    /// How long the view waits for the confirmation of a sent score, in seconds.
    static constexpr float ConfirmationSeconds = 500;

    void moveTo(Logic::GameScreenType screen);

    // Set-up, picks and the start of an over: human_player_view.cpp
    Tech::Routine loadCamera();
    void loadPhysicals();
    void setupGame();
    void beginMatch();
    void takeFees() const;
    void postMatchLog() const;
    Tech::Routine pauseForLesson(int milliseconds);
    void hideLoadingScreen();
    void beginPicks();
    Tech::Routine doGameIntro(std::uint32_t over);
    Tech::Routine showIntro(std::uint32_t over);
    void endIntro();
    double logLoading(int step) const;
    void countLoading(int step) const;
    void createPlayers();

    // The ball: human_player_view_ball.cpp
    void prepareSuperBall();
    Tech::Routine playBall(const Logic::BowlingAction* delivery, std::uint32_t round);
    void sendScore(std::uint32_t round, const Logic::RoundScore& score);
    Tech::Routine waitForReplay(const Logic::BowlingAction* delivery, std::uint32_t round);
    Logic::BallFuture beginRound(const Logic::BowlingAction* delivery, std::uint32_t round);
    void endRoundIfBrokenOff(Tech::Coroutine& ball, std::uint32_t round);
    void resetBall(const Logic::BowlingAction* delivery);
    const Logic::BallFuture& awaitedScore();
    void checkTap(float ballTime);
    void passHitInput(float ballTime);
    void tellStrike(const Logic::BowlingAction& delivery, std::uint32_t round);
    Logic::RoundScore takeScore();
    void sendStrike(const Logic::HitBallLaunchData& strike);
    void noteTap(int frames, std::string side);
    template <class T> void noteForBall(std::vector<T>& list, T value);

    // The end of over and match: human_player_view_end.cpp
    Tech::Routine winEarly();
    void showVictory(bool hasPlayerWon);
    void endFirstMatch();

    const Ref<Logic::IScoreGenerator> _scoreGenerator;
    /// Future of the current ball's score, for which the match's runner waits.
    Logic::BallFuture _currentRoundScore;
    Ref<Tech::Coroutine> _ball;
    Ref<CinematicIntroView> _introView;
    Ref<CinematicVictoryView> _victoryCinematic;
    Ref<Tech::Coroutine> _cameraLoad, _intro;
    /// The coroutines that load the figures of the current over. Empty before the first over.
    std::vector<Ref<Tech::Coroutine>> _playerCreations;
    bool _keepsLoadingScreen = false;
};

}
