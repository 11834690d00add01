#pragma once
#include "engine/core/event.h"
#include <string>

namespace Engine {

struct AdNotice {
    enum class Type { Loaded, LoadFailed, Displayed, Clicked, Rewarded, Hidden, DisplayFailed, Paid };
    Type Kind;
    std::string Unit;
    std::string Text; // error message
    std::string Network, Format, Placement;
    double Value = 0;
};

/// Rewarded and interstitial ads. `Notice` is never raised inside the call that caused it. `Rewarded` comes before `Hidden` or shortly after it.
class Ads {
public:
    virtual ~Ads() = default;
    virtual void Start(const std::string& key) = 0;
    virtual bool HasConsent() const = 0;
    virtual void ShowConsent() = 0;
    virtual void Load(const std::string& unit) = 0;
    virtual bool IsReady(const std::string& unit) const = 0;
    virtual void Show(const std::string& unit, const std::string& placement) = 0;
    virtual void ShowDebugger() = 0;

    /// Raised after `Start`. True: the law requires the player's consent.
    Event<bool> Ready;
    /// Raised when the dialog of `ShowConsent` has closed or couldn't be shown. Until then, no ads load, and a new player waits.
    Event<> ConsentClosed;
    Event<const AdNotice&> Notice;
};

}
