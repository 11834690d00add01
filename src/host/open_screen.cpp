/*
 * Opens a screen or pop-up by its name, optionally in a named state filled with sample data. A map
 * built on first use links each name to its states and to a function that starts the matching
 * routine. OpenScreen looks up the name and passes that function on to a coroutine, which starts
 * the game, goes to the menu and only then runs it. The routines check once per frame whether
 * navigation has finished, and end by pressing the buttons that the state needs.
 */
#include "host/open_screen.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "engine/ui/button.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/core/wendrock_game_controller.h"
#include "view/screens/built_screens.h"

namespace Host {

using Engine::Routine;
using Logic::Globals;
using Logic::SectionType;

namespace {

/// Opens the menu. Call it before sample data is prepared for a screen, because a match or lesson would overwrite this data when it ends.
Routine goToMenu() {
    if (Logic::CurrentSectionType() == SectionType::FrontEnd) co_return;
    Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "OpenScreen");
    while (Logic::CurrentSectionType() != SectionType::FrontEnd || Globals::SectionController->IsTransitioning()) co_await Tech::NextFrame();
}

/// Presses the buttons in order, each as soon as it is shown.
Routine press(View::Sample::Presses buttons) {
    for (const auto& path : buttons) {
        // The part before the first slash is the screen, the rest is the path below it: "A/B/C"
        // finds "B/C" in "A". Without a slash, the whole text names the screen.
        const auto slash = path.find('/');
        const auto find = [&] {
            const auto screen = Engine::Scenes::Find(path.substr(0, slash));
            return slash == path.npos || !screen.Exists() ? screen : screen.Child(path.substr(slash + 1));
        };
        // Each button gets its own five seconds. The search is repeated every frame, because an
        // earlier press may be what makes the button appear.
        const auto patience = Tech::Timer::CreateTimerForDurationInSeconds(5);
        while (!find().Exists() || !find().IsActiveInScene()) {
            if (patience->IsDeleted()) throw Tech::WendrockException("There is no button " + path);
            co_await Tech::NextFrame();
        }
        // Raises the event directly instead of simulating a touch, so the button's position on the
        // display doesn't matter.
        find().Get<Engine::Button>()->Clicked.Raise();
        co_await Tech::Milliseconds(100);
    }
    if (!buttons.empty()) co_await Tech::Seconds(1.5f); // waits for animations that the last button may have started
}

// Compares the section too, because each section numbers its screens with its own enum. The active
// screen is read only when no transition is running.
bool isAt(SectionType section, int screen) {
    return Logic::CurrentSectionType() == section && !Globals::SectionController->IsTransitioning() &&
           Globals::CurrentScreenController()->ActiveScreen()->ScreenID() == screen;
}

template <class TScreenType> Routine openScreen(SectionType section, TScreenType type, std::string state) {
    const int screen = static_cast<int>(type);
    const auto presses = View::Sample::PressesOf(type, state);
    if (!presses.empty() && isAt(section, screen)) { // leaves the screen first, because the buttons of another state may have changed it
        // This is a front-end number. It fits here because goToMenu has already run, so only a
        // front-end screen can be open at this point.
        constexpr int Elsewhere = static_cast<int>(Logic::FrontEndScreenType::PlayerProfileDisplay);
        Globals::SectionController->CurrentSection->TransitionToScreen(Elsewhere, false);
        while (!isAt(section, Elsewhere)) co_await Tech::NextFrame();
    }
    Globals::PopUps->DismissCurrentPopup();
    View::Sample::Use(type, state);
    if (Logic::CurrentSectionType() == section) {
        Globals::SectionController->CurrentSection->TransitionToScreen(screen, false);
    } else {
        // The target must be set before the transition starts, since the new section is to open
        // with this screen.
        Globals::SectionController->GotoScreenOnLoad(screen);
        Globals::SectionController->TransitionToSection(section, "OpenScreen");
    }
    while (!isAt(section, screen)) co_await Tech::NextFrame();
    co_await Tech::New<Tech::Coroutine>(press(presses));
}

Routine openPopUp(Logic::PopUpScreenType type, std::string state) {
    const auto got = Globals::PopUps->GetPopup(type);
    co_await got;
    if (!got->Value) throw Tech::WendrockException("The pop-up could not be loaded");
    // The sample data goes into the loaded pop-up itself, so this has to wait for loading and come
    // before Show.
    View::Sample::Use(type, state, got->Value.get());
    Globals::PopUps->DismissCurrentPopup(); // closes a pop-up that the menu may have shown
    Globals::PopUps->Show(type);
    while (!Globals::PopUps->IsShowing(type)) co_await Tech::NextFrame();
    co_await Tech::New<Tech::Coroutine>(press(View::Sample::PressesOf(type, state)));
}

struct Way {
    std::vector<std::string> States;
    std::function<Routine(const std::string& state)> Go;
};
using Ways = std::map<std::string, Way>;

template <class TScreenType> void add(Ways& ways, SectionType section) {
    // The lambda copies section and type, because it is called long after this loop has ended.
    for (const auto type : Engine::AllOf<TScreenType>())
        ways.insert(
            {Engine::NameOf(type), {View::Sample::StatesOf(type), [=](const std::string& state) { return openScreen(section, type, state); }}});
}

const Ways& allWays() {
    static const auto all = [] {
        Ways ways;
        add<Logic::FrontEndScreenType>(ways, SectionType::FrontEnd);
        add<Logic::GameScreenType>(ways, SectionType::Game);
        add<Logic::TutorialScreenType>(ways, SectionType::Tutorial);
        for (const auto type : Engine::AllOf<Logic::PopUpScreenType>()) {
            const Way way{View::Sample::StatesOf(type), [=](const std::string& state) { return openPopUp(type, state); }};
            // insert leaves an existing entry alone and reports false. A pop-up that shares its
            // name with a screen is therefore listed with "PopUp" appended.
            if (!ways.insert({Engine::NameOf(type), way}).second) ways.insert({Engine::NameOf(type) + "PopUp", way});
        }
        return ways;
    }();
    return all;
}

// Takes both parameters by value, so that they live in the coroutine while it is suspended.
Routine open(std::function<Routine(const std::string&)> go, std::string state) {
    co_await View::WendrockMain::Startup();
    // Marks the tutorial as complete, because store builds have no setting that skips it.
    Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(Logic::OnBoardingStates::Tutorial_Complete, false, false);
    co_await goToMenu();
    co_await Tech::New<Tech::Coroutine>(go(state), true, "Open");
    Globals::LoadingScreenPresenter->SetActive(false);
}

}

std::vector<std::string> ScreensToOpen() {
    std::vector<std::string> names;
    for (const auto& [name, way] : allWays()) {
        names.push_back(name);
        // An empty state is the same as the bare name, which is already listed. States "" and "x"
        // of "A" give "A" and "A:x".
        for (const auto& state : way.States)
            if (!state.empty()) names.push_back(name + ":" + state);
    }
    return names;
}

Engine::Ref<Tech::Coroutine> OpenScreen(const std::string& name) {
    // "A:x" gives the name "A" and the state "x"; without a colon the state is empty. An unknown
    // name throws here, before the coroutine is created.
    const auto colon = name.find(':');
    const auto way = allWays().find(name.substr(0, colon));
    if (way == allWays().end())
        throw std::invalid_argument("There is no screen or pop-up " + name + ". There are:\n  " + Engine::Join(ScreensToOpen(), "\n  "));
    return Tech::New<Tech::Coroutine>(open(way->second.Go, colon == name.npos ? "" : name.substr(colon + 1)), true, "Open " + name);
}

}
