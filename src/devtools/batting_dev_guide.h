#pragma once
#include "devtools/immediate_gui.h"
#include "engine/scene/fields.h"
#include "logic/game/ball/batting_action.h"
#include "tech/scene/scope.h"
#include "view/game/cricketers/batting_action_object.h"

namespace Logic {
class CricketGameplayHitBall;
}
namespace View {
class HitBallPhysical;
}

namespace DevTools {

using Engine::Field;
using Engine::Ref;

enum class BattingDevType : std::int32_t { Batting_Reference = 0, Card_Comparison = 1 };

/// The point from which balls of one strike zone leave the bat.
struct DevTargetZones : Engine::Record {
    Field<Logic::BattingStrikeHorizontalZone> horizontalZone{this, "horizontalZone"};
    Field<Logic::BattingStrikeVerticalZone> verticalZone{this, "verticalZone"};
    Field<Engine::Vector3> launchFromLocation{this, "launchFromLocation"};
};

/// Added to each struck ball, for debugging.
struct BattingDevDataScript final : Engine::Component {
    Ref<const Logic::BattingAction> rawBatActionData;
    Logic::HitBallLaunchData launchData;
};

/// Hits several balls with the same shot, to show how they spread. The shot is chosen directly, or by a batter's card and a bowler's delivery.
class BattingDevGuide final : public Engine::Component {
public:
    Field<BattingDevType> currentBatGuideType{this, "currentBatGuideType", BattingDevType::Card_Comparison};
    /// File name of the shot for `Batting_Reference`.
    Field<std::string> battingActionObjectReference{this, "battingActionObjectReference"};
    Field<int> bowlerCardID{this, "bowlerCardID", 1}, bowlerCardLevel{this, "bowlerCardLevel", 1}, deliveryID{this, "deliveryID", 0};
    Field<int> batCardID{this, "batCardID", 1}, batCardLevel{this, "batCardLevel", 1};
    /// true: the next two values replace the skill differences of the cards.
    Field<bool> overrideCardLevels{this, "overrideCardLevels", false};
    Field<int> timingDifferentialOverride{this, "timingDifferentialOverride", 0}, forceDifferentialOverride{this, "forceDifferentialOverride", 0};
    Field<int> ballCount{this, "ballCount", 10};
    /// The timing of each hit is random in this range. -1: start of the timing window, 0: perfect, 1: end of the window.
    Field<float> minTimingRange{this, "minTimingRange", -1.f}, maxTimingRange{this, "maxTimingRange", 1.f};
    /// The first element is also used for strike zones that aren't listed.
    Field<std::vector<DevTargetZones>> devTargetZones{this, "devTargetZones"};
    Field<std::vector<Engine::Gradient>> ballTrailGradients{this, "ballTrailGradients"};
    Field<int> nextSceneToLoadIndex{this, "nextSceneToLoadIndex", 1};

    /// Launches new balls. The balls of earlier launches stay visible.
    void LaunchBalls();
    void ClearOldBalls();
    void SwapScene();

    const std::vector<Ref<Logic::CricketGameplayHitBall>>& HitBalls() const { return hitBalls; }

private:
    struct Named {
        std::string Name;
        Ref<const Logic::BattingAction> Shot;
    };

    void OnCreate() override;
    void OnDestroy() override { _work->Delete(); }
    Engine::Routine open();
    Engine::Routine swap();
    Engine::Routine volley();
    void choose();
    Logic::HitBallLaunchData strike(Engine::Vector3 from) const;
    void draw();

    Ref<Tech::Transient> _work; // owns all coroutines
    Ref<Tech::Scope> _testScope;
    std::vector<Named> _allBatActions;
    Ref<const Logic::BattingAction> usedBattingAction;
    std::vector<Ref<View::HitBallPhysical>> hitBallPhysicals;
    std::vector<Ref<Logic::CricketGameplayHitBall>> hitBalls;
    Tech::Link<Tech::Coroutine> _volley, _swap;
    Engine::Handle<ImmediateGui> _gui;
    std::string bowlerText, batText, deliveryText, batActionText;
};

}

NAMES_OF(DevTools::BattingDevType, Batting_Reference, Card_Comparison);
