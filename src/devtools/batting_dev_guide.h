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

/// Where balls of a strike zone leave the bat.
struct DevTargetZones : Engine::Record {
    Field<Logic::BattingStrikeHorizontalZone> horizontalZone{this, "horizontalZone"};
    Field<Logic::BattingStrikeVerticalZone> verticalZone{this, "verticalZone"};
    Field<Engine::Vector3> launchFromLocation{this, "launchFromLocation"};
};

/// On each struck ball, to be looked at.
struct BattingDevDataScript final : Engine::Component {
    Ref<const Logic::BattingAction> rawBatActionData;
    Logic::HitBallLaunchData launchData;
};

/// Strikes a volley of balls with one shot, so that its spread can be seen: a shot that is chosen, or the one that a match would play for two cards.
class BattingDevGuide final : public Engine::Component {
public:
    Field<BattingDevType> currentBatGuideType{this, "currentBatGuideType", BattingDevType::Card_Comparison};
    /// The shot of `Batting_Reference`, by its file's name.
    Field<std::string> battingActionObjectReference{this, "battingActionObjectReference"};
    Field<int> bowlerCardID{this, "bowlerCardID", 1}, bowlerCardLevel{this, "bowlerCardLevel", 1}, deliveryID{this, "deliveryID", 0};
    Field<int> batCardID{this, "batCardID", 1}, batCardLevel{this, "batCardLevel", 1};
    /// The two below take the place of what the cards' levels say.
    Field<bool> overrideCardLevels{this, "overrideCardLevels", false};
    Field<int> timingDifferentialOverride{this, "timingDifferentialOverride", 0}, forceDifferentialOverride{this, "forceDifferentialOverride", 0};
    Field<int> ballCount{this, "ballCount", 10};
    /// In halves of the timing window, by chance between both.
    Field<float> minTimingRange{this, "minTimingRange", -1.f}, maxTimingRange{this, "maxTimingRange", 1.f};
    /// The first is for zones that aren't listed.
    Field<std::vector<DevTargetZones>> devTargetZones{this, "devTargetZones"};
    Field<std::vector<Engine::Gradient>> ballTrailGradients{this, "ballTrailGradients"};
    Field<int> nextSceneToLoadIndex{this, "nextSceneToLoadIndex", 1};

    /// Earlier balls stay where they stopped.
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

    Ref<Tech::Transient> _work; // owns all that waits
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
