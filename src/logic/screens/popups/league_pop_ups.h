#pragma once
// Pop-ups of the league: a player's statistics, and a better place that the player has reached.
#include "logic/leagues/ladder_records.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

struct IFriendStatsPopUpScreenView : virtual IPopUpScreenView {
    virtual void SetupForFriendPopUp(const Ref<FriendStatsData>& statsData, bool isOnline) = 0;
    virtual void SetupForGlobalPlayer(const Ref<FriendStatsData>& statsData) = 0;
};

class FriendStatsPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::FriendsStats;
    explicit FriendStatsPopUpScreenPresenter(Ref<IFriendStatsPopUpScreenView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {}
    PopUpScreenType Type() const override { return ID; }

    /// Call one of these two functions before you show the pop-up. `SetupForFriend` also shows how often each player has beaten the other.
    void SetupForFriend(const Ref<FriendStatsData>& statsData, bool isOnline) { _view->SetupForFriendPopUp(statsData, isOnline); }
    void SetupForGlobalPlayer(const Ref<FriendStatsData>& statsData) { _view->SetupForGlobalPlayer(statsData); }

private:
    const Ref<IFriendStatsPopUpScreenView> _view;
};

struct ILeagueLadderPlaceChangeView : virtual IPopUpScreenView {
    virtual void Setup() = 0;
};

class LeagueLadderPlaceChangePopupPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::LeaguesLadderPlaceChange;
    explicit LeagueLadderPlaceChangePopupPresenter(Ref<ILeagueLadderPlaceChangeView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {}
    PopUpScreenType Type() const override { return ID; }

    /// Call it before you show the pop-up.
    void Setup() { _view->Setup(); }

private:
    const Ref<ILeagueLadderPlaceChangeView> _view;
};

}
