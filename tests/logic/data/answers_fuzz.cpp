// Fuzzes the replies of the web service, which an attacker could forge, and links that other apps open. The first byte selects what is tested.
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/core/http.h"
#include "engine/core/services.h"
#include "engine/core/services/app_services.h"
#include "engine/core/settings.h"
#include "logic/account/process_deep_link_manager.h"
#include "logic/core/globals.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/player_id_request.h"
#include "logic/leagues/global_leaderboard_handler.h"
#include "logic/leagues/ladder_requests.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/screen_models.h"
#include <filesystem>
#include <unistd.h>

using namespace Logic;

namespace {

const std::string Base = "http://service.test";
// The body of the next replies. The handler registered in `start` reads it at each request, so
// assigning it is enough to change what the service says.
std::string answer;

// Takes the place of the platform's services, so that logging and error reports triggered by odd
// input go nowhere.
struct NoReports : Engine::AppServices {
    Engine::Task<int> CheckDependencies() override { return Engine::Task<int>(); }
    Engine::Task<std::string> InstallationId() override { return Engine::Task<std::string>(); }
    void Log(const std::string&) override {}
    void Report(const std::exception&) override {}
    void SetUser(const std::string&) override {}
};

// Gives each running process a data folder of its own, named by its process id, so that parallel
// runs don't share files. The folder is removed when the object is destroyed.
struct OwnFolder {
    const std::string Path = std::filesystem::temp_directory_path() / ("answers-" + std::to_string(getpid()));
    OwnFolder() {
        std::filesystem::create_directories(Path);
        Engine::Files::SetDataFolder(Path);
    }
    ~OwnFolder() { std::filesystem::remove_all(Path); }
};

// Builds the part of the game that the replies reach. The tables are loaded before the models and
// the player data are created, and the player data is set before it is initialised.
void start() {
    Engine::Console::ShowFrom({});
    static const OwnFolder folder;
    for (const char* setting : {"production_url", "development_url", "salt", "authorisation"})
        Engine::Config::Set(std::string("web_service.") + setting, "");
    Engine::Config::Set("web_service.address", Base);
    Engine::Services::Use<Engine::AppServices>(std::make_shared<NoReports>());
    MetaData::Initialise(false);
    MetaData::Instance->LoadConstants();
    MetaData::Instance->LoadData();
    MetaData::Instance->ParsedConstantData->MigrationActive = true; // otherwise links are ignored
    Globals::ScreenModels = std::make_shared<ScreenModels>();
    Globals::ConsumablesManager = std::make_shared<ConsumableManager>();
    Globals::SetPlayerData(Tech::New<LocalSavePlayerData>(), Tech::New<LumbrookRemoteSavePlayerData>());
    Globals::LocalPlayerData->Initialise();
    Globals::RemotePlayerData->Initialise();
    LumbrookRemoteDataWebRequestHelper::Initialise();
    Engine::Http::Answer(Base, [](const Engine::HttpRequest&) { return Engine::HttpReply{Engine::HttpOutcome::Ok, 200, Engine::ToBytes(answer)}; });
}

void step(int frames) {
    for (int i = 0; i < frames; ++i) {
        Engine::App::Step(0.05f);
        Tech::Service::UpdateAll(0.05f);
    }
}

// Runs four frames, 0.2 seconds of game time, and requires the future to be completed by then,
// whatever the reply was.
template <class T> const T& valueOf(const Engine::Ref<Tech::Future<T>>& future) {
    step(4);
    if (!future->HasValueBeenSet) __builtin_trap(); // a coroutine that waits for the reply would never continue
    return future->Value;
}

void openLink(const std::string& link) {
    // The index after the first question mark, or the link's length if there is none. For "a?b",
    // min(1, 2) + 1 = 2, the place of "b"; for "ab", min(npos, 1) + 1 = 2, the length. The link
    // must not be empty, or `size() - 1` would wrap around.
    const auto id = std::min(link.find('?'), link.size() - 1) + 1;
    // links without an id are opened in the standard edition, because the partner's edition would show a pop-up
    const bool hasID = id < link.size() && link[id] != '?' && !link.substr(id).starts_with(LocalPlayerDataModel::NoPlayerID);
    Engine::Edition::Set(true, hasID);
    const auto links = Tech::New<ProcessDeepLinkManager>();
    links->Initialise();
    Engine::App::LinkOpened.Raise(link);
    // An accepted id has at most 64 characters and no quote, slash, bracket, space or line break,
    // which could change the meaning of a text that it is put into.
    if (links->PlayerID.size() > 64 || links->PlayerID.find_first_of("\"'\\/{}<> \n") != std::string::npos) __builtin_trap();
    links->Delete();
    Engine::Edition::Set(false, false);
}

}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // The game is set up once, at the first input, and kept for later ones.
    static const bool isReady = (start(), true);
    // One byte selects the test and at least one must follow, which `openLink` relies on.
    if (!isReady || size < 2) return 0;
    answer.assign(data + 1, data + size);
    // A first byte of 13 gives 13 % 8 = 5, the request for a player id; 7 and 15 open a link.
    switch (data[0] % 8) {
    case 0: valueOf(LeagueAPIHandler::GetLeaderboard("a")); break;
    case 1: valueOf(GlobalLeaderboardHandler::GetLeaderboard("a")); break;
    case 2: valueOf(FriendsRequest::GetFriends("a")); break;
    case 3: valueOf(FriendsRequest::GetFriendPlayerIDs("a")); break;
    case 4: valueOf(FriendsRequest::GetFullFriendData("a", "b")); break;
    case 5: valueOf(PlayerIDRequest::RequestPlayerID(*Saved<PlayerDataModel>())); break;
    case 6:
        // Text that can't be read as a save gives null, which is a valid outcome.
        if (const auto other = OtherSave::Read(answer)) { // reads what the player sees before he chooses a save
            other->LastPlayed();
            other->Get<PlayerDataModel>()->GetPlayerData();
            other->Get<WalletDataModel>()->Consumables.At(ConsumableType::Trophies).IntValue();
        }
        break;
    default: openLink(answer);
    }
    return 0;
}
