#pragma once
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "view/game/cricketers/cricketer_look.h"
#include "view/game/cricketers/cricketer_moves.h"

namespace View {

/// A jointed figure of a cricketer. Shows the states of its `Animator`, with the appearance of a card.
class Cricketer final : public Engine::Component {
public:
    /// Loads the data shared by all figures in advance. Otherwise the first figure loads it, which would delay the first over.
    static void Prepare();
    /// Sets card and team. Call it as early as possible, even while he is hidden.
    void Dress(std::uint32_t cardID, Team team);
    /// True: bats or bowls with the other hand.
    void SetMirrored(bool mirrored) { _mirrored = mirrored; }
    /// Holds the pose of his card's portrait, or `pose`, regardless of his animator, and faces +z. A camera in front of `Face` shows head and
    /// shoulders.
    void PoseForPortrait(std::string pose = {});

    /// Rounds the mesh, for figures as high as the screen. Needs four times as many triangles.
    void Refine();

    /// Corrects the shot that the animator plays, so that the bat meets the ball at this world position `seconds` from now. Call it when the shot is
    /// chosen, at least `ReachSeconds` before the contact. The next shot isn't affected.
    void ReachFor(Vector3 ball, float seconds);
    static constexpr float ReachSeconds = 0.2f;

    /// Turns his head towards a world position. Call it in each frame. Has no effect while an animation has its own expression.
    void Watch(Vector3 place) { _watched = place; }

    /// How a ball with this position and velocity will pass him. x: metres to his right; y: its maximum height in metres; z: seconds until it passes,
    /// 0 if it flies away from him.
    Vector3 Passes(Vector3 ball, Vector3 velocity) const;
    /// Hides him if a camera flies over him and only his upper part is in the picture. Returns whether he is visible. `camera` null: always visible.
    bool LeaveAtEdgeOf(const Engine::Camera* camera);

    /// False: no ball in the bowler's hand, even before he releases it.
    void SetHeldBallVisible(bool isVisible) { _showsBall = isVisible; }
    /// Returns him to his object's position, after an animation has moved him.
    void ResetFigure() { _way = 0; }

    /// World positions of his bowling hand, the middle of his bat's blade, and his face.
    Vector3 Hand() const { return at(CricketerBone::HandR, {0, 0.01f, 0}); }
    Vector3 Blade() const { return at(CricketerBone::Bat, {0, BladeMiddle, 0}); }
    Vector3 Face() const { return at(CricketerBone::Head, {0, 0.15f, 0}); }
    /// Distance between the blade and a point in the world.
    float FromBlade(Vector3 place) const;

private:
    struct Meeting {
        Vector3 Ball;
        float Seconds; // seconds until the contact; negative: after it
        std::string Stroke{}; // the shot for which `Lacking` was calculated
        Posture Lacking{};
    };
    static constexpr float AfterReach = 0.3f; // seconds after the contact in which the correction fades out
    static constexpr float BladeFrom = 0.24f, BladeTo = 0.72f, BladeMiddle = 0.5f; // in metres from the middle of the handle

    void OnCreate() override;
    void OnLateFrame() override;
    void dress();
    Posture now() const;
    Posture meeting(Posture posture, Vector3 ball) const;
    void follow(float seconds);
    void turnHead(Posture& posture) const;
    float blink() const;
    const Posture& lacking() const;
    bool isMirrored() const;
    const std::string& mood() const;
    const std::string& portrait() const { return _pose.empty() ? look().Portrait : _pose; }
    Engine::Matrix4 size() const;
    const std::vector<Engine::Matrix4>& bones() const;
    const CricketerLook& look() const { return _looks->Of(static_cast<std::uint32_t>(_card.Get())); }
    CricketerBuild build() const;
    Vector3 at(CricketerBone::Place bone, Vector3 inside) const { return _object.ToWorld().Point(bones()[bone].Point(inside)); }

    Engine::Field<CricketerRole> _role{this, "Role", CricketerRole::Batter};
    Engine::Field<int> _card{this, "Card", 0};
    Engine::Field<Team> _team{this, "Team", Team::Mine};
    Engine::Field<bool> _mirrored{this, "Mirrored", false};
    std::string _dressedMood, _pose;
    bool _isDressedMirrored = false, _isPortrayed = false, _showsBall = true, _isFine = false;
    std::map<std::string, Engine::Ref<Engine::Mesh>> _fine; // rounded meshes by expression, cached because rounding takes longer than a frame
    float _way = 0; // distance from his object, in metres, along z
    mutable std::optional<Meeting> _meeting;
    std::optional<Vector3> _watched; // position that he looks at in this frame
    Vector3 _gaze{0, 0, 1};          // direction of his gaze in his own coordinates
    float _gazes = 0;                // weight of the gaze, 0..1
    mutable std::vector<Engine::Matrix4> _bones; // cached for this frame
    Engine::Ref<CricketerMoves> _moves;
    Engine::Ref<CricketerLooks> _looks;
    Engine::Ref<CricketerShape> _shape;
    RestingJoints _rest;
    Engine::Handle<Engine::Animator> _animator;
    Engine::Handle<Engine::MeshRenderer> _renderer;
};

}
