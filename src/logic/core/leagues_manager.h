#pragma once

namespace Logic {

/// What the saved models tell the weekly leagues.
struct ILeaguesManager {
    virtual ~ILeaguesManager() = default;
    /// After the league model was read again from the web service.
    virtual void RefreshData() = 0;
    /// Once the player has an id.
    virtual void Initialise() = 0;
    /// A match begins: the place that the player may lose or win counts from here.
    virtual void SetCurrentPlace() = 0;
    /// A week is on: its table is worth asking for after each match.
    virtual bool IsActive() const { return false; }
    /// The player has climbed since he last saw his place.
    virtual bool ShowLadderPopUp() const { return false; }
};

}
