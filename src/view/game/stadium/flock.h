#pragma once
#include "engine/world/camera.h"

namespace View {

using Engine::Matrix4;
using Engine::Vector3;

/// Pigeons on the outfield. They stand still while the ball approaches the bat. After a hit or a miss, they fly up and circle in front of the stands,
/// slowly rising. They avoid the path of the ball and never appear large in front of a camera. All birds are one mesh, with one joint for each body
/// and two for each wing.
class Flock final : public Engine::Component {
public:
    /// Puts the birds back on the grass, the visible ones at new positions.
    void Settle();
    /// Makes the birds stand still and look up, while the ball approaches the bat.
    void Watch() { _isWatching = true; }
    void FlyUp();
    /// Called with the player's camera in each frame. Some birds sit in the direction of the hit ball and fly up when the ball is near.
    void SeeFrom(const Engine::Camera& camera, Vector3 ball);

private:
    void OnCreate() override;
    void OnFrame(float seconds) override;

    struct Bird {
        Vector3 Home, Wheels;            // `Home`: position on the grass; `Wheels`: centre of the bird's circles
        float Turn, Moment, Delay, Size; // `Moment`: phase 0..1; `Delay`: seconds until the bird takes off
    };
    void sitBefore(Vector3 ball);
    Matrix4 onGrass(const Bird& bird) const;
    Vector3 way(const Bird& bird, float flown) const;
    /// Scale of a bird, 0..1. It is 0 if the bird would cover more than a twentieth of the width of the camera's image, or the ball in the middle of
    /// the image.
    float shown(Vector3 place, float wide) const;
    void addFlying(std::vector<Matrix4>& joints, const Bird& bird, float flown) const;
    std::vector<Matrix4> joints() const;

    std::vector<Bird> _birds;
    std::uint32_t _balls = 0;
    std::vector<Matrix4> _toRest; // transforms the positions of a bird's vertices to the bird's own coordinates
    Vector3 _eye, _right;
    float _least = 1; // distance in metres at which an object 1 m wide appears as large as a bird may appear
    bool _isWatching = false, _isBeforeBall = false;
    // `_picking`: clock of the movements on the grass, in seconds; `_looking`: how much the birds look up, 0..1; `_flown`: seconds since they flew
    // up, -1: on the grass
    float _picking = 0, _looking = 0, _flown = -1;
};

}
