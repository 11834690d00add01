#pragma once
// Runs the components' callbacks in the right order, except for contacts. Frees destroyed objects only at the end of the frame.
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/scene/node.h"
#include "engine/scene/scenes.h"

namespace Engine {

class Stage final : Listener {
public:
    static Stage& Current();

    std::shared_ptr<Node> NewNode(std::string name);
    /// Creates a tree from a template, without a place in the scene. Fields are filled once the whole tree exists, also for hidden objects.
    static std::shared_ptr<Node> Make(const Template::Node& from, Faults& faults, Node* above = nullptr);
    /// Moves a node below `parent`; null: the top level.
    void Place(const std::shared_ptr<Node>& node, Node* parent);
    /// Adds all objects of a scene before calling any `OnCreate`.
    void PlaceOnTop(std::vector<std::shared_ptr<Node>> nodes);
    void Attach(Node& node, const std::shared_ptr<Component>& component);
    /// Updates `ActiveInScene` for a node and its descendants, and calls `OnCreate`, `OnShow` and `OnHide`.
    void Refresh(Node& node);
    void Destroy(Node& node);
    /// The list that contains the node: the children of its parent, or the top level.
    std::vector<std::shared_ptr<Node>>& Siblings(const Node& node) { return node.Parent ? node.Parent->Children : Top; }
    void Run(Component& component, Routine routine);
    void StopRoutines(const Component& component);
    void Clear();
    /// The scene that exists at the start of the program, and whenever no other scene is loaded.
    static Scene First() { return {0, "First"}; }

    std::vector<std::shared_ptr<Node>> Top; // top-level objects, in order
    std::vector<Scene> Loaded{First()};
    int ActiveScene = 0;
    std::size_t Objects = 0;

private:
    struct Attached {
        std::shared_ptr<Component> One;
        Node* At;
    };
    struct Running {
        std::shared_ptr<Component> Owner;
        std::vector<Routine> Stack;
        float Left = 0;
        std::uint64_t Since = 0; // the frame in which the wait began; its length doesn't count towards the wait
        Ref<TaskState> Task;
        bool AtEnd = false, Stopped = false;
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
    void show(const std::vector<Attached>& found);
    /// Updates `ActiveInScene` for a node and its descendants, and adds their components to `found`.
    void gather(Node& node, std::vector<Attached>& found);

    // All components whose `OnCreate` was called, in the order of these calls; removed only at the end of a frame.
    std::vector<std::shared_ptr<Component>> _live;
    std::vector<Component*> _stepping, _steppingLate; // components that may override `OnFrame` or `OnLateFrame`
    bool _hasIdle = false; // true: at least one component in these lists doesn't override the method, and can be removed
    std::vector<std::shared_ptr<Running>> _routines;
    std::vector<std::shared_ptr<Node>> _dead;
    std::vector<Ref<void>> _hooks;
};

}
