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
    /// False: the network asks for consent itself.
    virtual bool NeedsToShowConsent() const { return false; }
    virtual void Initialise() = 0;
    /// The network is initialised, and no consent decision is pending.
    virtual bool IsReady() const = 0;
    /// The network's consent dialog is open.
    virtual bool IsAskingForConsent() const { return false; }
    /// Results in true if a rewarded video is ready.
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
    /// Called after an interstitial was shown.
    virtual void ShowInterstial() = 0;
};

/// Loads and shows all ads of the game.
class AdManager final : public Tech::Service {
public:
    AdManager(Ref<IAdsHandler> handler, Ref<IInterstitalDisplayManager> interstitalManager)
        : Service("AdManager"), AdsHandler(std::move(handler)), InterstitalManager(std::move(interstitalManager)) {}

    /// The player has earned the reward. Some networks report this shortly after the video was closed.
    Event<> OnSuccessfulRewardedVideoShow;
    /// Like `InterstitalFinished`, also raised if the network doesn't report the end: 5 s after the app has returned to the foreground.
    Event<> OnRewardedVideoClosed;
    /// Raised even if no interstitial was shown, so that waiting code continues.
    Event<> InterstitalFinished;
    const Ref<IAdsHandler> AdsHandler;
    const Ref<IInterstitalDisplayManager> InterstitalManager;

    /// A timeout below 1 s counts as 1 s.
    void Initialise(int videoTimeoutSeconds);
    void Update() override;
    /// Results in false if no video has loaded before the timeout.
    Ref<Tech::Future<bool>> LoadRewardedAd(const std::string& placement);
    /// Removes all listeners of `OnSuccessfulRewardedVideoShow`: subscribe after this call.
    void ShowRewardedAd(const std::string& placement);
    void ShowInterstital(const std::string& placementID, bool checkConditions, DisplayAdTypes location);
    bool CanShowInterstitial(DisplayAdTypes location) const { return InterstitalManager->CanShowAd(location); }
    void RequestInterstital(const std::string& placementID) { AdsHandler->RequestInterstital(placementID); }
    void ShowDebugging() { AdsHandler->ShowDebugging(); }

private:
    Tech::Routine loadRewardedAd(Ref<Tech::Future<bool>> result, std::string placement);
    void appPaused(bool paused);
    void end(Event<>& ended);

    int _videoTimeoutSeconds = 1;
    /// The event to raise when the current ad ends; null if none is shown.
    Event<>* _end = nullptr;
    Tech::Link<Tech::Timer> _silence;
};

/// Used without an ad network: each video ends in the next frame and earns its reward.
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
