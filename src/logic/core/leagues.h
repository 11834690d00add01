#pragma once

namespace Logic {

/// Functions of the weekly leagues that other components need. Implemented by `LeaguesManager`.
struct ILeaguesManager {
    virtual ~ILeaguesManager() = default;
    /// Downloads the leaderboard again, for example after `LeagueDataModel::Reset`.
    virtual void RefreshData() = 0;
    /// Called at the app's start if the player has an id, otherwise after he has got an id.
    virtual void Initialise() = 0;
    /// Stores the player's current place in the league, for `ShowLadderPopUp`. Called when a match begins, unless `ShowLadderPopUp` returns true, and
    /// when the player has seen a new place.
    virtual void SetCurrentPlace() = 0;
    /// False while the game waits for the result of the last week or for the leaderboard. True: the league is reloaded after each match.
    virtual bool IsActive() const { return false; }
    /// True if the league pop-up should be shown, because the player has reached a better place since the last `SetCurrentPlace`.
    virtual bool ShowLadderPopUp() const { return false; }
};

}
