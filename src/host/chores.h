#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Host {

/// Does what players do in the menus between two matches: opens bags, improves cards, and uses the shop and free rewards. Presses all buttons with
/// simulated touches. Only scrolling is done by code.
class Chores {
public:
    Chores();

    /// True if the player can play the current event.
    static bool HasTicket();
    /// Call it in the menus while no pop-up is shown. Does the next chore; returns false if there is nothing to do on this screen. If it opens a bag,
    /// the robot must reveal the contents.
    bool DoNext();
    /// Call it after each match. Tries failed chores again, and updates the numbers of the report.
    void MatchEnded();
    /// The player's progress, and how often each chore was done, as a line of names and numbers for `tools/careers`.
    std::string Report() const;

private:
    struct Chore {
        std::string Name;
        std::function<bool()> IsDue;
        /// Returns the reason if the chore fails; empty: success.
        std::function<std::string()> Do;
        int Done = 0, Failed = 0;
    };

    /// True if this chore was done at least once.
    bool hasDone(std::string_view name) const;

    std::vector<Chore> _all; // sorted by urgency, the most urgent first
    int _matchesWithFullSlots = 0; // number of matches after which all slots for kit bags were full
    int _waysHomeTried = 0;
};

}
