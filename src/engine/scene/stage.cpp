/*
 * Owns the running scene: the top-level objects, the components that take part in frames, and
 * their coroutines. Objects are built with empty fields, then filled, and only then placed, which
 * works out what is active and calls `OnCreate` and `OnShow`. Each frame steps components and
 * coroutines, then makes the late calls and resumes the coroutines that wait for its end.
 * Destroyed objects leave the tree at once but stay in memory until `free`, so pointers to them
 * hold until then. Callbacks may add, hide or destroy objects at any time, so loops use indices or
 * a gathered list, and flags are set before the calls they guard.
 */
#include "engine/scene/stage.h"

namespace Engine {

Stage& Stage::Current() {
    static Stage stage;
    return stage;
}

Stage::Stage() {
    _hooks = {App::During(Phase::Components, [this](float seconds) { frame(seconds); }), App::During(Phase::Late, [this](float) { late(); }),
              App::During(Phase::End, [this](float) { stepRoutines(0, true); }), App::During(Phase::Free, [this](float) { free(); })};
    // These three events reach shown components even if they are disabled, because `each` doesn't
    // look at `_enabled`.
    On(App::Paused, [this](bool on) { each([on](Component& one) { one.OnPause(on); }); });
    On(App::Focused, [this](bool on) { each([on](Component& one) { one.OnFocus(on); }); });
    On(App::Quitting, [this] { each([](Component& one) { one.OnQuit(); }); });
}

std::shared_ptr<Node> Stage::NewNode(std::string name) {
    auto node = std::make_shared<Node>();
    node->Name = std::move(name);
    ++Objects;
    return node;
}

namespace {

struct Filling {
    std::shared_ptr<Component> One;
    const FieldValue* From;
};

/// Creates the objects and components, but leaves their fields empty: `toFill` lists what the fields will be read from.
std::shared_ptr<Node> build(const Template::Node& from, std::vector<Filling>& toFill, Faults& faults) {
    auto& stage = Stage::Current();
    auto node = stage.NewNode(from.Name);
    node->Active = from.Active;
    if (!from.Tag.empty()) node->Tag = from.Tag;
    node->Layer = from.Layer;
    node->Position = from.Position;
    node->Rotation = Quaternion::FromAngles(from.Angles);
    node->Scale = from.Scale;
    for (const auto& part : from.Components) {
        auto component = Components::Make(part.Name);
        // An unknown component is reported and left out; the object and its other components are
        // still made.
        if (!component) {
            faults.Add(part, "there is no component \"" + part.Name + "\"");
            continue;
        }
        // The node isn't active in the scene yet, so this doesn't call `OnCreate`, which would see
        // empty fields.
        stage.Attach(*node, component);
        toFill.push_back({std::move(component), &part});
    }
    for (const auto& child : from.Children) {
        auto made = build(child, toFill, faults);
        made->Parent = node.get();
        node->Children.push_back(std::move(made));
    }
    return node;
}

}

std::shared_ptr<Node> Stage::Make(const Template::Node& from, Faults& faults, Node* above) {
    std::vector<Filling> toFill;
    auto node = build(from, toFill, faults);
    node->Parent = above; // fields may refer to ancestors
    // Fields are read only when the whole tree exists, because they may refer to objects and
    // components that come later in the template.
    for (const auto& [one, part] : toFill) one->ReadFields(FieldReader(part, one->Object(), faults.In(*part)));
    // The link was only for the lookup: `above` doesn't list the node as a child until `Place`
    // adds it.
    node->Parent = nullptr;
    return node;
}

void Stage::Place(const std::shared_ptr<Node>& node, Node* parent) {
    // Uses the old parent, so it must come before `Parent` changes. For a new node there is
    // nothing to remove.
    std::erase(Siblings(*node), node);
    node->Parent = parent;
    node->Moved = ++Node::Moves;
    if (parent) {
        parent->Children.push_back(node);
    } else {
        Top.push_back(node);
        node->Scene = ActiveScene;
    }
    // Comes before `Refresh`, so that objects on a canvas have their rects when `OnCreate` runs.
    if (Scenes::Placed) Scenes::Placed(node->Self());
    Refresh(*node);
}

void Stage::PlaceOnTop(std::vector<std::shared_ptr<Node>> nodes) {
    for (const auto& node : nodes) {
        // The old parent is the root that `Load` drops, so the pointer would soon dangle.
        node->Parent = nullptr;
        node->Scene = ActiveScene;
        Top.push_back(node);
        if (Scenes::Placed) Scenes::Placed(node->Self());
    }
    // A second loop, so that all objects are at the top level before the first `OnCreate` runs and
    // can find each other there.
    for (const auto& node : nodes) Refresh(*node);
}

void Stage::Attach(Node& node, const std::shared_ptr<Component>& component) {
    component->_object = node.Self();
    node.Components.push_back(component);
    node.Stir();
    // Only for objects that are already running; the others get their callbacks from `Refresh`
    // once they become active.
    if (node.ActiveInScene) show({{component, &node}});
}

void Stage::gather(Node& node, std::vector<Attached>& found) {
    // Reads the parent's flag, so a node must be updated before its children. One inactive
    // ancestor makes everything below it inactive.
    node.ActiveInScene = node.Active && !node.Destroyed && (!node.Parent || node.Parent->ActiveInScene);
    for (const auto& component : node.Components) found.push_back({component, &node});
    for (const auto& child : node.Children) gather(*child, found);
}

void Stage::hide(Component& component) {
    // Components that aren't shown get no `OnHide`. The flag is cleared first, so hiding again
    // from within `OnHide` does nothing.
    if (!std::exchange(component._shown, false)) return;
    StopRoutines(component);
    App::Guard([&] { component.OnHide(); });
}

void Stage::Refresh(Node& node) {
    node.Stir();
    // The list is complete before the first callback, so callbacks can change the tree without
    // disturbing the loops. Everything that became inactive is hidden before anything is shown.
    std::vector<Attached> found;
    gather(node, found);
    for (const auto& [one, at] : found)
        if (!at->ActiveInScene) hide(*one);
    show(found);
}

void Stage::show(const std::vector<Attached>& found) {
    // All `OnCreate` calls come before the first `OnShow`, so in `OnShow` a component can rely on
    // the others in the list being set up. `_created` is set before the call, so a nested `show`
    // doesn't create the component twice, while `_ready` follows only when `OnCreate` has
    // returned.
    for (const auto& [one, at] : found)
        if (at->ActiveInScene && !one->_destroyed && !std::exchange(one->_created, true)) {
            _live.push_back(one);
            if (one.get() != at->Rect) { // rects have no frame updates, and half of all components are rects
                _stepping.push_back(one.get());
                _steppingLate.push_back(one.get());
            }
            App::Guard([&one = one] { one->OnCreate(); });
            one->_ready = true;
        }
    // An `OnCreate` may have hidden, destroyed or shown some of these components. A component whose `OnCreate` still runs is shown when it returns.
    for (const auto& [one, at] : found)
        if (at->ActiveInScene && !one->_destroyed && one->_ready && !std::exchange(one->_shown, true)) App::Guard([&one = one] { one->OnShow(); });
}

void Stage::Destroy(Node& node) {
    if (node.Destroyed) return;
    const auto self = node.shared_from_this();
    _dead.push_back(self);
    std::erase(Siblings(node), self);
    // Collects the object and its descendants level by level; the loop uses an index because the
    // vector grows. All are marked before any callback runs, so a callback that destroys one of
    // them again returns at once, and none is subtracted twice from `Objects`.
    std::vector<Node*> nodes{&node};
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        nodes[i]->Destroyed = true;
        for (const auto& child : nodes[i]->Children) nodes.push_back(child.get());
    }
    Objects -= nodes.size();
    std::vector<Attached> found;
    // Since the nodes are marked as destroyed, this makes the whole tree inactive. Every component
    // is then hidden before the first `OnDestroy`.
    gather(node, found);
    for (const auto& [one, at] : found) hide(*one);
    for (const auto& [one, at] : found) {
        one->_destroyed = true;
        // A component whose object was never active had no `OnCreate`, so it gets no `OnDestroy`
        // either.
        if (one->_created) App::Guard([&one = one] { one->OnDestroy(); });
        one->_deaf = true;
        StopRoutines(*one); // `hide` stops only the coroutines of shown components
    }
}

