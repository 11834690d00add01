#pragma once
#include "engine/core/app.h"
#include "generated/assets/asset_map.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"
#include "view/game/ball/hit_ball_physical.h"

/// Balls that were hit, with the game's physics but without a match. They don't collide with each other, so many can fly at the same time.
struct StruckBalls {
    explicit StruckBalls(std::size_t count) {
        const auto assets = std::make_shared<Generated::AssetMap>();
        View::GameGlobals::AssetManager = std::make_shared<Tech::ResourcesAssetManager>(assets, assets);
        _scope = Tech::New<View::WendrockScope>();
        for (std::size_t i = 0; i < count; ++i) {
            const auto ball = Tech::New<View::HitBallPhysical>(*_scope);
            ball->NewCoroutine(ball->LoadAsync());
            while (ball->State() != Tech::Physical::PhysicalState::Loaded) Engine::App::Step(Engine::App::FixedSeconds);
            Balls.push_back(Tech::New<Logic::CricketGameplayHitBall>(ball));
            Balls.back()->Setup();
        }
    }
    /// Lets the balls fly for 5 s.
    void Fly() const {
        for (float time = 0; time < 5; time += Engine::App::FixedSeconds) Engine::App::Step(Engine::App::FixedSeconds);
    }

    std::vector<Engine::Ref<Logic::CricketGameplayHitBall>> Balls;

private:
    Engine::Ref<void> _hook = Engine::App::During(Engine::Phase::Components, [](float seconds) { Tech::Service::UpdateAll(seconds); });
    Engine::Ref<Tech::Scope> _scope;
};
