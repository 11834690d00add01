#pragma once
// The result of an asynchronous operation. Poll it, subscribe to `Done`, or await it in a coroutine.
#include "engine/core/event.h"
#include <functional>
#include <optional>
#include <string>

namespace Engine {

struct Failure {
    std::string Kind;
    std::string Text;
};

/// Raised when a task ends. A listener added later is called at the start of the next frame.
class DoneEvent : public Event<> {
public:
    void Join(Ref<Line> line);
    /// Calls all handlers; exceptions are written to the console.
    void Happen();

private:
    bool _over = false;
};

struct TaskState : std::enable_shared_from_this<TaskState> {
    virtual ~TaskState() = default;
    bool IsDone = false;
    float Progress = 0;
    std::string Name;
    std::optional<Failure> Error;
    DoneEvent Done;

    void End();
};

template <class T = void> class Task {
public:
    /// The code that does the work ends the task with `Finish` or `Fail`. It must not do this inside the call that returns the task.
    explicit Task(std::string name = "Task") : _state(std::make_shared<Full>()) { _state->Name = std::move(name); }

    bool IsDone() const { return _state->IsDone; }
    float Progress() const { return _state->Progress; }
    const std::string& Name() const { return _state->Name; }
    const std::optional<Failure>& Error() const { return _state->Error; }
    const T& Result() const { return _state->Result; }
    DoneEvent& Done() const { return _state->Done; }
    Ref<TaskState> State() const { return _state; }

    void Finish(T result) const {
        if (_state->IsDone) return;
        _state->Result = std::move(result);
        _state->End();
    }
    void Fail(Failure failure) const {
        if (_state->IsDone) return;
        _state->Error = std::move(failure);
        _state->End();
    }

private:
    struct Full : TaskState {
        T Result{};
    };
    Ref<Full> _state;
};

template <> class Task<void> {
public:
    explicit Task(std::string name = "Task") : _state(std::make_shared<TaskState>()) { _state->Name = std::move(name); }

    bool IsDone() const { return _state->IsDone; }
    const std::string& Name() const { return _state->Name; }
    const std::optional<Failure>& Error() const { return _state->Error; }
    DoneEvent& Done() const { return _state->Done; }
    Ref<TaskState> State() const { return _state; }

    void Finish() const {
        if (!_state->IsDone) _state->End();
    }
    void Fail(Failure failure) const {
        if (_state->IsDone) return;
        _state->Error = std::move(failure);
        _state->End();
    }

private:
    Ref<TaskState> _state;
};

}
