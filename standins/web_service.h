#pragma once
#include "engine/core/clock.h"
#include "engine/core/http.h"
#include "engine/core/json.h"
#include "standins/accounts.h"
#include "standins/database.h"
#include "standins/ladders.h"
#include "standins/opponents.h"
#include "standins/saves.h"
#include <functional>
#include <map>

namespace StandIns {

/// Stand-in for the game's web service. Stores the saves and leagues of the players in a database.
///
/// A request is POST <base>/api/tarvel/<data name>/<get|set|find> with a JSON body, signed in "X-Signature". The reply is
/// {"Result": "Success", "Data": {...}}. The game can read the members of a save only in the order in which it has written them, so the service keeps
/// this order, and the digits of all numbers. GET <base>/pictures/<name> returns an image of an offer from content/remote/pictures.
///
/// The partner edition has separate players. Its URLs contain "partner", such as http://192.168.1.20:8070/partner.
class WebService {
public:
    using Handler = std::function<Engine::Json(const Engine::Json& request)>;

    /// Simulated faults of the service.
    enum class Status { Up, Down, Refusing, TalkingNonsense };
    Status CurrentStatus = Status::Up;
    /// Delay of replies in seconds. Has an effect only inside the game's process.
    float Seconds = 0;

    /// `file` may be ":memory:". `standard`: the service of the standard edition; null if this object is that service.
    WebService(const std::string& file, std::string salt, std::string authorisation, WebService* standard = nullptr);
    ~WebService();
    WebService(const WebService&) = delete;

    Engine::HttpReply Answer(const Engine::HttpRequest& request);
    /// Handles requests to the URLs in the setting "web_service.answered_here" inside this process. The setting
    /// "script.web_service" (down, refuses, nonsense) simulates faults. "script.web_service.seconds" delays the replies; requests with a shorter
    /// timeout fail.
    void AnswerInProcess();

    /// Adds a request that the service supports. `name`: data name and operation, such as "data/get". If the handler throws `std::invalid_argument`,
    /// the game gets the result "Failed". Any other exception is logged, and the reply has status 500.
    void Serve(const std::string& name, Handler handler) { _handlers[name] = std::move(handler); }

private:
    Engine::HttpReply answerByStatus(const Engine::HttpRequest& request);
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
    void addPlayer(const std::string& id);

    Database _database;
    Saves _saves;
    Opponents _opponents;
    Ladders _ladders;
    std::string _address; // URL of this service, as used by the latest request
    Accounts _accounts;
    WebService* const _standard; // null: this is the standard edition's service
    std::unique_ptr<WebService> _partner;
    Engine::DateTime _lastDeletions; // date of the last `deleteEndedAccounts`
    std::vector<std::string> _answeredHere;
    std::string _salt, _authorisation;
    std::map<std::string, Handler> _handlers;
};

}
