#pragma once
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "view/game/cricketers/cricketer_look.h"
#include "view/game/cricketers/cricketer_moves.h"

namespace View {

/// One jointed cricketer. His `Animator` says what he does; this shows it, dressed as his card wants.
class Cricketer final : public Engine::Component {
public:
    /// Reads what all of them are made from. Else who comes first waits for it: in a match that is the first over.
    static void Prepare();
    /// As soon as it is known who plays, also while he is hidden.
    void Dress(std::uint32_t cardID, Team team);
    /// Bats or bowls with the other hand.
    void SetMirrored(bool mirrored) { _mirrored = mirrored; }
    /// Stands still as on his card, or in another pose, whatever his animator does, and looks along +z. A camera before `Face` sees head and shoulders.
    void PoseForPortrait(std::string pose = {});

    /// For whoever is seen as large as a screen is high: his corners are rounded off, at four times as many triangles.
    void Refine();

    /// Leads his bat to where it meets the ball, a place in the world, `seconds` from now. Call it once the stroke is chosen, at least
    /// `ReachSeconds` before. The stroke itself still comes from the animator; the next one begins without it.
    void ReachFor(Vector3 ball, float seconds);
    static constexpr float ReachSeconds = 0.2f;

    /// Turns his head to it, as far as a neck can. Call it in each frame in which there is something to see. Who shows a face of his own is busy.
    void Watch(Vector3 place) { _watched = place; }

    /// How a ball that is there and flies so will pass him: metres to his right, how high it flies, and seconds until then (z).
    Vector3 Passes(Vector3 ball, Vector3 velocity) const;
    /// A camera that flies over him lets go of him before only his head, or his bat, stands above the picture's lower edge. Is he still seen?
    /// None: he may stand as near as he likes.
    bool LeaveAtEdgeOf(const Engine::Camera* camera);

    /// A bowler has the ball in his hand until he lets it go; false: not even then.
    void SetHeldBallVisible(bool isVisible) { _showsBall = isVisible; }
    /// Back to where his object stands, after a move has carried him away.
    void ResetFigure() { _way = 0; }

    /// Where his bowling hand, the middle of his blade, or his face is in the world.
    Vector3 Hand() const { return at(CricketerBone::HandR, {0, 0.01f, 0}); }
    Vector3 Blade() const { return at(CricketerBone::Bat, {0, BladeMiddle, 0}); }
    Vector3 Face() const { return at(CricketerBone::Head, {0, 0.15f, 0}); }
    /// How far the blade is from a place in the world.
    float FromBlade(Vector3 place) const;

private:
    struct Meeting {
        Vector3 Ball;
        float Seconds; // left; below 0: ago
        std::string Stroke{}; // that this is for
        Posture Lacking{};
    };
    static constexpr float AfterReach = 0.3f; // seconds until the stroke is its own again
    static constexpr float BladeFrom = 0.24f, BladeTo = 0.72f, BladeMiddle = 0.5f; // from the middle of the handle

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
    std::map<std::string, Engine::Ref<Engine::Mesh>> _fine; // by mood: rounding him takes too long for a frame in which his face changes
    float _way = 0; // metres from where he was placed
    mutable std::optional<Meeting> _meeting;
    std::optional<Vector3> _watched; // in this frame
    Vector3 _gaze{0, 0, 1};          // as he himself stands
    float _gazes = 0;                // how much of his head's turn is that: 0..1
    mutable std::vector<Engine::Matrix4> _bones; // in this frame, once somebody has looked
    Engine::Ref<CricketerMoves> _moves;
    Engine::Ref<CricketerLooks> _looks;
    Engine::Ref<CricketerShape> _shape;
    RestingJoints _rest;
    Engine::Handle<Engine::Animator> _animator;
    Engine::Handle<Engine::MeshRenderer> _renderer;
};

}