template <class F> void Stage::each(F&& callback) {
    // The end is fixed before the loop: components added by a callback wait for the next event.
    // Only `free` removes entries, so the indices stay right.
    for (std::size_t i = 0, end = _live.size(); i < end; ++i) {
        Component& one = *_live[i];
        if (one._shown) App::Guard([&] { callback(one); });
    }
}

void Stage::step(Component& one, float seconds) {
    if (!one._started) {
        one._started = true;
        App::Guard([&] { one.OnStart(); });
        // `OnStart` may have hidden, disabled or destroyed the component, which then gets no
        // `OnFrame`.
        if (!one._shown || !one._enabled) return;
    }
    App::Guard([&] { one.OnFrame(seconds); });
    // Tells `free` that `_stepping` holds a component without frame updates, which it then
    // removes.
    _hasIdle |= !one._hasFrames;
}

void Stage::frame(float seconds) {
    Component* main = nullptr;
    for (std::size_t i = 0, end = _stepping.size(); i < end; ++i) {
        Component& one = *_stepping[i];
        if (!one._shown || !one._enabled) continue;
        if (one.IsMain())
            main = &one;
        else
            step(one, seconds);
    }
    // The main component is stepped after all others, and checked again, because one of them may
    // have hidden or disabled it.
    if (main && main->_shown && main->_enabled) step(*main, seconds);
    stepRoutines(seconds, false);
}

