#pragma once
#include "logic/game/client_game_runner.h"
#include "view/game/cameras/cinematic_views.h"

namespace View {

/// For a match's screen, which is made after its sample has run.
template <class TScreen> Tech::Routine WhenOpen(std::function<void(const Tech::Ref<TScreen>&)> show) {
    Tech::Ref<TScreen> screen;
    while (!screen || !screen->HasLoaded() || !screen->Physical->SceneObject.IsActiveInScene()) {
        co_await Tech::NextFrame();
        const auto screens = Tech::Transient::IterateOverTransients<TScreen>();
        screen = screens.empty() ? nullptr : screens.back();
    }
    show(screen);
}

/// Who bats and who bowls to him, on one side of a match's ground, and the camera that sees them.
struct SampleSide {
    std::uint32_t Bat, Bowl;
    Engine::Ref<GameCameraPhysical> Camera;
    Engine::Ref<BatterPhysical> Batter;
    Engine::Ref<BowlerPhysical> Bowler;
};
/// Lays a ground behind a match's screen, with one side or both: the player's comes first. They come out in `intro`, if there is one.
/// In a run without pictures nothing happens.
void ShowGround(Engine::Ref<Tech::Transient> screen, Engine::Ref<Tech::Scope> scope, std::uint32_t stadium, std::vector<SampleSide> sides,
                Engine::Ref<CinematicIntroView> intro = {}, std::function<void(const std::vector<SampleSide>&)> then = {});

/// A match that has been played, so that the screens after one have something to tell; see `Sample`.
struct SampleMatch {
    /// Runs of each ball, from the first over on; -1 is a wicket.
    struct Over {
        std::vector<int> Mine, Theirs;
    };
    std::uint32_t Stadium = 3;
    /// Trophies that the player had there, and altogether.
    int Trophies = 62;
    std::vector<Over> Overs;
    /// The other side's connection was lost in the last over.
    bool HasBrokenOff = false;
    /// A try at an event, of one over: the second one.
    bool IsEvent = false;

    static const Over Good, Bad, Tied;
    /// Won by the last ball of the fourth over.
    static SampleMatch Close() { return {.Overs = {Good, Bad, Tied, Good}}; }

    /// The next match's screens are those of an event.
    static Engine::Ref<Logic::GameSettings> ChooseEvent();
    /// With all that the player wins and loses by it.
    void Play() const;
};

}
