#include "engine/core/app.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/world/body.h"
#include "engine/world/effects.h"
#include "host/shows/show.h"
#include "logic/game/all_bowling_flights.h"
#include "view/game/cricketer.h"
#include "view/game/stadium.h"

using namespace Engine;
using View::Cricketer;
using View::CricketerLook;

namespace {

/// One over without end: a run-up, a stroke, and the ball on its way over the rope.
class Over final : public Component {
public:
    void OnCreate() override {
        _stadium = Scenes::Find("Stadium").Get<View::Stadium>();
        _bowler = player("Bowler", View::CricketerRole::Bowler, {-0.55f, 0, -9.2f}, 0, {0.85f, 0.25f, 0.2f}, {1, 1, 1}, 7);
        _batter = player("Batter", View::CricketerRole::Batter, {-0.35f, 0, 9.0f}, -90, {0.12f, 0.35f, 0.85f}, {1, 0.82f, 0.25f}, 3);
        _partner = player("Partner", View::CricketerRole::Batter, {1.9f, 0, -8.4f}, 60, {0.12f, 0.35f, 0.85f}, {1, 0.82f, 0.25f}, 12);
        makeBall();
        _camera = Scenes::Create("Camera").Add<Camera>();
        _second = Scenes::Create("Second camera").Add<Camera>();
        _second->SetArea({0.70f, 0.62f, 0.28f, 0.34f});
        for (const auto& camera : {_camera, _second}) camera->SetSky(_stadium->Description()->Above, _stadium->Description()->Horizon);
        Speaker::Play(Assets::LoadNow<Sound>("Audio/ambient_large"), 0.5f, true);
        begin();
    }

private:
    /// Where the bat sends it, and with which stroke.
    struct Stroke {
        int Shot;
        Vector3 Way;
        float Speed;
        int Runs;
    };

    static SceneObject player(const std::string& name, View::CricketerRole role, Vector3 place, float turn, Colour shirt, Colour trim, std::uint32_t card) {
        const auto object = Scenes::Create(name);
        object.SetPosition(place);
        object.SetAngles({0, turn, 0});
        const auto figure = object.Add<Cricketer>();
        figure->SetLook(role, CricketerLook::OfCard(card, shirt, trim));
        return object;
    }

    void makeBall() {
        _ball = Scenes::Create(Template::Read("Ball\n  tag Player Hit Ball\n  hidden\n  Collider\n    Shape = Sphere\n    Size = 0.06 0.06 0.06\n  RigidBody\n    Group = Ball\n    Mass = 0.16\n"
                                              "    Drag = 0.08\n    Kinematic = yes\n  MeshRenderer\n  Trail\n    Width = 0.13\n    Seconds = 0.4\n",
                                              "show"));
        MeshBuilder b;
        b.Tint = {0.85f, 0.12f, 0.10f};
        b.Ball(0.10f, 12); // larger than life, so that it is seen
        b.Tint = {1, 0.95f, 0.85f};
        b.Place = Matrix4::Placed({0, -0.012f, 0}, {}, {1, 1, 1});
        b.Turned({{0.1015f, 0}, {0.1015f, 0.024f}}, 12);
        const auto renderer = _ball.Get<MeshRenderer>();
        renderer->Shape = b.Take();
        renderer->Shading()->Set("_Zing", 1);
        renderer->CastsShadow = true;
    }

    void begin() {
        static constexpr Stroke strokes[] = {{101, {-0.55f, 0.52f, -0.85f}, 38, 6}, {103, {1, 0.16f, -0.25f}, 33, 4}, {106, {0.08f, 0.62f, -1}, 38, 6}, {104, {-1, 0.12f, 0.15f}, 33, 4}};
        _stroke = strokes[_balls++ % 4];
        _time = 0;
        _state = Bowling;
        _ball.SetActive(false);
        _ball.Get<RigidBody>()->SetKinematic(true);
        _stadium->SetCheer(0);
        _stadium->ShowOnBoards(0);
        _bowler.Get<Animator>()->Play("501_fast");
        _batter.Get<Animator>()->Play("guard");
        _flight = nullptr;
        for (const auto& [key, action] : Logic::AllBowlingFlights::BowlingFlights())
            if (action.DeliverySpeed == Logic::BowlerSpeed::Fast && action.BallHand == Logic::BowlerHand::Right) _flight = &action;
    }

