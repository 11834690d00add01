#pragma once
#include "framework/screens/screen_controller.h"
#include "logic/core/globals.h"
#include "logic/sections/wendrock_section_controller.h"

namespace Logic {

using Engine::Ref;
using Engine::Routine;
using OrvaneFramework::IScreenController;
using OrvaneFramework::IScreenFactory;
using OrvaneFramework::IScreenPresenter;
using OrvaneFramework::ISectionView;
using OrvaneFramework::ScreenFuture;

/// The screens of a section: one for each value of `TScreenType`.
template <class TScreenType> class WendrockScreenController final : public OrvaneFramework::ScreenController {
public:
    explicit WendrockScreenController(Ref<IScreenFactory> screenFactory)
        : ScreenController(*Globals::SectionController, numbers(), std::move(screenFactory)) {}

private:
    static std::vector<int> numbers() {
        std::vector<int> all;
        for (const auto type : Engine::AllOf<TScreenType>()) all.push_back(static_cast<int>(type));
        return all;
    }
};

/// The logic of a section, which is a main part of the game, such as the menus or a match. Deleting a section deletes its view and all its screens.
class Section : public Tech::Transient, public OrvaneFramework::ISection {
public:
    virtual SectionType Type() const = 0;
    int SectionID() const override { return static_cast<int>(Type()); }
    int DefaultScreenID() const override { return 0; }
    bool HideLoaderOnLoadComplete() const override { return _hideLoader; }
    void SetHideLoaderOnLoadComplete(bool hide) override { _hideLoader = hide; }
    Ref<IScreenController> ScreenController() const override { return _screens; }
    /// Loads the view. Overrides in derived classes also create the screens, and load some or all of them.
    Routine LoadAsync() override;
    ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) override {
        return _screens->TransitionToScreen(screenID, clearScreenStack);
    }
    ScreenFuture TransitionBackAScreen() override { return _screens->TransitionBackAScreen(); }
    void Delete() override { Transient::Delete(); }

    const Ref<ISectionView> View;

protected:
    Section(Ref<ISectionView> view, std::string name);
    template <class TScreenType> void makeScreens(const Ref<IScreenFactory>& screenFactory) {
        _screens = AddDependant(Tech::New<WendrockScreenController<TScreenType>>(screenFactory));
    }

    Ref<OrvaneFramework::ScreenController> _screens;

private:
    bool _hideLoader = false;
};

}
