// module: engine/world
// Measures a frame with 200 meshes, without a painter and with a hidden painter, which draws nothing. Also measures the physics of five balls.
// Compares each result with the minimal code for the same task.
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/scenes.h"
#include "engine/world/body.h"
#include "engine/world/camera.h"
#include "tests/bench/measure.h"
#include "tests/blank_painter.h"

using namespace Engine;

namespace {

// `meshes()` places its objects in rows of 20, so 200 meshes make 10 rows. The texts passed to
// `compare` repeat both numbers, so they must be changed together with these constants.
constexpr int Meshes = 200, Steps = 1000;

/// Records the draw list of a frame, to pass it to a painter again without the scene.
struct Recorder : BlankPainter {
    // A second camera would replace the first, whereas the mesh draws below accumulate. The
    // recorder must therefore be in use for a single frame, or `Draws` holds the meshes several
    // times.
    void Add(const CameraDraw& camera) override { Camera = camera; }
    void Add(MeshDraw draw) override { Draws.push_back(std::move(draw)); }
    CameraDraw Camera;
    std::vector<MeshDraw> Draws;
};

// Measures first while no painter is set, then records one frame, and finally draws with the
// hidden painter. The recording gives the second comparison the same draws as the scene without
// the cost of collecting them.
void meshes() {
    MeshBuilder builder;
    builder.Ball(0.8f, 16);
    const Ref<const Mesh> ball = builder.Take();
    const auto eye = Scenes::Create("Camera");
    eye.Add<Camera>();
    eye.SetPosition({0, 8, -30});
    eye.SetAngles({12, 0, 0});
    std::vector<Matrix4> places(Meshes);
    for (int i = 0; i < Meshes; ++i) {
        const auto object = Scenes::Create("Mesh");
        // Column and row come from the remainder and the integer quotient of `i`: mesh 0 is at x =
        // -19, z = 0, mesh 19 at x = 19, z = 0, and mesh 199 at x = 19, z = 36.
        object.SetPosition({static_cast<float>(i % 20) * 2 - 19, 1, static_cast<float>(i / 20) * 4});
        object.Add<MeshRenderer>()->Shape = ball;
    }
    const auto frame = [] { App::Step(0.01f); };
    // Because `sum` is volatile and goes into each matrix, the compiler can't calculate the
    // matrices once in advance or drop the loop as unused.
    volatile float sum = 0;
    const auto place = [&] {
        for (int i = 0; i < Meshes; ++i) places[static_cast<std::size_t>(i)] = Matrix4::Placed({static_cast<float>(i), 1, sum}, {}, {1, 1, 1});
        // Multiplying by 0 keeps `sum` at 0, so each repetition calculates the same matrices
        // although it depends on the one before.
        sum = sum + places[7].M[12] * 0;
    };
    compare("a frame of 200 meshes without drawing", frame, place, "a loop that calculates as many matrices", 100);

    const auto record = std::make_shared<Recorder>();
    Render::Use(record);
    frame();
    const auto screen = Render::NewPainter("bench", Display().Size, true);
    Render::Use(screen);
    compare("a frame of 200 meshes with a hidden painter", frame,
            [&] {
                screen->Begin(Display().Size);
                screen->Add(record->Camera);
                // `Add` takes the draw by value, so a copy is passed and the recorded list stays
                // complete for the next repetition.
                for (const auto& draw : record->Draws) screen->Add(draw);
                screen->End();
            },
            "passing the recorded list to it again", 7);
    // Takes the painter out of use before the scene is emptied, so `balls()` isn't measured with
    // drawing.
    Render::Use(nullptr);
    Scenes::Clear();
}

/// The physics bodies of `balls()` without scene objects, for comparison.
struct Bare {
    // The radii, the ball's size of 0.04 and its mass of 0.16 repeat the values in the templates
    // of `balls()`. If one side changes alone, the two measurements no longer describe the same
    // physics.
    Bare() {
        World.AddBody({{PhysicsShape::Kind::Ground, {}}, {}, {}, 0, 0.5f, 0.6f, 0, 0.1f, true, false, PhysicsBody::Group::Field});
        for (const float radius : Volumes) World.AddVolume({PhysicsShape::Kind::Cylinder, {radius, 60, radius}}, {}, {});
        for (auto& ball : Balls)
            ball = World.AddBody(
                {{PhysicsShape::Kind::Sphere, {0.04f, 0, 0}}, {0, 1, 0}, {}, 0.16f, 0.4f, 0.6f, 0, 0.1f, true, false, PhysicsBody::Group::Ball});
    }
    // Puts the balls back to the start, as the first loop of `strike` does for the scene objects,
    // so that each repetition simulates the same flight.
    void Strike() {
        for (const auto ball : Balls) {
            World.Place(ball, {0, 1, 0}, {});
            World.SetVelocity(ball, {5, 12, 20});
        }
    }
    static constexpr float Volumes[] = {24, 42, 62};
    PhysicsWorld World;
    PhysicsWorld::Id Balls[5];
};

void balls() {
    Scenes::Create(Template::Read("Ground\n  Collider\n    Shape = Ground\n", "bench"));
    for (const float radius : Bare::Volumes)
        Scenes::Create(
            Template::Read("Volume\n  Collider\n    Shape = Cylinder\n    IsVolume = yes\n    Size = " + ToText(radius) + " 60 0\n", "bench"));
    std::vector<SceneObject> all;
    for (int i = 0; i < 5; ++i)
        all.push_back(Scenes::Create(Template::Read(
            "Ball\n  Collider\n    Shape = Sphere\n    Size = 0.04 0.04 0.04\n  RigidBody\n    Group = Ball\n    Mass = 0.16\n", "bench")));
    Bare bare;
    // Both lambdas reset five balls and then advance `Steps` times by the same duration. The
    // difference between their times is thus the cost of the scene and the frame around the
    // physics.
    const auto strike = [&] {
        for (const auto& ball : all) {
            ball.SetPosition({0, 1, 0});
            ball.Get<RigidBody>()->SetVelocity({5, 12, 20});
        }
        for (int i = 0; i < Steps; ++i) App::Step(App::FixedSeconds);
    };
    const auto bareStrike = [&] {
        bare.Strike();
        for (int i = 0; i < Steps; ++i) bare.World.Step(App::FixedSeconds);
    };
    compare("1,000 physics steps of five balls", strike, bareStrike, "the same physics without a scene", 3);
    Scenes::Clear();
}

}

int main() {
    Clock::Set({});
    // Must be set before `meshes()`, which reads the size when it creates and starts the hidden
    // painter.
    Display().Size = {1280, 720};
    meshes();
    balls();
}
