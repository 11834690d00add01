#pragma once
#include "view/game/sides/lone_human_player_view.h"

namespace View {

/// A new player's first two balls. Each stops just after its perfect moment and waits until the lesson strikes it; taps do nothing.
/// There are no clocks, no fees, no replays and nothing that the connection could decide.
class TutorialHumanPlayerView final : public LoneHumanPlayerView {
public:
    using LoneHumanPlayerView::LoneHumanPlayerView;

    /// The ball hangs in the air, and the match stands still.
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
