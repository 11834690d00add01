// Written by tools/make_asset_maps.py.
#pragma once
#include "tech/scene/asset_manager.h"

namespace Generated {

/// Paths of sounds, screens, pop-ups and all other assets that aren't in `ManagedAssetMap`.
class AssetMap final : public Tech::IAssetMap {
public:
    std::string GetAssetPathFromKey(const Tech::AssetKey& assetKey) const override;
    /// All keys of this map.
    std::vector<Tech::AssetKey> Keys() const;
};

/// Paths of the characters. The stadiums have keys here, too, but their scenes are loaded by `ContentSystem`.
class ManagedAssetMap final : public Tech::IAssetMap {
public:
    std::string GetAssetPathFromKey(const Tech::AssetKey& assetKey) const override;
    /// All keys of this map.
    std::vector<Tech::AssetKey> Keys() const;
};

}
