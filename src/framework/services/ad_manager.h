#pragma once
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace OrvaneFramework {

using Engine::Event;
using Engine::Ref;

enum class DisplayAdTypes : std::int32_t { FromGame = 0, FromMenuChange = 1 };

/// Talks to the ad network.
struct IAdsHandler {
    virtual ~IAdsHandler() = default;
    Event<> OnSuccessfulRewardedVideoShow, OnRewardedVideoClosed, InterstialFinished;
    /// False where the network asks by itself.
    virtual bool NeedsToShowConsent() const { return false; }
    virtual void Initialise() = 0;
    /// The network answers and the player has nothing to decide.
    virtual bool IsReady() const = 0;
    /// A dialog of the network is open.
    virtual bool IsAskingForConsent() const { return false; }
    /// True when a rewarded video is ready.
    virtual Ref<Tech::Future<bool>> LoadRewardedAd(const std::string& placement) = 0;
    virtual void ShowRewardedAd(const std::string& placement) = 0;
    virtual void ShowInterstital(const std::string& placementID) = 0;
    virtual void RequestInterstital(const std::string& placementID) = 0;
    virtual bool HasInterstitalLoaded(const std::string& placementID) const = 0;
    virtual void ShowDebugging() = 0;
};

/// Decides whether an interstitial may come now.
struct IInterstitalDisplayManager {
    virtual ~IInterstitalDisplayManager() = default;
    virtual void Initialise() = 0;
    /// Each frame.
    virtual void Update() = 0;
    virtual bool CanShowAd(DisplayAdTypes location) const = 0;
    /// One was shown.
    virtual void ShowInterstial() = 0;
};

/// All advertising of the game goes through here.
class AdManager final : public Tech::Service {
public:
    AdManager(Ref<IAdsHandler> handler, Ref<IInterstitalDisplayManager> interstitalManager)
        : Service("AdManager"), AdsHandler(std::move(handler)), InterstitalManager(std::move(interstitalManager)) {}

    /// The reward was earned. Some networks tell it a moment after the close.
    Event<> OnSuccessfulRewardedVideoShow;
    /// This and the next also when the network forgets to tell: the app has been in front again for 5 s.
    Event<> OnRewardedVideoClosed;
    /// Also when an offered interstitial was not shown, so that whoever waits goes on.
    Event<> InterstitalFinished;
    const Ref<IAdsHandler> AdsHandler;
    const Ref<IInterstitalDisplayManager> InterstitalManager;

    /// At least a second.
    void Initialise(int videoTimeoutSeconds);
    void Update() override;
    /// False when none came in time.
    Ref<Tech::Future<bool>> LoadRewardedAd(const std::string& placement);
    /// Forgets who listened for an earlier reward: listen to `OnSuccessfulRewardedVideoShow` afterwards.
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
    /// Of the ad that is being shown.
    Event<>* _end = nullptr;
    Tech::Link<Tech::Timer> _silence;
};

/// Where there is no ad network: each video is over at once, and its reward earned.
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
