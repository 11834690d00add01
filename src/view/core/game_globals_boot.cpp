/*
 * Creates the objects of `GameGlobals`, connects the logic side with them, and releases them at
 * the end. `Initialise` must come first: it builds the managers without waiting and sets the
 * functions through which the logic side calls the view. `LoadAsync` then adds the device's
 * capabilities and the server objects, and loads data and pictures one after another.
 * `IsInitialised` returns true only after its last step. `Clear` drops the references again.
 */
#include "view/core/game_globals.h"
#include "engine/core/console.h"
#include "engine/core/services.h"
#include "engine/core/settings.h"
#include "engine/render/fonts.h"
#include "engine/scene/assets.h"
#include "generated/assets/asset_map.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/build_info.h"
#include "logic/core/localization_manager.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/settings_data_model.h"
#include "logic/networking/room_server.h"
#include "logic/screens/loading_screen_presenter.h"
#include "view/core/audio_manager.h"
#include "view/core/content_download_manager.h"
#include "view/core/dev_logs.h"
#include "view/core/device_capabilities.h"
#include "view/core/quenbar_debug.h"
#include "view/core/screen_canvas.h"
#include "view/core/vibration_manager.h"
#include "view/data/meta_game_data.h"
#include "view/game/server_manager.h"
#include "view/game/tutorial.h"
#include "view/platform/mediation_ads_manager.h"
#include "view/platform/social_user_login.h"
#include "view/ui/card_sprite_manager.h"
#include "view/ui/country_flag_finder.h"
#include "view/ui/league_sprite_manager.h"

