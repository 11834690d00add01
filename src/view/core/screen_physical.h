/*
 * Puts the scene object of a screen into a layer of the canvas. `ScreenPhysical` keeps the
 * container that it was given and returns it as the parent, and `GenericScreenPhysical` adds the
 * key of a template. `ScreenPhysicalScope` connects them: `CreatePhysicals` adopts an existing
 * object or chooses the template, and `PostLoad` instantiates the physical and makes its object
 * the root. A concrete scope must supply `TemplateKey`, and may override the container or the
 * object to adopt.
 */
#pragma once
#include "view/core/screen_canvas.h"
#include "view/core/wendrock_scope.h"

namespace View {

/// A physical (a scene object of a scope) that is in a container of the canvas.
class ScreenPhysical : public WendrockPhysical {
public:
    static constexpr const char* DefaultScreenPhysicalName = "Screen Physical";
    // Reads the canvas at each call, so `GameGlobals::ScreenCanvas` must exist and its `Start`
    // must have created the containers.
    static Engine::SceneObject DefaultParent() { return GameGlobals::ScreenCanvas->RootScreensContainer; }

    ScreenPhysical(Tech::Scope& scope, Engine::SceneObject parentContainer, std::string name = DefaultScreenPhysicalName)
        : WendrockPhysical(scope, std::move(name)), ParentContainer(std::move(parentContainer)) {}
    explicit ScreenPhysical(Tech::Scope& scope, std::string name = DefaultScreenPhysicalName)
        : ScreenPhysical(scope, DefaultParent(), std::move(name)) {}
    /// Uses an existing object instead of creating one.
    ScreenPhysical(Tech::Scope& scope, Engine::SceneObject sceneObject, Engine::SceneObject parentContainer, bool preserveSceneObjectOnDelete,
                   std::string name = DefaultScreenPhysicalName)
        : WendrockPhysical(scope, std::move(sceneObject), preserveSceneObjectOnDelete, std::move(name)),
          ParentContainer(std::move(parentContainer)) {}
    ScreenPhysical(Tech::Scope& scope, Engine::SceneObject sceneObject, bool preserveSceneObjectOnDelete,
                   std::string name = DefaultScreenPhysicalName)
        : ScreenPhysical(scope, std::move(sceneObject), DefaultParent(), preserveSceneObjectOnDelete, std::move(name)) {}

    const Engine::SceneObject ParentContainer;
    Engine::SceneObject GetDefaultParent() const override { return ParentContainer; }

protected:
    ScreenPhysical(const ScreenPhysical&) = default;
};

class GenericScreenPhysical : public ScreenPhysical {
public:
    static constexpr const char* DefaultGenericScreenPhysicalName = "Generic Screen Physical";

    GenericScreenPhysical(Tech::Scope& scope, Tech::AssetKey templateKey, Engine::SceneObject parentContainer,
                          std::string name = DefaultGenericScreenPhysicalName)
        : ScreenPhysical(scope, std::move(parentContainer), std::move(name)), _key(templateKey) {}
    GenericScreenPhysical(Tech::Scope& scope, Tech::AssetKey templateKey, std::string name = DefaultGenericScreenPhysicalName)
        : GenericScreenPhysical(scope, templateKey, DefaultParent(), std::move(name)) {}
    using ScreenPhysical::ScreenPhysical;

protected:
    GenericScreenPhysical(const GenericScreenPhysical&) = default;
    // Gives `Tech::New` access to the protected copy constructor, which ordinary outside code
    // can't call.
    template <class T, class... A> friend Tech::Ref<T> Tech::Flow::New(A&&...);
    Tech::AssetKey TemplateKey() const override { return _key; }

private:
    // Set by the constructors that take a template key. The inherited ones leave it
    // default-initialised, for example when `ScreenPhysicalScope` adopts an object.
    Tech::AssetKey _key;
};

/// A scope whose `Physical` creates the screen's object. After loading, this object is the scope's root.
class ScreenPhysicalScope : public WendrockScope {
public:
    explicit ScreenPhysicalScope(std::string name = "Screen Physical Scope", bool loadImmediately = true)
        : WendrockScope(std::move(name), loadImmediately) {}

    Tech::Ref<GenericScreenPhysical> Physical;

protected:
    void CreatePhysicals() override;
    // Needs the `Physical` from `CreatePhysicals`. An override must call this method, otherwise
    // the screen is not instantiated here and the old root stays.
    void PostLoad() override;

    virtual Tech::AssetKey TemplateKey() const = 0;
    // This is the layer with order 0, and not the `RootScreensContainer` that `ScreenPhysical`
    // uses by default.
    virtual Engine::SceneObject ScreenParentContainer() const { return GameGlobals::ScreenCanvas->DefaultScreensContainer; }
    /// Returns an existing object to use as the screen. Empty: the screen is created from its template.
    virtual Engine::SceneObject PhysicalSceneObject() const { return {}; }
};

}
