#pragma once

namespace Logic {

/// Create an instance while reading a save that is only offered to the player, such as one from another device. Models then skip the side effects of
/// reading, such as saving repaired data or sending properties to the analytics services.
class ForeignSave {
public:
    ForeignSave() { ++_reading; }
    ~ForeignSave() { --_reading; }
    ForeignSave(const ForeignSave&) = delete;
    static bool IsBeingRead() { return _reading > 0; }

private:
    static inline int _reading = 0;
};

}
