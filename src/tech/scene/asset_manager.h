#pragma once
// Loads assets by key instead of by path.
#include "engine/core/ordered_map.h"
#include "engine/scene/assets.h"
#include "tech/flow/flow.h"
#include <map>

namespace Tech {

class Scope;

/// Key of an asset: a value of one of the generated enumerations. Equal numbers from different enumerations are different keys.
struct AssetKey {
    AssetKey() = default; // an empty key, which means no asset
    template <class E>
        requires std::is_enum_v<E>
    AssetKey(E member) : AssetKey(typeid(E), static_cast<std::int32_t>(member)) {}
    AssetKey(std::type_index type, std::int32_t member) : Type(type), Member(member) {}

    explicit operator bool() const { return Member >= 0; }
    bool operator==(const AssetKey&) const = default;

    std::type_index Type = typeid(void);
    std::int32_t Member = -1;
};

struct IAssetMap {
    virtual ~IAssetMap() = default;
    /// Empty if the map doesn't contain the key.
    virtual std::string GetAssetPathFromKey(const AssetKey& assetKey) const = 0;
};

struct IAssetManager {
    virtual ~IAssetManager() = default;

    /// Loads an asset. The result arrives later, even if the scope that requested the asset has ended. It is null if the asset can't be loaded.
    template <class T> Ref<Future<Ref<T>>> LoadAsync(const AssetKey& assetKey) {
        auto future = New<Future<Ref<T>>>("Future: LoadAsync");
        const auto path = PathOf(assetKey);
        const auto task = IsAlwaysThere(assetKey) ? Engine::Assets::LoadOrDefault<T>(path) : Engine::Assets::Load<T>(path);
        future->EndWith(*New<Coroutine>(wait<T>(future, task)));
        return future;
    }
    /// Loads all assets of an enumeration, or those in `keys`, at the same time.
    template <class TKey, class T> Ref<Future<Engine::OrderedMap<TKey, Ref<T>>>> LoadGroupAsync(std::vector<TKey> keys = Engine::AllOf<TKey>()) {
        using Map = Engine::OrderedMap<TKey, Ref<T>>;
        auto group = New<Future<Map>>("Future: LoadGroupAsync");
        group->EndWith(*New<Coroutine>(waitForAll<TKey, T>(group, keys, this)));
        return group;
    }
    virtual void Unload(const Ref<Engine::Asset>& asset) = 0;
    /// The path without extension; empty if no map contains the key.
    virtual std::string PathOf(const AssetKey& assetKey) const = 0;
    /// False: the asset may have to be downloaded first. True: it is part of the app, and a default asset replaces it if it is missing.
    virtual bool IsAlwaysThere(const AssetKey& assetKey) const = 0;

private:
    template <class T> static Routine wait(Ref<Future<Ref<T>>> future, Engine::Task<Ref<T>> task) {
        if (!task.IsDone()) co_await task;
        future->SetValue(task.Result()); // null after an error
        if (task.Error()) throw WendrockException(task.Error()->Text);
    }
    template <class TKey, class T>
    static Routine waitForAll(Ref<Future<Engine::OrderedMap<TKey, Ref<T>>>> group, std::vector<TKey> keys, IAssetManager* manager) {
        std::vector<Ref<Future<Ref<T>>>> loads;
        for (const TKey key : keys) loads.push_back(manager->LoadAsync<T>(key));
        Engine::OrderedMap<TKey, Ref<T>> assets;
        for (std::size_t i = 0; i < keys.size(); ++i) {
            const auto load = loads[i];
            co_await EndOf(load);
            assets.Add(keys[i], load->Value);
        }
        group->SetValue(std::move(assets));
    }
};

/// Returns the asset, or throws if it is null.
template <class T> T& Needed(const Ref<T>& asset) {
    if (!asset) throw WendrockException("An asset is missing: " + Engine::ShortClassName(typeid(T)));
    return *asset;
}

/// Loads assets from the content folder. If both maps contain a key, the first map is used.
class ResourcesAssetManager final : public IAssetManager {
public:
    ResourcesAssetManager(Ref<IAssetMap> assetMap, Ref<IAssetMap> managedMap) : _maps{std::move(assetMap), std::move(managedMap)} {}
    void Unload(const Ref<Engine::Asset>& asset) override { Engine::Assets::Release(asset); }
    std::string PathOf(const AssetKey& assetKey) const override;
    bool IsAlwaysThere(const AssetKey& assetKey) const override { return !_maps[0]->GetAssetPathFromKey(assetKey).empty(); }

private:
    std::vector<Ref<IAssetMap>> _maps;
};

/// "Audio/hit.wav" becomes "Audio/hit". Dots in folder names are kept.
std::string TrimExtensionFromAssetPath(const std::string& assetPath);

/// The assets that a scope keeps in memory. An asset used by several scopes is unloaded with the last of them.
class ManagedAssets {
public:
    explicit ManagedAssets(Ref<IAssetManager> assetManager) : _assetManager(std::move(assetManager)) {}
    void Add(const AssetKey& key, const Ref<Engine::Asset>& asset);
    const Ref<Engine::Asset>& operator[](const AssetKey& key) const;
    void Unload();

private:
    Ref<IAssetManager> _assetManager;
    std::vector<std::pair<AssetKey, Ref<Engine::Asset>>> _assets;
    static inline std::map<Engine::Asset*, int> _referenceCount;
};

}

template <> struct std::hash<Tech::AssetKey> {
    std::size_t operator()(const Tech::AssetKey& key) const { return key.Type.hash_code() * 31 + static_cast<std::size_t>(key.Member); }
};
