// Written by tools/make_asset_maps.py.
#pragma once
#include "tech/scene/asset_manager.h"

namespace Generated {

/// Sounds, screens, pop-ups and all other ordinary assets.
class AssetMap final : public Tech::IAssetMap {
public:
    std::string GetAssetPathFromKey(const Tech::AssetKey& assetKey) const override;
    /// All that it holds.
    std::vector<Tech::AssetKey> Keys() const;
};

/// The stadiums' scenes and the characters.
class ManagedAssetMap final : public Tech::IAssetMap {
public:
    std::string GetAssetPathFromKey(const Tech::AssetKey& assetKey) const override;
    /// All that it holds.
    std::vector<Tech::AssetKey> Keys() const;
};

}
