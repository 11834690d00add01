/*
 * Resolves keys to paths without extension and holds assets for their users. The reference counts
 * are static and shared by all `ManagedAssets` objects, so an asset goes back to a manager only
 * when its last entry is unloaded.
 */
#include "tech/scene/asset_manager.h"

namespace Tech {

std::string TrimExtensionFromAssetPath(const std::string& assetPath) {
    const auto dot = assetPath.rfind('.'), slash = assetPath.rfind('/');
    // In "v1.2/hit" the last dot, at 2, lies before the slash, at 4, so nothing is cut.
    return dot == std::string::npos || (slash != std::string::npos && dot < slash) ? assetPath : assetPath.substr(0, dot);
}

std::string ResourcesAssetManager::PathOf(const AssetKey& assetKey) const {
    for (const auto& map : _maps)
        if (const auto path = map->GetAssetPathFromKey(assetKey); !path.empty()) return TrimExtensionFromAssetPath(path);
    return "";
}

void ManagedAssets::Add(const AssetKey& key, const Ref<Engine::Asset>& asset) {
    for (const auto& [known, old] : _assets)
        if (known == key) throw std::logic_error("You have already added asset with key: " + std::to_string(key.Member));
    ++_referenceCount[asset.get()];
    _assets.emplace_back(key, asset);
}

const Ref<Engine::Asset>& ManagedAssets::operator[](const AssetKey& key) const {
    for (const auto& [known, asset] : _assets)
        if (known == key) return asset;
    throw std::out_of_range("The given key was not present in the dictionary.");
}

void ManagedAssets::Unload() {
    // Emptying the list first makes a second call do nothing, while the temporary keeps the assets
    // referenced during the loop.
    for (const auto& [key, asset] : std::exchange(_assets, {})) {
        if (--_referenceCount[asset.get()] > 0) continue;
        _referenceCount.erase(asset.get());
        _assetManager->Unload(asset);
    }
}

}
