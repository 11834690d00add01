#pragma once
#include "logic/game/client_game_runner.h"
#include "view/game/cameras/cinematic_views.h"

namespace View {

/// Calls `show` when the screen is visible. Used for the screens of a match, because they are created after their sample has run.
template <class TScreen> Tech::Routine WhenOpen(std::function<void(const Tech::Ref<TScreen>&)> show) {
    Tech::Ref<TScreen> screen;
    while (!screen || !screen->HasLoaded() || !screen->Physical->SceneObject.IsActiveInScene()) {
        co_await Tech::NextFrame();
        const auto screens = Tech::Transient::IterateOverTransients<TScreen>();
        screen = screens.empty() ? nullptr : screens.back();
    }
    show(screen);
}

/// The settings of a normal match. `stadium`: the stadium's id.
Engine::Ref<Logic::GameSettings> SampleSettings(std::uint32_t stadium);
Engine::Ref<Logic::PlayerData> SampleOpponent(Logic::PlayerCardDeck deck);
/// Creates a match without starting it, and stores it in `GameScreenModel`.
Engine::Ref<Logic::ClientGameRunner> NewSampleMatch(Engine::Ref<Logic::GameSettings> settings, Engine::Ref<Logic::IServer> server,
                                                    Engine::Ref<Logic::BasePlayerView> me, Engine::Ref<Logic::BasePlayerView> other);

/// One side of a match in a sample: the ids of the batter's and the bowler's cards, their 3D models, and the camera.
struct SampleSide {
    std::uint32_t Bat, Bowl;
    Engine::Ref<GameCameraPhysical> Camera;
    Engine::Ref<BatterPhysical> Batter;
    Engine::Ref<BowlerPhysical> Bowler;
};
/// Shows a stadium with the cricketers behind a match's screen. `sides`: the player's side, and optionally the opponent's. `intro`: if set, plays the
/// intro with these cricketers. `then`: called when the cricketers have loaded. Has no effect without graphics.
void ShowGround(Engine::Ref<Tech::Transient> screen, Engine::Ref<Tech::Scope> scope, std::uint32_t stadium, std::vector<SampleSide> sides,
                Engine::Ref<CinematicIntroView> intro = {}, std::function<void(const std::vector<SampleSide>&)> then = {});

/// A finished match with given results, for samples of the screens after a match.
struct SampleMatch {
    /// Runs of each ball; -1: a wicket. A seventh ball is a super ball.
    struct Over {
        std::vector<int> Mine, Theirs;
    };
    std::uint32_t Stadium = 3;
    /// The player's trophies, both in this stadium and in total.
    int Trophies = 62;
    std::vector<Over> Overs;
    /// True: the opponent's connection was lost in the last over.
    bool HasBrokenOff = false;
    /// True: the match is the player's second attempt at an event, with one over. `Stadium` is ignored.
    bool IsEvent = false;

    static const Over Good, Bad, Tied;
    /// A match that is won in the fourth over.
    static SampleMatch Close() { return {.Overs = {Good, Bad, Tied, Good}}; }

    /// Chooses an event, so that the next match screens are the ones for events.
    static Engine::Ref<Logic::GameSettings> ChooseEvent();
    /// Plays the match, with its fees and rewards.
    void Play() const;
};

}
