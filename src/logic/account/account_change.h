#pragma once

namespace Logic {

/// Exists while another save may replace the save of this device, for example during a sign-in or a move between the editions. Meanwhile, the save is
/// reloaded only in the background, because the loading screen would close the pop-up that asks the player.
class AccountChange {
public:
    AccountChange() { ++_running; }
    ~AccountChange() { --_running; }
    AccountChange(const AccountChange&) = delete;
    static bool IsUnderWay() { return _running > 0; }

    /// Held by the coroutine that decides which save is kept. Other coroutines wait until this `Turn` is released, because a second decision would
    /// overwrite the result of the first.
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
