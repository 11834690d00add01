#pragma once
// Lists the presenter and the view of each screen and pop-up. The view's .cpp file registers them:
//
//     static const BuiltScreen shop(Logic::FrontEndScreenType::Shop, Pair<Logic::ShopScreenPresenter, ShopScreenView>);
//     static const BuiltPopUp flag(Logic::PopUpScreenType::Flag, Pair<Logic::FlagPopUpScreenPresenter, FlagPopUpScreenView>);
//
// The file can also contain samples, which prepare the screen for `./play --open Shop` or `--open Shop:coins`:
//
//     static const Sample coins(Logic::FrontEndScreenType::Shop, "coins", [] { ... });
//     static const Sample rules(Logic::FrontEndScreenType::LimitedAttempt, "rules", [] { ... }, {"LimitedAttemptMenuScreen/GameInfoButton"});
//     static const PopUpSample<Logic::YesNoPopUpPresenter> question("", [](auto& popUp) { popUp.SetPopUp(...); });
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include "logic/sections/front_end_section.h"
#include "logic/sections/game_section.h"
#include <functional>
#include <map>

namespace View {

using OrvaneFramework::IScreenPresenter;

template <class TScreenType> using SectionOf =
    std::conditional_t<std::is_same_v<TScreenType, Logic::GameScreenType>, Logic::GameSection,
                       std::conditional_t<std::is_same_v<TScreenType, Logic::TutorialScreenType>, Logic::TutorialSection, Logic::FrontEndSection>>;

template <class TScreenType> using ScreenMaker = std::function<Engine::Ref<IScreenPresenter>(SectionOf<TScreenType>&)>;
using PopUpMaker = std::function<Engine::Ref<IScreenPresenter>()>;

template <class TScreenType> std::map<TScreenType, ScreenMaker<TScreenType>>& BuiltScreens() {
    static std::map<TScreenType, ScreenMaker<TScreenType>> all;
    return all;
}
inline std::map<Logic::PopUpScreenType, PopUpMaker>& BuiltPopUps() {
    static std::map<Logic::PopUpScreenType, PopUpMaker> all;
    return all;
}

/// The usual `ScreenMaker` or `PopUpMaker`: creates the view and its presenter. Screens belong to a section, which is passed to both.
template <class TPresenter, class TView>
inline constexpr auto Pair = [](auto&... section) { return Tech::New<TPresenter>(Tech::New<TView>(section...), section...); };

/// Registers a screen. The tutorial also uses the screens of a match, unless it has its own screen of the same type.
struct BuiltScreen {
    template <class TScreenType> BuiltScreen(TScreenType type, std::type_identity_t<ScreenMaker<TScreenType>> maker) {
        BuiltScreens<TScreenType>()[type] = std::move(maker);
    }
};
struct BuiltPopUp {
    BuiltPopUp(Logic::PopUpScreenType type, PopUpMaker maker) { BuiltPopUps()[type] = std::move(maker); }
};

/// A named state of a screen, for viewing and testing the screen. The default state has an empty name. `prepare` runs before the screen opens. For a
/// pop-up, it runs when the pop-up has loaded but isn't shown yet.
struct Sample {
    using Prepare = std::function<void(Logic::PopUpScreenPresenter*)>;
    /// Buttons to press when the screen is shown, in this order. Each text is the name of a template, followed by the button's path in this template.
    using Presses = std::vector<std::string>;

    template <class TScreenType>
    Sample(TScreenType type, const std::string& state, const std::function<void()>& prepare, const Presses& presses = {}) {
        of(type)[state] = {[prepare](Logic::PopUpScreenPresenter*) { prepare(); }, presses};
    }
    /// Prepares a state. Throws if the screen has no state with this name. If the default state is missing, does nothing.
    template <class TScreenType> static void Use(TScreenType type, const std::string& state = "", Logic::PopUpScreenPresenter* popUp = nullptr) {
        use(of(type), state, popUp);
    }
    template <class TScreenType> static Presses PressesOf(TScreenType type, const std::string& state) {
        const auto place = of(type).find(state);
        return place == of(type).end() ? Presses{} : place->second.Then;
    }
    template <class TScreenType> static std::vector<std::string> StatesOf(TScreenType type) {
        std::vector<std::string> names;
        for (const auto& [name, known] : of(type)) names.push_back(name);
        return names;
    }

protected:
    Sample() = default;
    struct State {
        Prepare First;
        Presses Then;
    };
    using States = std::map<std::string, State>;
    template <class TScreenType> static States& of(TScreenType type) {
        static std::map<TScreenType, States> all;
        return all[type];
    }

private:
    static void use(const States& states, const std::string& state, Logic::PopUpScreenPresenter* popUp);
};

template <class TPresenter> struct PopUpSample : Sample {
    PopUpSample(const std::string& state, const std::function<void(TPresenter&)>& prepare, const Presses& presses = {}) {
        of(TPresenter::ID)[state] = {[prepare](Logic::PopUpScreenPresenter* popUp) { prepare(dynamic_cast<TPresenter&>(*popUp)); }, presses};
    }
};

}
