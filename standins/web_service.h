#pragma once
#include "engine/core/clock.h"
#include "engine/core/http.h"
#include "engine/core/json.h"
#include "standins/accounts.h"
#include "standins/database.h"
#include "standins/ladders.h"
#include "standins/opponents.h"
#include <functional>
#include <map>

namespace StandIns {

/// The game's web service, so that the game runs from a fresh clone: it keeps players' saves and their leagues in a database.
///
/// A request is POST <base>/api/tarvel/<data name>/<get|set|reset|find> with a JSON body, signed in "X-Signature". The reply is
/// {"Result": "Success", "Data": {...}}. The game reads members strictly in the order in which it wrote them, so what came in goes out
/// in its own order and with its own digits. GET <base>/pictures/<name> gives the pictures of campaigns, from content/remote/pictures.
///
/// The partner's edition has players of its own: they stand behind addresses that name "partner", such as http://192.168.1.20:8070/partner.
class WebService {
public:
    using Handler = std::function<Engine::Json(const Engine::Json& request)>;

    /// How it is today. Tests and the host make it ill.
    enum class Mood { Well, Down, Refusing, TalkingNonsense };
    Mood Today = Mood::Well;
    /// How long it takes to answer, inside the process.
    float Seconds = 0;

    /// `file` may be ":memory:".
    WebService(const std::string& file, std::string salt, std::string authorisation, WebService* standard = nullptr);
    ~WebService();
    WebService(const WebService&) = delete;

    Engine::HttpReply Answer(const Engine::HttpRequest& request);
    /// Inside this process, for the addresses of the setting "web_service.answered_here". The setting "script.web_service" (down, refuses,
    /// nonsense) makes it ill, "script.web_service.seconds" slow; with more than a request's time-out nobody hears from it.
    void AnswerInProcess();

    /// A data name and operation such as "data/get". A handler that throws `std::invalid_argument` refuses, and the game takes that
    /// for an answer; any other error is the service's own fault, which it logs.
    void Serve(const std::string& name, Handler handler) { _handlers[name] = std::move(handler); }

private:
    Engine::HttpReply answerByMood(const Engine::HttpRequest& request);
    bool isSigned(const Engine::HttpRequest& request) const;

    Engine::Json newPlayer(const Engine::Json& profile);
    Engine::Json setData(const Engine::Json& request);
    Engine::Json getData(const Engine::Json& request);
    Engine::Json findPlayer(Engine::Json request);
    Engine::Json markAsMoved(const Engine::Json& request);

    void deleteEndedAccounts();
    void deleteAccount(const std::string& player);
    void followOtherEdition(const std::string& player);

    std::string knownPlayer(const Engine::Json& request);
    std::optional<Engine::Json> nameOf(const std::string& player);
    bool knows(const std::string& id);
    void keep(const std::string& player, const std::string& name, const Engine::Json& model);
    std::optional<Engine::Json> find(const std::string& player, const std::string& name);

    Database _database;
    Opponents _opponents;
    Ladders _ladders;
    std::string _address; // by which the latest request came
    Accounts _accounts;
    WebService* const _standard; // of the partner's
    std::unique_ptr<WebService> _partner;
    Engine::DateTime _lastDeletions; // the day
    std::vector<std::string> _answeredHere;
    std::string _salt, _authorisation;
    std::map<std::string, Handler> _handlers;
};

}
