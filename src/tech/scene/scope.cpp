/*
 * Runs the life of a scope and its physicals. `Start` creates the root object and the loading
 * coroutine, which calls `CreatePhysicals`, loads the listed physicals side by side and ends with
 * `PostLoad`. A loaded physical can then be instantiated, which creates its object or keeps the
 * one it was given. Both classes clean up in handlers of their `Deleted` event, and the state of a
 * physical decides which calls are allowed.
 */
#include "tech/scene/scope.h"
#include "engine/core/clock.h"
#include "engine/world/body.h"

namespace Tech {

using Engine::SceneObject;

Scope::Scope(Ref<IAssetManager> assetManager, std::string name, bool loadImmediately)
    : Service(std::move(name)), AssetManager(assetManager), Assets(std::move(assetManager)), _mayLoad(loadImmediately) {
    // Cleaning up here rather than in the destructor lets `typeid(*this)` in `unload` still name
    // the derived class.
    On(Deleted, [this] { unload(); });
}

Scope::~Scope() = default;

void Scope::Start() {
    Service::Start();
    RootSceneObject = Engine::Scenes::Create(Name, PersistentContainer());
    Loading = NewCoroutine(startLoad(), _mayLoad, "Scope.startLoad");
    if (!_mayLoad) Loading->Pause(); // until `Load` is called
}

SceneObject Scope::PersistentContainer() {
    static SceneObject container;
    if (!container.Exists()) {
        container = Engine::Scenes::Create("Persistent");
        container.KeepAcrossScenes();
    }
    return container;
}

// If loading was deferred, `Start` must have run first, because it creates `Loading`.
Ref<Transient> Scope::Load() {
    // Resumes the coroutine only once, because resuming a running coroutine logs a warning.
    if (!std::exchange(_mayLoad, true)) Loading->Resume();
    return Loading;
}

/// Wraps `LoadAllContent`, because an exception in its first step would otherwise be thrown in the code that creates the scope.
Routine Scope::startLoad() { co_await LoadAllContent(); }

Routine Scope::LoadAllContent() {
    const std::string name = Engine::ShortClassName(typeid(*this));
    CreatePhysicals();
    // This is a snapshot: physicals added later are not loaded here, and those in it stay
    // referenced until loading ends.
    const auto physicals = GetPhysicals();
    Log::Info(name + " => Physicals.Count: " + std::to_string(physicals.size()));
    const double start = Engine::Clock::Uptime();
    std::vector<Ref<Coroutine>> loads;
    for (const auto& physical : physicals) {
        Log::Info("Load physical: " + physical->Name);
        loads.push_back(NewCoroutine(physical->LoadAsync()));
    }
    // All loads were created before the first wait, so loads of 200 ms and 300 ms take about 300
    // ms together, not 500.
    for (const auto& load : loads) co_await EndOf(load);
    // Throws if an exception has ended the loading of a physical, because an incomplete screen would cause errors later.
    for (const auto& load : loads) load->ThrowIfBrokenOff();
    const auto milliseconds = static_cast<long long>((Engine::Clock::Uptime() - start) * 1000);
    Log::Info(loads.empty() ? "Loaded scope immediately" : "Loaded scope " + name + " in " + std::to_string(milliseconds) + "ms");
    PostLoad();
    // Set last, so `HasLoaded` is still false while `PostLoad` runs.
    _hasLoaded = true;
}

/// The misspelled name is agreed with other teams.
void Scope::AddPhyscial(const Ref<Physical>& physical) {
    _physicals.emplace_back(physical);
    AddDependant(physical);
    On(physical->Deleted, [this] { std::erase_if(_physicals, [](const Link<Physical>& one) { return !one.Exists(); }); });
}

std::vector<Ref<Physical>> Scope::GetPhysicals() const {
    std::vector<Ref<Physical>> all;
    for (const auto& physical : _physicals) all.push_back(physical.Get());
    return all;
}

SceneObject Scope::NewSceneObject(const std::string& name) {
    if (!RootSceneObject.Exists()) Log::Warning("The scope " + Name + " has no root for " + name);
    // Without a root the object gets no parent, but it is still listed and so is destroyed by
    // `unload`.
    const auto object = Engine::Scenes::Create(name, RootSceneObject.Exists() ? RootSceneObject : SceneObject());
    AddSceneObject(object);
    return object;
}

void Scope::unload() {
    Log::Info("Unload scope: " + Engine::ShortClassName(typeid(*this)));
    // The order matters: objects are destroyed before the assets they may use are given up.
    for (const auto& object : _sceneObjects) object.Destroy();
    RootSceneObject.Destroy();
    Assets.Unload();
}

// ---- physicals

Physical::Physical(Tech::Scope& scope, Engine::SceneObject sceneObject, Ref<IAssetManager> assetManager, bool preserveSceneObjectOnDelete,
                   std::string name)
    : Service(std::move(name)), Scope(scope), AssetManager(std::move(assetManager)), PreserveSceneObjectOnDelete(preserveSceneObjectOnDelete),
      SceneObject(std::move(sceneObject)), _state(PhysicalState::Instantiated) {}

// The copy shares the template and takes over the `Loaded` state, which `Instantiate` demands.
// `SceneObject` and `CollisionListener` stay empty, so the copy gets its own.
Physical::Physical(const Physical& other)
    : Service(other), Scope(other.Scope), AssetManager(other.AssetManager), PreserveSceneObjectOnDelete(other.PreserveSceneObjectOnDelete),
      IsClone(true), _template(other._template), _state(other._state) {}

void Physical::Start() {
    Service::Start();
    // A clone isn't registered with the scope, which therefore neither loads nor lists it.
    if (IsClone) return;
    Scope->AddPhyscial(std::static_pointer_cast<Physical>(shared_from_this()));
    if (SceneObject.Exists() && !PreserveSceneObjectOnDelete) Scope->AddSceneObject(SceneObject);
}

std::string Physical::ToString() const { return Service::ToString() + " State = " + Engine::NameOf(_state); }

Routine Physical::LoadInternal() { co_return; }

Routine Physical::LoadAsync() {
    // A physical that was given an object starts as `Instantiated`. Loading sets it to `Loaded`,
    // so that `Instantiate` accepts it too.
    if (SceneObject.Exists()) {
        co_await LoadInternal();
        setupCollisionListenerIfNecessary();
    } else {
        if (_state != PhysicalState::NotLoaded)
            throw std::logic_error("You are attempting to load a physical that has already been loaded: " + ToString());
        co_await LoadInternal();
        // An empty key has the member -1 and converts to false. No template is loaded, and
        // `Instantiate` asks the scope for an empty object.
        if (const auto key = TemplateKey()) {
            const auto load = AssetManager->LoadAsync<Engine::Template>(key);
            co_await load;
            _template = load->Value;
        }
    }
    _state = PhysicalState::Loaded;
    PostLoad();
    Loaded.Raise();
}

void Physical::Instantiate() {
    if (_state != PhysicalState::Loaded)
        throw std::logic_error("You are attempting to instantiate a physical that is not in the loaded state: " + ToString());
    // Registered only now, so deleting a physical that was never instantiated leaves its object to
    // the scope.
    On(Deleted, [this] { destroy(); });
    // Doesn't replace an existing object that was passed to the constructor.
    if (!SceneObject.Exists()) SceneObject = TemplateKey() ? Engine::Scenes::Create(_template, GetDefaultParent()) : Scope->NewSceneObject();
    setupCollisionListenerIfNecessary();
    _state = PhysicalState::Instantiated;
    PostInstantiate();
    Instantiated.Raise();
}

// Called by both `LoadAsync` and `Instantiate`, because the object may exist at either point; once
// a listener is set, further calls do nothing.
void Physical::setupCollisionListenerIfNecessary() {
    if (!ListenForCollisions() || CollisionListener) return;
    if (SceneObject.Get<Engine::RigidBody>())
        CollisionListener = SceneObject.Add<Tech::CollisionListener>();
    else
        Log::Error("Physical.setupCollisionListenerIfNecessary => " + Name +
                   " can't listen for collisions: the root of its template has no rigid body");
}

void Physical::SetActive(bool active) {
    if (SceneObject.Exists()) SceneObject.SetActive(active);
}

void Physical::destroy() {
    if (!PreserveSceneObjectOnDelete) SceneObject.Destroy();
    _state = PhysicalState::Destroyed;
}

}
