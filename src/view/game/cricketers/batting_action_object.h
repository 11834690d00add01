#pragma once
#include "engine/scene/fields.h"
#include "logic/game/ball/batting_action.h"

namespace View {

using Engine::Field;
using Engine::Ref;

/// How the timing of the tap affects a shot. All shots except misses use the same file.
struct ShotTimingObject : Engine::DataAsset {
    Field<Engine::Curve> HitForceTimingCurve{this, "HitForceTimingCurve"}, HitElevationTimingCurve{this, "HitElevationTimingCurve"};
};

/// A shot, read from a file written by tools/make_batting_actions.py.
class ShotObject : public Engine::DataAsset {
public:
    const Ref<const Logic::BattingAction>& Shot();

protected:
    virtual std::vector<Ref<const Logic::BattingAction>> alternates() const { return {}; }

private:
    Field<std::int32_t> BatActionID{this, "BatActionID"};
    Field<std::string> BatActionStyle{this, "BatActionStyle"};
    Field<Logic::BowlerHand> BatActionHandedness{this, "BatActionHandedness"};
    // The file of a miss contains none of the following values.
    Field<Logic::BattingHitZone> HittingZone{this, "HittingZone", Engine::Optional};
    Field<Logic::BattingStrikeHorizontalZone> HorizontalStrikeZone{this, "HorizontalStrikeZone", Engine::Optional};
    Field<Logic::BattingStrikeVerticalZone> VerticalStrikeZone{this, "VerticalStrikeZone", Engine::Optional};
    Field<std::uint32_t> TimingID{this, "TimingID", Engine::Optional};
    Field<std::int32_t> swingAnimationID{this, "swingAnimationID", Engine::Optional};
    Field<float> HitForce{this, "HitForce", Engine::Optional}, MaxAngleOffset{this, "MaxAngleOffset", Engine::Optional};
    Field<Ref<ShotTimingObject>> Timing{this, "Timing", Engine::Optional};
    Field<std::vector<Logic::BallType>> BannedBallTypes{this, "BannedBallTypes", Engine::Optional};
    Ref<const Logic::BattingAction> _shot;
};

/// A shot, and alternative shots that may be played instead.
class BattingActionObject final : public ShotObject {
public:
    const Ref<const Logic::BattingAction>& GetData() { return Shot(); }

private:
    std::vector<Ref<const Logic::BattingAction>> alternates() const override;
    Field<std::vector<Ref<ShotObject>>> Alternates{this, "Alternates", Engine::Optional};
};

}
