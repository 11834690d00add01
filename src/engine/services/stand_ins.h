#pragma once
// Stand-ins simulate outside services, such as the app store. They never reply inside the call. Settings control their replies (see `Script`). The
// comment of each class lists its settings with their possible values; "(seconds, never)" means a delay in seconds, or "never" for no reply. Tests
// read the public fields. More settings: script.web_service (standins/web_service.h), script.content.* (src/view/core/content_system.h), and
// script.network (none: the phone starts without a connection).
#include "engine/core/json.h"
#include "engine/core/newest.h"
#include "engine/core/services/ads.h"
#include "engine/core/services/analytics.h"
#include "engine/core/services/app_services.h"
#include "engine/core/services/notifications.h"
#include "engine/core/services/remote_config.h"
#include "engine/core/services/review.h"
#include "engine/core/services/sign_in.h"
#include "engine/core/services/store.h"
#include <set>

namespace Engine::StandIns {

/// Settings: script.app.status (result of `CheckDependencies`; 0: available), script.app.check (delay of this result: seconds, never)
class AppServices final : public Engine::AppServices {
public:
    Task<int> CheckDependencies() override;
    Task<std::string> InstallationId() override;
    void Log(const std::string& text) override { AddNewest(Breadcrumbs, text); }
    void Report(const std::exception& error) override { Reports.push_back(error.what()); }
    void SetUser(const std::string& id) override { User = id; }

    std::vector<std::string> Breadcrumbs, Reports;
    std::string User;
};

struct LoggedEvent {
    std::string Name;
    AnalyticsParameters Parameters;
};

/// Records the newest events for tests.
template <class Base> class AnalyticsOf final : public Base {
public:
    void Start() override {}
    void Log(const std::string& event, const AnalyticsParameters& parameters) override {
        AddNewest(Events, LoggedEvent{event, parameters}, 5000);
    }
    void SetProperty(const std::string& name, const std::string& text) override { Properties[name] = text; }
    void SetUser(const std::string& id) override { User = id; }
    Task<std::string> InstanceId() override;
    void TrackPurchase(const std::string&, const std::string&, double, const std::string& product, const std::string&) override {
        Purchases.push_back(product);
    }

    std::vector<LoggedEvent> Events;
    std::map<std::string, std::string> Properties;
    std::string User;
    std::vector<std::string> Purchases;
};

class Attribution final : public Engine::Attribution {
public:
    void Log(const std::string& event, const AnalyticsParameters& attributes) override { Events.push_back({event, attributes}); }
    void SetGlobal(const std::string&, const std::string&, bool) override {}
    void LogAdRevenue(const std::string& network, const std::string& currency, double value) override {
        Events.push_back({"ad_revenue", {{"network", network}, {"currency", currency}, {"value", value}}});
    }
    void LogPurchase(const std::string& product) override { Events.push_back({"purchase", {{"product", product}}}); }

    std::vector<LoggedEvent> Events;
};

/// Serves the files of the edition's folder. Key: the file's name without extension; value: its content. Settings:
///     script.remote.fetch        result of `Fetch` (ok, cancelled, bad, fault, never)
///     script.remote.delay        delay of this result (seconds)
///     script.remote.constants    rows that replace the remote table of constants, for example to allow moves between the editions:
///         [{"ID": 25, "Name": "migration_active", "Data": "TRUE"}, {"ID": 26, "Name": "migration_end_date", "Data": "31/12/2099"}]
class RemoteConfig final : public Engine::RemoteConfig {
public:
    explicit RemoteConfig(std::string folder) : _folder(std::move(folder)) {}
    void Configure(double timeoutSeconds, double intervalSeconds) override;
    void SetDefaults(const std::map<std::string, std::string>& values) override { _defaults = values; }
    Task<> Fetch(double expirySeconds) override;
    bool Activate() override;
    Value Get(const std::string& key) override;

private:
    std::string _folder;
    using Values = std::map<std::string, std::string>;
    Values _defaults;
    // Shared instead of copied: the values take a megabyte, and loading them is part of the startup time.
    Ref<const Values> _fetched = std::make_shared<Values>(), _active = _fetched;
};

/// Simulates the ad network. Settings:
///     script.ads.ready             delay of `Ready` (seconds, never)
///     script.ads.consent           yes: the law requires the player's consent
///     script.ads.has_consent       no: the player hasn't consented yet
///     script.ads.consent_closes    time until the player consents (seconds, never)
///     script.ads.load              time to load an ad (seconds, never)
///     script.ads.load_fails        yes: no ad can be loaded
///     script.ads.display_fails     yes: no ad can be shown
///     script.ads.seconds           length of an ad
///     script.ads.rewards           no: watching an ad isn't rewarded
///     script.ads.reward_late       seconds between the end of an ad and its reward
///     script.ads.closes            no: the end of an ad isn't reported
///     script.ads.revenue           revenue per ad
class Ads final : public Engine::Ads {
public:
    void Start(const std::string& key) override;
    bool HasConsent() const override { return _consent; }
    void ShowConsent() override;
    void Load(const std::string& unit) override;
    bool IsReady(const std::string& unit) const override { return _ready.contains(unit); }
    void Show(const std::string& unit, const std::string& placement) override;
    void ShowDebugger() override {}

private:
    void tell(AdNotice::Type kind, const std::string& unit, const std::string& text = "");
    bool _consent = false;
    std::set<std::string> _ready;
};

/// Simulates the app store, with prices and names from `config/store.conf`. Settings:
///     script.store.start       failed: the store can't be reached
///     script.store.open        delay of `Opened` (seconds, never)
///     script.store.missing     id of a product that the store doesn't offer
///     script.store.buy         result of a purchase: deliver, twice (delivered two times), next_run (paid, but delivered only at the next start),
///                              cancel, decline, defer (waits for approval), never (no result), throw (`Buy` throws)
///     script.store.delay       delay of this result (seconds)
///     script.store.decides     seconds until a deferred purchase is decided; not set: decided at the next start
///     script.store.decision    result of a deferred purchase: agree, refuse, wait (decided later)
class Store final : public Engine::Store {
public:
    Store();
    Task<> Start(const std::string& environment) override;
    void Open(const std::vector<std::string>& products) override;
    const StoreProduct* Find(const std::string& id) const override;
    void Buy(const StoreProduct& product) override;
    void Confirm(const StoreProduct& product, const std::string& transaction) override;

