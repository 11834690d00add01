#include "engine/services/stand_ins.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/crypto.h"
#include "engine/core/files.h"
#include "engine/core/services.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "engine/services/script.h"

namespace Engine::StandIns {

namespace {
template <class T> Task<T> answer(const std::string& name, T value) {
    const Task<T> task(name);
    Script::Later(0, [task, value = std::move(value)] { task.Finish(value); });
    return task;
}

/// An id that stays with the installation.
std::string keptId(const std::string& key) {
    if (!Settings::Has(key)) Settings::Set(key, Crypto::NewUuid());
    return Settings::Get(key, std::string());
}
}

Task<int> AppServices::CheckDependencies() {
    const Task<int> task("CheckDependencies");
    Script::LaterAs("app.check", 0, [task] { task.Finish(static_cast<int>(Script::Number("app.status", 0))); });
    return task;
}

Task<std::string> AppServices::InstallationId() { return answer("InstallationId", keptId("standin.installation")); }

template <class Base> Task<std::string> AnalyticsOf<Base>::InstanceId() { return answer("InstanceId", keptId("standin.analytics")); }
template class AnalyticsOf<HostedAnalytics>;
template class AnalyticsOf<SecondAnalytics>;

// ---- remote configuration

void RemoteConfig::Configure(double, double) {}

Task<> RemoteConfig::Fetch(double) {
    const Task<> task("Fetch");
    const std::string outcome = Script::Get("remote.fetch", "ok");
    if (outcome == "never") return task;
    Script::Later(Script::Number("remote.delay", 0), [this, task, outcome] {
        if (outcome == "cancelled") return task.Fail({Cancelled, "The fetch was cancelled"});
        if (outcome == "bad") return task.Fail({CompletedBadly, "The fetch ended without values"});
        if (outcome == "fault") return task.Fail({"Fault", "The remote configuration is out of order"});
        _fetched.clear();
        const std::string folder = _folder + (Edition::IsPartner() ? "/partner/" : "/standard/");
        for (const auto& file : Files::List(folder))
            if (const auto dot = file.rfind('.'); dot != std::string::npos) _fetched[file.substr(0, dot)] = ToString(Files::Read(folder + file));
        if (const auto constants = Script::Get("remote.constants", ""); !constants.empty()) _fetched["constants"] = constants;
        task.Finish();
    });
    return task;
}

bool RemoteConfig::Activate() {
    if (_fetched == _active) return false;
    _active = _fetched;
    return true;
}

RemoteConfig::Value RemoteConfig::Get(const std::string& key) {
    if (const auto place = _active.find(key); place != _active.end()) return {Source::Remote, place->second};
    if (const auto place = _defaults.find(key); place != _defaults.end()) return {Source::Default, place->second};
    return {};
}

std::vector<std::string> RemoteConfig::Keys() {
    std::vector<std::string> keys;
    for (const auto& [key, value] : _active) keys.push_back(key);
    return keys;
}

// ---- ads

void Ads::Start(const std::string&) {
    _consent = Script::Flag("ads.has_consent", true);
    Script::LaterAs("ads.ready", 0.1, [this] { Ready.Raise(Script::Flag("ads.consent", false)); });
}

void Ads::ShowConsent() {
    Script::LaterAs("ads.consent_closes", 0.5, [this] {
        _consent = true;
        ConsentClosed.Raise();
    });
}

void Ads::tell(AdNotice::Type kind, const std::string& unit, const std::string& text) {
    AdNotice notice{kind, unit, text, "Stand-in", "", "", 0};
    Notice.Raise(notice);
}

void Ads::Load(const std::string& unit) {
    Script::LaterAs("ads.load", 0.5, [this, unit] {
        if (Script::Flag("ads.load_fails", false)) return tell(AdNotice::Type::LoadFailed, unit, "No fill");
        _ready.insert(unit);
        tell(AdNotice::Type::Loaded, unit);
    });
}

void Ads::Show(const std::string& unit, const std::string& placement) {
    const bool ready = _ready.erase(unit) > 0;
    Script::Later(0, [this, unit, placement, ready] {
        if (!ready || Script::Flag("ads.display_fails", false)) return tell(AdNotice::Type::DisplayFailed, unit, "Nothing to show");
        tell(AdNotice::Type::Displayed, unit);
        Notice.Raise(AdNotice{AdNotice::Type::Paid, unit, "", "Stand-in", "FULLSCREEN", placement, Script::Number("ads.revenue", 0.01)});
        const double seconds = Script::Number("ads.seconds", 2);
        if (Script::Flag("ads.rewards", true))
            Script::Later(seconds + Script::Number("ads.reward_late", 0), [this, unit] { tell(AdNotice::Type::Rewarded, unit); });
        if (Script::Flag("ads.closes", true)) Script::Later(seconds, [this, unit] { tell(AdNotice::Type::Hidden, unit); });
    });
}

// ---- store

namespace {
constexpr const char* StoreFile = "standin-store.json";

StoreProduct offered(const std::string& id) {
    const std::string name = id.substr(id.rfind('.') + 1), key = "store." + name, row = Config::Has(key) ? Config::Get(key) : "89 " + name;
    const auto gap = row.find(' ');
    StoreProduct product;
    product.Id = id;
    product.CanBeBought = true;
    product.Title = row.substr(gap + 1);
    product.PriceText = row.substr(0, gap);
    product.Price = ParseDouble(product.PriceText).value();
    product.Currency = "INR";
    if (product.PriceText.size() > 3) product.PriceText.insert(product.PriceText.size() - 3, ",");
    product.PriceText.insert(0, "₹");
    return product;
}

void set(Json& orders, const std::string& id, std::string transaction) {
    std::erase_if(orders.Members, [&](const auto& order) { return order.first == id; });
    if (!transaction.empty()) orders.Add(id, std::move(transaction));
}
}

Store::Store() : _paid(Json::Object()), _putOff(Json::Object()) {
    if (!Files::Exists(StoreFile)) return;
    try {
        const auto kept = Json::Parse(ToString(Files::Read(StoreFile)));
        _paid = kept.At("paid");
        _putOff = kept.At("put_off");
    } catch (const std::exception& error) {
        Console::Write(error);
    }
}

void Store::keep() {
    auto orders = Json::Object();
    orders.Add("paid", _paid);
    orders.Add("put_off", _putOff);
    Files::Write(StoreFile, ToBytes(orders.Write()));
}

Task<> Store::Start(const std::string&) {
    const Task<> task("Store.Start");
    Script::Later(0, [task] {
        if (Script::Get("store.start", "ok") == "ok") return task.Finish();
        task.Fail({"Store", "The store can't be reached"});
    });
    return task;
}

void Store::Open(const std::vector<std::string>& products) {
    Script::LaterAs("store.open", 0.2, [this, products] {
        _products.clear();
        if (Script::Get("store.start", "ok") != "ok") return Opened.Raise(StoreFailure::Unavailable);
        for (const auto& id : products)
            if (!Find(id) && id != Script::Get("store.missing", "")) _products.push_back(offered(id));
        Opened.Raise(_products.empty() ? StoreFailure::NoProducts : StoreFailure::None);
        const auto paid = _paid.Members, putOff = _putOff.Members;
        for (const auto& [id, transaction] : paid) deliver(id, transaction.Text);
        for (const auto& [id, transaction] : putOff) decide(id);
    });
}

const StoreProduct* Store::Find(const std::string& id) const {
    for (const auto& product : _products)
        if (product.Id == id) return &product;
    return nullptr;
}

void Store::deliver(const std::string& id, const std::string& transaction) {
    for (auto& product : _products) {
        if (product.Id != id) continue;
        product.TransactionId = transaction;
        auto order = Json::Object();
        order.Add("orderId", transaction);
        order.Add("productId", id);
        auto payload = Json::Object();
        payload.Add("json", order.Write());
        payload.Add("signature", "");
        auto receipt = Json::Object();
        receipt.Add("Store", "StandIn");
        receipt.Add("TransactionID", transaction);
        receipt.Add("Payload", payload.Write());
        product.Receipt = receipt.Write();
        App::Guard([&] { Delivered.Raise(product); });
        return;
    }
}

void Store::Buy(const StoreProduct& product) {
    const std::string outcome = Script::Get("store.buy", "deliver"), id = product.Id;
    if (outcome == "throw") throw std::runtime_error("The store refused the purchase");
    if (outcome != "never") Script::Later(Script::Number("store.delay", 0.5), [this, id, outcome] { buy(id, outcome); });
}

void Store::buy(const std::string& id, std::string outcome) {
    const StoreProduct* product = Find(id);
    if (!product) return;
    if (AskToPay && !AskToPay(*product)) outcome = "cancel";
    if (outcome == "cancel") return Failed.Raise(*product, PurchaseFailure::Cancelled);
    if (outcome == "decline") return Failed.Raise(*product, PurchaseFailure::Declined);
    if (_paid.Find(id)) return Failed.Raise(*product, PurchaseFailure::Existing); // one at a time, until it is confirmed
    const std::string transaction = Crypto::NewUuid();
    set(outcome == "defer" ? _putOff : _paid, id, transaction);
    keep();
    if (outcome == "defer") {
        if (!Script::Get("store.decides", "").empty()) Script::LaterAs("store.decides", 0, [this, id] { decide(id); });
        return Deferred.Raise(*product);
    }
    if (outcome == "next_run") return;
    if (outcome == "twice") Script::Later(1, [this, id, transaction] { deliver(id, transaction); });
    deliver(id, transaction);
}

void Store::decide(const std::string& id) {
    const auto* product = Find(id);
    const auto* order = _putOff.Find(id);
    const std::string decision = Script::Get("store.decision", "agree");
    if (!product || !order || decision == "wait") return;
    const std::string transaction = order->Text;
    set(_putOff, id, "");
    if (decision == "agree") set(_paid, id, transaction);
    keep();
    if (decision == "agree") return deliver(id, transaction);
    App::Guard([&] { Failed.Raise(*product, PurchaseFailure::Declined); });
}

void Store::Confirm(const StoreProduct& product) {
    const auto* order = _paid.Find(product.Id);
    if (!order) return;
    Script::Later(0.5, [this, id = product.Id, transaction = order->Text] {
        const auto* open = _paid.Find(id);
        if (!open || open->Text != transaction) return;
        set(_paid, id, "");
        keep();
    });
}

// ---- notifications

void Notifications::Schedule(int id, const std::string& title, const std::string& text, DateTime localTime, Colour) {
    Cancel(id);
    (localTime <= Clock::LocalNow() ? Shown : Waiting).push_back({id, title, text, localTime});
}

void Notifications::Cancel(int id) {
    std::erase_if(Waiting, [id](const auto& one) { return one.Id == id; });
}

Task<> Notifications::RequestPermission() {
    const Task<> task("RequestPermission");
    const std::string outcome = Script::Get("notifications.permission", "granted");
    if (outcome == "never") return task;
    Script::Later(0, [task, outcome] {
        if (outcome == "granted") return task.Finish();
        task.Fail({"Refused", "The player allows no notifications"});
    });
    return task;
}

void Push::Start() {
    double delay = 0;
    for (const auto& token : Split(Script::Get("push.tokens", "stand-in-token"), ' '))
        Script::Later(delay++, [this, token] { TokenReceived.Raise(token); });
}

// ---- sign-in

namespace {
constexpr const char *SocialUser = "standin.social.user", *SocialName = "standin.social.name", *SocialEmail = "standin.social.email";
constexpr const char *GamesUser = "standin.games.user", *GamesName = "standin.games.name";

std::optional<Person> whoSignsIn(const std::string& service, Person usual) {
    return WhoSignsIn ? WhoSignsIn(service) : std::optional(std::move(usual));
}
}

Task<> SocialNetwork::Start() {
    const Task<> task("SocialNetwork.Start");
    Script::Later(0, [this, task] {
        _started = true;
        task.Finish();
    });
    return task;
}

bool SocialNetwork::IsSignedIn() const { return Settings::Has(SocialUser); }
std::string SocialNetwork::TokenUser() const { return Settings::Get(SocialUser, std::string()); }
void SocialNetwork::SignOut() { Settings::Delete(SocialUser); }

Task<std::optional<SocialReply>> SocialNetwork::SignIn(const std::vector<std::string>&) {
    const Task<std::optional<SocialReply>> task("SignIn");
    const std::string outcome = Script::Get("social.sign_in", "ok");
    if (outcome == "never") return task;
    Script::Later(Script::Number("social.seconds", 0.5), [task, outcome] {
        if (outcome == "empty") return task.Finish({});
        SocialReply reply;
        reply.IsCancelled = outcome == "cancel";
        if (outcome == "error") reply.Error = "The network refused the sign-in";
        if (outcome == "ok") {
            const auto who = whoSignsIn("Social network", {Script::Get("social.id", "1000001"), Script::Get("social.name", "Asha Verma"),
                                                           Script::Get("social.email", "asha@mail.example")});
            reply.IsCancelled = !who;
            if (who) {
                reply.Values["id"] = who->Id;
                reply.Raw = R"({"access_token":"stand-in-secret"})";
                Settings::Set(SocialUser, who->Id);
                Settings::Set(SocialName, who->Name);
                Settings::Set(SocialEmail, who->Email);
            }
        }
        task.Finish(reply);
    });
    return task;
}

Task<std::optional<SocialReply>> SocialNetwork::Query(const std::string& path) {
    SocialReply reply;
    if (!IsSignedIn()) reply.Error = "Nobody is signed in";
    else if (path.starts_with("me/ids_for_business")) reply.Raw = R"({"data":[{"id":)" + QuoteJson(TokenUser()) + "}]}";
    else if (Script::Get("social.profile", "ok") == "ok")
        reply.Values = {
            {"id", TokenUser()}, {"name", Settings::Get(SocialName, std::string())}, {"email", Settings::Get(SocialEmail, std::string())}};
    return answer<std::optional<SocialReply>>("Query", reply);
}

Task<bool> GamesService::SignIn(bool silent) {
    const Task<bool> task("GamesService.SignIn");
    const std::string outcome = Script::Get("games.sign_in", "ok");
    if (outcome == "never") return task;
    Script::Later(Script::Number("games.seconds", 0.5), [this, task, silent, outcome] {
        const bool isKnown = Settings::Has(GamesUser);
        if (outcome == "ok" && !isKnown && !silent)
            if (const auto who = whoSignsIn("Games service", {Script::Get("games.id", "g2000001"), Script::Get("games.name", "Asha"), ""})) {
                Settings::Set(GamesUser, who->Id);
                Settings::Set(GamesName, who->Name);
            }
        _isSignedIn = outcome == "ok" && Settings::Has(GamesUser);
        task.Finish(_isSignedIn);
    });
    return task;
}

void GamesService::SignOut() {
    _isSignedIn = false;
    Settings::Delete(GamesUser);
}
std::string GamesService::UserId() const { return Settings::Get(GamesUser, std::string()); }
std::string GamesService::UserName() const { return Settings::Get(GamesName, std::string()); }

namespace {
PhoneCredential refused() { return {PhoneCredential::State::NotFound, "", "", "This phone offers no sign-in"}; }
}

Task<PhoneCredential> PhoneSignIn::Credential(const std::string&) { return answer("Credential", refused()); }
Task<PhoneCredential> PhoneSignIn::QuickSignIn(const std::string&) { return answer("QuickSignIn", refused()); }
Task<PhoneCredential> PhoneSignIn::SignIn(const std::vector<std::string>&, const std::string&) { return answer("SignIn", refused()); }

Task<> Review::Request() {
    const Task<> task("Review.Request");
    Script::Later(0, [task] { task.Finish(); });
    return task;
}

Task<> Review::Launch() {
    ++Launches;
    return Request();
}

// ---- words

namespace {
bool isWordCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || static_cast<unsigned char>(c) >= 0x80;
}

std::string plainWord(const std::string& word) {
    static constexpr std::string_view digits = "013457", letters = "oieast";
    std::string plain = ToLower(word);
    for (char& c : plain)
        if (const auto at = digits.find(c); at != digits.npos) c = letters[at];
    return plain;
}
}

