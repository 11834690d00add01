#include "engine/core/input.h"
#include <algorithm>

namespace Engine::Input {

namespace {

struct State {
    std::vector<Touch> Waiting; // received since the last frame
    std::vector<Touch> Now;
    std::vector<Key> KeysWaiting, Keys;
};
State state;

}

/// Applies one event per finger and frame, so that a tap shorter than a frame begins in one frame and ends in the next. Several moves are merged into
/// the last one.
void BeginFrame() {
    std::erase_if(state.Now, [](const Touch& touch) { return touch.Phase == TouchPhase::Ended; });
    for (auto& touch : state.Now) touch.Phase = TouchPhase::Moved;
    std::vector<Touch> later;
    std::vector<int> changed;
    for (const auto& notice : std::exchange(state.Waiting, {})) {
        const auto sameFinger = [&](const Touch& touch) { return touch.Finger == notice.Finger; };
        const bool waits = std::any_of(later.begin(), later.end(), sameFinger);
        const bool hasChanged = std::find(changed.begin(), changed.end(), notice.Finger) != changed.end();
        const auto known = std::ranges::find_if(state.Now, sameFinger);
        const bool moves = notice.Phase == TouchPhase::Moved && known != state.Now.end() && known->Phase == TouchPhase::Moved;
        if (waits || (hasChanged && !moves)) {
            later.push_back(notice);
            continue;
        }
        if (known == state.Now.end() && notice.Phase != TouchPhase::Began) continue; // the rest of a touch that `TouchAt` has ignored
        changed.push_back(notice.Finger);
        if (known != state.Now.end())
            *known = notice;
        else state.Now.push_back(notice);
    }
    state.Waiting = std::move(later);
    state.Keys = std::exchange(state.KeysWaiting, {});
}

void Reset() { state = {}; }

const std::vector<Touch>& Touches() { return state.Now; }
bool Pressed(Key key) { return std::find(state.Keys.begin(), state.Keys.end(), key) != state.Keys.end(); }

/// While a whole tap of a finger waits, ignores the finger's next touches. The player made them during a freeze, so they would press buttons that he
/// hasn't seen yet.
void TouchAt(Vector2 position, TouchPhase phase, int finger) {
    const auto isOf = [finger](TouchPhase wanted) { return [=](const Touch& touch) { return touch.Finger == finger && touch.Phase == wanted; }; };
    const auto began = std::ranges::find_if(state.Waiting, isOf(TouchPhase::Began));
    if (std::any_of(began, state.Waiting.end(), isOf(TouchPhase::Ended))) return;
    state.Waiting.push_back({finger, phase, position});
}
void Press(Key key) { state.KeysWaiting.push_back(key); }

}
