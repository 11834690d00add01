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

/// A delivery that is being edited. `UpdateData` applies the changes to the game.
struct BowlingActionDev : Logic::BowlingActionData {
    Logic::BowlingAction* bowlingActionData = nullptr;

    void DisplayBowlingActionData(Logic::BowlingAction& action);
    void UpdateData() const;
};

/// Bowls several deliveries at the same time, with trails of different colours, and lets developers edit them. The original flight of an edited
/// delivery is also shown, with a white trail.
class BowlingDevGuide final : public Engine::Component {
public:
    Field<std::vector<std::string>> BowlingActionIDsToShow{this, "BowlingActionIDsToShow", Engine::Optional};
    Field<std::vector<Engine::Gradient>> OrderedActionColours{this, "OrderedActionColours"};
    Field<Engine::Gradient> OldColour{this, "OldColour"};
    // Not used: balls start at the same points as in a match.
    Field<Engine::Vector3> StartPosRightHandOver{this, "StartPosRightHandOver", Engine::Vector3{-0.3f, 2.25f, 2.44f}},
        StartPosRightHandAround{this, "StartPosRightHandAround", Engine::Vector3{0.4f, 2.25f, 2.44f}},
        StartPosLeftHandOver{this, "StartPosLeftHandOver", Engine::Vector3{-0.4f, 2.25f, 2.44f}},
        StartPosLeftHandAround{this, "StartPosLeftHandAround", Engine::Vector3{-0.3f, 2.25f, 2.44f}};

    /// Reads the shown deliveries from the table again. Discards edits that weren't bowled yet.
    void UpdateBallBowling();
    /// Restores the original values of the shown deliveries, and bowls them.
    void DropEdits();
    /// Applies the edits of all shown deliveries to the game, until the program exits, and bowls these deliveries.
    void DoBallBowling();
    /// Returns all deliveries that differ from the flight table.
    static std::vector<const Logic::BowlingAction*> EditedActions();
    /// Writes all edited deliveries to the source code, including edits that weren't bowled yet. `Message` then returns the result.
    void SaveUpdatedBowlingActions();
    const std::string& Message() const { return _message; }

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
    /// The colour of a shown delivery's trail.
    const Engine::Gradient& colourOf(std::size_t shown) const { return OrderedActionColours.Get().at(shown % OrderedActionColours.Get().size()); }

    Ref<Tech::Transient> _work; // owns all coroutines
    Tech::Link<Tech::Coroutine> _bowling;
    Ref<Tech::Scope> _testScope;
    std::vector<Ref<View::BowledBallPhysical>> bowledBallPhysicals;
    std::vector<Ref<Logic::CricketGameplayBallMover>> bowledBalls;
    std::vector<Logic::BowlingAction> _old; // the original flights of edited deliveries, with white trails
    Engine::Handle<ImmediateGui> _gui;
    std::string _message;
};

}
