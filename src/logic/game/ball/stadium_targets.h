#pragma once
#include "engine/core/maths.h"
#include "logic/game/ball/batting_action.h"
#include <optional>

namespace Logic {

/// The positions in the current stadium at which shots are aimed.
class IStadiumTargets {
public:
    virtual ~IStadiumTargets() = default;
    /// Returns nullopt if the stadium has no target for the zone.
    virtual std::optional<Engine::Vector3> GetTargetForHittingZone(BattingHitZone zone) const = 0;
    /// The targets of the current stadium; null if no stadium is loaded.
    static inline const IStadiumTargets* Instance = nullptr;
};

namespace StadiumTargetSelection {
inline std::optional<Engine::Vector3> GetTargetForHittingZone(BattingHitZone zone) {
    return IStadiumTargets::Instance ? IStadiumTargets::Instance->GetTargetForHittingZone(zone) : std::nullopt;
}
}

/// Estimates runs from the ball's distance in metres. Not used: in a match, the runs depend on the areas of the field that the ball has left.
namespace ScoreHitCalculator {
inline constexpr float DistanceForScore1 = 0.1f, DistanceForScore2 = 30, DistanceForScore3 = 50;
constexpr std::int16_t GetScoreForDistance(float distance) {
    return distance > DistanceForScore3 ? 3 : distance > DistanceForScore2 ? 2 : distance > DistanceForScore1 ? 1 : 0;
}
}

}
