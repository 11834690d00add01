#pragma once

namespace Logic {

/// Lives while a save is read that isn't this device's, to be offered to the player. What a model otherwise does when it is read, such as
/// saving what it mended or telling the analytics services, waits until the save is his.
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
