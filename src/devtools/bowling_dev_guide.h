#pragma once
#include "devtools/immediate_gui.h"
#include "engine/scene/fields.h"
#include "logic/game/ball/bowling_action.h"
#include "tech/scene/scope.h"

namespace Logic {
class CricketGameplayBallMover;
}
namespace View {
class BowledBallPhysical;
}

namespace DevTools {

using Engine::Field;
using Engine::Ref;

/// A delivery being edited. Nothing of it reaches the game before `UpdateData`.
struct BowlingActionDev : Logic::BowlingActionData {
    Logic::BowlingAction* bowlingActionData = nullptr;

    void DisplayBowlingActionData(Logic::BowlingAction& action);
    void UpdateData() const;
};

/// Bowls chosen deliveries side by side, each with a trail of its own colour, and lets them be changed. An edited one has its old flight beside it,
/// with a white trail.
class BowlingDevGuide final : public Engine::Component {
public:
    Field<std::vector<std::string>> BowlingActionIDsToShow{this, "BowlingActionIDsToShow", Engine::Optional};
    Field<std::vector<Engine::Gradient>> OrderedActionColours{this, "OrderedActionColours"};
    Field<Engine::Gradient> OldColour{this, "OldColour"};
    // For the scene alone: balls start where a match bowls them.
    Field<Engine::Vector3> StartPosRightHandOver{this, "StartPosRightHandOver", Engine::Vector3{-0.3f, 2.25f, 2.44f}},
        StartPosRightHandAround{this, "StartPosRightHandAround", Engine::Vector3{0.4f, 2.25f, 2.44f}},
        StartPosLeftHandOver{this, "StartPosLeftHandOver", Engine::Vector3{-0.4f, 2.25f, 2.44f}},
        StartPosLeftHandAround{this, "StartPosLeftHandAround", Engine::Vector3{-0.3f, 2.25f, 2.44f}};

    /// Shows what the table holds now; edits that were not bowled are gone.
    void UpdateBallBowling();
    /// Back to how the shown ones flew before anybody edited them.
    void DropEdits();
    /// With the edits, from here on everywhere in this run.
    void DoBallBowling();
    /// All that fly otherwise than the flight table says.
    std::vector<const Logic::BowlingAction*> EditedActions() const;
    /// Also saves edits that weren't bowled yet. `Message` tells the result.
    void SaveUpdatedBowlingActions();
    const std::string& Message() const { return _said; }

    std::vector<BowlingActionDev> testBowlingActions;
    const std::vector<Ref<Logic::CricketGameplayBallMover>>& BowledBalls() const { return bowledBalls; }

private:
    void OnCreate() override;
    void OnDestroy() override { _work->Delete(); }
    Engine::Routine open();
    Engine::Routine setupBowlBalls();
    void removeBalls();
    void draw();
    void drawChoice();

    Ref<Tech::Transient> _work; // owns all that waits
    Tech::Link<Tech::Coroutine> _bowling;
    Ref<Tech::Scope> _testScope; // none while the place loads
    std::vector<const Logic::BowlingAction*> allBowlingActionsTemp;
    std::vector<Ref<View::BowledBallPhysical>> bowledBallPhysicals;
    std::vector<Ref<Logic::CricketGameplayBallMover>> bowledBalls;
    std::vector<Ref<Tech::Timer>> ballTimers;
    std::vector<Logic::BowlingAction> _old; // what the white trails show
    Engine::Handle<ImmediateGui> _gui;
    std::string _said;
};

}