    void OnFrame(float seconds) override {
        _time += seconds;
        const auto& timing = Logic::AllBowlingTimingData::BowlingTimings().At(Logic::BowlerSpeed::Fast);
        const float flown = _time - ReleaseTime, strike = timing.BallBatTime;
        if (_time > 2 && _time - seconds <= 2) _batter.Get<Animator>()->SetTrigger("Ready");
        if (_state == Bowling && flown >= 0) {
            _release = _bowler.Get<Cricketer>()->Hand();
            _ball.SetActive(true);
            _ball.Get<Trail>()->Clear();
            _state = Flying;
        }
        if (_state == Flying) {
            const float share = flown / timing.BallTravelTime();
            _ball.SetPosition({_release.X + _flight->BallXLine.At(share), _release.Y * _flight->BallYCurve.At(share), _release.Z + (9.3f - _release.Z) * share * 2});
            if (flown > strike - 0.3f && flown - seconds <= strike - 0.3f) {
                _batter.Get<Animator>()->Set("SwingID", _stroke.Shot);
                _batter.Get<Animator>()->SetTrigger("Swing");
            }
            if (flown >= strike) hit();
        }
        if (_state == Struck && !_isOver && Vector2{_ball.Position().X, _ball.Position().Z}.Length() > _stadium->Description()->Boundary) {
            _isOver = true;
            _stadium->SetCheer(1);
            _stadium->ShowOnBoards(_stroke.Runs == 6 ? 2 : 1);
            Speaker::Play(Assets::LoadNow<Sound>("Audio/crowd_cheer_big"), 1, false);
        }
        if (_time > 11) begin();
    }

    void hit() {
        _state = Struck;
        _isOver = false;
        const auto body = _ball.Get<RigidBody>();
        body->SetKinematic(false);
        body->SetVelocity({});
        body->AddForce(_stroke.Way.Normalised() * (_stroke.Speed * 0.16f), RigidBody::ForceMode::Impulse);
        Speaker::Play(Assets::LoadNow<Sound>("Audio/bat_perfect_hit"), 1, false);
    }

    void OnLateFrame() override {
        const Vector3 ball = _ball.Position();
        auto eye = _camera->Object();
        if (_state != Struck) { // behind the bowler's arm, as on television
            eye.SetPosition({0.8f, 3.1f, -18.5f});
            eye.LookAt({0, 0.95f, 8});
            _camera->SetFieldOfView(21);
            _seen = {0, 1, 8};
        } else { // over the batter's shoulder, after the ball
            _seen = _seen + (ball - _seen) * std::min(App::FrameSeconds() * 9, 1.f);
            eye.SetPosition(Vector3{0, 4.5f, -4} - _stroke.Way.Normalised() * Vector3{9, 0, 9});
            eye.LookAt(_seen);
            _camera->SetFieldOfView(std::clamp(1500 / (ball - eye.Position()).Length(), 22.f, 50.f)); // the farther, the closer
        }
        auto second = _second->Object();
        if (_state != Struck) {
            second.SetPosition({-4.2f, 1.5f, 5.2f});
            second.LookAt({-0.3f, 1, 9.1f});
            _second->SetFieldOfView(38);
        } else {
            second.SetPosition(ball + Vector3{-_stroke.Way.X, 0.45f, -_stroke.Way.Z}.Normalised() * 5 + Vector3{0, 0.6f, 0});
            second.LookAt(ball);
            _second->SetFieldOfView(60);
        }
    }

    static constexpr float ReleaseTime = 3.3333f;
    enum { Bowling, Flying, Struck } _state = Bowling;
    Handle<View::Stadium> _stadium;
    SceneObject _bowler, _batter, _partner, _ball;
    Handle<Camera> _camera, _second;
    const Logic::BowlingAction* _flight = nullptr;
    Stroke _stroke{};
    Vector3 _release, _seen;
    float _time = 0;
    int _balls = 0;
    bool _isOver = false;
};

void open(int level) {
    Scenes::Create(Template::Read("Stadium\n  Stadium\n    Description = Stadiums/Level_" + std::to_string(level) + "\n", "show"));
    Scenes::Create("Over").Add<Over>();
}

const Host::Show stadium("stadium", "a ball bowled and struck", [] { open(1); });
const std::vector<Host::Show> others = [] {
    std::vector<Host::Show> shows;
    for (int level = 2; level <= 10; ++level) shows.emplace_back("stadium" + std::to_string(level), "the same at another place", [level] { open(level); });
    return shows;
}();

}
