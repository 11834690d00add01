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

/// Covers everything while the app starts, changes the section or waits for a match. There is one instance for the whole run.
class LoadingScreenPresenter final : public OrvaneFramework::ScreenPresenter<ILoadingSceenView, LoadingScreenModel> {
public:
    explicit LoadingScreenPresenter(Engine::Ref<ILoadingSceenView> view);

    /// True: requests to hide the loading screen are ignored.
    bool ForceKeepLoaderOn = false;

    int ScreenID() const override { return -1; }
    void SetActive(bool active) override;
    void ShowLoadingSpinner(const std::string& text) { View->ShowLoadingSpinner(text); }
    /// Shows a progress bar, from 0 to 1.
    void ShowLoadingProgress(float progress, const std::string& text) { View->ShowLoadingProgress(text, progress); }
    /// Shows a progress bar that fills as the barrier's blockers are deleted.
    void ShowLoadingProgress(const Engine::Ref<Tech::Barrier>& barrier, const std::string& text) { View->ShowLoadingProgress(text, barrier); }
    /// Shows another tip that suits the player's level.
    void SetTipText() { View->SetTipText(); }
    /// Shows the last tip again, after `ShowLoadingSpinner` has hidden it.
    void ShowTips() { View->ShowTips(); }
};

}
