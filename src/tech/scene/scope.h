#pragma once
// A scope adds objects to the scene and removes them when it ends. A physical is one of these objects.
#include "tech/scene/asset_manager.h"
#include "tech/scene/engine_message_proxy.h"

namespace Tech {

class Physical;

/// Owns the scene objects of one part of the view. Its root object survives scene changes, and its physicals load at the same time. Deleting the
/// scope removes all its objects, except those of physicals with `PreserveSceneObjectOnDelete`.
class Scope : public Service {
public:
    /// `loadImmediately` false: loading doesn't start by itself; call `Load()`. Use this for scopes that need further initialisation after their
    /// constructor.
    Scope(Ref<IAssetManager> assetManager, std::string name = "Scope", bool loadImmediately = true);

    ~Scope() override;

    /// Starts loading, unless it has already begun. The returned object is deleted when loading has ended. Then check `HasLoaded`, because loading
    /// can fail.
    Ref<Transient> Load();

    /// False until everything has loaded; stays false if loading or `PostLoad` throws.
    bool HasLoaded() const { return _hasLoaded; }

    Engine::SceneObject RootSceneObject;
    Ref<Coroutine> Loading;
    const Ref<IAssetManager> AssetManager;
    ManagedAssets Assets;

    /// Called by `Physical::Start`. Don't call it elsewhere.
    void AddPhyscial(const Ref<Physical>& physical);
    void AddSceneObject(const Engine::SceneObject& sceneObject) { _sceneObjects.push_back(sceneObject); }
    /// Creates an empty object below the root. It is removed with the scope.
    Engine::SceneObject NewSceneObject(const std::string& name = "Object");
    std::vector<Ref<Physical>> GetPhysicals() const;
    const std::vector<Engine::SceneObject>& GetSceneObjects() const { return _sceneObjects; }

    /// The parent of each new scope's root object. It survives scene changes.
    static Engine::SceneObject PersistentContainer();

protected:
    void Start() override;
    /// Override it to create the scope's physicals.
    virtual void CreatePhysicals() {}
    /// Called when all physicals have loaded.
    virtual void PostLoad() {}
    /// Creates and loads the physicals. Overrides must await the base function.
    virtual Routine LoadAllContent();

private:
    Routine startLoad();
    void unload();

    bool _mayLoad, _hasLoaded = false;
    std::vector<Link<Physical>> _physicals;
    std::vector<Engine::SceneObject> _sceneObjects;
};

/// A scene object of a scope, usually created from a template. After `Instantiate`, deleting the physical destroys the object, unless
/// `PreserveSceneObjectOnDelete` is true.
class Physical : public Service {
public:
    static constexpr const char* DefaultPhysicalName = "Physical";
    enum class PhysicalState : std::int32_t { NotLoaded = 0, Loaded = 1, Instantiated = 2, Destroyed = 3 };

    Physical(Tech::Scope& scope, Ref<IAssetManager> assetManager, std::string name = DefaultPhysicalName)
        : Service(std::move(name)), Scope(scope), AssetManager(std::move(assetManager)) {}
    /// Uses an existing object. `preserveSceneObjectOnDelete` true: the object isn't destroyed with this physical or its scope.
    Physical(Tech::Scope& scope, Engine::SceneObject sceneObject, Ref<IAssetManager> assetManager, bool preserveSceneObjectOnDelete = false,
             std::string name = DefaultPhysicalName);

    const Link<Tech::Scope> Scope;
    const Ref<IAssetManager> AssetManager;
    const bool PreserveSceneObjectOnDelete = false;
    Engine::SceneObject SceneObject;
    Engine::Handle<Tech::CollisionListener> CollisionListener;
    const bool IsClone = false;
    Engine::Event<> Loaded, Instantiated;

    PhysicalState State() const { return _state; }
    std::string ToString() const override;

    /// Loads the template. Takes at least one frame.
    virtual Routine LoadAsync();
    virtual void Instantiate();
    /// Creates another object from the same template. `PostInstantiate` is called for the copy, too. The copy has no owner: the caller must delete
    /// it.
    template <class T> Ref<T> CloneInstantiate() {
        if (_state != PhysicalState::Loaded)
            throw std::logic_error("You are attempting to clone-instantiate a physical that is not in the loaded state: " + ToString());
        auto copy = New<T>(static_cast<const T&>(*this));
        copy->Instantiate();
        Instantiated.Raise(); // the original raises this event for each copy
        return copy;
    }
    virtual void SetActive(bool active);
    void SetParent(const Engine::SceneObject& parent, bool worldPositionStays = true) { SceneObject.SetParent(parent, worldPositionStays); }
    virtual Engine::SceneObject GetDefaultParent() const { return Scope->RootSceneObject; }

protected:
    /// Used by `CloneInstantiate`.
    Physical(const Physical& other);
    void Start() override;

    /// If the key is empty, the scene object is created without a template.
    virtual AssetKey TemplateKey() const = 0;
    virtual bool ListenForCollisions() const { return false; }
    /// Called before the template loads.
    virtual Routine LoadInternal();
    virtual void PostLoad() {}
    virtual void PostInstantiate() {}

    Ref<Engine::Template> _template;

private:
    void setupCollisionListenerIfNecessary();
    void destroy();

    PhysicalState _state = PhysicalState::NotLoaded;
};

class GenericPhysical : public Physical {
public:
    GenericPhysical(Tech::Scope& scope, AssetKey templateKey, Ref<IAssetManager> assetManager, std::string name = "Generic Physical")
        : Physical(scope, std::move(assetManager), std::move(name)), _key(templateKey) {}

protected:
    GenericPhysical(const GenericPhysical&) = default;
    template <class T, class... A> friend Ref<T> Flow::New(A&&...);
    AssetKey TemplateKey() const override { return _key; }

private:
    AssetKey _key;
};

}

NAMES_OF(Tech::Physical::PhysicalState, NotLoaded, Loaded, Instantiated, Destroyed);
