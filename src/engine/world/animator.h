#pragma once
#include "engine/scene/component.h"
#include <map>
#include <set>
#include <variant>

namespace Engine {

/// The animation states of a figure and the transitions between them, from a file in content/data.
class AnimatorController final : public DataAsset {
public:
    struct State : Record {
        Field<std::string> Name{this, "Name"};
        Field<float> Seconds{this, "Seconds", 1.f};
        Field<bool> Loops{this, "Loops", false};
        /// Conditions for entering this state from any state: `Trigger` is set, the number `Number` equals `Is`, and `Flag` is true. An empty name is
        /// no condition. A state with conditions but without a trigger has priority over all other states while its conditions hold.
        Field<std::string> Trigger{this, "Trigger", std::string()}, Number{this, "Number", std::string()}, Flag{this, "Flag", std::string()};
        Field<int> Is{this, "Is", 0};
        /// True: if the current animation doesn't loop, this state starts only after its end. The trigger stays set until then.
        Field<bool> Waits{this, "Waits", false};
        /// Name of the animator's value that multiplies the speed of the first `SpeedUntil` seconds, for example so that a late shot hits the ball.
        Field<std::string> SpeedBy{this, "SpeedBy", std::string()};
        Field<float> SpeedUntil{this, "SpeedUntil", 0.f};
        /// Seconds in which the previous state blends into this state.
        Field<float> Blend{this, "Blend", 0.18f};
        /// The state that follows. Empty: the figure stays in the last pose.
        Field<std::string> Next{this, "Next", std::string()};
    };
    /// A figure begins in the first state.
    Field<std::vector<State>> States{this, "States"};

    const State* Find(const std::string& name) const;
};

/// Plays the states of a figure. The code that draws the figure reads `Current` and `Time`.
class Animator final : public Component {
public:
    using Value = std::variant<int, float, bool>;

    void Set(const std::string& name, Value value) {
        auto& now = _values[name];
        _hasNews |= now != value;
        now = value;
    }
    template <class T> T Get(const std::string& name, T absent = {}) const {
        const auto place = _values.find(name);
        const T* value = place == _values.end() ? nullptr : std::get_if<T>(&place->second);
        return value ? *value : absent;
    }
    /// The trigger stays set until a state uses it or `ResetTrigger` is called.
    void SetTrigger(const std::string& name) {
        _triggers.insert(name);
        _hasNews = true;
    }
    void ResetTrigger(const std::string& name) { _triggers.erase(name); }
    bool IsSet(const std::string& trigger) const { return _triggers.contains(trigger); }

    /// Starts a state. `at`: where its animation begins, 0..1. If the name is unknown, logs a warning and changes nothing.
    void Play(const std::string& state, int layer = 0, float at = 0);
    /// Like `Play`, but without blending from the previous state: for a figure that a camera has just cut to.
    void PlayAfterCut(const std::string& state, float at = 0) {
        Play(state, 0, at);
        _previous.clear();
    }
    void SetLayerWeight(int layer, float weight) { _weights[layer] = std::clamp(weight, 0.f, 1.f); }
    float LayerWeight(int layer) const;
    /// Factor for the playing speed; 0: paused.
    float Speed = 1;

    /// Replaces the controller, and starts with its first state.
    void SetController(Ref<AnimatorController> controller);

    /// Name of the current state; empty without a controller.
    std::string Current() const { return _state ? _state->Name.Get() : std::string(); }
    /// Position in the current animation, in seconds. Keeps growing while the state loops.
    float Time() const { return _time; }
    float Length() const { return _state ? _state->Seconds.Get() : 0; }
    /// `Previous`: name of the previous state. `PreviousTime`: its `Time` when it ended. `Blend`: progress of the blend from it, 0..1.
    std::string Previous() const { return _previous; }
    float PreviousTime() const { return _previousTime; }
    float Blend() const { return _state ? std::min(_time / _state->Blend, 1.f) : 1; }

private:
    void OnCreate() override;
    void OnFrame(float seconds) override;
    bool fits(const AnimatorController::State& state) const;
    const AnimatorController::State* held() const;
    const AnimatorController::State* triggered(const AnimatorController::State& now);
    void change();
    void advance(float seconds);
    void enter(const AnimatorController::State& state, float time);

    Field<Ref<AnimatorController>> _controller{this, "Controller", Optional};
    std::map<std::string, Value> _values;
    std::set<std::string> _triggers;
    std::map<int, float> _weights;
    const AnimatorController::State* _state = nullptr;
    float _time = 0, _previousTime = 0;
    std::string _previous;
    bool _isHeld = false;
    bool _hasNews = true; // true: a value has changed, or a trigger or state was set, so the next frame must check for a transition
};

}
