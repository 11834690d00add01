#include "host/start.h"
#include "devtools/dev_menus.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/files.h"
#include "engine/core/json.h"
#include "engine/core/language.h"
#include "engine/core/services.h"
#include "engine/core/settings.h"
#include "engine/net/http_client.h"
#include "engine/net/remote_rooms.h"
#include "engine/net/room_hub.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/services/script.h"
#include "engine/services/stand_ins.h"
#include "generated/meta/built_in_tables.h"
#include "logic/core/globals.h"
#include "logic/meta/meta_data.h"
#include "standins/web_service.h"
#include "tech/flow/flow.h"
#include "view/core/game_globals.h"

namespace Host {

using namespace Engine;
using Logic::Globals;

namespace {

/// The stand-ins for outside services, and the connections to services on other machines.
struct Outside {
    // Declared first, so it is created before the web service and destroyed after it.
    HttpClient Http;
    ::StandIns::WebService WebService{Files::DataFolder() + "/webservice.db", Config::Get("web_service.salt"),
                                      Config::Get("web_service.authorisation")};
    Outside() {
        Engine::StandIns::UseAll(App::HomeFolder() + "/content");
        WebService.AnswerInProcess();
        const auto& rooms = Config::Get("room_service.address");
        // Without an address, rooms are kept inside this process; with one, they are reached on
        // another machine.
        if (rooms.empty())
            Services::Use<RoomService>(std::make_shared<RoomHub>());
        else
            Services::Use<RoomService>(std::make_shared<RemoteRooms>(rooms));
        Http::Answer("https://public.wendrock.example", [](const HttpRequest&) { return HttpReply{HttpOutcome::Ok, 200}; });
        if (Script::Get("network", "") == "none") Network::SetReach(Reach::None);
    }
};
std::unique_ptr<Outside> outside;

/// Loads the tables and updates coroutines, in shows that don't start the game.
class ShowMain final : public Component {
public:
    bool IsMain() const override { return true; }
    void OnCreate() override {
        // Must come first, as the next two calls go through Instance.
        Logic::MetaData::Initialise(false);
        Logic::MetaData::Instance->LoadConstants();
        Logic::MetaData::Instance->LoadData();
    }
    // Without this call, coroutines would stand still in shows that run without the game.
    void OnFrame(float seconds) override { Tech::Service::UpdateAll(seconds); }
};

}

// Noon on the twelfth day of the first campaign: a start on the 1st gives the 12th at 12:00.
// Throws if that date isn't written as day/month/year.
DateTime UsualStart() {
    const auto campaigns = Json::Parse(Files::ReadText(App::HomeFolder() + "/content/remote/standard/campaign.json"));
    return DateTime::Parse(campaigns.Items.at(0).At("StartDate").Text, "dd/MM/yyyy").value() + TimeSpan::FromDays(11.5);
}

void StartServices() {
    Language::Load(0, std::string(Generated::Meta::BuiltInTexts("en")), "en.txt");
    Language::Load(2, std::string(Generated::Meta::BuiltInTexts("hi")), "hi.txt");
    outside = std::make_unique<Outside>();
}

void StartGame() {
    Scenes::Create(Assets::LoadNow<Template>("WendrockMain"));
    if (!Edition::IsStoreBuild()) DevTools::DevMenuManager::Create();
}
// Takes the name of the game's main template on purpose: the shows that clear the scene between
// pictures spare the object with this name.
void StartShow() { Scenes::Create("WendrockMain").Add<ShowMain>(); }

// Scenes go before the globals, tables and services, so components can still reach those while
// they are destroyed.
void EndGame() {
    Tech::Transient::EndAll();
    Scenes::Clear();
    Globals::Clear();
    View::GameGlobals::Clear();
    Logic::MetaData::Clear();
    outside.reset();
    Services::Clear();
}

}
