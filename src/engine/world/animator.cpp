#include "engine/world/animator.h"
#include "engine/core/console.h"
#include "engine/scene/assets.h"

namespace Engine {

static const Components::Known<Animator> knownAnimator("Animator");
static const bool loadsAnimators = (Assets::AddDataLoader<AnimatorController>(), true);

const AnimatorController::State* AnimatorController::Find(const std::string& name) const {
    for (const auto& state : States.Get())
        if (*state->Name == name) return state.get();
    return nullptr;
}

void Animator::OnCreate() {
    if (_controller.Exists() && !_state) SetController(_controller);
}

void Animator::SetController(Ref<AnimatorController> controller) {
    _controller = std::move(controller);
    _state = nullptr;
    if (_controller.Exists() && !_controller->States->empty()) enter(*_controller->States->front(), 0);
}

float Animator::LayerWeight(int layer) const {
    const auto place = _weights.find(layer);
    return place == _weights.end() ? (layer == 0 ? 1.f : 0.f) : place->second;
}

void Animator::enter(const AnimatorController::State& state, float time) {
    _previous = Current();
    _previousTime = _time;
    _state = &state;
    _time = time;
    _hasNews = true;
}

void Animator::Play(const std::string& state, int, float at) {
    const auto* found = _controller.Exists() ? _controller->Find(state) : nullptr;
    if (!found) return Console::Write(LogKind::Warning, _object.Name() + " has no animation \"" + state + "\"");
    _isHeld = false; // otherwise the next call of `change` could replace this state with the first one
    enter(*found, at * found->Seconds);
}

bool Animator::fits(const AnimatorController::State& state) const {
    return (state.Number->empty() || Get<int>(state.Number) == state.Is) && (state.Flag->empty() || Get<bool>(state.Flag));
}

/// Returns the first state that has conditions but no trigger, and whose conditions currently hold.
const AnimatorController::State* Animator::held() const {
    for (const auto& state : _controller->States.Get())
        if (state->Trigger->empty() && !(state->Number->empty() && state->Flag->empty()) && fits(*state)) return state.get();
    return nullptr;
}

/// Returns the first state that a set trigger can start now, and resets that trigger.
const AnimatorController::State* Animator::triggered(const AnimatorController::State& now) {
    const bool isUnderWay = !now.Loops && (&now != _state || _time < now.Seconds);
    for (const auto& state : _controller->States.Get()) {
        if (state->Trigger->empty() || !_triggers.contains(state->Trigger) || !fits(*state) || (state->Waits && isUnderWay)) continue;
        _triggers.erase(state->Trigger);
        return state.get();
    }
    return nullptr;
}

/// Follows all set triggers, one after another, and shows only the last state: "Ready" and "Bowl" together start bowling at once.
void Animator::change() {
    if (!std::exchange(_hasNews, false) && _triggers.empty()) return;
    if (const auto* next = held()) {
        if (next != _state) enter(*next, 0);
        _isHeld = true;
        return;
    }
    const AnimatorController::State* next = std::exchange(_isHeld, false) ? _controller->States->front().get() : nullptr;
    while (const auto* found = _triggers.empty() ? nullptr : triggered(next ? *next : *_state)) next = found;
    if (next) enter(*next, 0);
}

void Animator::advance(float seconds) {
    if (const float hurry = _state->SpeedBy->empty() ? 0 : Get<float>(_state->SpeedBy); hurry > 0 && _time < _state->SpeedUntil) {
        const float hurried = std::min(seconds, (_state->SpeedUntil - _time) / hurry);
        _time += hurried * hurry;
        seconds -= hurried;
    }
    _time += seconds;
}

void Animator::OnFrame(float seconds) {
    if (!_state) return;
    change();
    advance(seconds * Speed);
    if (_state->Loops || _time < _state->Seconds) return;
    // A trigger that has waited for this end starts its state now. If `Next` came first, even for one frame, it would be visible in the blend.
    const auto* next = _triggers.empty() ? nullptr : triggered(*_state);
    if (!next) next = _controller->Find(_state->Next);
    if (next) enter(*next, _time - _state->Seconds);
    else _time = _state->Seconds;
}

}
