#pragma once
// Which presenter and view stand behind each screen and pop-up. They register themselves at the view's .cpp:
//
//     static const BuiltScreen shop(Logic::FrontEndScreenType::Shop, Pair<Logic::ShopScreenPresenter, ShopScreenView>);
//     static const BuiltPopUp flag(Logic::PopUpScreenType::Flag, Pair<Logic::FlagPopUpScreenPresenter, FlagPopUpScreenView>);
//
// Beside it may stand what `./play --open Shop` or `--open Shop:sale` fills it with:
//
//     static const Sample sale(Logic::FrontEndScreenType::Shop, "sale", [] { ... });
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

/// The usual maker: the view and then its presenter, both with the section when there is one.
template <class TPresenter, class TView>
inline constexpr auto Pair = [](auto&... section) { return Tech::New<TPresenter>(Tech::New<TView>(section...), section...); };

/// A match's screen stands in the tutorial too, unless that has one of its own.
struct BuiltScreen {
    template <class TScreenType> BuiltScreen(TScreenType type, std::type_identity_t<ScreenMaker<TScreenType>> maker) {
        BuiltScreens<TScreenType>()[type] = std::move(maker);
    }
};
struct BuiltPopUp {
    BuiltPopUp(Logic::PopUpScreenType type, PopUpMaker maker) { BuiltPopUps()[type] = std::move(maker); }
};

/// Something to look at, by its state's name; the one without a name is the usual one. It runs before a screen's section is entered, and on a
/// pop-up that has loaded but doesn't show yet.
struct Sample {
    using Prepare = std::function<void(Logic::PopUpScreenPresenter*)>;
    /// Buttons that lead on from there, one after another: the name of a template, and the way in it.
    using Presses = std::vector<std::string>;

    template <class TScreenType>
    Sample(TScreenType type, const std::string& state, const std::function<void()>& prepare, const Presses& presses = {}) {
        of(type)[state] = {[prepare](Logic::PopUpScreenPresenter*) { prepare(); }, presses};
    }
    /// Throws for a state that the screen doesn't have; without a sample, nothing is prepared for the usual one.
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
