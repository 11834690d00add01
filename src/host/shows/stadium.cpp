/*
 * Plays an endless over of cricket in a stadium, and can photograph every stadium for one sheet.
 * open() creates the stadium and then an Over, whose clock _time drives the whole delivery:
 * run-up, release, swing, hit and the ball's flight, until begin() starts the next. Up to the hit,
 * the ball follows the flight tables; after it, physics moves the ball and StruckBall reports
 * where it lands or crosses the rope. The sheet repeats open() for each level, captures the screen
 * and lays out the pictures at the end.
 */
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/world/body.h"
#include "engine/world/effects.h"
#include "host/shows/show.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "view/core/content_system.h"
#include "view/game/cricketers/cricketer.h"
#include "view/game/game_physical.h"
#include "view/game/stadium/stadium.h"
#include "view/game/stadium/stadium_references.h"

using namespace Engine;
using View::Cricketer;

namespace {

/// What the ball meets on its way.
class StruckBall final : public Component {
public:
    // The ball reports through these events and keeps no state; Over decides what a landing or
    // crossing means.
    Event<> Landed, Crossed;

private:
    void OnTriggerEnter(Collider& other) override {
        if (other.Object().Tag() == "Boundary Collider") Crossed.Raise();
    }
    void OnCollisionEnter(Collider& other) override {
        if (other.Object().Tag() == "Ground Collider") Landed.Raise();
    }
};

/// An over without end: a run-up, a stroke, and the ball on its way over the rope. Everything stands where a match has it.
class Over final : public Component {
public:
    void OnCreate() override {
        // Needs an object named "Stadium" to exist already, which is why open() creates it before
        // the Over.
        _stadium = Scenes::Find("Stadium").Get<View::Stadium>();
        _bowler = player("Bowler", {-0.3f, 0, 2.34f}, 0, View::Team::Theirs, 39);
        _batter = player("Batter", {}, -90, View::Team::Mine, 24);
        player("Batter", {2.3f, 0, 2.6f}, 20, View::Team::Mine, 12).Get<Animator>()->Play("idle_303", 0, 0.5f);
        makeBall();
        _camera = Scenes::Create("Camera").Add<Camera>();
        _second = Scenes::Create("Second camera").Add<Camera>();
        _second->SetArea({0.70f, 0.62f, 0.28f, 0.34f});
        _camera->SetLayer(View::MatchLayers::Opponent, false); // as in a match, each has its own stumps
        _second->SetLayer(View::MatchLayers::Player, false);
        Speaker::Play(Assets::LoadNow<Sound>("Audio/ambient_large"), 0.5f, true);
        // Comes last, because it poses the players, hides the ball and resets the effects that
        // belong to the stadium.
        begin();
    }

private:
    /// Where the bat sends it, with which stroke, and how high it takes the ball.
    struct Stroke {
        int Shot;
        Vector3 Way;
        float Speed, Height;
    };

    // The role serves both as the object's name and as the Role value in the template.
    static SceneObject player(const std::string& role, Vector3 place, float turn, View::Team team, std::uint32_t card) {
        const auto object = Scenes::Create(Template::Read(role + "\n  Cricketer\n    Role = " + role + "\n", "show"));
        object.SetPosition(place);
        object.SetAngles({0, turn, 0});
        object.Get<Cricketer>()->Dress(card, team);
        return object;
    }

    void makeBall() {
        _ball = Scenes::Create(Template::Read(
            "Ball\n  tag Player Hit Ball\n  hidden\n  Collider\n    Shape = Sphere\n    Size = 0.06 0.06 0.06\n  RigidBody\n    Group = Ball\n    Mass = 0.16\n"
            "    Drag = 0.08\n    Kinematic = yes\n  MeshRenderer\n  Trail\n    Width = 0.08\n    Seconds = 0.5\n",
            "show"));
        MeshBuilder b;
        // A night match gets a white ball with a green band, a day match a red ball with a cream
        // band.
        const bool isWhite = _stadium->Description()->IsNight;
        b.Tint = isWhite ? Colour{1, 1, 0.96f} : Colour{0.85f, 0.12f, 0.10f};
        b.Ball(0.07f, 12); // larger than life, so that it is seen
        b.Tint = isWhite ? Colour{0.25f, 0.45f, 0.25f} : Colour{1, 0.95f, 0.85f};
        // The band is 0.016 high, so lowering it by half of that centres it on the ball, from
        // -0.008 to 0.008. Its radius of 0.071 keeps it just outside the ball's surface of 0.07.
        b.Place = Matrix4::Placed({0, -0.008f, 0}, {}, {1, 1, 1});
        b.Turned({{0.071f, 0}, {0.071f, 0.016f}}, 12);
        const auto renderer = _ball.Get<MeshRenderer>();
        renderer->Shape = b.Take();
        renderer->Shading()->Set("_Zing", 1);
        renderer->CastsShadow = true;
        _ball.Get<Trail>()->SetTint(Gradient{{{0, {1, 0.35f, 0.08f, 0.95f}}, {1, {1, 0.8f, 0.2f, 0}}}});
        const auto struck = _ball.Add<StruckBall>();
        On(struck->Landed, &Over::land);
        On(struck->Crossed, &Over::cross);
        // Raised a little, so that the disc doesn't flicker against the ground when wave() puts
        // its object at height 0.
        b.Place = Matrix4::Placed({0, 0.04f, 0}, {}, {1, 1, 1});
        b.Disc(5);
        const auto wave = Scenes::Create("Wave").Add<MeshRenderer>();
        wave->Shape = b.Take();
        wave->Shading()->Look = "Ring";
        wave->Shading()->Set("_Radius", 4.f);
        _wave = wave;
    }

