#include "engine/world/physics_world.h"
#include <algorithm>
#include <btBulletDynamicsCommon.h>
#include <map>
#include <set>

namespace Engine {

namespace {

btVector3 to(Vector3 v) { return {v.X, v.Y, v.Z}; }
Vector3 from(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
btQuaternion to(Quaternion q) { return {q.X, q.Y, q.Z, q.W}; }
Quaternion from(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

std::unique_ptr<btCollisionShape> shapeOf(const PhysicsShape& shape) {
    switch (shape.Type) {
    case PhysicsShape::Kind::Sphere: return std::make_unique<btSphereShape>(shape.Size.X);
    case PhysicsShape::Kind::Cylinder: return std::make_unique<btCylinderShape>(btVector3(shape.Size.X, shape.Size.Y, shape.Size.X));
    case PhysicsShape::Kind::Ground: return std::make_unique<btStaticPlaneShape>(btVector3(0, 1, 0), 0);
    case PhysicsShape::Kind::Beyond: throw std::invalid_argument("The shape Beyond can only be a volume");
    default: return std::make_unique<btBoxShape>(to(shape.Size));
    }
}

/// Collision masks: the group's own bit, and the bits of the groups that it collides with.
std::pair<int, int> masks(PhysicsBody::Group group) {
    enum { Field = 1, Ball = 2, Loose = 4 };
    switch (group) {
    case PhysicsBody::Group::Field: return {Field, Ball | Loose};
    case PhysicsBody::Group::Ball: return {Ball, Field};
    default: return {Loose, Field}; // the stumps of both sides stand at the same position, so loose objects don't collide with each other
    }
}

struct Span {
    float In, Out; // start and end of a part of the path, 0..1; empty if In > Out
};

/// The part of the path from a to b between the planes -half and half.
Span between(float a, float b, float half) {
    const float d = b - a;
    if (std::fabs(d) < 1e-9f) return std::fabs(a) <= half ? Span{0, 1} : Span{1, 0};
    float in = (-half - a) / d, out = (half - a) / d;
    if (in > out) std::swap(in, out);
    return {std::max(in, 0.0f), std::min(out, 1.0f)};
}

/// The part of the path within a radius of the origin. `y` false: ignores the height.
Span around(Vector3 a, Vector3 b, float radius, bool y) {
    Vector3 d = b - a;
    if (!y) a.Y = d.Y = 0;
    const float aa = Dot(d, d), ab = Dot(a, d), c = Dot(a, a) - radius * radius;
    if (aa < 1e-12f) return c <= 0 ? Span{0, 1} : Span{1, 0};
    const float root = ab * ab - aa * c;
    if (root < 0) return {1, 0};
    const float r = std::sqrt(root);
    return {std::max((-ab - r) / aa, 0.0f), std::min((-ab + r) / aa, 1.0f)};
}

/// The part of the path outside a circle. `inside`: the part inside the circle. If the path crosses the whole circle, returns only the part after
/// leaving it.
Span beyond(Span inside) {
    if (inside.In > inside.Out) return {0, 1};
    if (inside.Out < 1) return {inside.Out, 1};
    return inside.In > 0 ? Span{0, inside.In} : Span{1, 0};
}

Span within(const PhysicsShape& shape, Vector3 a, Vector3 b) {
    const auto both = [](Span p, Span q) { return Span{std::max(p.In, q.In), std::min(p.Out, q.Out)}; };
    switch (shape.Type) {
    case PhysicsShape::Kind::Sphere: return around(a, b, shape.Size.X, true);
    case PhysicsShape::Kind::Cylinder: return both(around(a, b, shape.Size.X, false), between(a.Y, b.Y, shape.Size.Y));
    case PhysicsShape::Kind::Ground: return {1, 0}; // a plane contains nothing
    case PhysicsShape::Kind::Beyond: return beyond(around(a, b, shape.Size.X, false));
    default: return both(both(between(a.X, b.X, shape.Size.X), between(a.Y, b.Y, shape.Size.Y)), between(a.Z, b.Z, shape.Size.Z));
    }
}

struct Body {
    PhysicsBody About;
    std::unique_ptr<btCollisionShape> Shape;
    std::unique_ptr<btRigidBody> Rigid;
    Vector3 Last; // position after the last step, or where code has placed the body since
    int SeenVolumes = 0; // value of `VolumesRevision` when this body was last tested against the volumes; 0: the body must be tested in the next step

    bool MovesFreely() const { return About.Mass > 0 && !About.Kinematic; }
    void ApplyGravity() { Rigid->setGravity({0, About.Gravity && MovesFreely() ? -9.81f : 0, 0}); }
};

struct Volume {
    PhysicsShape Shape;
    Vector3 Position;
    Quaternion Rotation;
};

}

struct PhysicsWorld::State {
    btDefaultCollisionConfiguration Configuration;
    btCollisionDispatcher Dispatcher{&Configuration};
    btDbvtBroadphase Broadphase;
    btSequentialImpulseConstraintSolver Solver;
    btDiscreteDynamicsWorld World{&Dispatcher, &Broadphase, &Solver, &Configuration};
    std::map<Id, Body> Bodies; // an ordered map, so that runs are deterministic
    std::map<Id, Volume> Volumes;
    std::set<std::pair<Id, Id>> Inside, Colliding;
    Id Next = 1;
    int VolumesRevision = 1; // counts added and moved volumes
    int Quiet = 0; // number of steps since a body moved or changed, at most `StepsToRest`

    Body& At(Id id) { return Bodies.at(id); }
    Body& Wake(Id id) {
        Quiet = 0;
        return At(id);
    }
    /// Physics pauses after this many steps without movement, until a body changes.
    static constexpr int StepsToRest = 10;
    void UpdateQuiet() {
        const auto isStill = [](const auto& one) {
            const Body& body = one.second;
            return !body.MovesFreely() || (body.Rigid->getLinearVelocity().length2() < 1e-4f && body.Rigid->getAngularVelocity().length2() < 1e-2f);
        };
        Quiet = std::all_of(Bodies.begin(), Bodies.end(), isStill) ? Quiet + 1 : 0;
    }
    void Forget(Id id) {
        std::erase_if(Inside, [id](const auto& pair) { return pair.first == id || pair.second == id; });
        std::erase_if(Colliding, [id](const auto& pair) { return pair.first == id || pair.second == id; });
    }
    void FindVolumes(std::vector<std::pair<float, Notice>>& notices);
    void FindTouching(float when, std::map<std::pair<Id, Id>, float>& touching);
    void FindCollisions(const std::map<std::pair<Id, Id>, float>& touching, std::vector<std::pair<float, Notice>>& notices);
};

PhysicsWorld::PhysicsWorld() : _state(std::make_unique<State>()) {
    _state->World.setApplySpeculativeContactRestitution(true);
    _state->World.setForceUpdateAllAabbs(false); // bounds of static bodies are updated only when they are placed
}

PhysicsWorld::~PhysicsWorld() {
    for (auto& [id, body] : _state->Bodies) _state->World.removeRigidBody(body.Rigid.get());
}

PhysicsWorld::Id PhysicsWorld::AddBody(const PhysicsBody& about) {
    Body body{about, shapeOf(about.Shape), {}, about.Position};
    const bool isStatic = about.Mass <= 0;
    btVector3 inertia(0, 0, 0);
    if (!isStatic) body.Shape->calculateLocalInertia(about.Mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(about.Mass, nullptr, body.Shape.get(), inertia);
    info.m_startWorldTransform = btTransform(to(about.Rotation), to(about.Position));
    info.m_restitution = about.Bounce;
    info.m_friction = about.Friction;
    // only for balls: with rolling friction, a falling stump could come to rest on its edge
    info.m_rollingFriction = about.Shape.Type == PhysicsShape::Kind::Sphere ? 0.22f : 0;
    info.m_linearDamping = about.Drag;
    info.m_angularDamping = about.AngularDrag;
    body.Rigid = std::make_unique<btRigidBody>(info);
    if (!isStatic) body.Rigid->setActivationState(DISABLE_DEACTIVATION);
    if (about.Shape.Type == PhysicsShape::Kind::Sphere) { // continuous collision detection, so that a fast ball can't pass through thin objects
        body.Rigid->setCcdMotionThreshold(about.Shape.Size.X);
        body.Rigid->setCcdSweptSphereRadius(about.Shape.Size.X * 0.6f); // the swept sphere must lie inside the ball
    }
    _state->Quiet = 0;
    const Id id = _state->Next++;
    Body& kept = _state->Bodies.emplace(id, std::move(body)).first->second;
    kept.Rigid->setUserIndex(static_cast<int>(id));
    const auto [group, mask] = masks(about.Kind);
    _state->World.addRigidBody(kept.Rigid.get(), group, mask);
    kept.ApplyGravity();
    if (about.Kinematic) SetKinematic(id, true);
    return id;
}

PhysicsWorld::Id PhysicsWorld::AddVolume(const PhysicsShape& shape, Vector3 position, Quaternion rotation) {
    ++_state->VolumesRevision;
    _state->Volumes[_state->Next] = {shape, position, rotation};
    return _state->Next++;
}

void PhysicsWorld::Remove(Id id) {
    _state->Forget(id);
    _state->Quiet = 0;
    _state->Volumes.erase(id);
    const auto place = _state->Bodies.find(id);
    if (place == _state->Bodies.end()) return;
    _state->World.removeRigidBody(place->second.Rigid.get());
    _state->Bodies.erase(place);
}

Vector3 PhysicsWorld::Position(Id id) const { return from(_state->At(id).Rigid->getWorldTransform().getOrigin()); }
Quaternion PhysicsWorld::Rotation(Id id) const { return from(_state->At(id).Rigid->getWorldTransform().getRotation()); }

void PhysicsWorld::Place(Id id, Vector3 position, Quaternion rotation) {
    if (const auto volume = _state->Volumes.find(id); volume != _state->Volumes.end()) {
        volume->second.Position = position;
        volume->second.Rotation = rotation;
        ++_state->VolumesRevision;
        return _state->Forget(id);
    }
    Body& body = _state->Wake(id);
    const btTransform place(to(rotation), to(position));
    body.Rigid->setWorldTransform(place);
    body.Rigid->setInterpolationWorldTransform(place);
    _state->World.updateSingleAabb(body.Rigid.get());
    body.Last = position; // so that the body doesn't pass through the volumes on the way
    body.SeenVolumes = 0;
    _state->Forget(id);
}

Vector3 PhysicsWorld::Velocity(Id id) const { return from(_state->At(id).Rigid->getLinearVelocity()); }
void PhysicsWorld::SetVelocity(Id id, Vector3 velocity) { _state->Wake(id).Rigid->setLinearVelocity(to(velocity)); }
void PhysicsWorld::SetAngularVelocity(Id id, Vector3 velocity) { _state->Wake(id).Rigid->setAngularVelocity(to(velocity)); }

void PhysicsWorld::SetGravity(Id id, bool on) {
    Body& body = _state->Wake(id);
    body.About.Gravity = on;
    body.ApplyGravity();
}

void PhysicsWorld::SetKinematic(Id id, bool on) {
    Body& body = _state->Wake(id);
    body.About.Kinematic = on;
    // With mass 0, physics doesn't move the body, but the body stays in the world.
    btVector3 inertia(0, 0, 0);
    if (!on) body.Shape->calculateLocalInertia(body.About.Mass, inertia);
    body.Rigid->setMassProps(on ? 0 : body.About.Mass, inertia);
    body.Rigid->updateInertiaTensor();
    body.Rigid->forceActivationState(on ? ISLAND_SLEEPING : DISABLE_DEACTIVATION); // sleeping, so that it isn't tested against the ground
    body.Rigid->setLinearVelocity({0, 0, 0});
    body.Rigid->setAngularVelocity({0, 0, 0});
    body.ApplyGravity();
}

void PhysicsWorld::Push(Id id, Vector3 impulse) { _state->Wake(id).Rigid->applyCentralImpulse(to(impulse)); }

void PhysicsWorld::Explode(Id id, float force, Vector3 from, float radius) {
    const Vector3 away = Position(id) - from;
    const float distance = away.Length();
    if (distance >= radius) return;
    const Vector3 direction = distance > 1e-4f ? away / distance : Vector3{0, 1, 0};
    const Body& body = _state->Wake(id);
    const float low = -0.15f * body.About.Shape.Size.Y; // below the centre, so that the body tumbles
    body.Rigid->applyImpulse(to(direction * (force * (1 - distance / radius))), {0, low, 0});
}

void PhysicsWorld::State::FindVolumes(std::vector<std::pair<float, Notice>>& notices) {
    for (auto& [id, body] : Bodies) {
        if (body.About.Mass <= 0) continue; // static
        const Vector3 now = from(body.Rigid->getWorldTransform().getOrigin());
        if (now == body.Last && body.SeenVolumes == VolumesRevision) continue; // nothing has changed
        body.SeenVolumes = VolumesRevision;
        for (const auto& [volumeId, volume] : Volumes) {
            const Quaternion back = volume.Rotation.Inverse();
            const Span span = within(volume.Shape, back * (body.Last - volume.Position), back * (now - volume.Position));
            const std::pair pair{id, volumeId};
            // `was`, `is`: whether the body is in the volume before and after the step. `touched`: whether it is there in any part of the step.
            const bool was = Inside.contains(pair), touched = span.In <= span.Out, is = touched && span.Out >= 1;
            if (touched && !was) notices.push_back({span.In, {Touching::Enter, false, id, volumeId}});
            if (was && is) notices.push_back({1, {Touching::Stay, false, id, volumeId}});
            if ((was || touched) && !is) notices.push_back({touched ? span.Out : 0, {Touching::Exit, false, id, volumeId}});
            if (is) Inside.insert(pair);
            else Inside.erase(pair);
        }
        body.Last = now;
    }
}

void PhysicsWorld::State::FindTouching(float when, std::map<std::pair<Id, Id>, float>& touching) {
    for (int i = 0; i < Dispatcher.getNumManifolds(); ++i) {
        const auto* manifold = Dispatcher.getManifoldByIndexInternal(i); // not updated while both bodies are inactive
        if (manifold->getNumContacts() == 0 || !(manifold->getBody0()->isActive() || manifold->getBody1()->isActive())) continue;
        const auto a = static_cast<Id>(manifold->getBody0()->getUserIndex()), b = static_cast<Id>(manifold->getBody1()->getUserIndex());
        touching.emplace(std::minmax(a, b), when);
    }
}

void PhysicsWorld::State::FindCollisions(const std::map<std::pair<Id, Id>, float>& touching, std::vector<std::pair<float, Notice>>& notices) {
    const auto tell = [&](Touching what, std::pair<Id, Id> pair, float when) {
        const bool firstMoves = At(pair.first).About.Mass > 0;
        notices.push_back({when, {what, true, firstMoves ? pair.first : pair.second, firstMoves ? pair.second : pair.first}});
    };
    for (const auto& [pair, when] : touching) tell(Colliding.contains(pair) ? Touching::Stay : Touching::Enter, pair, when);
    for (const auto& pair : Colliding)
        if (!touching.contains(pair)) tell(Touching::Exit, pair, 1);
    Colliding.clear();
    for (const auto& [pair, when] : touching) Colliding.insert(pair);
}

bool PhysicsWorld::IsAtRest() const { return _state->Quiet >= State::StepsToRest; }

std::vector<PhysicsWorld::Notice> PhysicsWorld::Step(float seconds) {
    const bool isAtRest = IsAtRest();
    // Smaller steps make a fast ball bounce correctly. Their number is fixed, so that runs are deterministic.
    constexpr int Parts = 4;
    std::map<std::pair<Id, Id>, float> touching; // collected after each part, because a bouncing ball is in the air again at the end of the step
    if (!isAtRest) {
        for (int i = 1; i <= Parts; ++i) {
            _state->World.stepSimulation(seconds / Parts, 0);
            _state->FindTouching(static_cast<float>(i) / Parts, touching);
        }
    }
    std::vector<std::pair<float, Notice>> found;
    _state->FindVolumes(found); // even at rest, because code may have moved a volume
    if (!isAtRest) {
        _state->FindCollisions(touching, found);
        _state->UpdateQuiet();
    }
    std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<Notice> notices;
    notices.reserve(found.size());
    for (const auto& [when, notice] : found) notices.push_back(notice);
    return notices;
}

}
