#include "engine/core/input.h"
#include "engine/core/app.h"

namespace Engine::Input {

namespace {

struct State {
    std::vector<Touch> Waiting; // put in since the last frame
    std::vector<Touch> Now;
    std::vector<Key> KeysWaiting, Keys;
};
State state;

/// Each finger shows one notice a frame, so that a tap shorter than a frame is seen as begun, then as ended.
void advance() {
    std::erase_if(state.Now, [](const Touch& touch) { return touch.Phase == TouchPhase::Ended; });
    for (auto& touch : state.Now) touch.Phase = TouchPhase::Moved;
    std::vector<Touch> later;
    std::vector<int> changed;
    for (const auto& notice : std::exchange(state.Waiting, {})) {
        const auto finger = [&](const Touch& touch) { return touch.Finger == notice.Finger; };
        const auto known = std::find_if(state.Now.begin(), state.Now.end(), finger);
        const bool done = std::find(changed.begin(), changed.end(), notice.Finger) != changed.end();
        const bool moves = known != state.Now.end() && known->Phase == TouchPhase::Moved && notice.Phase == TouchPhase::Moved;
        if (done && !moves) {
            later.push_back(notice);
            continue;
        }
        changed.push_back(notice.Finger);
        if (known != state.Now.end())
            *known = notice;
        else if (notice.Phase == TouchPhase::Began)
            state.Now.push_back(notice);
    }
    state.Waiting = std::move(later);
    state.Keys = std::exchange(state.KeysWaiting, {});
}

void start() {
    static const auto hook = App::During(Phase::Input, [](float) { advance(); });
}

}

const std::vector<Touch>& Touches() { return state.Now; }
bool Pressed(Key key) { return std::find(state.Keys.begin(), state.Keys.end(), key) != state.Keys.end(); }

void TouchAt(Vector2 position, TouchPhase phase, int finger) {
    start();
    state.Waiting.push_back({finger, phase, position});
}

void Press(Key key) {
    start();
    state.KeysWaiting.push_back(key);
}

}
