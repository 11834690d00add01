// Samples of an event's screens, for viewing them without a running match: `./play --open Gameplay:event`.
#include "engine/scene/assets.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/screens/built_screens.h"
#include "view/screens/game/limited_attempt_gameplay_screen_view.h"
#include "view/screens/game/limited_attempt_intro_screen_view.h"
#include "view/screens/game/sample_match.h"

namespace View {

using Logic::GameScreenType;

namespace {

using EventScreen = LimitedAttemptGameplayScreenView;

// Fixed card IDs. The gameplay samples use them for both the HUD and the ground, so the two show
// the same pairing.
constexpr std::uint32_t Batter = 30, Bowler = 42;

// Fills the HUD with sample data in the order of a match: widgets, start, cards, over. `state`
// runs last, so its ball appears in an over that has already begun.
void show(EventScreen& screen, const std::function<void(EventScreen&)>& state) {
    screen.MakeHud(1);
    screen.ShowStart("Meera", Engine::Assets::LoadNow<Engine::Sprite>("Miscellaneous/Players/ProfilePic_default"), 15);
    screen.ShowCards(Bowler, 5, Batter, 5);
    screen.StartOver();
    state(screen);
}

// Opening the sample chooses the event, then a coroutine waits for the gameplay screen before it
// fills it. Both lambdas copy `state`, because they run long after the constructor's parameter is
// gone.
struct EventMoment : Sample {
    EventMoment(const std::string& name, std::function<void(EventScreen&)> state)
        : Sample(GameScreenType::Gameplay, name, [state] {
              SampleMatch::ChooseEvent();
              Tech::New<Tech::Coroutine>(WhenOpen<EventScreen>([state](const Ref<EventScreen>& screen) {
                  show(*screen, state);
                  ShowGround(screen, screen->SectionScope.Get(), 5, {{Batter, Bowler}});
              }));
          }) {}
};

// `{4, false}` is a ball with four runs and no lost wicket.
const EventMoment start("event", [](EventScreen& s) { s.ShowBall({4, false}, 28, 9); });
const EventMoment bagWon("event_bag", [](EventScreen& s) { s.ShowBall({6, false}, 44, 6); });
const EventMoment allWon("event_all", [](EventScreen& s) { s.ShowBall({6, false}, 92, 1); });

// Unlike the gameplay samples, this one takes the stadium and both cards from the active event's
// data, so the ground matches the chosen event.
const Sample eventIntro(GameScreenType::Intro, "event", [] {
    SampleMatch::ChooseEvent();
    Tech::New<Tech::Coroutine>(WhenOpen<LimitedAttemptIntroScreenView>([](const Ref<LimitedAttemptIntroScreenView>& screen) {
        const auto& event = *Logic::Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData;
        const auto scope = screen->SectionScope.Get();
        ShowGround(screen, scope, event.StadiumID, {{event.BatterID, event.BowlerID}},
                   Tech::New<CinematicIntroView>(*scope, Logic::ModeType::Limited_Attempt));
    }));
});

// Plays an event match with a single over. The lambda owns a copy of `balls`, so the sample can be
// opened at any later time.
Sample result(const std::string& name, std::vector<int> balls) {
    return {GameScreenType::GameRewards, name, [balls] { SampleMatch{.Overs = {{balls, {}}}, .IsEvent = true}.Play(); }};
}
const Sample won = result("event", {4, 1, 6, 0, 4, 6, 2, 4, -1, 6, 3, 4, 6, 1, 4});
const Sample all = result("event_all", {6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6});
// The runs add up to 12 without the -1 entries, compared with 51 in `won` and 90 in `all`.
const Sample none = result("event_lost", {0, 1, -1, 0, 2, 1, 0, -1, 1, 0, 4, 1, 0, 0, 2});

}

}
