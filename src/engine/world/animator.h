#pragma once
#include "engine/scene/component.h"
#include <map>
#include <set>
#include <variant>

namespace Engine {

/// What a figure can do, and what leads from one thing to the next; a file under content/data.
class AnimatorController final : public DataAsset {
public:
    struct State : Record {
        Field<std::string> Name{this, "Name"};
        Field<float> Seconds{this, "Seconds", 1.f};
        Field<bool> Loops{this, "Loops", false};
        /// Entered from anywhere when this trigger is set, a number has this value and a flag is up. Without a trigger it goes before all
        /// others, for as long as the rest holds.
        Field<std::string> Trigger{this, "Trigger", std::string()}, Number{this, "Number", std::string()}, Flag{this, "Flag", std::string()};
        Field<int> Is{this, "Is", 0};
        /// Lets what is under way come to its end first; its trigger stays set until then.
        Field<bool> Waits{this, "Waits", false};
        /// A number that it is so many times faster by, until this moment of it: a late stroke still meets the ball.
        Field<std::string> SpeedBy{this, "SpeedBy", std::string()};
        Field<float> SpeedUntil{this, "SpeedUntil", 0.f};
        /// So long what he did before is still to be seen in it.
        Field<float> Blend{this, "Blend", 0.18f};
        /// After its end; without one it stays on its last moment.
        Field<std::string> Next{this, "Next", std::string()};
    };
    /// The first is where a figure begins.
    Field<std::vector<State>> States{this, "States"};

    const State* Find(const std::string& name) const;
};

/// Where a figure is in what it does. Who draws the figure reads `Current` and `Time`.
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
    /// Stays set until a state uses it, or it is reset.
    void SetTrigger(const std::string& name) {
        _triggers.insert(name);
        _hasNews = true;
    }
    void ResetTrigger(const std::string& name) { _triggers.erase(name); }
    bool IsSet(const std::string& trigger) const { return _triggers.contains(trigger); }

    /// `at` is 0..1 of the state's length. An unknown state is told once and changes nothing.
    void Play(const std::string& state, int layer = 0, float at = 0);
    /// The same for a camera that has just cut to it: what it did before was never seen, so nothing of that is blended in.
    void PlayAfterCut(const std::string& state, float at = 0) {
        Play(state, 0, at);
        _previous.clear();
    }
    void SetLayerWeight(int layer, float weight) { _weights[layer] = std::clamp(weight, 0.f, 1.f); }
    float LayerWeight(int layer) const;
    /// 0 pauses.
    float Speed = 1;

    /// Begins anew.
    void SetController(Ref<AnimatorController> controller);

    /// Empty without a controller.
    std::string Current() const { return _state ? _state->Name.Get() : std::string(); }
    /// Seconds since the state began.
    float Time() const { return _time; }
    float Length() const { return _state ? _state->Seconds.Get() : 0; }
    /// What it did before, and how far it has left that behind: 0..1.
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
    bool _hasNews = true; // that may lead to another state
};

}
