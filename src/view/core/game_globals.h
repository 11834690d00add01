#pragma once
// The long-lived objects of the view module. Use them on the main thread only. Most are created before those of `Logic::Globals`, so their
// constructors can't use `Logic::Globals`. Include the header of the type that you use.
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
    /// Called before `Logic::Globals` is initialised. `root`: the main object of the first scene.
    static void Initialise(const Engine::SceneObject& root);
    static Engine::Routine LoadAsync(Engine::Ref<Logic::LoadingScreenPresenter> loadingScreenPresenter);
    static bool IsInitialised();
    /// Releases all objects, at the end of the program or of a test.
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
    /// Null if there is no room service.
    static inline Engine::Ref<Logic::RoomConnectionManager> RoomConnectionManager;
};

}
