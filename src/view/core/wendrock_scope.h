/*
 * Gives scopes and their physicals the asset manager from `GameGlobals`. A scope reads it in its
 * constructor, so `GameGlobals::AssetManager` must be set before the first scope is created.
 */
#pragma once
#include "tech/scene/scope.h"
#include "view/core/game_globals.h"

namespace View {

/// A scope that uses the game's asset manager.
class WendrockScope : public Tech::Scope {
public:
    explicit WendrockScope(std::string name = "Wendrock Scope", bool loadImmediately = true)
        : Scope(GameGlobals::AssetManager, std::move(name), loadImmediately) {}
};

class WendrockPhysical : public Tech::Physical {
public:
    static constexpr const char* DefaultWendrockPhysicalName = "WendrockPhysical";

    // Takes the asset manager from the scope, which need not be a `WendrockScope`. The constructor
    // for an existing object takes it from `GameGlobals` instead.
    explicit WendrockPhysical(Tech::Scope& scope, std::string name = DefaultWendrockPhysicalName)
        : Physical(scope, scope.AssetManager, std::move(name)) {}
    WendrockPhysical(Tech::Scope& scope, Engine::SceneObject sceneObject, bool preserveSceneObjectOnDelete = false,
                     std::string name = DefaultWendrockPhysicalName)
        : Physical(scope, std::move(sceneObject), GameGlobals::AssetManager, preserveSceneObjectOnDelete, std::move(name)) {}

protected:
    WendrockPhysical(const WendrockPhysical&) = default;
};

}
