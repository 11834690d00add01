// module: view
// Tests the tutorial's advice to tap when the ball's shadow is on the white line. Simulated players follow this advice at the first two stadiums,
// with the cards that are common there, and always tap on the correct side. Prints their runs from 200 balls for taps with different random errors.
// Fails if taps with a standard deviation of 40 ms give fewer than 800 runs.
//     shadow_bench [BALLS]     simulated balls per printed row; default: 1200
#include "engine/core/console.h"
#include "engine/core/dice.h"
#include "logic/core/globals.h"
#include "logic/game/ball/delivery_calculator.h"
#include "logic/screens/models/screen_models.h"
#include "tech/general/random.h"
#include "tests/bench/batting_nets.h"
#include "tests/bench/processes.h"
#include "tests/view/game/shadow_watcher.h"
#include <cstdio>
#include <random>

using namespace Logic;

namespace {

constexpr int Places = 2, Scatters[] = {0, 40, 80}, Asked = 40, Least = 800;

struct Tally {
    int Runs = 0, Balls = 0, Sixes = 0;
};

struct Robot {
    BattingNets Nets{60};
    Engine::Ref<Tech::Scope> Scope = Tech::New<View::WendrockScope>();
    ShadowWatcher Eye{*Scope};
    std::mt19937 Chance{7};

    /// A random card of a typical opponent at this stadium: one of the first `place` + 1 cards of a random category.
    static const CardCharacter& AnyCard(int place) {
        return *MetaData::Instance->CardCharacterData.At(
            static_cast<std::uint32_t>(6 * Tech::Random::NextInt(0, 8) + 1 + Tech::Random::NextInt(0, place + 1)));
    }

    Tally Bat(int place, int balls, float scatter) {
        Tally tally;
        while (tally.Balls < balls) {
            for (const auto& batter : Nets.Batters) {
                const auto &card = AnyCard(place), &bowler = AnyCard(place);
                const auto level = static_cast<std::uint32_t>(Tech::Random::NextInt(1, place + 2));
                const auto* delivery = DeliveryCalculator::CalculateDeliveriesForBowler(bowler, level, 1, card).front();
                const auto onLine = Eye.WhenOnLine(*delivery);
                Nets.Play(*batter, card, *delivery, onLine ? *onLine + std::normal_distribution<float>(0, scatter)(Chance) : 0, false, 0);
            }
            Nets.Struck.Fly();
            for (const auto& batter : Nets.Batters) {
                const int runs = BattingNets::RunsOf(*batter);
                tally.Runs += runs;
                tally.Sixes += runs == 6;
                ++tally.Balls;
            }
        }
        return tally;
    }
};

}

int main(int argc, char** argv) {
    const int balls = argc > 1 ? std::atoi(argv[1]) : 1200;
    Engine::Console::ShowFrom(Engine::LogKind::Error);
    MetaData::Initialise(false);
    MetaData::Instance->LoadData();
    Globals::ScreenModels = std::make_shared<ScreenModels>();
    Tech::Random::Seed(7);
    Engine::Dice::Seed(7);
    Robot robot;
    constexpr int Count = std::size(Scatters);
    const auto tallies = shared<Tally>(Places * Count);
    const bool isPlayed = inProcesses(Places * Count, [&](int part) {
        const int place = 1 + part / Count;
        const auto stadium = Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("scenes/Levels/Level_" + std::to_string(place)));
        tallies[static_cast<std::size_t>(part)] = robot.Bat(place, balls, static_cast<float>(Scatters[part % Count]) / 1000);
        return true;
    });
    bool isEnough = isPlayed;
    std::printf("runs from 200 balls, tapped when the shadow is on the line\n");
    for (int part = 0; part < Places * Count; ++part) {
        const auto& [runs, all, sixes] = tallies[static_cast<std::size_t>(part)];
        const int scatter = Scatters[part % Count], made = 200 * runs / std::max(all, 1);
        std::printf("stadium %d, taps vary by %2d ms: %5d runs, %d of 100 balls are sixes\n", 1 + part / Count, scatter, made,
                    100 * sixes / std::max(all, 1));
        isEnough = isEnough && (scatter != Asked || made >= Least);
    }
    std::printf(isEnough ? "the tutorial's advice gives enough runs\n" : "FAILED: the tutorial's advice gives too few runs\n");
    return isEnough ? 0 : 1;
}
