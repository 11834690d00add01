#pragma once
// The view side's long-lived objects, reached from anywhere on the main thread. Filled before `Logic::Globals`, so nothing made for it may
// read those at construction. Include the header of the type you use.
#include "tech/scene/asset_manager.h"
#include "tech/scene/engine_message_proxy.h"

namespace Generated {
class AssetMap;
class ManagedAssetMap;
}
namespace Logic {
class LoadingScreenPresenter;
class LocalizationManager;
class RoomConnectionManager;
}

namespace View {

class AudioManager;
class CardSpriteManager;
class ContentDownloadManager;
class CountryFlagFinder;
class DeviceCapabilities;
class LeagueSpriteManager;
class MetaGameData;
class QuenbarDebug;
class RemoteMessagingManager;
class ScreenCanvas;
class ServerManager;
class SocialNetworkHandler;
class VibrationManager;

struct GameGlobals {
    /// Around the first scene's main object, before the logic side begins.
    static void Initialise(const Engine::SceneObject& root);
    static Engine::Routine LoadAsync(Engine::Ref<Logic::LoadingScreenPresenter> loadingScreenPresenter);
    static bool IsInitialised();
    /// The end of a program or of a test.
    static void Clear();

    static inline Engine::Ref<QuenbarDebug> Debug;
    static inline Engine::Handle<Tech::EngineMessageProxy> EngineMessageProxy;
    static inline Engine::Ref<View::ScreenCanvas> ScreenCanvas;
    static inline Engine::Ref<Generated::AssetMap> AssetMap;
    static inline Engine::Ref<Generated::ManagedAssetMap> ManagedAssetMap;
    static inline Engine::Ref<Tech::IAssetManager> AssetManager;
    static inline Engine::Ref<View::AudioManager> AudioManager;
    static inline Engine::Ref<View::VibrationManager> VibrationManager;
    static inline Engine::Ref<Logic::LocalizationManager> LocalizationManager;
    static inline Engine::Ref<MetaGameData> MetaData;
    static inline Engine::Ref<View::CardSpriteManager> CardSpriteManager;
    static inline Engine::Ref<View::CountryFlagFinder> CountryFlagFinder;
    static inline Engine::Ref<View::LeagueSpriteManager> LeagueSpriteManager;
    static inline Engine::Ref<View::ContentDownloadManager> ContentDownloadManager;
    static inline Engine::Ref<View::RemoteMessagingManager> RemoteMessagingManager;
    static inline Engine::Ref<View::SocialNetworkHandler> SocialNetworkHandler;
    static inline Engine::Ref<View::DeviceCapabilities> DeviceCapabilities;
    static inline Engine::Ref<View::ServerManager> ServerManager;
    /// None while nobody plays online.
    static inline Engine::Ref<Logic::RoomConnectionManager> RoomConnectionManager;
};

}
