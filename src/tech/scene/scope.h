#pragma once
// A scope puts things into the scene and takes them away again; a physical is one of these things.
#include "tech/scene/asset_manager.h"
#include "tech/scene/engine_message_proxy.h"

namespace Tech {

class Physical;

/// What one part of the view puts into the scene: a root object that outlives scene loads, physicals that load side by side, and loose
/// objects. Deleting the scope takes all of them away.
class Scope : public Service {
public:
    /// `loadImmediately` false: nothing loads before `Load()`, for scopes that need more than their constructor to be ready.
    Scope(Ref<IAssetManager> assetManager, std::string name = "Scope", bool loadImmediately = true);

    ~Scope() override;

    /// To wait for: it ends when all content has loaded.
    Ref<Transient> Load();

    /// False also when `PostLoad` broke off.
    bool HasLoaded() const { return _hasLoaded; }

    Engine::SceneObject RootSceneObject;
    Ref<Coroutine> Loading;
    const Ref<IAssetManager> AssetManager;
    ManagedAssets Assets;

    /// Only the physical itself calls it.
    void AddPhyscial(const Ref<Physical>& physical);
    void AddSceneObject(const Engine::SceneObject& sceneObject) { _sceneObjects.push_back(sceneObject); }
    /// An empty one below the root, gone with the scope.
    Engine::SceneObject NewSceneObject(const std::string& name = "Object");
    std::vector<Ref<Physical>> GetPhysicals() const;
    const std::vector<Engine::SceneObject>& GetSceneObjects() const { return _sceneObjects; }

    /// All roots hang under it.
    static Engine::SceneObject PersistentContainer();

protected:
    void Start() override;
    /// Make the scope's physicals here.
    virtual void CreatePhysicals() {}
    /// Once all of them have loaded.
    virtual void PostLoad() {}
    /// Once a scope. An override waits for this one.
    virtual Routine LoadAllContent();

private:
    Routine startLoad();
    void unload();

    bool _loadImmediately, _canLoad = false, _hasLoaded = false;
    std::vector<Link<Physical>> _physicals;
    std::vector<Engine::SceneObject> _sceneObjects;
};

/// One scene object of a scope: its template is loaded by key, then made into an object, which goes with the physical.
class Physical : public Service {
public:
    static constexpr const char* DefaultPhysicalName = "Physical";
    enum class PhysicalState : std::int32_t { NotLoaded = 0, Loaded = 1, Instantiated = 2, Destroyed = 3 };

    Physical(Tech::Scope& scope, Ref<IAssetManager> assetManager, std::string name = DefaultPhysicalName)
        : Service(std::move(name)), Scope(scope), AssetManager(std::move(assetManager)) {}
    /// Around an object that there is already. Preserved, it stays when this physical and its scope go.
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

    /// An override waits at least a frame, as this one does.
    virtual Routine LoadAsync();
    virtual void Instantiate();
    /// A second object from the same template. It belongs to whoever asks; parts that a class keeps for itself are made anew by its copy.
    template <class T> Ref<T> CloneInstantiate() {
        if (_state != PhysicalState::Loaded)
            throw std::logic_error("You are attempting to clone-instantiate a physical that is not in the loaded state: " + ToString());
        auto copy = New<T>(static_cast<const T&>(*this));
        copy->Instantiate();
        Instantiated.Raise(); // who listens to the original hears of each copy
        return copy;
    }
    virtual void SetActive(bool active);
    void SetParent(const Engine::SceneObject& parent, bool worldPositionStays = true) { SceneObject.SetParent(parent, worldPositionStays); }
    virtual Engine::SceneObject GetDefaultParent() const { return Scope->RootSceneObject; }

protected:
    /// For clones.
    Physical(const Physical& other);
    void Start() override;

    /// None: an empty object.
    virtual AssetKey TemplateKey() const = 0;
    virtual bool ListenForCollisions() const { return false; }
    /// Before the template loads.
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
