#include "host/start.h"
#include "engine/core/app.h"
#include "engine/core/files.h"
#include "engine/core/language.h"
#include "engine/core/services.h"
#include "engine/core/settings.h"
#include "engine/net/http_client.h"
#include "engine/scene/scenes.h"
#include "engine/services/stand_ins.h"
#include "generated/meta/built_in_tables.h"
#include "logic/core/globals.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/screen_models.h"
#include "standins/web_service.h"

namespace Host {

using namespace Engine;
using Logic::Globals;

namespace {

/// What the game reaches outside the phone, for as long as it runs.
struct Outside {
    HttpClient Http;
    ::StandIns::WebService WebService{Files::DataFolder() + "/webservice.db", Config::Get("web_service.salt"), Config::Get("web_service.authorisation")};
    Outside() {
        Engine::StandIns::UseAll(App::HomeFolder() + "/content");
        WebService.AnswerInProcess();
    }
};
std::unique_ptr<Outside> outside;

/// Fills the locators with what can run without a screen.
class Main final : public Component {
public:
    bool IsMain() const override { return true; }
    void OnCreate() override {
        Logic::MetaData::Initialise(false);
        Logic::MetaData::Instance->LoadConstants();
        Logic::MetaData::Instance->LoadData();
        Globals::ScreenModels = std::make_shared<Logic::ScreenModels>();
        Globals::ConsumablesManager = std::make_shared<Logic::ConsumableManager>();
        Globals::SetPlayerData(Tech::New<Logic::LocalSavePlayerData>(), Tech::New<Logic::LumbrookRemoteSavePlayerData>());
        Globals::LocalPlayerData->Initialise();
        Globals::RemotePlayerData->Initialise();
    }
    void OnFrame(float seconds) override { Tech::Service::UpdateAll(seconds); }
};

}

void StartGame() {
    Language::Load(0, std::string(Generated::Meta::BuiltInTexts("en")), "en.txt");
    Language::Load(2, std::string(Generated::Meta::BuiltInTexts("hi")), "hi.txt");
    outside = std::make_unique<Outside>();
    Scenes::Create("WendrockMain").Add<Main>();
}

void EndGame() {
    Scenes::Clear();
    Tech::Transient::EndAll();
    Globals::Clear();
    Logic::MetaData::Clear();
    outside.reset();
    Services::Clear();
}

}
