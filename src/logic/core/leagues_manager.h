#pragma once

namespace Logic {

/// Functions of the weekly leagues that other components need. Implemented by `LeaguesManager`.
struct ILeaguesManager {
    virtual ~ILeaguesManager() = default;
    /// Called when `LeagueDataModel` was reloaded from the web service.
    virtual void RefreshData() = 0;
    /// Called as soon as the player has an id.
    virtual void Initialise() = 0;
    /// Stores the player's current place in the league, for `ShowLadderPopUp`. Called when a match begins, and when the player has seen a new place.
    virtual void SetCurrentPlace() = 0;
    /// True while a league week is running and its leaderboard is loaded. In this case, the league is reloaded after each match.
    virtual bool IsActive() const { return false; }
    /// True if the player has reached a better place since the last `SetCurrentPlace`.
    virtual bool ShowLadderPopUp() const { return false; }
};

}
