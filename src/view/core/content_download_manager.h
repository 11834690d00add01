#pragma once
#include "tech/flow/flow.h"
#include "view/core/content_system.h"
#include <set>

namespace View {

using TemplateFuture = Engine::Ref<Tech::Future<Engine::Ref<Engine::Template>>>;

/// Downloads the stadiums and most of the cricketers. `ContentSystem` simulates these downloads. During a download, the loading screen shows the
/// progress, and the back key can't close anything. Calls `onCompleted` after the download, or `onFailed` after an error. If `onFailed` is empty,
/// shows an error pop-up.
class ContentDownloadManager final : public Tech::Transient {
public:
    using Completed = std::function<void()>;
    /// A batter and a bowler for each of the cards.
    static constexpr std::size_t totalDownloadableTemplates = 2 * ContentSystem::DownloadableCharacterCardIDs.size();
    static constexpr float matchReadyTimeThreshold = 10000; // in milliseconds; after a longer download, a pop-up says that the stadium is ready

    /// Updates the catalogues of downloadable content, in the background.
    void Initialize();
    static Tech::Routine InitializeContentSystem();

    /// Loads a stadium. `sceneKey`: for example "Levels/Level_3". Other scenes remain loaded, but the new scene becomes the active scene.
    void LoadSceneAsync(std::string sceneKey, Completed onCompleted, Completed onFailed = {});
    /// Loads all cricketers' templates with this label, and releases the templates that an earlier call has loaded.
    void LoadCharacterTemplates(std::string label, Completed onCompleted, Completed onFailed = {});
    /// Returns a cricketer's template. The result is null if the template is neither part of the app nor downloaded.
    TemplateFuture GetTemplate(std::string key);

    bool CheckIfCharactersLoaded() const;
    /// True if the cricketers of all these cards are part of the app or downloaded.
    bool IfAllCharactersInDeckLoaded(const std::vector<std::uint32_t>& cardIds) const;

    /// True if the downloads since `ResetDownloadTime` took 10 s or more.
    bool IfDownloadTimeIsAboveThreshold() const;
    /// If the downloads took 10 s or more, the player may have looked away: hides the loading screen, shows a pop-up, and waits until the player
    /// closes the pop-up. Otherwise, does nothing.
    Tech::Routine TellAfterLongDownload();
    void ResetDownloadTime() { _totalDownloadTime = 0; }
    bool CheckIfDownloadingInProcess() const { return !_activeKeys.empty(); }
    bool IsKeyBeingDownloaded(const std::string& key) const { return _activeKeys.contains(key); }

    /// true: choosing a stadium loads the downloadable cricketers again, even if they are loaded already. It is agreed that the flag is never reset.
    bool forceCharactersDownload = false;

private:
    /// The callbacks of a download. If `OnCompleted` throws, `OnFailed` is called, too.
    struct Callbacks {
        Completed OnCompleted, OnFailed;
        bool WasCalled = false; // true: a callback has returned; later errors aren't reported, because the caller has already continued
        void Complete();
    };

    void begin(Tech::Routine download, const Engine::Ref<Callbacks>& callbacks, Completed onBrokenOff = {});
    Tech::Routine logDownloadSize(std::string sceneKey);
    Tech::Routine loadScene(std::string sceneKey, Engine::Task<Engine::Scene> load, float shown, Engine::Ref<Callbacks> callbacks);
    Tech::Routine loadKeysFromGroup(std::string label, Engine::Ref<Callbacks> callbacks);
    Tech::Routine loadTemplates(std::vector<std::string> keys, Engine::Ref<Callbacks> callbacks);
    void endTemplates(std::size_t count, double startedAt, Callbacks& callbacks);
    Tech::Routine findTemplate(std::string key, TemplateFuture future);
    void reportFailure(Callbacks& callbacks);
    /// Adds the download's time to the total, and returns it in milliseconds.
    float endDownload(double startedAt);
    void showDownloadFailurePopup();

    std::map<std::string, Engine::Ref<Engine::Template>> _templateReferences;
    std::set<std::string> _activeKeys; // of the downloads in progress
    bool _hasDownloadFailed = false; // a download of the cricketers has failed; another one that is still running then stops, too
    float _totalDownloadTime = 0; // milliseconds
    std::uint64_t _playersLoadedInFrame = 0;
};

/// Updates the catalogues of downloadable content when a scene with this component opens.
class CatalogUpdater final : public Engine::Component {
    void OnStart() override { Run(ContentDownloadManager::InitializeContentSystem()); }
};

}
