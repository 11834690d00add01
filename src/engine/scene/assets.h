#pragma once
#include "engine/core/task.h"
#include "engine/scene/template.h"
#include <typeindex>

namespace Engine {

/// Loads content by path, without extension ("Menus/MainMenu"). Loaded assets are cached, so loading the same path again returns the same object.
/// Asynchronous loads finish in the order requested, at the latest in the next frame.
namespace Assets {

/// The folder that holds `templates`, `sounds`, `pictures` and so on.
const std::string& Folder();
void SetFolder(std::string folder);

template <class T> Ref<T> LoadNow(const std::string& path) { return std::dynamic_pointer_cast<T>(LoadByType(typeid(T), path)); }

/// For required content. If the file doesn't exist, returns the asset named "Default" from the same folder, or else from the nearest parent folder
/// that contains such an asset. Logs this once per path.
Ref<Asset> LoadOrDefaultByType(std::type_index type, const std::string& path);

/// Runs `load` after this call and after earlier requests, at the latest in the next frame. If `load` throws, the task fails.
void Enqueue(const Ref<TaskState>& task, std::function<void()> load);
/// Whether an asset of another type has this path. Call it only if there is none of this type.
bool IsOfAnotherKind(std::type_index type, const std::string& path);

/// The result is null if there is no such asset. The task fails if the asset has another type.
template <class T> Task<Ref<T>> Load(const std::string& path, Ref<Asset> (*load)(std::type_index, const std::string&) = LoadByType) {
    const Task<Ref<T>> task("Load " + path);
    Enqueue(task.State(), [task, path, load] {
        auto asset = std::dynamic_pointer_cast<T>(load(typeid(T), path));
        if (!asset && IsOfAnotherKind(typeid(T), path)) return task.Fail({"InvalidCast", path + " is no " + ShortClassName(typeid(T))});
        task.Finish(std::move(asset));
    });
    return task;
}

template <class T> Task<Ref<T>> LoadOrDefault(const std::string& path) { return Load<T>(path, LoadOrDefaultByType); }

/// Removes an asset from the cache, so that the next load of its path reads the file again.
void Release(const Ref<Asset>& asset);
/// Frees all assets that are referenced only by the cache.
void ReleaseUnused();
std::size_t Count();

/// Reads an asset of one type. `path` has neither the content folder nor an extension. Null if there is no such asset.
using Loader = std::function<Ref<Asset>(const std::string& path)>;
void AddLoader(std::type_index type, Loader loader);
template <class T> void AddLoader(Loader loader) { AddLoader(typeid(T), std::move(loader)); }

/// Reads content/data/PATH.txt into an asset with fields. If the file doesn't exist, fields that name an asset get the asset called "Default". Lists
/// get 64 such assets or empty texts, which is enough for any index that the game uses.
void ReadData(DataAsset& asset, const std::string& path);
template <class T> void AddDataLoader() {
    AddLoader(typeid(T), [](const std::string& path) -> Ref<Asset> {
        auto asset = std::make_shared<T>();
        ReadData(*asset, path);
        return asset;
    });
}

}

}