namespace View {

using Logic::AnalyticsUtility::LogAppLoadStage;

// True from the end of `LoadAsync` until the next `Initialise` or `Clear`.
static bool isInitialised = false;
bool GameGlobals::IsInitialised() { return isInitialised; }

/// Starts the attribution service, which finds out through which ad the player came to the game. Does nothing in the partner's edition, and in
/// builds without the service's template.
static void startAttribution() {
    if (Logic::BuildInfo::IsKesuBuild()) return;
    const auto path = GameGlobals::AssetManager->PathOf(Generated::_Assets::Menus::AttributionSDKObjectVariant);
    // `LoadNow` gives null if the template is missing, and then nothing is created. Otherwise the
    // new object is placed inside the canvas.
    if (const auto source = Engine::Assets::LoadNow<Engine::Template>(path)) Engine::Scenes::Create(source, GameGlobals::ScreenCanvas->CanvasRect);
}

/// Returns the default profile image as a PNG file, for players who have no image of their own.
static Engine::Bytes defaultAvatar() {
    const auto path = GameGlobals::AssetManager->PathOf(Generated::_Assets::_Miscellaneous::Players::ProfilePic_default);
    // reads the file instead of encoding the loaded image, which would take a seventh of the startup time
    const std::string file = Engine::Assets::Folder() + "/pictures/" + path + ".png";
    // A missing file gives empty bytes, not an error, so callers must expect an empty image.
    return Engine::Files::Exists(file) ? Engine::Files::Read(file) : Engine::Bytes();
}

void GameGlobals::Initialise(const Engine::SceneObject& root) {
    Tech::CodeDiagnostic time("GameGlobals.Initialise");
    // Lets `LoadAsync` pass its check again if the game is started a second time in the same
    // process.
    isInitialised = false;
    Engine::Console::Write(Engine::LogKind::Error,
                           std::string("GameGlobals.Initialise => IsKesuVersion = ") + (Logic::BuildInfo::IsKesuBuild() ? "True" : "False"));
    // The constructor already reads the developer options from the settings, so they are available
    // to all the steps below.
    GameGlobals::Debug = std::make_shared<QuenbarDebug>();
    GameGlobals::EngineMessageProxy = Tech::EngineMessageProxy::Create();
    GameGlobals::ScreenCanvas = Tech::New<View::ScreenCanvas>(root.Child("ScreenCanvas"));
    // The order matters from here on. The asset manager takes both maps, and the managers for
    // audio, cards, flags and leagues take the asset manager. An object moved above the one that
    // it needs would receive null.
    GameGlobals::AssetMap = std::make_shared<Generated::AssetMap>();
    GameGlobals::ManagedAssetMap = std::make_shared<Generated::ManagedAssetMap>();
    GameGlobals::AssetManager = std::make_shared<Tech::ResourcesAssetManager>(GameGlobals::AssetMap, GameGlobals::ManagedAssetMap);
    GameGlobals::AudioManager = Tech::New<View::AudioManager>(GameGlobals::AssetManager);
    GameGlobals::VibrationManager = std::make_shared<View::VibrationManager>();
    GameGlobals::LocalizationManager = std::make_shared<Logic::LocalizationManager>();
    GameGlobals::MetaData = std::make_shared<MetaGameData>();
    GameGlobals::CardSpriteManager = Tech::New<View::CardSpriteManager>(GameGlobals::AssetManager);
    GameGlobals::CountryFlagFinder = Tech::New<View::CountryFlagFinder>(GameGlobals::AssetManager);
    GameGlobals::LeagueSpriteManager = Tech::New<View::LeagueSpriteManager>(GameGlobals::AssetManager);
    GameGlobals::ContentDownloadManager = Tech::New<View::ContentDownloadManager>();
    GameGlobals::RemoteMessagingManager = std::make_shared<View::RemoteMessagingManager>();
    Logic::LocalizationManager::LanguageChosen = Logic::AnalyticsUtility::SetLanguageType;
    // Looks up the audio manager at each call instead of keeping a reference, so it uses the
    // current object after a restart and doesn't prolong the life of an old one.
    Logic::SettingsDataModel::PlayBackgroundMusic = [](bool doPlay) { GameGlobals::AudioManager->PlayBackgroundMusic(doPlay); };
    Logic::PlayerDataModel::DefaultAvatarSource = defaultAvatar;
    Logic::PlayerDataModel::ReadableName = Engine::Fonts::Readable;
    // Like the music function above, this finds its manager only when it is called.
    Logic::RemoteDataBackgroundLoader::IsDownloading = [] { return GameGlobals::ContentDownloadManager->CheckIfDownloadingInProcess(); };
    Logic::RemoteDataBackgroundLoader::StartTutorial = Tutorial::StartTutorial;
    GameGlobals::SocialNetworkHandler = Tech::New<View::SocialNetworkHandler>();
    // Not started immediately, because an error in its first step would end the startup.
    GameGlobals::SocialNetworkHandler->NewCoroutine(GameGlobals::SocialNetworkHandler->Initialise(), false);
    // Comes after the objects above because it uses `AssetManager` and `ScreenCanvas`.
    startAttribution();
}

Engine::Routine GameGlobals::LoadAsync(Engine::Ref<Logic::LoadingScreenPresenter> loadingScreenPresenter) {
    // Catches a call after a completed load. `Initialise` or `Clear` must reset the flag before
    // the game can be loaded again.
    if (isInitialised) throw Tech::WendrockException("Attempting to intiialise GameGlobals twice.");
    Tech::CodeDiagnostic time("GameGlobals.LoadAsync");
    // The constructor determines the performance level and writes it to the log. Until this line,
    // `DeviceCapabilities` isn't set by the startup.
    GameGlobals::DeviceCapabilities = std::make_shared<View::DeviceCapabilities>(DeviceCapabilitiesFactory());
    GameGlobals::ServerManager = Tech::New<View::ServerManager>();
    // The logic side gets the same manager through `ServerFactory::Rooms`. Without the service,
    // neither reference is set here.
    if (Engine::Services::Has<Engine::RoomService>()) {
        GameGlobals::RoomConnectionManager = Tech::New<Logic::RoomConnectionManager>(Engine::Services::Get<Engine::RoomService>().NewClient());
        Logic::ServerFactory::Rooms = GameGlobals::RoomConnectionManager;
    }
    GameGlobals::MetaData->LoadData();
    LogAppLoadStage("MetaGameData_Loaded");
    loadingScreenPresenter->ShowLoadingProgress(0.1f, "");
    // Each of the three loads ends before the next begins. The stage is logged only after its
    // load, so the last logged stage shows how far an interrupted startup came.
    co_await GameGlobals::CardSpriteManager->LoadCardSprites();
    LogAppLoadStage("CardSpriteManager_Loaded");
    co_await GameGlobals::CountryFlagFinder->LoadCountryFlags();
    LogAppLoadStage("CountryFlagFinder_Loaded");
    co_await GameGlobals::LeagueSpriteManager->LoadLeagueSprites();
    LogAppLoadStage("LeagueSpriteManager_Loaded");
    GameGlobals::ContentDownloadManager->Initialize();
    DevLogs::Init();
    // Must stay the last step: code that asks `IsInitialised` during one of the waits above has to
    // get false.
    isInitialised = true;
}

// `reset` only drops the reference held here. An object that is still referenced elsewhere lives
// on until that reference is gone too.
void GameGlobals::Clear() {
    isInitialised = false;
    GameGlobals::Debug.reset();
    // A handle and not a `Ref`, so it is emptied by assignment.
    GameGlobals::EngineMessageProxy = {};
    GameGlobals::ScreenCanvas.reset();
    GameGlobals::AssetManager.reset();
    GameGlobals::ManagedAssetMap.reset();
    GameGlobals::AssetMap.reset();
    GameGlobals::AudioManager.reset();
    GameGlobals::VibrationManager.reset();
    GameGlobals::LocalizationManager.reset();
    GameGlobals::MetaData.reset();
    GameGlobals::CardSpriteManager.reset();
    GameGlobals::CountryFlagFinder.reset();
    GameGlobals::LeagueSpriteManager.reset();
    GameGlobals::ContentDownloadManager.reset();
    GameGlobals::RemoteMessagingManager.reset();
    GameGlobals::SocialNetworkHandler.reset();
    GameGlobals::DeviceCapabilities.reset();
    GameGlobals::ServerManager.reset();
    GameGlobals::RoomConnectionManager.reset();
    // `LoadAsync` gave this the same manager as `RoomConnectionManager`, so both are emptied
    // together.
    Logic::ServerFactory::Rooms.reset();
    // The audio and asset managers are gone by now. The music function and `defaultAvatar` would
    // use a null pointer if they stayed connected.
    Logic::SettingsDataModel::PlayBackgroundMusic = nullptr;
    Logic::PlayerDataModel::DefaultAvatarSource = nullptr;
    Logic::PlayerDataModel::ReadableName = nullptr;
}

}
