#pragma once

namespace Logic {

/// The weekly leagues, as far as other components need them.
struct ILeaguesManager {
    virtual ~ILeaguesManager() = default;
    /// Called when the league model was loaded again from the web service.
    virtual void RefreshData() = 0;
    /// Called when the player has an id.
    virtual void Initialise() = 0;
    /// Called when a match begins: stores the player's place, to detect a climb after the match.
    virtual void SetCurrentPlace() = 0;
    /// True while a league week is running and its ladder is loaded. The league is then reloaded after each match.
    virtual bool IsActive() const { return false; }
    /// True if the player has climbed the ladder since he last saw his place.
    virtual bool ShowLadderPopUp() const { return false; }
};

}