    // Resets the clock, the ball and the players for the next delivery, then picks the flight that
    // suits the next stroke.
    void begin() {
        static constexpr Stroke strokes[] = {{101, {-0.45f, 0.50f, -1}, 33, 0.5f},
                                             {103, {1, 0.14f, -0.35f}, 33, 1},
                                             {106, {0.12f, 0.62f, -1}, 34, 0.5f},
                                             {104, {-1, 0.10f, -0.1f}, 33, 1}};
        _stroke = strokes[_balls % 4];
        // Balls 0 to 3 are played right-handed, 4 to 7 left-handed, then right-handed again. The
        // increment belongs here, after the stroke was chosen with the old count.
        const bool isLeftHanded = _balls++ / 4 % 2 != 0; // for the next four
        // Changes only the copy in _stroke; the table stays right-handed.
        if (isLeftHanded) _stroke.Way.X *= -1;
        _batter.Get<Cricketer>()->SetMirrored(isLeftHanded);
        _batter.SetPosition({isLeftHanded ? -0.23f : 0.23f, 0, 19.3f});
        _time = 0;
        _isStruck = _hasLanded = false;
        _ball.SetActive(false);
        _ball.Get<RigidBody>()->SetKinematic(true);
        View::StadiumSceneReferences::Instance->ResetEffects();
        _bowler.Get<Animator>()->Play("501_fast");
        _batter.Get<Animator>()->Play("guard");
        _seen = {0, 1, 8};
        // Looks for the fast right-handed delivery that reaches the bat closest to the middle line
        // and to the stroke's height. On a tie the earlier one stays. OnFrame follows _flight
        // without a test, so the table must hold at least one such delivery.
        float nearest = 1e9f;
        for (const auto& [key, action] : Logic::AllBowlingFlights::BowlingFlights()) {
            if (action.DeliverySpeed != Logic::BowlerSpeed::Fast || action.BallHand != Logic::BowlerHand::Right) continue;
            const Vector3 there = flown(action, 1);
            // The target takes its Z from the ball itself, so only the sideways and vertical
            // distance count.
            const float off = (there - Vector3{0, _stroke.Height, there.Z}).Length();
            if (off >= nearest) continue;
            nearest = off;
            _flight = &action;
        }
    }

    void OnFrame(float seconds) override {
        _time += seconds;
        const float strike = Release + Logic::AllBowlingTimingData::BowlingTimings().At(Logic::BowlerSpeed::Fast).BallBatTime;
        // True in the one frame in which the clock reaches the moment, however long that frame is,
        // so each step below happens once per ball.
        const auto passes = [&](float moment) { return _time >= moment && _time - seconds < moment; };
        if (passes(1.5f)) _batter.Get<Animator>()->Play("Idle to Brace");
        // The swing starts half a second before the ball arrives, and the batter reaches for the
        // spot where this flight ends.
        if (passes(strike - 0.5f)) {
            _batter.Get<Animator>()->Set("SwingID", _stroke.Shot);
            _batter.Get<Animator>()->SetTrigger("Swing");
            _batter.Get<Cricketer>()->ReachFor(flown(*_flight, 1), 0.5f);
        }
        if (passes(Release)) {
            _ball.SetActive(true);
            _ball.Get<Trail>()->Clear();
        }
        // The share runs from 0 at release to 1 at the bat. This must come before hit(), so that
        // the ball is at the bat when physics takes over.
        if (_time >= Release && !_isStruck) _ball.SetPosition(flown(*_flight, (_time - Release) / (strike - Release)));
        if (_time >= strike && !_isStruck) hit();
        _wave->Object().SetActive(_waveTime < 1.2f);
        // Advances the ring's clock too: 0.6 seconds after wave() the shader gets 0.5, and from
        // 1.2 seconds the ring is hidden.
        _wave->Shading()->Set("_TimeInput", std::min((_waveTime += seconds) / 1.2f, 1.f));
        if (_time > 10) begin();
    }

