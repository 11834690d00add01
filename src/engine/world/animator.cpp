#include "engine/world/animator.h"
#include "engine/core/console.h"
#include "engine/scene/assets.h"

namespace Engine {

static const Components::Known<Animator> known("Animator");
static const bool loads = (Assets::AddDataLoader<AnimatorController>(), true);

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
    _isStopped = false;
}

void Animator::Play(const std::string& state, int, float at) {
    const auto* found = _controller.Exists() ? _controller->Find(state) : nullptr;
    if (!found) return Console::Write(LogKind::Warning, _object.Name() + " has no animation \"" + state + "\"");
    enter(*found, at * found->Seconds);
}

/// The first state that a set trigger leads to, where its number fits.
const AnimatorController::State* Animator::triggered() {
    if (_triggers.empty() || !_controller.Exists()) return nullptr;
    for (const auto& state : _controller->States.Get()) {
        if (state->Trigger->empty() || !_triggers.contains(state->Trigger)) continue;
        if (!state->Number->empty() && Get<int>(state->Number) != state->Is) continue;
        _triggers.erase(state->Trigger);
        return state.get();
    }
    return nullptr;
}

void Animator::OnFrame(float seconds) {
    if (!_state) return;
    if (const auto* next = triggered()) enter(*next, 0);
    if (_isStopped) return;
    _time += seconds * Speed;
    if (_state->Loops || _time < _state->Seconds) return;
    if (_state->Next->empty()) {
        _time = _state->Seconds;
    } else if (const auto* next = _controller->Find(_state->Next)) {
        enter(*next, _time - _state->Seconds);
    }
}

}
