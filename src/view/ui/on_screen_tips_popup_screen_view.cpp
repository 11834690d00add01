/*
 * Opens and closes a tip, with a single timer, `_step`, between the two states. The tip's button
 * opens it; the end of a touch, seen in `Update`, or the back button closes it. `_backKey` is
 * taken as soon as the tip opens, if no one else holds the key, but `_isActive` becomes true only
 * when the opening timer has elapsed.
 */
#include "view/ui/on_screen_tips_popup_screen_view.h"
#include "engine/core/input.h"
#include "engine/scene/template.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/screens/back_button_handler.h"

namespace View {

static const Engine::Components::Known<OnScreenTipsPopupLayout> knownOnScreenTipsPopupLayout("OnScreenTipsPopupLayout");

void OnScreenTipsPopupScreenView::Start() {
    WendrockPhysical::Start();
    _layout->tipPopupObject->SetActive(false);
    On(_layout->tipPopupButton->Clicked, [this] { SetPopupActive(true); });
    On(Logic::Globals::BackButtonHandler->OnBackButtonPressed, [this] {
        // if another widget has reserved the back key, the key closes both that widget's page and the tip
        if (_backKey || _isActive) SetPopupActive(false);
    });
    // Releases the back key even if the view is deleted while its tip is open.
    On(Deleted, [this] { _backKey.reset(); });
}

void OnScreenTipsPopupScreenView::SetPopupActive(bool active) {
    // Ends the timer of the previous change. Otherwise, a tip reopened within 0.5 seconds of
    // closing would still be hidden by the old timer.
    if (_step) _step->Delete();
    if (active) open();
    else close();
}

void OnScreenTipsPopupScreenView::open() {
    Tech::Log::Info("Set Active: " + _layout->Object().Name());
    _layout->tipPopupButton->SetInteractable(false);
    _layout->tipPopupObject->SetActive(true);
    const auto opened = NewTimerInSeconds(0.01f); // a delay, so that the tap that opens the tip doesn't close it
    On(opened->Elapsed, [this] { _isActive = true; });
    _step = opened;
    _layout->openingAnimation->ResetAnimation();
    _layout->openingAnimation->BeginAnimation();
    auto& back = *Logic::Globals::BackButtonHandler;
    if (!back.IsEventOnly()) _backKey = back.SetEventOnly(); // reserves the back key for the tip: otherwise, the key would also leave the screen
    Logic::AnalyticsUtility::LogHelperTapped(_layout->TipAnalyticName);
}

void OnScreenTipsPopupScreenView::close() {
    _isActive = false;
    // `true` lets a tip that is still opening shrink back from its current state instead of first
    // jumping to the fully open one.
    _layout->openingAnimation->ReversePlayAnimation(true);
    const auto gone = NewTimerInSeconds(0.5f);
    // The object stays visible for 0.5 seconds to leave time for the reversed animation.
    On(gone->Elapsed, [this] {
        _layout->tipPopupObject->SetActive(false);
        _layout->tipPopupButton->SetInteractable(true);
    });
    _step = gone;
    _backKey.reset();
}

void OnScreenTipsPopupScreenView::Update() {
    WendrockPhysical::Update();
    if (!_isActive) return;
    const auto& touches = Engine::Input::Touches();
    if (!touches.empty() && touches.back().Phase == Engine::TouchPhase::Ended) SetPopupActive(false);
}

void AddTips(Tech::Transient& owner, Tech::Scope& scope, const std::vector<Engine::Handle<OnScreenTipsPopupLayout>>& tips) {
    for (const auto& tip : tips) owner.AddDependant(Tech::New<OnScreenTipsPopupScreenView>(*tip, scope));
}

}
