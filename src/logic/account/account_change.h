#pragma once

namespace Logic {

/// Exists while the save on this device may be replaced by another one: during a sign-in, from its first touch on, and during a move between the
/// editions. Meanwhile, saves are reloaded only in the background, because the loading screen would close the pop-up that asks the player.
class AccountChange {
public:
    AccountChange() { ++_running; }
    ~AccountChange() { --_running; }
    AccountChange(const AccountChange&) = delete;
    static bool IsUnderWay() { return _running > 0; }

    /// Held by the coroutine that decides which save is kept. Others wait for it, because the later one of two would overwrite the first one's
    /// result.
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
