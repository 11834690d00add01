#include "framework/sections/section_controller.h"
#include "engine/core/app.h"

namespace OrvaneFramework {

Ref<Tech::Transient> SectionController::TransitionToSection(int sectionID, const std::string& transitionID) {
    const std::string current = CurrentSection ? std::to_string(CurrentSection->SectionID()) : "NONE", next = std::to_string(sectionID);
    if (_isTransitioning)
        throw std::logic_error("You are attempting to transition sections in the middle of another section transition. Current Section: " +
                               current + ", Next Section: " + next + ", TransitionID: " + transitionID +
                               ", Last TranstionID: " + _lastTransitionID);
    if (CurrentSection && CurrentSection->SectionID() == sectionID)
        throw std::logic_error("You are attempting to move to the current section!");
    Tech::Log::Info("Transition to section: " + next + " from section: " + current + " with transition: " + transitionID);
    _nextSection = _sectionFactory->CreateSection(sectionID);
    _isTransitioning = true;
    Ref<Tech::Transient> way;
    try {
        way = NewCoroutine(move());
    } catch (...) {
        endMove();
        lowerLoadingScreen();
        throw;
    }
    _lastTransitionID = transitionID;
    On(way->Deleted, &SectionController::endMove);
    return way;
}

Routine SectionController::move() {
    _loadingScreen->SetActive(true);
    clearPopups();
    const Ref<Tech::Transient> loading = NewCoroutine(load());
    ShowLoadingScreen(loading);
    co_yield loading;
    lowerLoadingScreen();
}

Routine SectionController::load() {
    Engine::App::Guard([this] { DeleteCurrentSection(); }); // who fails at its end must not leave the player without the next one
    const auto next = _nextSection;
    co_yield next->LoadAsync();
    const auto screens = next->ScreenController();
    if (!screens) throw Tech::WendrockException("Section " + std::to_string(next->SectionID()) + " did not load");
    const int first = _screenOnLoad.value_or(next->DefaultScreenID());
    _screenOnLoad.reset();
    const auto shown = screens->TransitionToScreen(first, false);
    co_yield shown;
    if (!shown->HasValueBeenSet && first != next->DefaultScreenID()) {
        Tech::Log::Error("Screen " + std::to_string(first) + " has a fault: its section opens with its own first one");
        const auto instead = screens->TransitionToScreen(next->DefaultScreenID(), true);
        co_yield instead;
    }
    if (!screens->ActiveScreen()) throw Tech::WendrockException("Section " + std::to_string(next->SectionID()) + " has no first screen");
    CurrentSection = std::exchange(_nextSection, nullptr);
}

void SectionController::endMove() {
    _isTransitioning = false;
    // Still here only when its load failed: nothing of it may stay.
    if (const auto failed = std::exchange(_nextSection, nullptr)) return failed->Delete();
    if (CurrentSection) TransitionedToSection.Raise(*CurrentSection);
}

void SectionController::ShowLoadingScreen(const Ref<Tech::Transient>& loadTransient) {
    _loadingScreen->SetActive(true);
    _loadTransient = loadTransient;
    On(loadTransient->Deleted, &SectionController::lowerLoadingScreen);
}

void SectionController::lowerLoadingScreen() {
    const auto screen = _loadingScreen.Get();
    if (!screen || screen->IsDeleted()) return; // the app is ending
    // Only at the end of a move does a section lower it by itself.
    if (!_isTransitioning || !CurrentSection || CurrentSection->HideLoaderOnLoadComplete()) screen->SetActive(false);
}

void SectionController::DeleteCurrentSection() {
    if (const auto section = std::exchange(CurrentSection, nullptr)) section->Delete();
}

}
