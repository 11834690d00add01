#pragma once
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace OrvaneFramework {

using Engine::Event;
using Engine::Ref;

enum class DisplayAdTypes : std::int32_t { FromGame = 0, FromMenuChange = 1 };

/// Interface to the ad network.
struct IAdsHandler {
    virtual ~IAdsHandler() = default;
    Event<> OnSuccessfulRewardedVideoShow, OnRewardedVideoClosed, InterstialFinished;
    /// Not used yet. True if the game must ask the player for his consent, because the network doesn't ask him.
    virtual bool NeedsToShowConsent() const { return false; }
    virtual void Initialise() = 0;
    /// True if the network is initialised and isn't waiting for the player's decision about his consent.
    virtual bool IsReady() const = 0;
    /// True while the network's consent dialog is open.
    virtual bool IsAskingForConsent() const { return false; }
    /// The future gets true if a rewarded video is ready.
    virtual Ref<Tech::Future<bool>> LoadRewardedAd(const std::string& placement) = 0;
    virtual void ShowRewardedAd(const std::string& placement) = 0;
    virtual void ShowInterstital(const std::string& placementID) = 0;
    virtual void RequestInterstital(const std::string& placementID) = 0;
    virtual bool HasInterstitalLoaded(const std::string& placementID) const = 0;
    virtual void ShowDebugging() = 0;
};

/// Decides whether an interstitial ad may be shown now.
struct IInterstitalDisplayManager {
    virtual ~IInterstitalDisplayManager() = default;
    virtual void Initialise() = 0;
    /// Called in each frame.
    virtual void Update() = 0;
    virtual bool CanShowAd(DisplayAdTypes location) const = 0;
    /// Called when an interstitial is shown, to limit how often ads appear. Not called for ads that are shown without checking the conditions.
    virtual void ShowInterstial() = 0;
};

/// Loads and shows all ads of the game.
class AdManager final : public Tech::Service {
public:
    AdManager(Ref<IAdsHandler> handler, Ref<IInterstitalDisplayManager> interstitalManager)
        : Service("AdManager"), AdsHandler(std::move(handler)), InterstitalManager(std::move(interstitalManager)) {}

    /// Raised when the player has earned the reward. Some networks report this only after the video was closed.
    Event<> OnSuccessfulRewardedVideoShow;
    /// Raised when the video was closed. If the network doesn't report this, the event is raised 5 s after the app has returned to the foreground.
    Event<> OnRewardedVideoClosed;
    /// Raised when the interstitial was closed, with the same timeout as for videos. Also raised if no interstitial could be shown, so that waiting
    /// code continues.
    Event<> InterstitalFinished;
    const Ref<IAdsHandler> AdsHandler;
    const Ref<IInterstitalDisplayManager> InterstitalManager;

    /// A timeout below 1 s counts as 1 s.
    void Initialise(int videoTimeoutSeconds);
    void Update() override;
    /// The future gets false if no video has loaded before the timeout.
    Ref<Tech::Future<bool>> LoadRewardedAd(const std::string& placement);
    /// Removes all listeners of `OnSuccessfulRewardedVideoShow`: subscribe after this call.
    void ShowRewardedAd(const std::string& placement);
    void ShowInterstital(const std::string& placementID, bool checkConditions, DisplayAdTypes location);
    /// True from the request to show an ad until its end is reported.
    bool IsShowingAd() const { return _end != nullptr; }
    bool CanShowInterstitial(DisplayAdTypes location) const { return InterstitalManager->CanShowAd(location); }
    void RequestInterstital(const std::string& placementID) { AdsHandler->RequestInterstital(placementID); }
    void ShowDebugging() { AdsHandler->ShowDebugging(); }

private:
    Tech::Routine loadRewardedAd(Ref<Tech::Future<bool>> result, std::string placement);
    void appPaused(bool paused);
    void end(Event<>& ended);

    int _videoTimeoutSeconds = 1;
    /// The event to raise when the current ad ends. Null: no ad is shown.
    Event<>* _end = nullptr;
    Tech::Link<Tech::Timer> _silence;
};

/// Stand-in for the ad network: each video ends in the next frame, and the player gets the reward.
class DummyAdHandler final : public IAdsHandler, public std::enable_shared_from_this<DummyAdHandler> {
public:
    bool IsReady() const override { return _isInitialised; }
    void Initialise() override { _isInitialised = true; }
    Ref<Tech::Future<bool>> LoadRewardedAd(const std::string& placement) override;
    void ShowRewardedAd(const std::string& placement) override;
    void ShowInterstital(const std::string& placementID) override;
    void RequestInterstital(const std::string& placementID) override;
    bool HasInterstitalLoaded(const std::string&) const override { return true; }
    void ShowDebugging() override {}

private:
    bool isInitialised() const;
    bool _isInitialised = false;
};

struct DummyInterstitalDisplayManager final : IInterstitalDisplayManager {
    void Initialise() override {}
    void Update() override {}
    bool CanShowAd(DisplayAdTypes) const override { return false; }
    void ShowInterstial() override {}
};

}
