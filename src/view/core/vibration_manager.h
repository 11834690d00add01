#pragma once

namespace View {

/// Vibrates the phone, unless the player has switched vibration off.
class VibrationManager {
public:
    /// Plays the device's default vibration.
    void Vibrate() const;
    void VibratePop() const;
    void VibratePeek() const;
    void VibrateNope() const;
};

}