    /// `share`: 1 at the bat.
    static Vector3 flown(const Logic::BowlingAction& action, float share) {
        // The bat lies at the middle of both curves, so a share of 1 reads them at 0.5. Z goes
        // evenly from 2.44 to 18.62.
        return {-0.3f + action.BallXLine.At(share / 2), 2.25f * action.BallYCurve.At(share / 2), 2.44f + 16.18f * share};
    }

    void hit() {
        _isStruck = true;
        const auto body = _ball.Get<RigidBody>();
        // From here the ball is no longer placed by flown(); begin() makes it kinematic again.
        body->SetKinematic(false);
        // An impulse is mass times speed, and 0.16 is the mass in the ball's template: 33 * 0.16 =
        // 5.28 sends it off at 33. Change both numbers together.
        body->AddForce(_stroke.Way.Normalised() * (_stroke.Speed * 0.16f), RigidBody::ForceMode::Impulse);
        Speaker::Play(Assets::LoadNow<Sound>("Audio/bat_perfect_hit"), 1, false);
    }

    void land() {
        // Only the first landing after the stroke counts. A bounce on the way to the bat returns
        // before _hasLanded is touched, so it can't turn a six into a four.
        if (!_isStruck || std::exchange(_hasLanded, true)) return;
        wave({1, 0.9f, 0.4f});
    }

    void cross() {
        // Without a landing since the stroke it is a six, otherwise a four.
        const bool isSix = !_hasLanded;
        wave(isSix ? Colour{1, 0.5f, 0.2f} : Colour{0.4f, 0.8f, 1});
        View::StadiumSceneReferences::Instance->BallResult(isSix ? 6 : 4, true);
        Speaker::Play(Assets::LoadNow<Sound>(isSix ? "Audio/crowd_cheer_big" : "Audio/crowd_cheer_med"), 1, false);
    }

    /// On the ground below the ball.
    void wave(Colour tint) {
        const Vector3 at = _ball.Position();
        _wave->Object().SetPosition({at.X, 0, at.Z});
        _wave->Shading()->Set("_RingPos", Vector4{at.X, 0, at.Z, 0});
        _wave->Tint = tint;
        _waveTime = 0;
    }

    // Aims both cameras after the frame's movement, from the ball's current position.
    void OnLateFrame() override {
        const Vector3 ball = _ball.Position();
        const float step = App::FrameSeconds();
        // Behind the batter, as the player sees it; then after the ball, closer the farther it is.
        auto eye = _camera->Object();
        const Vector3 place{-0.9f, 2.5f, 25.5f}, high{-0.9f, 5, 29};
        // Eases the camera up and back over 1.2 seconds, starting 0.75 seconds after release.
        // Halfway, since = 0.5 gives 0.25 * 2 = 0.5, which is a height of 3.75.
        const float since = std::clamp((_time - Release - 0.75f) / 1.2f, 0.f, 1.f);
        eye.SetPosition(_isStruck ? place + (high - place) * (since * since * (3 - 2 * since)) : place);
        // Covers a share of the remaining way each frame, about 0.12 at 60 frames a second. The
        // limit of 1 stops a long frame from overshooting the ball.
        if (_isStruck) _seen = _seen + (Vector3{ball.X, ball.Y * 0.7f, ball.Z} - _seen) * std::min(step * 7, 1.f);
        eye.LookAt(_seen);
        const float distance = (ball - eye.Position()).Length();
        // Zooms in with distance: 42 degrees up to about 45 away, 31.7 at 60, and 26 from about
        // 73.
        _camera->SetFieldOfView(_isStruck ? std::clamp(1900 / distance, 26.f, 42.f) : 42);
        // Normal size up to 20 away, three times as large at 60, and five times from 100.
        _ball.SetLocalScale(Vector3{1, 1, 1} * std::clamp(distance / 20, 1.f, 5.f)); // never lost from sight

        auto second = _second->Object();
        if (_time < Release + 0.1f) { // the bowler, then the batter, from the side
            second.SetPosition({-5, 1.3f, 6});
            // Follows the hand only in part, so the view stays calm through the bowling action: a
            // hand at height 2 gives 0.6 + 0.55 = 1.15.
            second.LookAt(_bowler.Get<Cricketer>()->Hand() * Vector3{0.5f, 0.3f, 1} + Vector3{0, 0.55f, 0});
            _second->SetFieldOfView(30);
        } else if (!_isStruck) {
            second.SetPosition({-5.2f, 1.5f, 16.4f});
            second.LookAt({0, 1, 19});
            _second->SetFieldOfView(36);
        } else { // beside the ball, the field below it
            // Points against the stroke's direction on the ground, not the ball's present
            // movement, so a bounce doesn't swing the view. Each stroke needs an X or Z other than
            // 0 for this.
            const Vector3 back = Vector3{-_stroke.Way.X, 0, -_stroke.Way.Z}.Normalised();
            second.SetPosition({ball.X + back.X * 9, std::max(ball.Y, 0.f) + 2.6f, ball.Z + back.Z * 9});
            // Looks 6 ahead of the ball from 9 behind it.
            second.LookAt(ball - back * 6);
            _second->SetFieldOfView(56);
        }
    }

