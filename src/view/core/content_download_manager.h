#pragma once
#include "tech/flow/flow.h"
#include "view/core/content_system.h"

namespace View {

using TemplateFuture = Engine::Ref<Tech::Future<Engine::Ref<Engine::Template>>>;

/// Downloads the content that doesn't come with the app: the stadiums and most of the players. A download shows its progress on the loading screen
/// and reserves the back key. It ends with a call of `onCompleted`, or after any error with `onFailed`; if that is empty, a pop-up reports the error.
/// There is one manager for the whole run.
class ContentDownloadManager final : public Tech::Transient {
public:
    using Completed = std::function<void()>;
    static constexpr std::size_t totalDownloadableTemplates = 2 * ContentSystem::DownloadableCharacterCardIDs.size();
    static constexpr float matchReadyTimeThreshold = 10000; // milliseconds

    /// Checks for new content in the background.
    void Initialize();
    static Tech::Routine InitializeContentSystem();

    /// `sceneKey`: such as "Levels/Level_3". The scene is loaded in addition to the others, and becomes the active one.
    void LoadSceneAsync(std::string sceneKey, Completed onCompleted, Completed onFailed = {});
    /// Loads all templates that have this label, and releases those loaded earlier.
    void LoadCharacterTemplates(std::string label, Completed onCompleted, Completed onFailed = {});
    /// Results in null if the template wasn't downloaded.
    TemplateFuture GetTemplate(std::string key);

    bool CheckIfCharactersLoaded() const;
    /// True if a match with these cards can start without a download.
    bool IfAllCharactersInDeckLoaded(const std::vector<std::uint32_t>& cardIds) const;

    /// True if the downloads since `ResetDownloadTime` took 10 s or more.
    bool IfDownloadTimeIsAboveThreshold() const;
    /// After a long download the player may have looked away. Hides the loading screen, shows a pop-up, and ends when he has closed it.
    Tech::Routine TellAfterLongDownload();
    void ResetDownloadTime() { _totalDownloadTime = 0; }
    bool CheckIfDownloadingInProcess() const { return !_activeHandles.empty(); }
    bool IsKeyBeingDownloaded(const std::string& key) const { return _activeHandles.contains(key); }

    /// true: the menu loads all players before each match, even if they are loaded already
    bool forceCharactersDownload = false;

private:
    /// The callbacks of a download. If `OnCompleted` throws, `OnFailed` is called, too.
    struct Callbacks {
        Completed OnCompleted, OnFailed;
        bool WasCalled = false; // an error after this call isn't reported: the caller has already continued
        void Complete();
    };

    void begin(Tech::Routine download, const Engine::Ref<Callbacks>& callbacks, Completed onBrokenOff = {});
    Tech::Routine checkIfCached(std::string sceneKey);
    Tech::Routine loadScene(std::string sceneKey, Engine::Task<Engine::Scene> load, float shown, Engine::Ref<Callbacks> callbacks);
    Tech::Routine loadKeysFromGroup(std::string label, Engine::Ref<Callbacks> callbacks);
    Tech::Routine loadTemplates(Engine::Ref<Callbacks> callbacks);
    Tech::Routine findTemplate(std::string key, TemplateFuture future);
    void reportFailure(Callbacks& callbacks);
    /// Adds the download's time to the total, and returns it in milliseconds.
    float endDownload(double startedAt);
    void showDownloadFailurePopup();

    std::vector<std::string> _templateKeys;
    std::map<std::string, Engine::Ref<Engine::Template>> _templateReferences;
    std::map<std::string, Engine::Ref<Engine::TaskState>> _activeHandles; // the loads in progress, by key
    bool _hasDownloadFailed = false;
    float _totalDownloadTime = 0; // milliseconds
    std::uint64_t _playersLoadedInFrame = 0;
};

/// Checks for new content when a scene with this component opens.
class CatalogUpdater final : public Engine::Component {
    void OnStart() override { Run(ContentDownloadManager::InitializeContentSystem()); }
};

}
