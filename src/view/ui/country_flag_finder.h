#pragma once
#include "engine/core/ordered_map.h"
#include "tech/scene/scope.h"
#include "view/ui/sprite_lists.h"

namespace View {

/// Finds flags by country code, such as "IN" or "GB-ENG".
class CountryFlagFinder final : public Tech::Scope {
public:
    using Flags = Engine::OrderedMap<std::string, Engine::Ref<Engine::Sprite>>;
    /// The flag for players without a country, and for countries without a flag.
    static constexpr const char* NeutralCode = "ZZ";

    explicit CountryFlagFinder(Engine::Ref<Tech::IAssetManager> assetManager) : Scope(std::move(assetManager), "Country Flag Finder") {}

    Engine::Routine LoadCountryFlags();
    const Engine::Ref<Engine::Sprite>& GetFlagForCountryCode(const std::string& code) const;
    const Flags& GetFlagDictionary() const { return _flags; }

private:
    Flags _flags;
};

}
