#pragma once
// Which presenter and view stand behind each screen and pop-up. What is missing here gets a placeholder until both exist.
#include "logic/screens/popups/pop_up_screen_type.h"
#include "logic/sections/front_end_section.h"
#include "logic/sections/game_section.h"
#include <map>

namespace View {

using OrvaneFramework::IScreenPresenter;

template <class TScreenType, class TSection> class SectionScreenFactory final : public OrvaneFramework::IScreenFactory {
public:
    using Maker = Engine::Ref<IScreenPresenter> (*)(TSection&);
    using Placeholder = Engine::Ref<IScreenPresenter> (*)(TScreenType, TSection&);

    /// What has a presenter and a view of its own.
    static const std::map<TScreenType, Maker> Built;
    static const Placeholder MakePlaceholder;

    /// Set before the first screen is made.
    Tech::Link<TSection> Section;

    Engine::Ref<IScreenPresenter> CreatePresenter(int screenID) override {
        const auto type = static_cast<TScreenType>(screenID);
        if (!Engine::IsKnown(type)) throw std::logic_error("Screen View not implemented for type: " + std::to_string(screenID));
        const auto built = Built.find(type);
        return built == Built.end() ? MakePlaceholder(type, *Section) : built->second(*Section);
    }
};

using FrontEndScreenFactory = SectionScreenFactory<Logic::FrontEndScreenType, Logic::FrontEndSection>;
using CommonScreenFactory = SectionScreenFactory<Logic::CommonScreenType, Logic::FrontEndSection>;
using GameScreenFactory = SectionScreenFactory<Logic::GameScreenType, Logic::GameSection>;
using TutorialScreenFactory = SectionScreenFactory<Logic::TutorialScreenType, Logic::TutorialSection>;

class PopUpFactory final : public OrvaneFramework::IScreenFactory {
public:
    using Maker = Engine::Ref<IScreenPresenter> (*)();
    static const std::map<Logic::PopUpScreenType, Maker> Built;
    Engine::Ref<IScreenPresenter> CreatePresenter(int screenID) override;
};

/// The screens and pop-ups that are still placeholders, as "FrontEnd MainMenu".
std::vector<std::string> PlaceholderNames();

}
