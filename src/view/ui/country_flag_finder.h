#pragma once
#include "engine/core/ordered_map.h"
#include "tech/scene/scope.h"
#include "view/ui/sprite_lists.h"

namespace View {

/// Countries' flags by their two letters.
class CountryFlagFinder final : public Tech::Scope {
public:
    using Flags = Engine::OrderedMap<std::string, Engine::Ref<Engine::Sprite>>;
    /// Of whoever has no country, or one without a flag.
    static constexpr const char* NeutralCode = "ZZ";

    explicit CountryFlagFinder(Engine::Ref<Tech::IAssetManager> assetManager) : Scope(std::move(assetManager), "Country Flag Finder") {}

    Engine::Routine LoadCountryFlags();
    const Engine::Ref<Engine::Sprite>& GetFlagForCountryCode(const std::string& code) const;
    const Flags& GetFlagDictionary() const { return _flags; }

private:
    Flags _flags;
};

}
