#pragma once

namespace Logic {

/// Create an instance while reading a save that isn't the player's current one, such as a save of another device that is offered to him. Until the
/// instance is deleted, models skip the side effects of reading, such as saving repaired data or sending properties to the analytics services.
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
