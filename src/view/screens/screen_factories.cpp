#include "view/screens/screen_factories.h"
#include "view/screens/placeholder.h"
#include "view/screens/popups/app_version_pop_up_views.h"
#include "view/screens/popups/message_pop_up_views.h"

namespace View {

using Engine::Ref;
using Tech::New;

// ---- screens

template <> const FrontEndScreenFactory::Placeholder FrontEndScreenFactory::MakePlaceholder = Placeholders::FrontEndScreen;
template <> const std::map<Logic::FrontEndScreenType, FrontEndScreenFactory::Maker> FrontEndScreenFactory::Built{};

template <> const CommonScreenFactory::Placeholder CommonScreenFactory::MakePlaceholder = Placeholders::CommonScreen;
template <> const std::map<Logic::CommonScreenType, CommonScreenFactory::Maker> CommonScreenFactory::Built{};

template <> const GameScreenFactory::Placeholder GameScreenFactory::MakePlaceholder = Placeholders::GameScreen;
template <> const std::map<Logic::GameScreenType, GameScreenFactory::Maker> GameScreenFactory::Built{};

template <> const TutorialScreenFactory::Placeholder TutorialScreenFactory::MakePlaceholder = Placeholders::TutorialScreen;
template <> const std::map<Logic::TutorialScreenType, TutorialScreenFactory::Maker> TutorialScreenFactory::Built{};

// ---- pop-ups

template <class TPresenter, class TView> static Ref<IScreenPresenter> popUp() { return New<TPresenter>(New<TView>()); }

const std::map<Logic::PopUpScreenType, PopUpFactory::Maker> PopUpFactory::Built{
    {Logic::PopUpScreenType::OK, []() -> Ref<IScreenPresenter> { return New<Logic::OkPopUpPresenter>(New<OkPopUpScreenView>(PopUpKey::OKPopUpScreen)); }},
    {Logic::PopUpScreenType::OKError,
     []() -> Ref<IScreenPresenter> { return New<Logic::OkErrorPopUpPresenter>(New<OkPopUpScreenView>(PopUpKey::OKErrorPopUpScreen)); }},
    {Logic::PopUpScreenType::YesNo, popUp<Logic::YesNoPopUpPresenter, YesNoPopUpScreenView>},
    {Logic::PopUpScreenType::TryAgain, popUp<Logic::TryAgainPopUpPresenter, TryAgainPopUpView>},
    {Logic::PopUpScreenType::Waiting, popUp<Logic::WaitingPopUpPresenter, WaitingPopUpScreenView>},
    {Logic::PopUpScreenType::Flag, popUp<Logic::FlagPopUpScreenPresenter, FlagPopUpScreenView>},
    {Logic::PopUpScreenType::SoftUpdate, popUp<Logic::SoftUpdatePopUpPresenter, SoftUpdatePopUpView>},
    {Logic::PopUpScreenType::ForceToStore, popUp<Logic::ForceStorePopUpPresenter, ForceStorePopUpView>},
    {Logic::PopUpScreenType::GameRetired, popUp<Logic::GameRetiredPopUpScreenPresenter, GameRetiredPopUpView>},
};

Ref<IScreenPresenter> PopUpFactory::CreatePresenter(int screenID) {
    const auto type = static_cast<Logic::PopUpScreenType>(screenID);
    if (!Engine::IsKnown(type)) throw std::logic_error("Screen View not implemented for type: " + std::to_string(screenID));
    const auto built = Built.find(type);
    return built == Built.end() ? Placeholders::PopUp(type) : built->second();
}

// ---- what is missing

template <class TType, class TMaker> static void add(std::vector<std::string>& names, const char* where, const std::map<TType, TMaker>& built) {
    for (const auto type : Engine::AllOf<TType>())
        if (!built.contains(type)) names.push_back(std::string(where) + " " + Engine::NameOf(type));
}

std::vector<std::string> PlaceholderNames() {
    std::vector<std::string> names;
    add(names, "FrontEnd", FrontEndScreenFactory::Built);
    add(names, "FrontEnd bar", CommonScreenFactory::Built);
    add(names, "Game", GameScreenFactory::Built);
    add(names, "Tutorial", TutorialScreenFactory::Built);
    add(names, "Pop-up", PopUpFactory::Built);
    return names;
}

}
