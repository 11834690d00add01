#pragma once
#include "framework/screens/screen_presenter.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct LoadingScreenModel : EmptyScreenModel {};

struct ILoadingSceenView : virtual OrvaneFramework::IScreenView {
    virtual bool IsShowingProgressBar() const = 0;
    virtual void ShowLoadingSpinner(const std::string& text) = 0;
    virtual void ShowLoadingProgress(const std::string& text, const Engine::Ref<Tech::Barrier>& barrier) = 0;
    virtual void ShowLoadingProgress(const std::string& text, float progress) = 0;
    virtual void SetTipText() = 0;
    virtual void ShowTips() = 0;
};

/// The loading screen, which covers all other screens while the app starts, changes the section or loads a match. The only instance exists as long as
/// the app runs.
class LoadingScreenPresenter final : public OrvaneFramework::ScreenPresenter<ILoadingSceenView, LoadingScreenModel> {
public:
    explicit LoadingScreenPresenter(Engine::Ref<ILoadingSceenView> view);

    /// True: `SetActive(false)` doesn't hide the loading screen.
    bool ForceKeepLoaderOn = false;

    int ScreenID() const override { return -1; }
    void SetActive(bool active) override;
    void ShowLoadingSpinner(const std::string& text) { View->ShowLoadingSpinner(text); }
    /// Shows a progress bar. `progress`: 0 to 1.
    void ShowLoadingProgress(float progress, const std::string& text) { View->ShowLoadingProgress(text, progress); }
    /// Shows a progress bar. Its value is the share of the barrier's blockers that have been deleted.
    void ShowLoadingProgress(const Engine::Ref<Tech::Barrier>& barrier, const std::string& text) { View->ShowLoadingProgress(text, barrier); }
    /// Shows a random tip for the player's level, but not the last tip again. Until the player's first match is over, no tips are shown.
    void SetTipText() { View->SetTipText(); }
    /// Shows the current tip again after `ShowLoadingSpinner` has hidden it.
    void ShowTips() { View->ShowTips(); }
};

}
