/*
 * Shows loading either as a spinner without tips or as a bar that can have a tip. The two exclude
 * each other, and `_isShowingProgressBar` records which one was chosen last. The bar gets its
 * share either directly from the caller or from a coroutine that watches a barrier. Whether tips
 * may appear depends on data that arrives during loading, so this is checked again at each
 * request.
 */
#include "view/screens/loading_screen_view.h"
#include "engine/core/dice.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"

namespace View {

static const Engine::Layouts::For<LoadingScreenLayout> loadingScreenLayout("Menus/LoadingScreen");

LoadingScreenView::LoadingScreenView(Engine::SceneObject sceneObject)
    : ScreenView("Screen View"), _sceneObject(std::move(sceneObject)), _layout(LayoutOf<LoadingScreenLayout>(_sceneObject)) {
    // The save may not be there yet, so the panel starts hidden; a later `ShowTips` or
    // `SetTipText` can show it.
    if (!mayShowTips()) _layout.TipTextPanel->SetActive(false);
}

bool LoadingScreenView::mayShowTips() {
    const auto& save = Logic::Globals::RemotePlayerData;
    return save && save->GetDataModel<Logic::OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete();
}

void LoadingScreenView::setText(const std::string& text) {
    _layout.Text->Object().SetActive(true);
    _layout.Text->SetValue(text);
    _layout.TextShadowObject->SetActive(!text.empty());
}

void LoadingScreenView::ShowLoadingSpinner(const std::string& text) {
    setText(text);
    _layout.Spinner->SetActive(true);
    _layout.LoadingBar->SetActive(false);
    _isShowingProgressBar = false;
    _layout.TipTextPanel->SetActive(false);
}

void LoadingScreenView::showBar() {
    _layout.Spinner->SetActive(false);
    _layout.LoadingBar->SetActive(true);
    _isShowingProgressBar = true;
}

/// If there is no tip yet, chooses one, so that the panel is never empty.
void LoadingScreenView::ShowTips() {
    const auto& tables = Logic::MetaData::Instance;
    const bool hasTips = tables && !tables->AllTipsData.empty();
    // `SetTipText` also sets the panel's visibility. A tip that is already there stays, so
    // repeated progress calls don't keep changing it.
    if (hasTips && _layout.TipText->Value().empty()) return SetTipText();
    _layout.TipTextPanel->SetActive(hasTips && mayShowTips());
}

void LoadingScreenView::fill(float share) {
    _layout.LoadingBarFillImage->SetFill(share);
    _layout.LoadingBarFillMask->SetFill(share);
}

void LoadingScreenView::ShowLoadingProgress(const std::string& text, float progress) {
    ShowTips();
    setText(text);
    const float share = std::clamp(progress, 0.f, 1.f);
    fill(share);
    // Keeps two decimals: a share of 0.45678 becomes 4567.8, is rounded to 4568 and gives 45.68.
    _layout.LoadPercentage->SetValue(Engine::ToText(std::round(share * 10000) / 100) + "%");
    showBar();
}

void LoadingScreenView::ShowLoadingProgress(const std::string& text, const Ref<Tech::Barrier>& barrier) {
    ShowTips();
    setText(text);
    NewCoroutine(follow(barrier));
    showBar();
}

// Takes the barrier by value, because the coroutine continues after its caller has returned.
Routine LoadingScreenView::follow(Ref<Tech::Barrier> barrier) {
    // The count at the start is the whole: if 8 transients block at first and 6 are left, the bar
    // stands at (8 - 6) / 8 = 0.25.
    const auto all = static_cast<float>(barrier->BlockingTransients().size());
    while (barrier->IsBlocked()) {
        fill((all - static_cast<float>(barrier->BlockingTransients().size())) / all);
        co_await Tech::NextFrame();
    }
    fill(1);
}

void LoadingScreenView::SetTipText() {
    const bool shows = mayShowTips();
    _layout.TipTextPanel->SetActive(shows);
    if (!shows) return;
    // Without initialised globals the level counts as 0, so only tips that start at level 0 fit.
    const auto level = static_cast<std::uint32_t>(Logic::Globals::IsInitialised ? Logic::StadiumsDataModel::PlayerLevel() : 0);
    const auto& tips = Logic::MetaData::Instance->AllTipsData;
    std::vector<int> fitting;
    for (int i = 0; i < static_cast<int>(tips.size()); ++i) {
        const auto& tip = *tips[static_cast<std::size_t>(i)];
        // Both limits are inclusive. Skipping the last index avoids the same tip twice in a row;
        // the initial -1 skips none.
        if (tip.MinLevel <= level && level <= tip.MaxLevel && i != _lastTipIndex) fitting.push_back(i);
    }
    if (fitting.empty()) return Tech::Log::Error("No tip was able to be loaded...somehow?");
    // `Dice` has random numbers of its own, so that a tip doesn't change the random numbers of a match.
    _lastTipIndex = fitting[static_cast<std::size_t>(Engine::Dice::Range(0, static_cast<int>(fitting.size())))];
    _layout.TipText->SetValue(tips[static_cast<std::size_t>(_lastTipIndex)]->TipText());
}

}