void Stage::late() {
    for (std::size_t i = 0, end = _steppingLate.size(); i < end; ++i) {
        Component& one = *_steppingLate[i];
        if (!one._shown || !one._enabled) continue;
        App::Guard([&] { one.OnLateFrame(); }); // comes before `OnStart` if the component was added after `frame` began
        _hasIdle |= !one._hasLateFrames;
    }
}

// ---- coroutines

void Stage::Run(Component& component, Routine routine) {
    auto running = std::make_shared<Running>();
    running->Owner = component.shared_from_this();
    running->Stack.push_back(std::move(routine));
    _routines.push_back(running);
    // Runs the coroutine up to its first wait immediately, not in the next frame.
    advance(*running);
}

void Stage::StopRoutines(const Component& component) {
    for (const auto& running : _routines)
        if (running->Owner.get() == &component) running->Stopped = true;
}

void Stage::advance(Running& running) {
    std::exception_ptr error; // thrown by an inner coroutine and passed to the outer coroutine
    while (!running.Stopped && !running.Stack.empty()) {
        bool goesOn = false;
        // The inner coroutine has ended with an error, so the one that waited for it gets the
        // error instead of a result and may catch it.
        if (error) running.Stack.back().Fail(std::exchange(error, nullptr));
        try {
            goesOn = running.Stack.back().Step();
        } catch (...) {
            error = std::current_exception();
        }
        if (running.Stopped) break;
        if (!goesOn) {
            running.Stack.pop_back(); // the outer coroutine continues immediately
            continue;
        }
        const auto& wait = running.Stack.back().Waiting();
        running.Since = App::FrameNumber();
        running.Left = 0;
        running.Task = nullptr;
        running.AtEnd = std::holds_alternative<EndOfFrame>(wait);
        if (const auto* seconds = std::get_if<Seconds>(&wait)) running.Left = seconds->Value;
        if (const auto* milliseconds = std::get_if<Milliseconds>(&wait)) running.Left = static_cast<float>(milliseconds->Value) / 1000;
        if (const auto* task = std::get_if<Ref<TaskState>>(&wait)) running.Task = *task;
        // A nested coroutine goes on top of the stack and starts in the same frame. The outer one
        // continues when it has been popped.
        if (const auto* nested = std::get_if<Ref<Routine>>(&wait)) {
            running.Stack.push_back(std::move(**nested));
            continue;
        }
        if (std::holds_alternative<Ref<Listener>>(wait) || std::holds_alternative<MaybeOver>(wait)) {
            Console::Write(LogKind::Exception, "A component's routine can't wait for a flow object");
            running.Stopped = true;
        }
        return;
    }
    running.Stopped = true;
    // No coroutine on the stack caught the error, so it is rethrown inside `Guard` and doesn't
    // stop the other routines.
    if (error) App::Guard([&] { std::rethrow_exception(error); });
}

void Stage::stepRoutines(float seconds, bool atEnd) {
    for (std::size_t i = 0, end = _routines.size(); i < end; ++i) {
        // A copy of the pointer, because a routine may start others, and `_routines` may then move
        // its entries.
        const auto running = _routines[i];
        // A wait that began in this frame isn't resumed by the normal pass of the same frame, so
        // even a wait of zero seconds lasts until the next one. Waits for the end of the frame are
        // exempt and can resume in the frame in which they began.
        if (running->Stopped || running->AtEnd != atEnd || (!atEnd && running->Since == App::FrameNumber())) continue;
        // With a wait of 0.5 seconds and frames of 0.2, 0.3 and then 0.1 are left, and the third
        // frame resumes the routine.
        running->Left -= seconds;
        if (running->Left > 0 || (running->Task && !running->Task->IsDone)) continue;
        advance(*running);
    }
    std::erase_if(_routines, [](const auto& running) { return running->Stopped; });
}

// ---- freeing memory

void Stage::free() {
    // Both lists hold raw pointers, so destroyed components must be taken out before `dead`
    // releases them below.
    if (std::exchange(_hasIdle, false) || !_dead.empty()) {
        std::erase_if(_stepping, [](const auto* one) { return one->_destroyed || !one->_hasFrames; });
        std::erase_if(_steppingLate, [](const auto* one) { return one->_destroyed || !one->_hasLateFrames; });
    }
    if (_dead.empty()) return;
    std::erase_if(_live, [](const auto& one) { return one->_destroyed; });
    std::erase_if(_routines, [](const auto& running) { return running->Stopped; }); // a routine keeps its component alive
    const auto dead = std::exchange(_dead, {}); // emptied before its objects are freed, because a component's destructor may destroy further objects
}

void Stage::Clear() {
    while (!Top.empty()) Destroy(*Top.back());
    // Frees the destroyed objects now instead of in a later frame.
    free();
    Loaded = {First()};
    ActiveScene = 0;
}

}
