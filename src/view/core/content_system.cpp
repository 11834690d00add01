/*
 * Answers each content request with a task that is returned at once and ends later through the
 * asset request queue. Small requests go through `answer`. Scenes and templates go through
 * `download`, which first lets the simulated time pass and then loads the real asset. Both paths
 * check the list of failing keys before they give a result, and errors found there also reach
 * `ExceptionHandler`.
 */
#include "view/core/content_system.h"
#include "engine/core/app.h"
#include "engine/services/script.h"
#include "generated/assets/asset_keys.h"

namespace View::ContentSystem {

using Engine::Task;

namespace {

template <class T> void fail(const Task<T>& task, const Engine::Failure& failure) {
    if (ExceptionHandler) ExceptionHandler(task.Name(), failure);
    task.Fail(failure);
}

/// If the settings list this key as failing, ends the task with an error and returns true.
template <class T> bool failIfListed(const Task<T>& task, const std::string& key) {
    // Whole keys are compared: with Levels/Level_2 in the list, Levels/Level_20 isn't affected.
    const auto failing = Engine::Split(Engine::Script::Get("content.failing", ""), ' ');
    if (std::find(failing.begin(), failing.end(), key) == failing.end()) return false;
    fail(task, {"Connection", key + " can't be reached"});
    return true;
}

/// Returns a task that ends in the next frame at the latest.
template <class T, class F> Task<T> answer(const std::string& name, const std::string& key, F finish) {
    const Task<T> task(name + " " + key);
    Engine::Assets::Enqueue(task.State(), [=] {
        if (!failIfListed(task, key)) finish(task);
    });
    return task;
}

// Calls `then` once `passed` has reached the set duration, and until then reschedules itself with
// the frame's time added. With a duration of 3 s and 1.5 s passed, the progress is 0.5. With the
// default of 0, `then` runs inside the first call, so the division by zero is never reached.
void passTime(Ref<Engine::TaskState> task, double passed, std::function<void()> then) {
    const double seconds = Engine::Script::Number("content.seconds", 0);
    if (passed >= seconds) return then();
    task->Progress = static_cast<float>(passed / seconds);
    Engine::Script::Later(0, [=] { passTime(task, passed + Engine::App::FrameSeconds(), then); });
}

template <class T, class F> Task<T> download(const std::string& name, const std::string& key, F load) {
    const Task<T> task(name + " " + key);
    passTime(task.State(), 0, [=] {
        const Task<T> loading = load(key);
        // Requests are processed in order, so `loading` has ended before this function is called.
        Engine::Assets::Enqueue(task.State(), [=] {
            // Checked only after the simulated time, so a listed key fails as late as a slow
            // download would end.
            if (failIfListed(task, key)) return;
            if (loading.Error()) return fail(task, *loading.Error());
            task.Finish(loading.Result());
        });
    });
    return task;
}

template <class E> void addCharacters(std::vector<std::string>& keys, const std::string& folder, bool remote) {
    constexpr auto& ids = DownloadableCharacterCardIDs;
    for (const E character : Engine::AllOf<E>()) {
        const std::string name = Engine::NameOf(character);
        // The card id is the number after the last underscore: a name ending in _12 gives 12,
        // which is in the list, so its key is added only if `remote` is true. Without an
        // underscore, npos + 1 wraps to 0 and the whole name is parsed.
        const auto id = Engine::ParseInt(name.substr(name.rfind('_') + 1));
        if ((std::find(ids.begin(), ids.end(), id) != ids.end()) == remote) keys.push_back(folder + name);
    }
}

std::vector<std::string> keysOf(const std::string& label) {
    std::vector<std::string> keys;
    if (label != RemoteCharacters && label != LocalCharacters) return keys;
    addCharacters<Generated::_Assets::_Game::_Batter::Characters>(keys, "Game/Batter/Characters/", label == RemoteCharacters);
    addCharacters<Generated::_Assets::_Game::_Bowler::BowlerCharacters>(keys, "Game/Bowler/BowlerCharacters/", label == RemoteCharacters);
    return keys;
}

}

int StadiumCount() { return static_cast<int>(Engine::AllOf<Generated::_Assets::Levels>().size()); }

Task<> Initialise() {
    return answer<void>("Initialise", "content", [](const Task<>& task) { task.Finish(); });
}

Task<std::vector<std::string>> CheckForCatalogUpdates() {
    return answer<std::vector<std::string>>("CheckForCatalogUpdates", "catalogs", [](const auto& task) {
        const std::string changed = Engine::Script::Get("content.catalogs", "");
        task.Finish(changed.empty() ? std::vector<std::string>() : Engine::Split(changed, ' '));
    });
}

Task<> UpdateCatalogs(const std::vector<std::string>& catalogs) {
    return answer<void>("UpdateCatalogs", Engine::Join(catalogs, " "), [](const Task<>& task) { task.Finish(); });
}

Task<std::int64_t> GetDownloadSize(const std::string& key) {
    return answer<std::int64_t>("GetDownloadSize", key, [](const auto& task) { task.Finish(0); });
}

Task<std::vector<std::string>> LoadLocations(const std::string& label) {
    return answer<std::vector<std::string>>("LoadLocations", label, [label](const auto& task) {
        const auto keys = keysOf(label);
        // An unknown label arrives here as an empty list. `ContentDownloadManager` keeps failures
        // of the kind InvalidKey out of the console, so this text must match the one it compares
        // with.
        if (keys.empty()) return fail(task, {"InvalidKey", "Nothing has the label " + label});
        task.Finish(keys);
    });
}

Task<Engine::Scene> LoadScene(const std::string& key) {
    return download<Engine::Scene>("LoadScene", key, [](const std::string& scene) { return Engine::Scenes::Load(scene); });
}

Task<Ref<Engine::Template>> LoadTemplate(const std::string& key) {
    return download<Ref<Engine::Template>>("LoadTemplate", key,
                                           [](const std::string& path) { return Engine::Assets::LoadOrDefault<Engine::Template>(path); });
}

}
