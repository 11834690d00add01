#pragma once

namespace Logic {

/// Lives while something may change whose save this device keeps: a sign-in from the first touch on, or a move between the editions. The app
/// may be away for long meanwhile, and no reload may take the question away that waits for the player.
class AccountChange {
public:
    AccountChange() { ++_running; }
    ~AccountChange() { --_running; }
    AccountChange(const AccountChange&) = delete;
    static bool IsUnderWay() { return _running > 0; }

    /// Taken by who decides it. The next one waits: of two at once, the later one's save would win.
    class Turn;

private:
    static inline int _running = 0;
};

class AccountChange::Turn : AccountChange {
public:
    Turn() { _isTaken = true; }
    ~Turn() { _isTaken = false; }
    static bool IsTaken() { return _isTaken; }

private:
    static inline bool _isTaken = false;
};

}