    static constexpr float Release = 3.3333f;
    Handle<View::Stadium> _stadium;
    SceneObject _bowler, _batter, _ball;
    Handle<Camera> _camera, _second;
    Handle<MeshRenderer> _wave;
    const Logic::BowlingAction* _flight = nullptr;
    Stroke _stroke{};
    Vector3 _seen;
    // _waveTime starts beyond 1.2, so no ring shows before the first wave().
    float _time = 0, _waveTime = 2;
    int _balls = 0;
    bool _isStruck = false, _hasLanded = false;
};

void open(int level) {
    Scenes::Create(Template::Read("Stadium\n  Stadium\n    Description = Stadiums/Level_" + std::to_string(level) + "\n", "show"));
    Scenes::Create("Over").Add<Over>();
}

/// All places on one sheet, each as the ball comes.
class Sheet final : public Component {
public:
    // Must be later than Over::Release, so that the ball is already in the air when the picture is
    // taken.
    static constexpr float SecondsEach = 3.8f;
    static int Places() { return View::ContentSystem::StadiumCount(); }

private:
    static constexpr int Columns = 2;

    void OnCreate() override {
        _whole = Display().Size;
        // Each stadium is drawn at the size of its cell, so the captured picture needs no
        // cropping: with 5 places, 1200 x 900 becomes 600 x 300.
        Display().Size = {_whole.X / Columns, _whole.Y / static_cast<float>(_rows)};
        open(1);
    }
    void OnFrame(float seconds) override {
        _time += seconds;
        if (_time < SecondsEach || std::cmp_equal(_pictures.size(), Places())) return;
        _time = 0;
        auto* painter = Render::Current();
        // Without a painter an empty entry is added, so the count still advances and the sheet is
        // finished.
        _pictures.push_back(painter ? Sprite::From(painter->Capture()) : nullptr);
        // Clears the captured stadium with its players and cameras, but spares this object and the
        // main object, which keeps the show running.
        for (const auto& top : Scenes::TopLevel())
            if (top != Object() && top.Name() != "WendrockMain") top.Destroy();
        // The number of pictures doubles as progress: after the first, level 2 opens.
        if (std::cmp_less(_pictures.size(), Places())) return open(static_cast<int>(_pictures.size()) + 1);
        Display().Size = _whole;
        const auto sheet = Scenes::Create("ScreenCanvas");
        sheet.Add<Canvas>();
        for (int i = 0; i < Places(); ++i) {
            const auto image = Scenes::Create("Place", sheet).Add<Image>();
            image->SetPicture(_pictures[static_cast<std::size_t>(i)]);
            auto& rect = Rect::Of(image->Object());
            // Rows count from the bottom, so the first place gets the highest row and appears at
            // the top left.
            const float column = static_cast<float>(i % Columns), row = static_cast<float>(_rows - 1 - i / Columns), rows = static_cast<float>(_rows);
            rect.Fill();
            rect.SetAnchorMin({column / Columns, row / rows});
            rect.SetAnchorMax({(column + 1) / Columns, (row + 1) / rows});
        }
    }

    // Rounds up, so an odd last place gets its own row: 5 places need (5 + 1) / 2 = 3.
    const int _rows = (Places() + Columns - 1) / Columns;
    std::vector<Ref<Sprite>> _pictures;
    Vector2 _whole; // of the screen
    float _time = 0;
};

const Host::Show stadium("stadium", "a ball bowled and struck; stadium2, stadium3 and so on elsewhere", [] { open(1); });
// Leaves half a second after the last capture: 5 places give 5 * 3.8 + 0.5 = 19.5 seconds.
const Host::Show sheet(
    "stadiums", "all places on one sheet", [] { Scenes::Create("Sheet").Add<Sheet>(); }, Sheet::Places() * Sheet::SecondsEach + 0.5);
// The empty description keeps these shows out of the help. The count is read during static
// initialisation, before any show opens.
const std::vector<Host::Show> stadiumShows = [] {
    std::vector<Host::Show> shows;
    for (int level = 2; level <= View::ContentSystem::StadiumCount(); ++level)
        shows.emplace_back("stadium" + std::to_string(level), "", [level] { open(level); });
    return shows;
}();

}
