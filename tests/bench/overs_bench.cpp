// module: view
// Prints runs and wickets per over for simulated players. Their taps have a random error with a standard deviation of 20 to 80 ms, and 8 of 100 taps
// are on the wrong side. Each row is a stadium and a difference between the batter's and the bowler's card. The bowlers' level is the number of the
// stadium. Fails if more precise taps don't give more runs.
//     overs_bench [OVERS]     simulated overs per value of the table; default: 100
#include "engine/core/console.h"
#include "engine/core/dice.h"
#include "logic/game/ball/delivery_calculator.h"
#include "tech/general/random.h"
#include "tests/bench/batting_nets.h"
#include "tests/bench/processes.h"
#include <cstdio>
#include <random>

using namespace Logic;

namespace {

// Counts the results of simulated balls for one value of the table. `AnOver` scales a count to six
// balls: 90 runs in 180 balls give 6.0 * 90 / 180 = 3 runs an over. It divides by `Balls`, so it
// needs at least one ball.
struct Tally {
    int Runs = 0, Wickets = 0, Scoring = 0, Balls = 0;
    double AnOver(int count) const { return 6.0 * count / Balls; }
};

/// Counts the balls that get a batter out if he misses them, and the reasons why he missed.
struct Dangers {
    // `main` unpacks these fields by position, so their order matters there.
    int Balls = 0, AtStumps = 0, WrongSide = 0, Mistimed = 0;
    void Add(const BowlingAction& delivery, BattingShotResult result) {
        ++Balls;
        // `Balls` is already raised here, so it also counts the deliveries that wouldn't get the
        // batter out.
        if (!delivery.LeaveShotDismissal) return;
        ++AtStumps;
        if (result == BattingShotResult::WrongDirection) ++WrongSide;
        else if (result != BattingShotResult::BallHit) ++Mistimed;
    }
};

struct Nets : BattingNets {
    // The seed is fixed, so each run of the benchmark draws the same errors of the taps.
    std::mt19937 Chance{7};
    Dangers Dangerous;

    Nets() : BattingNets(60) {}

    // `scatter` is the standard deviation in seconds. With 0.02, about two thirds of the taps are
    // within 20 ms of the perfect time. The last draw is from 0 to 99, so the values 0 to 7 make 8
    // of 100 taps go to the wrong side.
    void Face(CricketGameplayBatter& batter, const CardCharacter& card, const BowlingAction& delivery, float scatter, int difference) {
        const float perfect = TimingOf(delivery.DeliverySpeed).BallPerfectTime;
        const float tap = perfect + std::normal_distribution<float>(0, scatter)(Chance);
        Play(batter, card, delivery, tap, std::uniform_int_distribution<int>(0, 99)(Chance) < 8, difference);
    }

    // Each round gives one ball to each batter. With 60 batters that is ten overs, so the loop
    // advances by 10 and a count that isn't a multiple of ten is rounded up: 25 overs take three
    // rounds, which are 180 balls.
    Tally Bat(int overs, std::uint32_t bowlerLevel, float scatter, int difference) {
        const auto& cards = MetaData::Instance->AllCardCharacterData;
        Tally tally;
        for (int over = 0; over < overs; over += 10) {
            // Six neighbouring batters share an over: one batter's card, one bowler's card and six
            // deliveries. `Batters[i + ball]` stays in range only while the number of batters is a
            // multiple of six.
            for (std::size_t i = 0; i < Batters.size(); i += 6) {
                const auto &card = *Tech::Random::RandomItem(cards), &bowler = *Tech::Random::RandomItem(cards);
                const auto deliveries = DeliveryCalculator::CalculateDeliveriesForBowler(bowler, bowlerLevel, 6, card);
                for (std::size_t ball = 0; ball < 6; ++ball) {
                    Face(*Batters[i + ball], card, *deliveries[ball], scatter, difference);
                    Dangerous.Add(*deliveries[ball], Batters[i + ball]->HitBallLaunchData.battingShotResult);
                }
            }
            // Comes after all batters have played and before their runs and wickets are read, so
            // one call serves the whole round.
            Struck.Fly();
            for (const auto& batter : Batters) {
                const int runs = RunsOf(*batter);
                tally.Runs += runs;
                tally.Scoring += runs > 0;
                tally.Wickets += batter->BatterOut;
                ++tally.Balls;
            }
        }
        return tally;
    }
};

}

