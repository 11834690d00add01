#pragma once
#include "framework/screens/screen.h"
#include "framework/screens/screen_model.h"

namespace OrvaneFramework {

/// Base of the presenters of all screens and pop-ups. Doesn't depend on the types of their views and models.
class BaseScreenPresenter : public Tech::Service, public IScreenPresenter {
public:
    bool IsLoading() const override { return _isLoading; }
    bool HasLoaded() const override { return _hasLoaded; }
    bool IsDeleted() const override { return Service::IsDeleted(); }
    bool IsActive() const { return _isActive; }
    bool IsBackEnabled() const override { return true; }
    virtual bool PreloadScreen() const { return true; }
    virtual bool SavePlayerDataOnTransition() const { return false; }

    Routine LoadAsync() override;
    /// True: shows the view and resumes the presenter, unless other code has paused it. False: hides the view and pauses the presenter.
    void SetActive(bool active) override;
    void Update() override;
    void Pause() override;
    void Resume() override;
    void HandleInput() override { _view->HandleInput(); }

protected:
    BaseScreenPresenter(Ref<IScreenView> view, std::string name) : Service(std::move(name)), _view(std::move(view)) {}

    virtual void EnteredScreen() { _view->EnteredScreen(); }
    virtual void ExitedScreen() { _view->ExitedScreen(); }
    /// Called once, when the view has loaded.
    virtual void PostLoad();

private:
    Ref<IScreenView> _view;
    bool _isActive = false, _hasLoaded = false, _isLoading = false;
    bool _isPausedFromOutside = false, _isLeft = false;
};

template <class TView, class TModel> class ScreenPresenter : public BaseScreenPresenter {
public:
    ScreenPresenter(Ref<TView> view, IScreenModels& screenModels, std::string name)
        : BaseScreenPresenter(view, std::move(name)), View(std::move(view)), Model(screenModels.GetDataModel<TModel>()) {}

    const Ref<TView> View;
    const Ref<TModel> Model;
};

}
