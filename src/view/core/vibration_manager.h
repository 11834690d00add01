#pragma once

namespace View {

/// What the player feels. Nothing while vibration is switched off.
class VibrationManager {
public:
    /// The device's own.
    void Vibrate() const;
    void VibratePop() const;
    void VibratePeek() const;
    void VibrateNope() const;
};

}
