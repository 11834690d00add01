/*
 * Answers calls to outside services locally, with outcomes that `Script` reads from the settings.
 * Methods with a delayed result return an unfinished task, and a function queued with `Script`
 * holds a copy of that task and finishes it later. `UseAll` registers one object for each service
 * interface, and the generated ids are kept in the settings.
 */
#include "engine/services/stand_ins.h"
#include "engine/core/clock.h"
#include "engine/core/crypto.h"
#include "engine/core/files.h"
#include "engine/core/services.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "engine/services/script.h"

namespace Engine::StandIns {

namespace {
/// Returns a random id, created once per installation.
std::string keptId(const std::string& key) {
    if (!Settings::Has(key)) Settings::Set(key, Crypto::NewUuid());
    return Settings::Get(key, std::string());
}
}

Task<int> AppServices::CheckDependencies() {
    const Task<int> task("CheckDependencies");
    // The status is read when the delayed function runs, so a change made before then still
    // counts.
    Script::LaterAs("app.check", 0, [task] { task.Finish(static_cast<int>(Script::Number("app.status", 0))); });
    return task;
}

Task<std::string> AppServices::InstallationId() { return Script::Answer("InstallationId", keptId("standin.installation")); }

// Both kinds of analytics use the same key and therefore report the same id.
template <class Base> Task<std::string> AnalyticsOf<Base>::InstanceId() { return Script::Answer("InstanceId", keptId("standin.analytics")); }
// The definition above is visible only in this file, so each kind that others use must be
// instantiated here.
template class AnalyticsOf<HostedAnalytics>;
template class AnalyticsOf<SecondAnalytics>;

// ---- notifications

void Notifications::Schedule(int id, const std::string& title, const std::string& text, DateTime utcTime, Colour) {
    // An id waits at most once: scheduling it again replaces the waiting entry. Entries in `Shown`
    // stay, so an id can occur there repeatedly.
    Cancel(id);
    (utcTime <= Clock::UtcNow() ? Shown : Waiting).push_back({id, title, text, utcTime});
}

void Notifications::Cancel(int id) {
    std::erase_if(Waiting, [id](const auto& one) { return one.Id == id; });
}

Task<> Notifications::RequestPermission() {
    const Task<> task("RequestPermission");
    const std::string outcome = Script::Get("notifications.permission", "granted");
    // Nothing is queued here, so the task stays unfinished. Any other outcome except "granted"
    // counts as a refusal.
    if (outcome == "never") return task;
    Script::Later(0, [task, outcome] {
        if (outcome == "granted") return task.Finish();
        task.Fail({"Refused", "The player allows no notifications"});
    });
    return task;
}

void Push::Start() {
    // Spaces out the tokens: "a b c" arrive with the delays 0, 1 and 2.
    double delay = 0;
    for (const auto& token : Split(Script::Get("push.tokens", "stand-in-token"), ' '))
        Script::Later(delay++, [this, token] { TokenReceived.Raise(token); });
}

Task<> Review::Request() {
    const Task<> task("Review.Request");
    Script::Later(0, [task] { task.Finish(); });
    return task;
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
    Services::Use<Engine::WordFilter>(std::make_shared<WordFilter>(Files::Exists(words) ? Files::ReadText(words) : ""));
}

}
