#pragma once
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "view/game/cricketers/cricketer_look.h"
#include "view/game/cricketers/cricketer_moves.h"

namespace View {

/// The figure of a cricketer, with the appearance that belongs to a card. Shows the current animation of its `Animator`.
class Cricketer final : public Engine::Component {
public:
    /// Loads the data shared by all figures in advance. Otherwise, the first figure would load it and delay the first over.
    static void Prepare();
    /// Sets the card and the team. Call it early, even while the figure is hidden, because it creates the figure's mesh.
    void Dress(std::uint32_t cardID, Team team);
    /// True: bats or bowls with the left hand.
    void SetMirrored(bool mirrored) { _mirrored = mirrored; }
    /// Shows the pose of the card's portrait, or `pose`, and ignores the animator. The figure faces +z. A camera in front of `Face` shows head and
    /// shoulders.
    void PoseForPortrait(std::string pose = {});

    /// Rounds the mesh, for figures as high as the screen. The mesh then has up to four times as many triangles.
    void Refine();

    /// Corrects the shot that the animator plays, so that the bat meets the ball at this world position `seconds` from now. Call it when the shot is
    /// chosen, if possible `ReachSeconds` before the contact. The next shot isn't affected.
    void ReachFor(Vector3 ball, float seconds);
    static constexpr float ReachSeconds = 0.2f;
    /// Time of the contact in a shot's animation, in seconds. Matches can play the animation faster.
    static constexpr float StruckAt = 0.5f;

    /// Turns the head towards a world position. Call it in each frame. Has no effect while an animation has its own expression.
    void Watch(Vector3 place) { _watched = place; }

    /// How a ball with this position and velocity will pass the cricketer. x: distance in metres to his right, or to the left of a left-handed
    /// bowler; y: the ball's maximum height in metres; z: seconds until the ball passes, 0 if it flies away from him.
    Vector3 Passes(Vector3 ball, Vector3 velocity) const;
    /// Hides the cricketer if the camera's image would show only his upper part, because the camera flies over him. Returns whether he is visible.
    /// `camera` null: always visible.
    bool LeaveAtEdgeOf(const Engine::Camera* camera);

    /// False: no ball in the bowler's hand, even before he releases it.
    void SetHeldBallVisible(bool isVisible) { _showsBall = isVisible; }
    /// Moves the figure back to its object's position, after an animation has moved it away.
    void ResetFigure() { _offsetZ = 0; }

    /// World positions of the bowling hand, the middle of the bat's blade, and the face.
    Vector3 Hand() const { return at(CricketerBone::HandR, {0, 0.01f, 0}); }
    Vector3 Blade() const { return at(CricketerBone::Bat, {0, BladeMiddle, 0}); }
    Vector3 Face() const { return at(CricketerBone::Head, {0, 0.15f, 0}); }
    /// Distance between the blade and a point in the world.
    float FromBlade(Vector3 place) const;

private:
    struct Meeting {
        Vector3 Ball;
        float Seconds; // until the contact; negative: after the contact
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
    Engine::Matrix4 placement() const;
    Engine::Matrix4 toWorld() const { return _object.ToWorld() * placement(); }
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
    /// Rounded meshes by expression, and whether the figure is mirrored. Cached, because rounding takes longer than a frame.
    std::map<std::pair<std::string, bool>, Engine::Ref<Engine::Mesh>> _fine;
    float _offsetZ = 0; // distance of the figure from its object along z, in metres
    mutable std::optional<Meeting> _meeting;
    std::optional<Vector3> _watched; // position at which the cricketer looks in this frame
    Vector3 _gaze{0, 0, 1};          // direction of the gaze in the figure's coordinates
    float _gazes = 0;                // weight of the gaze, 0..1
    mutable std::vector<Engine::Matrix4> _bones; // cached for this frame
    Engine::Ref<CricketerMoves> _moves;
    Engine::Ref<CricketerLooks> _looks;
    Engine::Ref<CricketerShape> _shape;
    RestingJoints _rest;
    Engine::Handle<Engine::Animator> _animator;
    Engine::Handle<Engine::MeshRenderer> _renderer; // null until the figure becomes visible for the first time
};

}
