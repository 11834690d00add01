#pragma once
// Who runs when: creates, shows, steps and ends components, and keeps the memory of what was destroyed until the frame has ended.
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/scene/node.h"
#include "engine/scene/scenes.h"

namespace Engine {

class Stage final : Listener {
public:
    static Stage& Current();

    std::shared_ptr<Node> NewNode(std::string name);
    /// As a file describes it, not in its place yet. Fields are filled when the whole tree is there, also of hidden objects.
    static std::shared_ptr<Node> Make(const Template::Node& from, Faults& faults, Node* above = nullptr);
    /// Into its new place; a null parent is the top level.
    void Place(const std::shared_ptr<Node>& node, Node* parent);
    /// All that a scene holds, before any of it is told that it is there.
    void PlaceOnTop(std::vector<std::shared_ptr<Node>> nodes);
    void Attach(Node& node, const std::shared_ptr<Component>& component);
    /// Brings the flags below a node up to date, and tells the components.
    void Refresh(Node& node);
    void Destroy(Node& node);
    void Run(Component& component, Routine routine);
    void StopRoutines(const Component& component);
    void Clear();

    /// While a tree is being made nothing in it is told anything; then all at once.
    struct Making {
        Making() { ++Current()._making; }
        ~Making() { --Current()._making; }
    };

    std::vector<std::shared_ptr<Node>> Top; // in order
    std::vector<Scene> Loaded{{0, "First"}};
    int ActiveScene = 0;
    std::size_t Objects = 0;

private:
    struct Placed {
        std::shared_ptr<Component> One;
        Node* At;
    };
    struct Running {
        std::shared_ptr<Component> Owner;
        std::vector<Routine> Stack;
        float Left = 0;
        std::uint64_t Since = 0; // the frame in which the wait began, which doesn't count
        Ref<TaskState> Task;
        bool AtEnd = false, Stopped = false, InStep = false;
    };

    Stage();
    template <class F> void each(F&& callback);
    void frame(float seconds);
    void step(Component& component, float seconds);
    void late();
    void advance(Running& running);
    void stepRoutines(float seconds, bool atEnd);
    void free();
    void hide(Component& component);
    void show(const std::vector<Placed>& found);
    void gather(Node& node, std::vector<Placed>& found);

    std::vector<std::shared_ptr<Component>> _live; // all that were created, in that order; none leaves before the frame has ended
    std::vector<Component*> _stepping, _steppingLate; // those of them that may have something to do in each frame
    bool _hasIdle = false; // one of these turned out to have nothing
    std::vector<std::shared_ptr<Running>> _routines;
    std::vector<std::shared_ptr<Node>> _dead;
    int _making = 0;
    std::vector<Ref<void>> _hooks;
};

}
