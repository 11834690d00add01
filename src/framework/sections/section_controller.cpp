#include "framework/sections/section_controller.h"
#include "engine/core/app.h"
#include "engine/core/errors.h"

namespace OrvaneFramework {

Ref<Tech::Transient> SectionController::TransitionToSection(int sectionID, const std::string& transitionID) {
    const std::string current = CurrentSection ? std::to_string(CurrentSection->SectionID()) : "NONE", next = std::to_string(sectionID);
    if (IsTransitioning())
        throw std::logic_error("You are attempting to transition sections in the middle of another section transition. Current Section: " +
                               current + ", Next Section: " + next + ", TransitionID: " + transitionID +
                               ", Last TranstionID: " + _lastTransitionID);
    if (CurrentSection && CurrentSection->SectionID() == sectionID)
        throw std::logic_error("You are attempting to move to the current section!");
    Tech::Log::Info("Transition to section: " + next + " from section: " + current + " with transition: " + transitionID);
    // If the section can't be created, creates its replacement, because the caller may have no fallback.
    if (!Engine::App::Guard([&] { _nextSection = _sectionFactory->CreateSection(sectionID); })) {
        _nextSection = _sectionFactory->CreateSection(sectionInsteadOf(sectionID));
        _screenOnLoad.reset();
    }
    _lastTransitionID = transitionID;
    _isReplaced = false;
    const auto transition = _transition = NewTransient("Move to section " + next);
    beginMove();
    return transition;
}

void SectionController::beginMove() {
    Ref<Tech::Transient> moving;
    if (Engine::App::Guard([&] { moving = NewCoroutine(move()); })) On(moving->Deleted, &SectionController::endMove);
    else endMove();
}

Routine SectionController::move() {
    _loadingScreen->SetActive(true);
    clearPopups();
    const Ref<Tech::Transient> loading = NewCoroutine(load());
    ShowLoadingScreen(loading);
    co_await loading;
    lowerLoadingScreen();
}

Routine SectionController::load() {
    Engine::App::Guard([this] { DeleteCurrentSection(); }); // an exception while the old section ends must not prevent the next section from opening
    const auto next = _nextSection;
    co_await next->LoadAsync();
    const auto screens = next->ScreenController();
    if (!screens) throw Tech::WendrockException("Section " + std::to_string(next->SectionID()) + " did not load");
    const int first = _screenOnLoad.value_or(next->DefaultScreenID());
    auto shown = screens->TransitionToScreen(first, false);
    co_await shown;
    if (!shown->HasValueBeenSet && first != next->DefaultScreenID()) {
        Tech::Log::Error("Screen " + std::to_string(first) + " couldn't be opened: the section's default screen opens instead");
        shown = screens->TransitionToScreen(next->DefaultScreenID(), true);
        co_await shown;
    }
    // The first screen has failed. If it has at least loaded, and no other section can replace the new section, the new section stays open, because
    // its other screens may work.
    if (!shown->HasValueBeenSet) {
        if (!screens->ActiveScreen() || sectionInsteadOf(next->SectionID()) != next->SectionID())
            throw Tech::WendrockException("Section " + std::to_string(next->SectionID()) + " has no first screen");
        next->SetHideLoaderOnLoadComplete(true); // hides the loading screen now, because normally the screen that has failed would do it
    }
    _screenOnLoad.reset();
    CurrentSection = std::exchange(_nextSection, nullptr);
}

void SectionController::endMove() {
    if (_nextSection) { // loading has failed
        replaceNext();
        if (_nextSection) return beginMove();
    }
    const auto transition = std::exchange(_transition, nullptr);
    if (!CurrentSection) lowerLoadingScreen();
    Engine::Errors errors;
    errors.Attempt([this] {
        if (CurrentSection) TransitionedToSection.Raise(*CurrentSection);
        else if (!IsDeleted()) showNoSectionError();
    });
    transition->Delete();
    errors.Rethrow();
}

/// Deletes the failed section and creates a replacement, but only one per transition: if the replacement fails, another one may fail for the same
/// reason.
void SectionController::replaceNext() {
    const auto failed = std::exchange(_nextSection, nullptr);
    Engine::App::Guard([&] { failed->Delete(); });
    if (IsDeleted() || std::exchange(_isReplaced, true)) return;
    Engine::App::Guard([&] {
        const int instead = sectionInsteadOf(failed->SectionID());
        if (instead != failed->SectionID()) _screenOnLoad.reset();
        _nextSection = _sectionFactory->CreateSection(instead);
    });
}

void SectionController::ShowLoadingScreen(const Ref<Tech::Transient>& loadTransient) {
    _loadingScreen->SetActive(true);
    _loadTransient = loadTransient;
    On(loadTransient->Deleted, &SectionController::lowerLoadingScreen);
}

void SectionController::lowerLoadingScreen() {
    const auto screen = _loadingScreen.Get();
    if (!screen || screen->IsDeleted()) return; // the app is ending
    // At the end of a transition, some sections hide the loading screen themselves.
    if (!IsTransitioning() || (CurrentSection && CurrentSection->HideLoaderOnLoadComplete())) screen->SetActive(false);
}

void SectionController::DeleteCurrentSection() {
    if (const auto section = std::exchange(CurrentSection, nullptr)) section->Delete();
}

}
