/*
 * Plays a social network, a games service and the phone's own sign-in. The first two keep their
 * user in `Settings`, so that later calls can find who signed in before. For the social network a
 * stored user id is all it takes to be signed in; the games service also needs a successful
 * `SignIn` on the object itself. Phone requests are refused. Answers arrive through tasks that
 * `Script` finishes after the call.
 */
#include "engine/services/stand_ins.h"
#include "engine/core/settings.h"
#include "engine/services/script.h"

namespace Engine::StandIns {

namespace {
constexpr const char *SocialUser = "standin.social.user", *SocialName = "standin.social.name", *SocialEmail = "standin.social.email";
constexpr const char *GamesUser = "standin.games.user", *GamesName = "standin.games.name";

std::optional<Person> whoSignsIn(const std::string& service, Person usual) {
    // An empty result from `WhoSignsIn` means that nobody was chosen. Without this callback, the
    // usual person signs in.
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
// Removing the id is enough, because `IsSignedIn` looks at nothing else. The name and the email
// stay until the next sign-in overwrites them.
void SocialNetwork::SignOut() { Settings::Delete(SocialUser); }

Task<std::optional<SocialReply>> SocialNetwork::SignIn(const std::vector<std::string>&) {
    const Task<std::optional<SocialReply>> task("SignIn");
    // The outcome is fixed at the call; changing the setting during the delay has no effect on
    // this sign-in. The person's details are read only when the delay is over.
    const std::string outcome = Script::Get("social.sign_in", "ok");
    if (outcome == "never") return task;
    Script::Later(Script::Number("social.seconds", 0.5), [task, outcome] {
        // Finishes without any reply, which callers must tell apart from a reply that carries an
        // error or a cancellation.
        if (outcome == "empty") return task.Finish({});
        SocialReply reply;
        reply.IsCancelled = outcome == "cancel";
        if (outcome == "error") reply.Error = "The network refused the sign-in";
        if (outcome == "ok") {
            const auto who = whoSignsIn("Social network", {Script::Get("social.id", "1000001"), Script::Get("social.name", "Asha Verma"),
                                                           Script::Get("social.email", "asha@mail.example")});
            // Even with the outcome "ok", the sign-in ends as cancelled if nobody was chosen, and
            // nothing is stored then.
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
    // The reply is built now and only handed over later, so a `SignOut` in between doesn't change
    // it. If `social.profile` is not "ok", a profile query gets a reply with neither values nor an
    // error.
    SocialReply reply;
    if (!IsSignedIn()) reply.Error = "Nobody is signed in";
    else if (path.starts_with("me/ids_for_business"))
        reply.Raw = R"({"data":[{"id":)" + QuoteJson(Script::Get("social.standard_id", TokenUser())) + "}]}";
    else if (Script::Get("social.profile", "ok") == "ok")
        reply.Values = {
            {"id", TokenUser()}, {"name", Settings::Get(SocialName, std::string())}, {"email", Settings::Get(SocialEmail, std::string())}};
    return Script::Answer<std::optional<SocialReply>>("Query", reply);
}

Task<bool> GamesService::SignIn(bool silent) {
    const Task<bool> task("GamesService.SignIn");
    const std::string outcome = Script::Get("games.sign_in", "ok");
    if (outcome == "never") return task;
    Script::Later(Script::Number("games.seconds", 0.5), [this, task, silent, outcome] {
        const bool isKnown = Settings::Has(GamesUser);
        // Asks for a person only if none is stored and the call isn't silent. So a silent sign-in
        // fails on a fresh start, but succeeds without a question once an earlier one has stored a
        // user.
        if (outcome == "ok" && !isKnown && !silent)
            if (const auto who = whoSignsIn("Games service", {Script::Get("games.id", "g2000001"), Script::Get("games.name", "Asha"), ""})) {
                Settings::Set(GamesUser, who->Id);
                Settings::Set(GamesName, who->Name);
            }
        // The setting is read again because the lines above may just have stored a user. An
        // outcome other than "ok" leaves the stored user in place, so a later attempt can succeed
        // silently.
        _isSignedIn = outcome == "ok" && Settings::Has(GamesUser);
        task.Finish(_isSignedIn);
    });
    return task;
}

void GamesService::SignOut() {
    _isSignedIn = false;
    // With the user gone, the next silent sign-in fails until someone signs in openly.
    Settings::Delete(GamesUser);
}
std::string GamesService::UserId() const { return _isSignedIn ? Settings::Get(GamesUser, std::string()) : ""; }
std::string GamesService::UserName() const { return Settings::Get(GamesName, std::string()); }

namespace {
// A refusal is a normal result: the task finishes with the state `NotFound` and doesn't fail.
PhoneCredential refused() { return {PhoneCredential::State::NotFound, "", "", "This phone offers no sign-in"}; }
}

Task<PhoneCredential> PhoneSignIn::Credential(const std::string&) { return Script::Answer("Credential", refused()); }
Task<PhoneCredential> PhoneSignIn::QuickSignIn(const std::string&) { return Script::Answer("QuickSignIn", refused()); }
Task<PhoneCredential> PhoneSignIn::SignIn(const std::vector<std::string>&, const std::string&) { return Script::Answer("SignIn", refused()); }

}