    /// Shows the payment dialog; false: the player cancels the purchase. Not set in runs without a window.
    static inline std::function<bool(const StoreProduct&)> AskToPay;

private:
    void buy(const std::string& id, std::string outcome);
    void decide(const std::string& transaction);
    void deliver(const std::string& transaction, const std::string& id);
    void keep();
    std::vector<StoreProduct> _products;
    Json _unconfirmed, _deferred; // unconfirmed and deferred purchases: product id by transaction; kept in a file, so that they survive a restart
};

struct ScheduledNotification {
    int Id;
    std::string Title, Text;
    DateTime Time; // UTC
};

/// Setting: script.notifications.permission (granted, refused, never)
class Notifications final : public Engine::Notifications {
public:
    void SetChannel(const std::string&, const std::string&, const std::string&, bool) override {}
    void Schedule(int id, const std::string& title, const std::string& text, DateTime utcTime, Colour colour) override;
    void Cancel(int id) override;
    void CancelAll() override { Waiting.clear(); }
    void ClearShown() override { Shown.clear(); }
    Task<> RequestPermission() override;

    /// Notifications stay in `Waiting` after their time. `Shown` contains those whose time had already passed when they were scheduled.
    std::vector<ScheduledNotification> Waiting, Shown;
};

/// Setting: script.push.tokens (tokens separated by blanks; reported one after another)
class Push final : public Engine::Push {
public:
    void Start() override;
};

/// A person who signs in. The same person can sign in on two devices.
struct Person {
    std::string Id, Name, Email;
};
/// Asks for the person to sign in; nullopt cancels the sign-in. If this function isn't set, the person from the settings below signs in.
inline std::function<std::optional<Person>(const std::string& service)> WhoSignsIn;

/// Settings: script.social.sign_in (ok, cancel, error, empty, never), script.social.seconds (delay of the sign-in), script.social.name,
/// script.social.id, script.social.standard_id (the same person's id in the standard edition; not set: the same id), script.social.email,
/// script.social.profile (none: `Query` returns no profile)
class SocialNetwork final : public Engine::SocialNetwork {
public:
    bool IsStarted() const override { return _started; }
    Task<> Start() override;
    void Activate() override {}
    bool IsSignedIn() const override;
    Task<std::optional<SocialReply>> SignIn(const std::vector<std::string>& permissions) override;
    void SignOut() override;
    Task<std::optional<SocialReply>> Query(const std::string& path) override;
    std::string TokenUser() const override;

private:
    bool _started = false;
};

/// Settings: script.games.sign_in (ok, refuse, never), script.games.seconds (delay of the sign-in), script.games.name, script.games.id
class GamesService final : public Engine::GamesService {
public:
    void Start(const std::map<std::string, std::string>&) override {}
    Task<bool> SignIn(bool silent) override;
    void SignOut() override;
    bool IsSignedIn() const override { return _isSignedIn; }
    /// Empty until a sign-in, even if the service knows the user of an earlier run.
    std::string UserId() const override;
    std::string UserName() const override;
    Ref<Texture> Picture() const override { return {}; }
    std::string PictureUrl() const override { return ""; }

private:
    bool _isSignedIn = false; // false after a restart, until the next sign-in
};

/// All sign-ins fail, as on a phone without an account.
class PhoneSignIn final : public Engine::PhoneSignIn {
public:
    Task<PhoneCredential> Credential(const std::string& userId) override;
    Task<PhoneCredential> QuickSignIn(const std::string& nonce) override;
    Task<PhoneCredential> SignIn(const std::vector<std::string>& options, const std::string& nonce) override;
};

class Review final : public Engine::Review {
public:
    Task<> Request() override;
    Task<> Launch() override { return Request(); }
};

/// Recognises the words of a list if they are whole words, in any case, even if similar digits replace letters, such as 0 for o.
class WordFilter final : public Engine::WordFilter {
public:
    explicit WordFilter(const std::string& words);
    bool HasBadWord(const std::string& text) const override { return Replace(text) != text; }
    std::string Replace(const std::string& text) const override;

private:
    std::set<std::string> _words;
};

/// Installs the stand-ins of this file. `content` is the folder that contains the folders `remote` and `words`.
void UseAll(const std::string& content);

}
