/*
 * Tracks the card pop-up of the inventory and steps through the rewards of opened bags. Both
 * presenters reset their state on entry, because one object can serve several visits. The model's
 * queues must be filled before the rewards screen opens.
 */
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

InventoryScreenPresenter::InventoryScreenPresenter(Ref<IInventoryScreenView> view, FrontEndSection& section)
    : PlainFrontEndPresenter(std::move(view), section, "InventoryScreenPresenter") {
    On(View->PopupSetActive, [this](bool isOpen) {
        Section->SetBottomNavigationBarActive(!isOpen);
        PopupIsOpen = isOpen;
    });
}

// The base call sets the bottom bar again, so the flag must be reset too, in case the last visit
// ended with a pop-up open.
void InventoryScreenPresenter::EnteredScreen() {
    PlainFrontEndPresenter::EnteredScreen();
    PopupIsOpen = false;
}

void GachaRewardsScreenPresenter::PostLoad() {
    FrontEndScreenPresenter::PostLoad();
    On(View->NextCardButtonPressed, &GachaRewardsScreenPresenter::nextButtonPressed);
}

void GachaRewardsScreenPresenter::EnteredScreen() {
    FrontEndScreenPresenter::EnteredScreen();
    _currentRewardIndex = 0;
    _hasStartedAnimation = false;
    // If 2 bags are queued on entry and a third is appended during the visit, the exit removes the
    // first 2 and keeps the third.
    _bagsShown = Model->GachaOpenings.size();
    _rewardsShown = Model->GachaOpeningRewards.size();
}

/// Keeps bags that were queued while the screen was open, so that the main menu shows them next.
void GachaRewardsScreenPresenter::ExitedScreen() {
    FrontEndScreenPresenter::ExitedScreen();
    const auto remove = [](auto& queue, std::size_t count) { queue.erase(queue.begin(), queue.begin() + static_cast<std::ptrdiff_t>(count)); };
    remove(Model->GachaOpenings, _bagsShown);
    remove(Model->GachaOpeningRewards, _rewardsShown);
}

/// The first tap opens the bag. The last tap closes the screen.
void GachaRewardsScreenPresenter::nextButtonPressed() {
    // With 3 rewards, the first tap opens the bag, the next two show cards 1 and 2, and the fourth
    // closes the screen. With no rewards, the first tap closes it.
    if (_currentRewardIndex >= View->NumberOfRewards()) {
        Section->TransitionToScreen(Model->FromScreen);
    } else if (_currentRewardIndex == 0 && !_hasStartedAnimation) {
        _hasStartedAnimation = true;
        _currentRewardIndex = 1;
        View->FirstTap();
        Model->Opened.Raise();
    } else {
        View->NextCard(_currentRewardIndex++);
    }
}

}
