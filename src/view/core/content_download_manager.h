#pragma once
#include "tech/flow/flow.h"
#include "view/core/content_system.h"

namespace View {

using TemplateFuture = Engine::Ref<Tech::Future<Engine::Ref<Engine::Template>>>;

/// Fetches what doesn't come with the app: the stadiums, and most of the players. Each download shows its progress on the loading screen,
/// keeps the back key to itself meanwhile, and ends either with `onCompleted` or, whatever went wrong, with `onFailed`: without that a pop-up tells
/// it. One for the whole run.
class ContentDownloadManager final : public Tech::Transient {
public:
    using Completed = std::function<void()>;
    static constexpr std::size_t totalDownloadableTemplates = 2 * ContentSystem::DownloadableCharacterCardIDs.size();
    static constexpr float matchReadyTimeThreshold = 10000; // milliseconds

    /// Looks for new content in the background; nothing waits for it.
    void Initialize();
    static Tech::Routine InitializeContentSystem();

    /// "Levels/Level_3". The scene comes on top of what is loaded and becomes the active one.
    void LoadSceneAsync(std::string sceneKey, Completed onCompleted, Completed onFailed = {});
    /// All templates of a label, after forgetting those of before.
    void LoadCharacterTemplates(std::string label, Completed onCompleted, Completed onFailed = {});
    /// Arrives with none when the template was not downloaded.
    TemplateFuture GetTemplate(std::string key);

    bool CheckIfCharactersLoaded() const;
    /// Whether a match of these cards can start without a download.
    bool IfAllCharactersInDeckLoaded(const std::vector<std::uint32_t>& cardIds) const;

    /// So long that the opponent may have gone.
    bool IfDownloadTimeIsAboveThreshold() const;
    /// Then the player may have looked away: over when he has said that he is there. The loading screen has gone by then.
    Tech::Routine TellAfterLongDownload();
    void ResetDownloadTime() { _totalDownloadTime = 0; }
    bool CheckIfDownloadingInProcess() const { return !_activeHandles.empty(); }
    bool IsKeyBeingDownloaded(const std::string& key) const { return _activeHandles.contains(key); }

    /// The next match loads all players first, whatever is there.
    bool forceCharactersDownload = false;

private:
    /// Who has asked for a download, and hears of one end of it.
    struct Asker {
        Completed OnCompleted, OnFailed;
        bool HasHeard = false; // he has gone on: nothing that comes later may take away what he has got
        void Complete();
    };

    void begin(Tech::Routine download, const Engine::Ref<Asker>& asker, Completed onBrokenOff = {});
    Tech::Routine checkIfCached(std::string sceneKey);
    Tech::Routine loadScene(std::string sceneKey, Engine::Task<Engine::Scene> load, float shown, Engine::Ref<Asker> asker);
    Tech::Routine loadKeysFromGroup(std::string label, Engine::Ref<Asker> asker);
    Tech::Routine loadTemplates(Engine::Ref<Asker> asker);
    Tech::Routine findTemplate(std::string key, TemplateFuture future);
    void tellOfFailure(Asker& asker);
    /// Adds the download's time to the total, and returns it in milliseconds.
    float endDownload(double startedAt);
    void showDownloadFailurePopup();

    std::vector<std::string> _templateKeys;
    std::map<std::string, Engine::Ref<Engine::Template>> _templateReferences;
    std::map<std::string, Engine::Ref<Engine::TaskState>> _activeHandles; // a key stands here exactly while it loads
    bool _hasDownloadFailed = false;
    float _totalDownloadTime = 0; // milliseconds
    std::uint64_t _playersCameIn = 0; // this frame
};

/// Looks for new content whenever a scene that carries it opens.
class CatalogUpdater final : public Engine::Component {
    void OnStart() override { Run(ContentDownloadManager::InitializeContentSystem()); }
};

}