int main(int argc, char** argv) {
    const int overs = argc > 1 ? std::atoi(argv[1]) : 100;
    Engine::Console::ShowFrom(Engine::LogKind::Error);
    MetaData::Initialise(false);
    MetaData::Instance->LoadData();
    // Seeds both generators before the processes are forked, so each stadium starts from the same
    // random state and doesn't depend on the order in which the processes run.
    Tech::Random::Seed(7);
    Engine::Dice::Seed(7);
    Nets nets;
    constexpr int levels[] = {1, 4, 7, 10}, differences[] = {-10, 0, 10}, scatters[] = {20, 40, 60, 80};
    // 4 levels, 3 differences and 4 variations make 48 tallies. They are in shared memory, because
    // the parent wouldn't see what a child writes to ordinary memory.
    const auto tallies = shared<Tally>(std::size(levels) * std::size(differences) * std::size(scatters));
    const auto dangers = shared<Dangers>(std::size(levels));
    inProcesses(std::size(levels), [&](int place) {
        const int level = levels[place];
        const auto stadium = Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("scenes/Levels/Level_" + std::to_string(level)));
        // Each process fills its own 12 neighbouring tallies, so no lock is needed. Place 2, which
        // is level 7, writes the indices 24 to 35. The loops below must nest in the same order as
        // those that print the table.
        auto* tally = &tallies[static_cast<std::size_t>(place) * std::size(differences) * std::size(scatters)];
        for (const int difference : differences)
            for (const int scatter : scatters)
                *tally++ = nets.Bat(overs, static_cast<std::uint32_t>(level), static_cast<float>(scatter) / 1000, difference);
        // `nets` is the child's own copy, so its counts must be copied to shared memory before the
        // process ends. They cover all 12 calls of `Bat` for this level.
        dangers[static_cast<std::size_t>(place)] = nets.Dangerous;
        return true;
    });

    bool isFair = true;
    std::printf("runs and wickets per over, and how many of 100 balls give runs\nvariation of the taps      ");
    for (const int scatter : scatters) std::printf("%13d ms", scatter);
    const auto* tally = tallies.data();
    for (const int level : levels)
        for (const int difference : differences) {
            std::printf("\nstadium %2d, difference %3d", level, difference);
            // Starts anew in each row, so only different variations of the same stadium and
            // difference are compared. The runs must fall strictly from column to column: 9.0,
            // 7.5, 7.5 fails at the third value.
            double before = 100;
            for (std::size_t i = 0; i < std::size(scatters); ++i, ++tally) {
                const double runs = tally->AnOver(tally->Runs);
                std::printf("%6.1f %4.1f %4d", runs, tally->AnOver(tally->Wickets), 100 * tally->Scoring / tally->Balls);
                isFair = isFair && runs < before;
                before = runs;
            }
        }
    for (std::size_t i = 0; i < std::size(levels); ++i) {
        const auto& [balls, atStumps, wrongSide, mistimed] = dangers[i];
        std::printf("\nbowlers of level %2d: %d of %d balls get the batter out if he misses; of these, %d were tapped on the wrong side, "
                    "%d at the wrong time",
                    levels[i], atStumps, balls, wrongSide, mistimed);
    }
    std::printf("\n%s\n", isFair ? "more precise taps always give more runs" : "FAILED: more precise taps don't always give more runs");
    return isFair ? 0 : 1;
}
