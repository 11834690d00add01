#pragma once
#include "view/game/sides/lone_human_player_view.h"

namespace View {

/// The side of a new player in his two practice balls. Each ball stops just after the perfect moment, until he presses the lesson's button, which
/// hits it. Other taps have no effect. There are no time limits, fees or replays, and a lost connection doesn't end the match.
class TutorialHumanPlayerView final : public LoneHumanPlayerView {
public:
    using LoneHumanPlayerView::LoneHumanPlayerView;

    /// Raised when the ball has stopped in the air and the match is paused.
    Event<> TutorialBallPaused;

    void Pause() override;
    void Resume() override;

private:
    void Start() override;
    Tech::Routine LoadGame() override;
    Tech::Routine SelectBowlersForOver(std::uint32_t over) override;
    Tech::Routine SelectBatForOver(std::uint32_t over) override;
    Tech::Routine PrepareForStartOfOver(std::uint32_t over) override;
    Logic::BallFuture runRound(const Logic::CardCharacter* bowler, const Logic::BowlingAction* delivery, std::uint32_t round) override;

    void waitForLesson(float ballTime);
    void setAnimatorsPaused(bool paused) const;

    bool _isLoaded = false;
};

}
