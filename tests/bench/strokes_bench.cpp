// module: view
// Prints the runs of each shot, for taps from six frames early to six frames late. Each shot is played with the game's physics, at all stadiums,
// against balls of each speed, aimed at its target and 8 degrees to either side. Fails if a perfect tap isn't a six, or if a better tap gives fewer
// runs.
//     strokes_bench [TIMING [FORCE]]     how much better the batter's card is: -30 to 30. Default: 0; for FORCE, the value of TIMING
#include "engine/core/console.h"
#include "generated/assets/asset_keys.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/cricket_batting_calculations.h"
#include "logic/game/ball/stadium_targets.h"
#include "logic/game/ball/tap_clock.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/bench/processes.h"
#include "tests/bench/struck_balls.h"
#include "view/core/content_system.h"
#include "view/game/cricketers/batting_action_object.h"
#include <cstdio>
#include <map>
#include <set>

using namespace Logic;

namespace {

constexpr int Frames = 6, Spread = 8;
const int Stadiums = View::ContentSystem::StadiumCount();

/// The lowest and highest number of runs in a cell of the table.
struct Range {
    int Least = 9, Most = -9;
    void Add(int runs) {
        Least = std::min(Least, runs);
        Most = std::max(Most, runs);
    }
};
using Row = std::array<Range, 2 * Frames + 1>;

using Shots = std::map<std::string, Engine::Ref<const BattingAction>>;
using Kind = std::array<int, 3>;
Kind kindOf(const BattingAction& shot) {
    return {static_cast<int>(shot.HittingZone), static_cast<int>(shot.HorizontalStrikeZone), static_cast<int>(shot.VerticalStrikeZone)};
}

struct Strokes {
    GameScreenModel Model;
    const StruckBalls Struck{2 * Frames + 1}; // one ball for each tested time of the tap
    int Timing = 0, Force = 0;
    bool IsFair = true;

    void Play(const BattingAction& shot, const BowlingAction& delivery, int angle, Row& row) {
        const auto aim = std::shared_ptr<const BattingAction>(std::shared_ptr<void>(), &shot);
        const float perfect = TimingOf(delivery.DeliverySpeed).BallPerfectTime;
        for (int frame = -Frames; frame <= Frames; ++frame) {
            const auto& ball = Struck.Balls[static_cast<std::size_t>(frame + Frames)];
            ball->ResetBall(true, true);
            const auto hit =
                CricketBattingCalculations::GetLaunchData(Model, delivery, TapClock::StrikeTime(frame, delivery.DeliverySpeed) - perfect, aim, angle,
                                                          BallFlight::ReleasePoint(delivery.BallHand, delivery.DeliveryApproach), Timing, Force);
            if (hit.battingShotResult == BattingShotResult::BallHit) ball->LaunchBall(hit);
        }
        Struck.Fly();
        const auto runs = [this](int frame) {
            return static_cast<int>(Struck.Balls[static_cast<std::size_t>(frame + Frames)]->GetTriggerHitValues());
        };
        for (int frame = -Frames; frame <= Frames; ++frame) row[static_cast<std::size_t>(frame + Frames)].Add(runs(frame));
        bool isFair = runs(0) == 6;
        for (int frame = 1; frame <= Frames; ++frame) isFair = isFair && runs(frame) <= runs(frame - 1) && runs(-frame) <= runs(1 - frame);
        if (isFair) return;
        IsFair = false;
        std::printf("FAILED: shot %d at %d degrees, ball %s:", shot.BatActionID, angle, delivery.BowlingActionID.c_str());
        for (int frame = -Frames; frame <= Frames; ++frame) std::printf(" %d", runs(frame));
        std::printf("\n");
    }

    /// Plays all shots at a stadium and writes a row of runs for each. Shots that only differ in their animation are played once.
    void PlayAt(int level, const Shots& shots, Row* rows) {
        const auto stadium = Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("scenes/Levels/Level_" + std::to_string(level)));
        std::set<Kind> played;
        for (const auto& [name, shot] : shots) {
            Row& row = *rows++;
            if (shot->HitForce == 0 || !played.insert(kindOf(*shot)).second) continue;
            const bool isLeft = shot->BatActionHandedness == BowlerHand::Left;
            const auto target = StadiumTargetSelection::GetTargetForHittingZone(shot->HittingZone);
            const int aim = static_cast<int>(CricketBattingCalculations::GetHitAngleTargetForShot({isLeft ? -0.46f : 0, 0, 20}, target.value()));
            std::set<BowlerSpeed> speeds;
            for (const auto& [key, delivery] : AllBowlingFlights::BowlingFlights()) {
                if (delivery.BatterHand != shot->BatActionHandedness ||
                    delivery.BattingStrikeZone != NewBattingStrikeZone{shot->HorizontalStrikeZone, shot->VerticalStrikeZone} ||
                    !speeds.insert(delivery.DeliverySpeed).second)
                    continue;
                for (const int spread : {-Spread, 0, Spread}) Play(*shot, delivery, aim + spread, row);
            }
        }
        stadium.Destroy();
    }
};

}

int main(int argc, char** argv) {
    Engine::Console::ShowFrom(Engine::LogKind::Error);
    MetaData::Initialise(false);
    MetaData::Instance->LoadData();
    using namespace Generated::_Assets;
    Shots shots;
    for (const auto key : Engine::AllOf<_Game::BattingActions>())
        shots[Engine::NameOf(key)] = Engine::Assets::LoadNow<View::BattingActionObject>("Game/BattingActions/" + Engine::NameOf(key))->GetData();
    for (const auto key : Engine::AllOf<_Game::_BattingActions::Alternate_Shots>())
        shots[Engine::NameOf(key)] = Engine::Assets::LoadNow<View::ShotObject>("Game/BattingActions/Alternate_Shots/" + Engine::NameOf(key))->Shot();

    Strokes strokes;
    strokes.Timing = argc > 1 ? std::atoi(argv[1]) : 0;
    strokes.Force = argc > 2 ? std::atoi(argv[2]) : strokes.Timing;
    const auto all = shared<Row>(Stadiums * shots.size());
    const bool isFair = inProcesses(Stadiums, [&](int stadium) {
        strokes.PlayAt(stadium + 1, shots, &all[static_cast<std::size_t>(stadium) * shots.size()]);
        return strokes.IsFair;
    });
    std::map<Kind, Row> rows; // shots that only differ in their animation share a row
    for (std::size_t i = 0; i < all.size(); ++i) {
        const auto& shot = *std::next(shots.begin(), static_cast<std::ptrdiff_t>(i % shots.size()))->second;
        for (std::size_t frame = 0; frame < all[i].size(); ++frame)
            if (const auto [least, most] = all[i][frame]; least <= most)
                for (const int runs : {least, most}) rows[kindOf(shot)][frame].Add(runs);
    }

    std::printf("%-48s", "frames too early (-) or too late");
    for (int frame = -Frames; frame <= Frames; ++frame) std::printf("%5d", frame);
    for (const auto& [name, shot] : shots) {
        if (shot->HitForce == 0) continue;
        std::printf("\n%-48s", name.c_str());
        for (const auto& [least, most] : rows.at(kindOf(*shot)))
            std::printf("%5s", least == most ? std::to_string(least).c_str() : (std::to_string(least) + "-" + std::to_string(most)).c_str());
    }
    std::printf("\n%s\n", isFair ? "a better tap never gives fewer runs" : "FAILED: a better tap gives fewer runs, or a perfect one isn't a six");
    return isFair ? 0 : 1;
}