WordFilter::WordFilter(const std::string& words) {
    for (const auto& line : Split(words, '\n'))
        if (const std::string word = Trim(line); !word.empty() && word[0] != '#') _words.insert(plainWord(word));
}

std::string WordFilter::Replace(const std::string& text) const {
    std::string clean = text;
    for (std::size_t start = 0; start < text.size();) {
        std::size_t end = start;
        while (end < text.size() && isWordCharacter(text[end])) ++end;
        if (_words.contains(plainWord(text.substr(start, end - start))))
            for (std::size_t i = start; i < end; ++i) clean[i] = '*';
        start = end + 1;
    }
    return clean;
}

void UseAll(const std::string& content) {
    Script::Clear();
    Services::Use<Engine::AppServices>(std::make_shared<AppServices>());
    Services::Use<HostedAnalytics>(std::make_shared<AnalyticsOf<HostedAnalytics>>());
    Services::Use<SecondAnalytics>(std::make_shared<AnalyticsOf<SecondAnalytics>>());
    Services::Use<Engine::Attribution>(std::make_shared<Attribution>());
    Services::Use<Engine::RemoteConfig>(std::make_shared<RemoteConfig>(content + "/remote"));
    Services::Use<Engine::Ads>(std::make_shared<Ads>());
    Services::Use<Engine::Store>(std::make_shared<Store>());
    Services::Use<Engine::Notifications>(std::make_shared<Notifications>());
    Services::Use<Engine::Push>(std::make_shared<Push>());
    Services::Use<Engine::SocialNetwork>(std::make_shared<SocialNetwork>());
    Services::Use<Engine::GamesService>(std::make_shared<GamesService>());
    Services::Use<Engine::PhoneSignIn>(std::make_shared<PhoneSignIn>());
    Services::Use<Engine::Review>(std::make_shared<Review>());
    const std::string words = content + "/words/blocked.txt";
    Services::Use<Engine::WordFilter>(std::make_shared<WordFilter>(Files::Exists(words) ? ToString(Files::Read(words)) : ""));
}

}
