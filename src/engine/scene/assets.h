#pragma once
#include "engine/core/task.h"
#include "engine/scene/template.h"
#include <typeindex>

namespace Engine {

/// Content by path, without extension ("Menus/MainMenu"). The same path gives the same object. Loads run side by side and end in the order
/// asked, in the next frame.
namespace Assets {

/// The folder with `templates`, `sounds`, `pictures` and so on; found beside the program.
const std::string& Folder();
void SetFolder(std::string folder);

template <class T> Ref<T> LoadNow(const std::string& path) { return std::dynamic_pointer_cast<T>(LoadByType(typeid(T), path)); }

/// For content that the game counts on. Where nobody has made it, the nearest asset named "Default" of its kind stands in, from the same
/// folder or one above; that is told once.
Ref<Asset> LoadOrDefaultByType(std::type_index type, const std::string& path);

/// Runs in the next frame, behind what was asked before. An error of `load` ends the task, so that nobody waits for ever.
void Enqueue(const Ref<TaskState>& task, std::function<void()> load);
/// There is something of that path, but of another kind.
bool IsOfAnotherKind(std::type_index type, const std::string& path);

/// None when there is nothing; an asset of another type is an error.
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

/// Forgets it: the next load reads it again.
void Release(const Ref<Asset>& asset);
/// Lets go of everything that nobody holds any more.
void ReleaseUnused();
std::size_t Count();

/// How a kind is read. `path` is complete but for folder and extension; none when there is no such file.
using Loader = std::function<Ref<Asset>(const std::string& path)>;
void AddLoader(std::type_index type, Loader loader);
template <class T> void AddLoader(Loader loader) { AddLoader(typeid(T), std::move(loader)); }

/// Reads content/data/PATH.txt into an asset with fields. Without a file its pictures are the default one, and its lists long enough for any
/// number that is looked up in them.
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
