#pragma once
// Base classes of the game's presenters, one for each section.
#include "framework/screens/screen_presenter.h"
#include "logic/core/globals.h"
#include "logic/screens/models/screen_models.h"
#include "logic/sections/front_end_section.h"
#include "logic/sections/game_section.h"

namespace Logic {

/// Base of all presenters that belong to a section. The section owns the presenter, and the presenter deletes its view when it is deleted.
template <class TView, class TModel, class TSection>
class OrvaneScreenPresenter : public OrvaneFramework::ScreenPresenter<TView, TModel> {
public:
    OrvaneScreenPresenter(Ref<TView> view, TSection& section, std::string name = "OrvaneScreenPresenter")
        : OrvaneFramework::ScreenPresenter<TView, TModel>(std::move(view), *Globals::ScreenModels, std::move(name)), Section(section) {
        this->On(this->Deleted, [this] { this->View->Delete(); });
    }

    const Tech::Link<TSection> Section;
    /// True if the screen should offer emojis during a match. Not used yet.
    virtual bool ShowEmojiScreen() const { return false; }

protected:
    void Start() override {
        OrvaneFramework::ScreenPresenter<TView, TModel>::Start();
        Section->AddDependant(this->shared_from_this());
    }
};

/// Base of the front end's presenters. When the screen opens, shows or hides the two bars of the front end.
template <class TView, class TModel> class FrontEndScreenPresenter : public OrvaneScreenPresenter<TView, TModel, FrontEndSection> {
public:
    using OrvaneScreenPresenter<TView, TModel, FrontEndSection>::OrvaneScreenPresenter;
    virtual bool ShowTopConsumablesBar() const { return false; }
    virtual bool ShowBottomNavigationBar() const { return false; }
    /// Does nothing while the screen isn't active. Needed because a preloaded screen is already updated before it first opens.
    void HandleInput() override {
        if (this->IsActive()) OrvaneScreenPresenter<TView, TModel, FrontEndSection>::HandleInput();
    }

protected:
    void EnteredScreen() override {
        this->Section->SetBottomNavigationBarActive(ShowBottomNavigationBar());
        this->Section->SetTopConsumablesBarActive(ShowTopConsumablesBar());
        this->Section->SetMenuSceneBackground(true);
        OrvaneScreenPresenter<TView, TModel, FrontEndSection>::EnteredScreen();
    }
};

template <class TView, class TModel> using GameScreenPresenter = OrvaneScreenPresenter<TView, TModel, GameSection>;
template <class TView, class TModel> using TutorialScreenPresenter = OrvaneScreenPresenter<TView, TModel, TutorialSection>;

}
