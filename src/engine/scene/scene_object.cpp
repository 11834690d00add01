/*
 * Resolves weak references to nodes and carries out what is asked of the object behind them.
 * Nearly every method goes through `operator*`, which throws if the node is gone, and then reads
 * or changes the node directly. Changes that affect sibling lists or visibility are handed to
 * `Stage`, which also runs the component callbacks. World positions and rotations aren't stored:
 * they are computed from the local values along the chain of parents, and setters convert back.
 * `Clone` first copies all nodes and components, then the fields, and places the finished tree
 * last.
 */
#include "engine/scene/scene_object.h"
#include "engine/scene/stage.h"

namespace Engine {

Matrix4 Node::ToWorld() const {
    const auto own = Matrix4::Placed(Position, Rotation, Scale);
    // The object's own matrix is applied first, then those of its ancestors up to the top, so the
    // cost grows with the depth of the object.
    return Parent ? Parent->ToWorld() * own : own;
}

// The reference outlives the local `node`, because the tree owns the object, or the stage's
// `_dead` list until the end of the frame. Don't keep it beyond that.
Node& SceneObject::operator*() const {
    const auto node = _node.lock();
    if (!node) throw std::runtime_error("A scene object no longer exists or was never set");
    if (node->Destroyed) throw std::runtime_error("The scene object " + node->Name + " was destroyed");
    return *node;
}

Node* SceneObject::NodeOrNone() const {
    const std::weak_ptr<Node> none;
    // Unlike `lock`, `owner_before` distinguishes a node that no longer exists from one that was never set.
    const bool wasSet = _node.owner_before(none) || none.owner_before(_node);
    // Going through `operator*` makes a destroyed parent an error. If it gave null, callers such
    // as `SetParent` would take it for the top level.
    return wasSet ? &**this : nullptr;
}

bool SceneObject::Exists() const {
    const auto node = _node.lock();
    return node && !node->Destroyed;
}
// References whose nodes have been freed equal each other and also an empty reference, because
// they all lock to null.
bool SceneObject::operator==(const SceneObject& other) const { return _node.lock() == other._node.lock(); }

void SceneObject::Destroy() const {
    if (const auto node = _node.lock()) Stage::Current().Destroy(*node);
}

const std::string& SceneObject::Name() const { return (**this).Name; }
void SceneObject::SetName(std::string name) const { (**this).Name = std::move(name); }
const std::string& SceneObject::Tag() const { return (**this).Tag; }
int SceneObject::Layer() const { return (**this).Layer; }
void SceneObject::SetLayer(int layer) const { (**this).Layer = layer; }

bool SceneObject::Active() const { return (**this).Active; }
bool SceneObject::IsActiveInScene() const { return (**this).ActiveInScene; }
void SceneObject::SetActive(bool active) const {
    Node& node = **this;
    // `Refresh` runs only if the flag really changes, so setting the same value twice causes no
    // callbacks. Below an inactive parent, the flag changes but the object stays hidden.
    if (std::exchange(node.Active, active) != active) Stage::Current().Refresh(node);
}

SceneObject SceneObject::Parent() const {
    Node* parent = (**this).Parent;
    return parent ? parent->Self() : SceneObject();
}

std::vector<SceneObject> SceneObject::Children() const {
    std::vector<SceneObject> children;
    for (const auto& child : (**this).Children) children.emplace_back(child);
    return children;
}

void SceneObject::SetParent(SceneObject parent, bool keepWorld) const {
    Node& node = **this;
    Node* above = parent.NodeOrNone();
    // Starts at the new parent itself, so an object can't become its own parent either. A cycle
    // would make `ToWorld` and the other walks up the tree endless. The check comes before any
    // change, so a refused call leaves the object as it was.
    for (const Node* one = above; one; one = one->Parent)
        if (one == &node) throw std::invalid_argument(node.Name + " can't be moved below itself");
    // Must run before `Place`, while `Parent` is still the old parent, because the world values
    // are computed through it. For example, with unrotated and unscaled parents, an object at x =
    // 12 in the world that moves below a parent at x = 10 gets the local x = 2.
    if (keepWorld) {
        const Matrix4 local = above ? above->ToWorld().Inverse() * node.ToWorld() : node.ToWorld();
        const Quaternion rotation = node.WorldRotation();
        // The length of a transformed axis is the scale along it, but has no sign, so the sign of
        // the old scale is kept. An object with scale -2 below a parent with scale 2 gets -4 when
        // it moves to the top level.
        const auto scaleAlong = [&local](Vector3 axis, float before) { return std::copysign(local.Direction(axis).Length(), before); };
        node.Scale = {scaleAlong({1, 0, 0}, node.Scale.X), scaleAlong({0, 1, 0}, node.Scale.Y), scaleAlong({0, 0, 1}, node.Scale.Z)};
        node.Position = local.Point({});
        node.Rotation = above ? above->WorldRotation().Inverse() * rotation : rotation;
    }
    // Also moves the object behind its new siblings, even if the parent stays the same.
    Stage::Current().Place(node.shared_from_this(), above);
}

int SceneObject::SiblingIndex() const {
    Node& node = **this;
    const auto& all = Stage::Current().Siblings(node);
    return static_cast<int>(std::find(all.begin(), all.end(), node.shared_from_this()) - all.begin());
}

void SceneObject::SetSiblingIndex(int index) const {
    Node& node = **this;
    // Keeps the node alive while it is in no list, between `erase` and `insert`.
    const auto self = node.shared_from_this();
    auto& all = Stage::Current().Siblings(node);
    std::erase(all, self);
    // The index counts positions after the object was taken out. With three siblings, two remain,
    // so index 5 becomes 2 and the object ends up last; a negative index makes it the first.
    all.insert(all.begin() + std::clamp(index, 0, static_cast<int>(all.size())), self);
}

SceneObject SceneObject::Child(const std::string& path) const {
    if (path.empty()) return *this;
    std::shared_ptr<Node> at = (**this).shared_from_this();
    // Walks one step for each name: "../Bar" goes to the parent, then to its first child called
    // "Bar". A ".." at the top level or an unknown name ends the walk with an empty result.
    for (const auto& name : Split(path, '/')) {
        if (name == "..") {
            at = at->Parent ? at->Parent->shared_from_this() : nullptr;
        } else {
            const auto child = std::ranges::find_if(at->Children, [&](const auto& one) { return one->Name == name; });
            at = child == at->Children.end() ? nullptr : *child;
        }
        if (!at) return {};
    }
    return SceneObject(at);
}

// Searches depth first: a match deep below the first child is found before the second child is
// even looked at.
static std::shared_ptr<Node> findIn(const std::vector<std::shared_ptr<Node>>& nodes, const std::string& name) {
    for (const auto& node : nodes) {
        if (node->Name == name) return node;
        if (const auto found = findIn(node->Children, name)) return found;
    }
    return nullptr;
}

SceneObject SceneObject::FindBelow(const std::string& name) const {
    Node& node = **this;
    return node.Name == name ? *this : SceneObject(findIn(node.Children, name));
}

std::string SceneObject::Path() const {
    std::string path;
    // Climbs from the object to the top and puts each name in front: "Fill", "Bar/Fill",
    // "Main/Bar/Fill".
    for (const Node* node = &**this; node; node = node->Parent) path = path.empty() ? node->Name : node->Name + "/" + path;
    return path;
}

/// Marks an object as moved and returns its node.
static Node& moved(const SceneObject& object) {
    Node& node = *object;
    // All nodes share one counter, so each change gets a higher number than any before it. This
    // lets `LastMove` detect a change anywhere in the chain of parents by taking the maximum.
    node.Moved = ++Node::Moves;
    if (node.Rect) node.Stir();
    return node;
}

Vector3 SceneObject::Position() const {
    const Node& node = **this;
    return node.Parent ? node.Parent->ToWorld().Point(node.Position) : node.Position;
}
void SceneObject::SetPosition(Vector3 position) const {
    Node& node = moved(*this);
    // Converts from the world to the parent's space: below an unrotated, unscaled parent at (10,
    // 0, 0), the position (12, 0, 0) is stored as (2, 0, 0).
    node.Position = node.Parent ? node.Parent->ToWorld().Inverse().Point(position) : position;
}
Quaternion SceneObject::Rotation() const { return (**this).WorldRotation(); }
void SceneObject::SetRotation(Quaternion rotation) const {
    Node& node = moved(*this);
    node.Rotation = node.Parent ? node.Parent->WorldRotation().Inverse() * rotation : rotation;
}
Vector3 SceneObject::Angles() const { return Rotation().ToAngles(); }
void SceneObject::SetAngles(Vector3 degrees) const { SetRotation(Quaternion::FromAngles(degrees)); }
Vector3 SceneObject::LocalPosition() const { return (**this).Position; }
void SceneObject::SetLocalPosition(Vector3 position) const { moved(*this).Position = position; }
void SceneObject::SetLocalRotation(Quaternion rotation) const { moved(*this).Rotation = rotation; }
Vector3 SceneObject::LocalAngles() const { return (**this).Rotation.ToAngles(); }
void SceneObject::SetLocalAngles(Vector3 degrees) const { moved(*this).Rotation = Quaternion::FromAngles(degrees); }
Vector3 SceneObject::LocalScale() const { return (**this).Scale; }
void SceneObject::SetLocalScale(Vector3 scale) const { moved(*this).Scale = scale; }
void SceneObject::LookAt(Vector3 point) const { SetRotation(Quaternion::Looking(point - Position())); }
void SceneObject::RotateAround(Vector3 point, Vector3 axis, float degrees) const {
    const auto turn = Quaternion::About(axis, degrees);
    // Turns the offset from `point` to the object: half a turn about +y around the origin takes
    // (1, 0, 0) to (-1, 0, 0). The next line turns the object itself by the same amount, so it
    // keeps the same side towards the point.
    SetPosition(point + turn * (Position() - point));
    SetRotation(turn * Rotation());
}
Matrix4 SceneObject::ToWorld() const { return (**this).ToWorld(); }

void SceneObject::KeepAcrossScenes() const { (**this).Keeps = true; }

void SceneObject::knowHowToCopy(const std::type_info& type, std::shared_ptr<Component> (*make)()) { Components::AddType(type, make); }

// If the object is active in the scene, `Attach` calls `OnCreate` and `OnShow` before this
// returns, so callers of `Add` get a component that is already running.
std::shared_ptr<Component> SceneObject::add(std::shared_ptr<Component> component) const {
    Stage::Current().Attach(**this, component);
    return component;
}

void ThrowGone(const std::type_info& type) { throw std::runtime_error(ShortClassName(type) + " was destroyed or never set"); }

/// Passes each component of a type to `take`, until it returns true.
template <class F> static bool takeEach(const Node& node, SceneObject::Type type, bool below, F& take) {
    // The pointer handed to `take` shares ownership with the component but holds the address that
    // `type` returned. It must therefore be cast back to exactly the type used in `As`.
    for (const auto& component : node.Components)
        if (void* fit = type(*component); fit && take(std::shared_ptr<void>(component, fit))) return true;
    return below && std::any_of(node.Children.begin(), node.Children.end(), [&](const auto& child) { return takeEach(*child, type, true, take); });
}

std::shared_ptr<void> SceneObject::Find(Type type, bool below) const {
    std::shared_ptr<void> found;
    // Returning true ends the search at the first match; `FindAll` returns false to visit the
    // whole tree.
    auto take = [&](std::shared_ptr<void> one) { return found = std::move(one), true; };
    takeEach(**this, type, below, take);
    return found;
}

std::vector<std::shared_ptr<void>> SceneObject::FindAll(Type type, bool below) const {
    std::vector<std::shared_ptr<void>> found;
    auto take = [&](std::shared_ptr<void> one) { return found.push_back(std::move(one)), false; };
    takeEach(**this, type, below, take);
    return found;
}

// ---- copies

namespace {
struct Copies {
    // From each original node to its copy. `Clone` uses it to redirect references.
    std::unordered_map<const Node*, std::shared_ptr<Node>> Nodes;
    std::vector<std::pair<const Component*, std::shared_ptr<Component>>> Components; // each with its original; their fields aren't copied yet
};

// Copies a node and its descendants without their fields. The new nodes aren't active in the scene
// yet, so `Attach` calls no `OnCreate` here. `Keeps` and `Scene` aren't taken over.
std::shared_ptr<Node> copyNodes(const Node& from, Copies& copies) {
    auto node = Stage::Current().NewNode(from.Name);
    node->Tag = from.Tag;
    node->Layer = from.Layer;
    node->Active = from.Active;
    node->Position = from.Position;
    node->Rotation = from.Rotation;
    node->Scale = from.Scale;
    copies.Nodes[&from] = node;
    for (const auto& component : from.Components) {
        auto again = Components::MakeAgain(*component);
        if (!again) throw std::logic_error("The component type " + ShortClassName(typeid(*component)) + " isn't registered, so it can't be copied");
        Stage::Current().Attach(*node, again);
        copies.Components.emplace_back(component.get(), std::move(again));
    }
    for (const auto& child : from.Children) {
        auto copy = copyNodes(*child, copies);
        copy->Parent = node.get();
        node->Children.push_back(std::move(copy));
    }
    return node;
}
}

SceneObject SceneObject::Clone(SceneObject parent) const {
    const Node& from = **this;
    // Throws for a destroyed parent before anything is copied.
    Node* above = parent.NodeOrNone();
    Copies copies;
    const auto copy = copyNodes(from, copies);
    Faults faults("copy"); // stays empty: only reading a file can fail
    FieldReader reader(nullptr, {}, faults);
    // A reference to an object inside the copied tree is replaced by its copy; one to an object
    // outside stays as it is.
    reader.Copied = [&copies](const SceneObject& object) {
        const auto place = copies.Nodes.find(object.Lock().get());
        return place == copies.Nodes.end() ? object : SceneObject(place->second);
    };
    // Runs only after all nodes are copied, because a field may refer to an object that comes
    // later in the tree.
    for (const auto& [old, again] : copies.Components) {
        again->CopyFields(*old, reader);
        again->SetEnabled(old->Enabled());
        again->OnCopied(*old);
    }
    // Comes last, so that `OnCreate` and `OnShow` find the fields filled and the references
    // redirected.
    Stage::Current().Place(copy, above);
    return SceneObject(copy);
}

}
