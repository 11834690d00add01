// module: engine/scene
// Measures a frame with 10,000 components, and creating and destroying 50 copies of an object. Compares each result with the minimal code for the
// same task.
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/scene/scenes.h"
#include "tests/bench/measure.h"

using namespace Engine;

namespace {

constexpr int Many = 10'000;

struct Turner : Component {
    void OnFrame(float seconds) override { Angle += seconds; }
    float Angle = 0;
    char Other[200]{};
};
const Components::Known<Turner> known("Turner");

/// Has the size of `Turner`, but doesn't belong to a scene. There are two classes, so that compilers can't replace virtual calls by direct ones.
struct Bare {
    virtual ~Bare() = default;
    virtual void OnFrame(float seconds) { Angle += seconds; }
    float Angle = 0;
    char Other[sizeof(Turner) - 16]{};
};
struct Backwards final : Bare {
    void OnFrame(float seconds) override { Angle -= seconds; }
};

}

int main() {
    Clock::Set({});
    std::vector<std::unique_ptr<Bare>> bare;
    for (int i = 0; i < Many; ++i) {
        Scenes::Create("Object").Add<Turner>();
        bare.push_back(i % 2 ? std::make_unique<Bare>() : std::make_unique<Backwards>());
    }
    App::Step(0.01f);
    compare("a frame with 10,000 components", [] { App::Step(0.01f); },
            [&] {
                for (const auto& one : bare) one->OnFrame(0.01f);
            },
            "a loop over as many plain objects");
    Scenes::Clear();

    const auto card = Scenes::Create(Template::Read("Card\n  Turner\n  + Name\n    Turner\n  + Price\n    Turner\n", "bench"));
    compare("50 copies of three objects, created and destroyed",
            [&] {
                const auto list = Scenes::Create("List");
                for (int i = 0; i < 50; ++i) card.Clone(list);
                list.Destroy();
                App::Step(0.01f);
            },
            [&] {
                std::vector<std::unique_ptr<Bare>> made;
                for (int i = 0; i < 300; ++i) made.push_back(std::make_unique<Bare>()); // 50 copies, each with three objects and three components
            },
            "creating as many plain objects");
    Scenes::Clear();
}
