#include "standins/web_service.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/crypto.h"
#include "engine/core/dice.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"

namespace StandIns {

using Engine::Json;

WebService::WebService(const std::string& file, std::string salt, std::string authorisation, WebService* standard)
    : _database(file), _saves(_database), _opponents(_database), _ladders(_database), _accounts(_database), _standard(standard),
      _salt(std::move(salt)), _authorisation(std::move(authorisation)) {
    _database.Run("CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, since TEXT)");
    _database.Run("CREATE TABLE IF NOT EXISTS reports (name TEXT, at TEXT, json TEXT)");
    Serve("newplayer/set", [this](const Json& request) { return newPlayer(request); });
    Serve("data/set", [this](const Json& request) { return setData(request); });
    Serve("data/get", [this](const Json& request) { return getData(request); });
    const auto asKnown = [this](Json (Ladders::*answer)(const Json&)) {
        return [this, answer](const Json& request) {
            knownPlayer(request);
            return (_ladders.*answer)(request);
        };
    };
    Serve("leagues/get", asKnown(&Ladders::GetLeague));
    Serve("leagues/rewards/set", asKnown(&Ladders::CollectReward));
    Serve("leaderboards/league/get", [this](const Json& request) { return _ladders.GetLadder(request, _address); });
    Serve("leaderboards/globalnew/get", [this](const Json& request) { return _ladders.GetWorld(request, _address); });
    Serve("friends/find", asKnown(&Ladders::FindFriend));
    Serve("player/find", [this](const Json& request) { return findPlayer(request); });
    Serve("playerunlink/set", [this](const Json& request) {
        _accounts.Unlink(request);
        return Json::Object();
    });
    Serve("migration/get", [this](const Json& request) { return findPlayer(request); });
    Serve("migration/set", [this](const Json& request) { return markAsMoved(request); });
    Serve("opponent/get", [this](const Json& request) { return _opponents.FindPlayer(request); });
    Serve("opponent/set", [this](const Json& match) { return _opponents.KeepPlayer(match); });
    Serve("over/get", [this](const Json& request) { return _opponents.FindOver(request); });
    Serve("over/set", [this](const Json& over) { return _opponents.KeepOver(over); });
    Serve("internet/get", [](const Json&) { return Json::Object(); });
    Serve("ipaddress/get", [](const Json&) {
        Json data = Json::Object();
        data.Add("IPAddress", "127.0.0.1");
        return data;
    });
    for (const std::string name : {"feedback", "matchlog"})
        Serve(name + "/set", [this, name](const Json& request) {
            _database.Run("INSERT INTO reports VALUES (?, ?, ?)",
                          {name, Engine::Clock::UtcNow().ToText("yyyy-MM-dd HH:mm:ss"), request.Write()});
            return Json::Object();
        });
    if (!_standard) _partner = std::make_unique<WebService>(file == ":memory:" ? file : file + ".partner", _salt, _authorisation, this);
}

static std::string headerOf(const Engine::HttpRequest& request, std::string_view name) {
    for (const auto& [key, value] : request.Headers)
        if (Engine::ToLower(key) == Engine::ToLower(name)) return value;
    return "";
}

bool WebService::isSigned(const Engine::HttpRequest& request) const {
    auto salted = Engine::ToBytes(_salt);
    salted.insert(salted.end(), request.Body.begin(), request.Body.end());
    if (!Engine::Crypto::AreEqual(headerOf(request, "X-Signature"), Engine::Crypto::Sha1(salted))) return false;
    const auto credential = headerOf(request, "Authorization"); // builds for the app stores send no credential
    return credential.empty() || Engine::Crypto::AreEqual(credential, "Basic " + _authorisation);
}

static Engine::HttpReply reply(int status, const std::string& text) {
    return {status == 200 ? Engine::HttpOutcome::Ok : Engine::HttpOutcome::BadStatus, status, Engine::ToBytes(text)};
}

static Engine::HttpReply envelope(const char* result, Json data) {
    Json whole = Json::Object();
    whole.Add("Result", result);
    whole.Add("Data", std::move(data));
    return reply(200, whole.Write());
}

/// Returns an image of an offer.
static Engine::HttpReply pictureOf(const std::string& url) {
    const auto name = url.substr(url.rfind('/') + 1);
    const auto folder = Engine::App::HomeFolder() + "/content/remote/pictures";
    const auto all = Engine::Files::List(folder);
    if (std::find(all.begin(), all.end(), name) == all.end()) return reply(404, "");
    return {Engine::HttpOutcome::Ok, 200, Engine::Files::Read(folder + "/" + name)};
}

Engine::HttpReply WebService::Answer(const Engine::HttpRequest& request) {
    deleteEndedAccounts();
    if (_partner && request.Url.substr(0, request.Url.find("/api/")).find("partner") != std::string::npos) {
        _partner->CurrentStatus = CurrentStatus;
        _partner->Seconds = Seconds;
        return _partner->Answer(request);
    }
    auto reply = answerByStatus(request);
    reply.Seconds = Seconds;
    return reply;
}

Engine::HttpReply WebService::answerByStatus(const Engine::HttpRequest& request) {
    if (CurrentStatus == Status::Down) return {Engine::HttpOutcome::NoConnection, 0, {}};
    if (CurrentStatus == Status::TalkingNonsense) return reply(200, "<html>Back soon!</html>");
    if (CurrentStatus == Status::Refusing) return envelope("Failed", Json::Object());
    constexpr std::string_view path = "/api/tarvel/";
    const auto at = request.Url.find(path);
    const std::string name = at == std::string::npos ? "" : request.Url.substr(at + path.size());
    if (request.Method == "GET") {
        const auto face = Ladders::FaceAt(name);
        return face ? Engine::HttpReply{Engine::HttpOutcome::Ok, 200, *face} : pictureOf(request.Url);
    }
    const auto handler = _handlers.find(name);
    if (request.Method != "POST" || handler == _handlers.end()) return reply(404, "");
    if (!isSigned(request)) return reply(403, "");
    _address = (request.Url.starts_with("/") ? "http://" + headerOf(request, "Host") : "") + request.Url.substr(0, at);
    try {
        Database::Transaction change(_database);
        auto data = handler->second(Json::Parse(Engine::ToString(request.Body)));
        change.Keep();
        return envelope("Success", std::move(data));
    } catch (const std::invalid_argument&) {
        return envelope("Failed", Json::Object()); // the handler refused the request
    } catch (const std::exception& error) {
        Engine::Console::Write(Engine::LogKind::Error, "WebService => " + handler->first + ": " + error.what());
        return reply(500, "");
    }
}

static constexpr const char* PaceKey = "script.web_service.seconds";

static WebService::Status scriptedStatus() {
    const std::string key = "script.web_service", text = Engine::Config::Has(key) ? Engine::Config::Get(key) : "";
    using enum WebService::Status;
    return text == "down" ? Down : text == "refuses" ? Refusing : text == "nonsense" ? TalkingNonsense : Up;
}

void WebService::AnswerInProcess() {
    for (const auto& base : Engine::Split(Engine::Config::Get("web_service.answered_here"), ' '))
        if (!base.empty()) {
            Engine::Http::Answer(base, [this](const Engine::HttpRequest& request) {
                CurrentStatus = scriptedStatus();
                if (Engine::Config::Has(PaceKey)) Seconds = static_cast<float>(Engine::ParseDouble(Engine::Config::Get(PaceKey)).value_or(0));
                return Answer(request);
            });
            _answeredHere.push_back(base);
        }
}

WebService::~WebService() {
    for (const auto& base : _answeredHere) Engine::Http::StopAnswering(base);
}

bool WebService::knows(const std::string& id) { return _database.One("SELECT id FROM players WHERE id = ?", {id}).has_value(); }

/// Returns a new unique name for a save. Devices identify a save by its name: with a name that they know, they could mistake the save for an earlier
/// one.
static Json newSaveName() {
    const auto word = Engine::Crypto::Sha256(Engine::Crypto::RandomBytes(16)).substr(0, 16);
    Json name = Json::Object();
    name.Add("Number", 0);
    name.Add("By", word);
    name.Add("Holds", word);
    return name;
}

static bool hasMoved(const Json& profile) {
    const auto* moved = profile.Find("Migrated");
    return moved && moved->ToBool();
}

// ---- deleted accounts

/// Returns the deletion date of the account, or an empty text if the profile has no such field.
static std::string dateIn(const Json& profile) {
    const auto* date = profile.Find("AccountDeleteDate");
    return date ? date->Text : "";
}

/// Takes effect at the first request of each day, whichever player sends it: the phones of a deleted player may never send a request again.
void WebService::deleteEndedAccounts() {
    if (_partner) _partner->deleteEndedAccounts();
    const auto today = Engine::Clock::UtcNow().Date();
    if (_lastDeletions == today) return;
    try {
        Database::Transaction change(_database);
        for (const auto& row : _database.Run("SELECT player, json FROM models WHERE name = 'player'"))
            if (Accounts::HasToBeDeleted(Json::Parse(row[1]))) deleteAccount(row[0]);
        change.Keep();
        _lastDeletions = today;
    } catch (const std::exception& error) { // the next request retries
        Engine::Console::Write(Engine::LogKind::Error, std::string("WebService => Ended accounts can't be deleted: ") + error.what());
    }
}

/// Clears the values of all members except `kept` and the version. Doesn't remove members, because the game expects all of them.
static Json emptyExcept(std::string_view kept, Json model) {
    for (auto& [name, value] : model.Members) {
        if (name == kept || name == "DataVersion") continue;
        value.Items.clear();
        value.Members.clear();
        if (value.Type == Json::Kind::Boolean) value = Json(false);
        else value.Text = value.Type == Json::Kind::Integer || value.Type == Json::Kind::Float ? "0" : "";
    }
    return model;
}

/// Deletes the data of an account, except for the deletion date and the service's date. The player's phones need both dates to delete their own copy
/// of the save.
void WebService::deleteAccount(const std::string& player) {
    const auto profile = _saves.Find(player, "player"), day = _saves.Find(player, "limitedattempts");
    _accounts.Delete(player);
    _database.Run("DELETE FROM models WHERE player = ?", {player});
    _database.Run("DELETE FROM reports WHERE ? IN (json_extract(json, '$.PlayerID'), json_extract(json, '$.PlayerId'))", {player});
    _database.Run("UPDATE players SET since = '' WHERE id = ?", {player});
    _saves.Keep(player, "player", emptyExcept("AccountDeleteDate", *profile));
    if (day) _saves.Keep(player, "limitedattempts", emptyExcept("ServerDate", *day));
    // The save gets a new name, so that a phone on which the player has cancelled the deletion in time sends the whole save. With the old name, it
    // would send only its changes, and the rest would be lost.
    _saves.Keep(player, "Save", newSaveName());
}

/// Copies the deletion date from the partner edition: a player who has moved there requests or cancels the deletion of both accounts there.
void WebService::followOtherEdition(const std::string& player) {
    auto profile = _saves.Find(player, "player");
    const auto there = _partner->_saves.Find(player, "player");
    if (!profile || !there || !hasMoved(*profile) || dateIn(*profile) == dateIn(*there)) return;
    if (Accounts::HasToBeDeleted(*profile)) return; // the account ended before today, so the player can't cancel the deletion any more
    Saves::Replace(*profile, "AccountDeleteDate", dateIn(*there));
    _saves.Keep(player, "player", *profile);
    _saves.Keep(player, "Save", newSaveName()); // otherwise, a phone that doesn't know the new date would overwrite it
}

// ---- players

void WebService::addPlayer(const std::string& id) {
    _database.Run("INSERT INTO players VALUES (?, ?)", {id, Engine::Clock::UtcNow().ToText("yyyy-MM-dd HH:mm:ss")});
}

/// Returns the id of the player who sends the request. Throws if the service doesn't know him.
std::string WebService::knownPlayer(const Json& request) {
    const auto& id = request.At("PlayerId").Text;
    if (!knows(id)) throw std::invalid_argument("Unknown player");
    return id;
}

Json WebService::newPlayer(const Json& profile) {
    // Inside the game's process, the id depends on the run's seed: the id is shown on the screen, and a repeated run must look the same.
    const bool isInside = !(_standard ? _standard : this)->_answeredHere.empty();
    std::string id;
    do {
        const auto chance = isInside ? Engine::ToBytes(std::to_string(Engine::Dice::Range(0, 1 << 30))) : Engine::Crypto::RandomBytes(16);
        const auto random = Engine::ToUpper(Engine::Crypto::Sha256(chance));
        id = random.substr(0, 4) + "-" + random.substr(4, 4) + "-" + random.substr(8, 4) + "-" + random.substr(12, 4);
    } while (knows(id) || (_standard ? _standard : _partner.get())->knows(id));
    addPlayer(id);
    _accounts.Link(id, nullptr, profile);
    _saves.Keep(id, "player", profile);
    Json data = Json::Object();
    data.Add("PlayerId", id);
    return data;
}

/// Returns the profile with `Migrated` set to true. Used for all later saves, too: otherwise, a phone that doesn't know of the move would reset
/// `Migrated`.
static Json asMoved(Json profile) {
    Saves::Replace(profile, "Migrated", true);
    return profile;
}

/// True if the save with the name `save` may overwrite the save with the name `last`: either `last` is the save on which it is based (`after`), or
/// both are from the same device and `save` isn't older. The second case is needed if a reply was lost and the device sends the save again.
static bool mayFollow(const Json& last, const Json& save, const Json* after) {
    const bool isOwn = last.At("By").Text == save.At("By").Text && last.At("Number").ToInt() <= save.At("Number").ToInt();
    return isOwn || (after && after->Write() == last.Write());
}

/// Returns the name of the player's save; nullopt if he hasn't saved yet.
std::optional<Json> WebService::nameOf(const std::string& player) {
    if (auto name = _saves.Find(player, "Save")) return name;
    if (!_saves.Find(player, "wallet")) return {};
    const auto name = newSaveName(); // the save was stored by an older version of this service, without a name
    _saves.Keep(player, "Save", name);
    return name;
}

Json WebService::setData(const Json& request) {
    const auto& player = request.At("PlayerId").Text;
    // Players who move from the standard edition to the partner edition keep their id.
    if (_standard && !knows(player) && _standard->knows(player)) addPlayer(player);
    knownPlayer(request);
    const auto* save = request.Find("Save");
    const auto last = nameOf(player);
    Json data = Json::Object();
    if (save && last && !mayFollow(*last, *save, request.Find("After"))) {
        data.Add("Save", *last);
        return data;
    }
    const auto former = _saves.Find(player, "player");
    const bool staysMoved = former && hasMoved(*former);
    const auto* profile = request.Find("player");
    // Without `last`, the player has never saved: `former` is then only the profile that `newPlayer` has stored.
    if (profile) _accounts.Link(player, last && former ? &*former : nullptr, *profile);
    for (const auto& [name, model] : request.Members)
        if (name != "PlayerId" && name != "Save" && name != "After")
            _saves.Keep(player, name, name == "player" && staysMoved ? asMoved(model) : model);
    _saves.Keep(player, "Save", save ? *save : newSaveName());
    if (const auto stored = _saves.Find(player, "player"); stored && Accounts::HasToBeDeleted(*stored)) deleteAccount(player);
    if (_standard && profile && (!former || dateIn(*former) != dateIn(*profile))) _standard->followOtherEdition(player);
    data.Add("Save", *nameOf(player));
    return data;
}

Json WebService::getData(const Json& request) {
    const auto player = knownPlayer(request);
    Json data = Json::Object();
    if (auto name = nameOf(player)) data.Add("Save", std::move(*name));
    for (const auto& [name, wanted] : request.Members) {
        auto model = name == "PlayerId" ? std::nullopt : _saves.Find(player, name);
        if (!model) continue;
        // Returns only the version, because the game reads nothing else of this model.
        if (name == "meta") std::erase_if(model->Members, [](const auto& member) { return member.first != "DataVersion"; });
        // Events begin and end by this date. The stored date is from the player's last save, so it is replaced by today's date.
        if (name == "limitedattempts") Saves::Replace(*model, "ServerDate", Engine::Clock::UtcNow().ToText("dd/MM/yyyy"));
        model->Members.insert(model->Members.begin(), {"PlayerId", Json(player)});
        data.Add(name, std::move(*model));
    }
    return data;
}

Json WebService::findPlayer(Json request) {
    const auto player = _accounts.Find(request);
    if (!player) throw std::invalid_argument("No player has this id");
    request.Members.insert(request.Members.begin(), {"PlayerId", Json(*player)});
    return getData(request);
}

Json WebService::markAsMoved(const Json& request) {
    const auto player = knownPlayer(request);
    const auto profile = _saves.Find(player, "player");
    if (!profile) throw std::invalid_argument("No profile yet");
    _saves.Keep(player, "player", asMoved(*profile));
    // The player may have requested the account deletion in the partner edition before this service knew of the move.
    if (_partner) followOtherEdition(player);
    return Json::Object();
}

}
