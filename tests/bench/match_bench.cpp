// module: logic
// Measures how much faster than in real time matches can be simulated. The players are scripted, a frame lasts 1/60 s, and each pick and each ball
// takes 7 s.
//     match_bench [MATCHES]
#include "engine/core/console.h"
#include "logic/core/globals.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "tests/bench/seconds.h"
#include "tests/logic/game/scripted_side.h"
#include <cstdio>

using namespace Logic;

int main(int argc, char** argv) {
    const int matches = argc > 1 ? std::atoi(argv[1]) : 1000;
    Engine::Console::ShowFrom({});
    MetaData::Initialise(false);
    MetaData::Instance->LoadConstants();
    MetaData::Instance->LoadData();
    Globals::SetPlayerData(Tech::New<DummySavePlayerData>(), Tech::New<LumbrookRemoteSavePlayerData>());
    double all = 0, best = 0;
    const double start = spentSeconds();
    for (int seed = 0; seed < matches; ++seed) {
        double played = 0;
        const double before = spentSeconds();
        if (PlaySeededMatch(static_cast<std::uint64_t>(seed), 7, 1 / 60.0f, &played).find("won by") == std::string::npos) {
            std::printf("match %d has no winner\n", seed);
            return 1;
        }
        best = std::max(best, played / (spentSeconds() - before));
        all += played;
    }
    std::printf("%d matches of %.0f s on average in %.2f s: the fastest one ran %.0f times as fast as in real time (at least 2000)\n", matches,
                all / matches, spentSeconds() - start, best);
    Globals::Clear();
    Tech::Transient::EndAll();
    return best >= 2000 ? 0 : 1;
}
