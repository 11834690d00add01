#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Host {

/// What a player looks after at home between two matches, by touch: bags, cards, the shop and whatever is free.
class Chores {
public:
    Chores();

    /// For a try at the running event.
    static bool HasTicket();
    /// In the main menu, without a pop-up. Does the next one that is due; false when none is. Bags that it opens are looked at by the robot.
    bool DoNext();
    /// After a match, which may have changed why something didn't work.
    void BeginAnew();
    /// How the player stands, and how often each was done: words and numbers in turn, for `tools/careers`.
    std::string Report() const;

private:
    struct Chore {
        std::string Name;
        std::function<bool()> IsDue;
        /// Empty when done, else what was in the way.
        std::function<std::string()> Do;
        int Done = 0, Failed = 0;
    };

    std::vector<Chore> _all; // the most urgent first
    int _matchesWithFullSlots = 0; // after them
    int _waysHomeTried = 0;
};

}
