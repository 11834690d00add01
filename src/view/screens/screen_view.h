#pragma once
#include "engine/ui/surface.h"
#include "framework/screens/screen.h"
#include "logic/core/globals.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/screen_models.h"
#include "logic/sections/front_end_section.h"
#include "logic/sections/game_section.h"
#include "view/core/layouts.h"
#include "view/core/screen_physical.h"

namespace View {

using Engine::Event;
using Engine::Ref;
using Engine::Routine;

/// The view of a screen. Its presenter calls `LoadAsync`. After loading, the view is hidden until the screen is entered, unless
/// `SetInActiveAtEndOfLoad` returns false.
template <class TModel> class ScreenView : public ScreenPhysicalScope, public virtual OrvaneFramework::IScreenView {
public:
    explicit ScreenView(std::string name = "Screen View")
        : ScreenPhysicalScope(std::move(name), false), Model(Logic::Globals::ScreenModels->GetDataModel<TModel>()) {}

    const Ref<TModel> Model;

    Routine LoadAsync() override { co_await LoadAllContent(); }
    bool HasLoaded() const override { return ScreenPhysicalScope::HasLoaded(); }
    void SetActive(bool active) override {
        for (const auto& physical : GetPhysicals()) physical->SetActive(active);
        for (const auto& object : GetSceneObjects())
            if (object.Exists()) object.SetActive(active);
        Tech::Log::Info("SetActive Model = " + Engine::ShortClassName(typeid(TModel)) + (active ? " True" : " False"));
    }
    void HandleInput() override {}
    void EnteredScreen() override {}
    void ExitedScreen() override {}
    void Delete() override { ScreenPhysicalScope::Delete(); }

protected:
    virtual bool SetInActiveAtEndOfLoad() const { return true; }
    void PostLoad() override {
        ScreenPhysicalScope::PostLoad();
        if (SetInActiveAtEndOfLoad()) SetActive(false);
    }
    /// The layout of this screen's template.
    template <class TLayout> TLayout& layout() const { return LayoutOf<TLayout>(Physical->SceneObject); }
};

/// The view of a screen that belongs to a section, and can add objects to the section's scope.
template <class TSection, class TModel> class SectionScreenView : public ScreenView<TModel> {
public:
    SectionScreenView(TSection& section, std::string name)
        : ScreenView<TModel>(std::move(name)), Section(section), SectionScope(std::dynamic_pointer_cast<Tech::Scope>(section.View)) {}

    void EnteredScreen() override {
        const auto& cover = Logic::Globals::LoadingScreenPresenter;
        Engine::Surface::Current().Change(cover && cover->IsActive());
    }

    const Tech::Link<TSection> Section;
    const Tech::Link<Tech::Scope> SectionScope;
};

}
