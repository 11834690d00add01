/*
 * Loads assets through a loader registered for their type and keeps them in a table, so that the
 * same type and path give the same object until it is released. A plain load returns null if
 * nothing is found, while `LoadOrDefaultByType` searches for a default in the surrounding folders.
 * `Enqueue` postpones loading work to the Answers phase, and `ReadData` fills an asset's fields
 * from a text file. All functions share one state without a lock, so they must not run on several
 * threads at once.
 */
#include "engine/scene/assets.h"
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/scene/template.h"
#include <filesystem>
#include <map>
#include <set>

namespace Engine::Assets {

namespace {

// `Loaded` holds strong references, so an asset stays in memory until it is released here, even if
// nothing else uses it.
struct State {
    std::string Folder; // empty: determined on first use
    std::map<std::pair<std::type_index, std::string>, Ref<Asset>> Loaded;
    std::unordered_map<std::type_index, Loader> Loaders;
    std::vector<std::pair<Ref<TaskState>, std::function<void()>>> Queue;
    std::set<std::string> Missing; // paths that were already reported as missing
};
// Created at the first call, so loaders can be registered even while other static objects are
// being initialised.
State& state() {
    static State state;
    return state;
}

// Without a slash, `rfind` returns npos, and npos + 1 is 0, which gives the whole path.
std::string lastPart(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// A missing file and an empty one both give an empty text, and the callers treat them alike.
std::string readText(const std::string& file) {
    const std::string full = std::filesystem::absolute(file).string();
    return Files::Exists(full) ? Files::ReadText(full) : std::string();
}

// "scenes/Arena" is read from scenes/Arena.txt, but "Ball" from templates/Ball.txt.
Ref<Asset> loadTemplate(const std::string& path) {
    const bool scene = path.starts_with("scenes/");
    const std::string file = Folder() + (scene ? "/" : "/templates/") + path + ".txt";
    const auto text = readText(file);
    return text.empty() ? nullptr : Template::Read(text, file);
}

void tellMissing(const std::string& path) {
    if (state().Missing.insert(path).second) Console::Write(LogKind::Info, path + " is missing: a default is used");
}

// Lists get 64 entries, so indices up to 63 find a default. Fields of other kinds get no line.
std::vector<FieldValue> defaultsFor(const DataAsset& asset) {
    constexpr std::size_t many = 64;
    std::vector<FieldValue> lines;
    for (const auto* field : asset.AllFields()) {
        const std::string kind = field->Kind();
        if (kind == "asset") lines.push_back({field->Name, "Default", {}, 0});
        if (kind == "list of asset") lines.push_back({field->Name, "", std::vector(many, FieldValue{"", "Default", {}, 0}), 0});
        if (kind == "list of text") lines.push_back({field->Name, "", std::vector(many, FieldValue{}), 0});
    }
    return lines;
}

}

const std::string& Folder() {
    if (state().Folder.empty()) state().Folder = App::HomeFolder() + "/content";
    return state().Folder;
}
// Assets that are already loaded stay in the table, so set the folder before the first load.
void SetFolder(std::string folder) { state().Folder = std::move(folder); }

void AddLoader(std::type_index type, Loader loader) { state().Loaders[type] = std::move(loader); }

// Throws if the type has no loader. The type belongs to the key, so one path can stand for assets
// of several types.
Ref<Asset> LoadByType(std::type_index type, const std::string& path) {
    if (path.empty()) return {};
    if (!state().Loaders.contains(typeid(Template))) AddLoader(typeid(Template), loadTemplate);
    const auto key = std::pair(type, path);
    if (const auto place = state().Loaded.find(key); place != state().Loaded.end()) return place->second;
    const auto loader = state().Loaders.find(type);
    if (loader == state().Loaders.end()) throw std::logic_error("No loader is registered for the type of " + path);
    auto asset = loader->second(path);
    // Failures aren't stored, so the next call tries again.
    if (!asset) return {};
    if (asset->Name.empty()) asset->Name = lastPart(path);
    state().Loaded[key] = asset;
    return asset;
}

Ref<Asset> LoadOrDefaultByType(std::type_index type, const std::string& path) {
    if (path.empty()) return {};
    if (auto asset = LoadByType(type, path)) return asset;
    if (!state().Missing.contains(path)) {
        // Null instead of a default tells the caller that the path exists as another kind. The
        // folders are searched only until the path has been reported as missing.
        if (IsOfAnotherKind(type, path)) return {};
        tellMissing(path);
    }
    // For "icons/shop/Coin", tries "icons/shop/Default", then "icons/Default", then "Default".
    for (std::string folder = path; !folder.empty();) {
        const auto slash = folder.rfind('/');
        folder.resize(slash == std::string::npos ? 0 : slash);
        if (auto asset = LoadByType(type, folder.empty() ? "Default" : folder + "/Default")) return asset;
    }
    return {};
}

void Enqueue(const Ref<TaskState>& task, std::function<void()> load) {
    // Static, so the hook is registered once, at the first call.
    static const auto hook = App::During(Phase::Answers, [](float) {
        // Takes the whole queue first: work may enqueue more, which would otherwise invalidate the
        // loop. It then waits for the next run of the hook.
        for (const auto& [one, work] : std::exchange(state().Queue, {})) {
            // A task whose work failed before ending it is ended here with an error, so nobody
            // waits for it forever.
            if (App::Guard(work) || one->IsDone) continue;
            one->Error = Failure{"Failed", one->Name + " failed"};
            one->End();
        }
    });
    state().Queue.emplace_back(task, std::move(load));
}

bool IsOfAnotherKind(std::type_index type, const std::string& path) {
    if (path.empty()) return false;
    for (const auto& [key, asset] : state().Loaded)
        if (key.second == path && key.first != type) return true;
    // With an error code, folders that don't exist count as empty instead of throwing. File
    // endings are ignored, and the type isn't compared here, so a file of the requested type would
    // match too. `LoadOrDefaultByType` therefore asks only after loading has failed.
    std::error_code none;
    for (const auto& kind : std::filesystem::directory_iterator(Folder(), none)) {
        const std::filesystem::path file = kind.path() / path;
        for (const auto& one : std::filesystem::directory_iterator(file.parent_path(), none))
            if (one.is_regular_file(none) && one.path().stem() == file.filename()) return true;
    }
    return false;
}

// Removes the asset under all its keys. Whoever still holds a reference keeps it alive, but the
// next load creates a new object.
void Release(const Ref<Asset>& asset) {
    std::erase_if(state().Loaded, [&](const auto& entry) { return entry.second == asset; });
}
void ReleaseUnused() {
    // A count of 1 means that only the table holds the asset.
    const auto isUnused = [](const auto& entry) { return entry.second.use_count() == 1; };
    while (std::erase_if(state().Loaded, isUnused) > 0) {} // repeated, because a released asset may have held the last reference to other assets
}
std::size_t Count() { return state().Loaded.size(); }

void ReadData(DataAsset& asset, const std::string& path) {
    const std::string file = Folder() + "/data/" + path + ".txt";
    Faults faults(file);
    FieldValue all;
    const std::string text = readText(file);
    if (text.empty()) tellMissing(path);
    all.Lines = text.empty() ? defaultsFor(asset) : ReadIndented(text, faults);
    asset.ReadFields(FieldReader(&all, {}, faults));
    // Reports the faults of both steps, parsing the text and reading the fields, so it must come
    // last.
    faults.Tell();
}

}
