#pragma once
#include "engine/render/painter.h"

namespace Engine {

/// Puts shapes together into one mesh. What is set before a shape holds for it and for those after it.
class MeshBuilder {
public:
    Matrix4 Place;
    Colour Tint;
    int Bone = 0;

    /// Around the origin.
    void Box(Vector3 size);
    /// Turns an outline (distance from the axis, height), from below to above on the outside, about the y axis. Bends below 60 degrees look
    /// round, others are edges. U runs round, v up the outline.
    void Turned(const std::vector<Vector2>& outline, int sides = 12);
    /// Stands on the origin, closed at both ends.
    void Tube(float radiusBelow, float radiusAbove, float height, int sides = 12);
    void Ball(float radius, int sides = 12);
    /// Flat, on the ground.
    void Disc(float radius, int sides = 48) { Turned({{radius, 0}, {0, 0}}, sides); }
    /// Flat between four corners; seen from the side where they run clockwise.
    void Face(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Vector2 uvMin = {0, 0}, Vector2 uvMax = {1, 1});
    struct Corner {
        Vector3 Place, Normal;
        Colour Tint;
    };
    /// Light and tints flow over its edges; seen from the side where its corners run clockwise.
    void Soft(const Corner& one, const Corner& two, const Corner& three);
    /// A sheet from a corner along two edges; seen from the side where `right` runs right and `up` runs up.
    void Sheet(Vector3 corner, Vector3 right, Vector3 up, Vector2 uvMin = {0, 0}, Vector2 uvMax = {1, 1});

    /// Gives each corner so far the tint that `tintOf` tells for it.
    void Repaint(auto&& tintOf) {
        for (MeshVertex& corner : _mesh->Vertices) corner.Tint = tintOf(corner);
    }
    /// The same for its normal.
    void TurnNormals(auto&& normalOf) {
        for (MeshVertex& corner : _mesh->Vertices) corner.Normal = normalOf(corner).Normalised();
    }
    /// The same for its place in a picture or pattern.
    void Lay(auto&& uvOf) {
        for (MeshVertex& corner : _mesh->Vertices) corner.Uv = uvOf(corner);
    }
    bool IsEmpty() const { return _mesh->Indices.empty(); }
    /// The mesh so far; the next one begins empty.
    Ref<Mesh> Take() { return std::exchange(_mesh, std::make_shared<Mesh>()); }

private:
    std::uint32_t add(Vector3 position, Vector3 normal, Vector2 uv);
    void quad(std::uint32_t lowerLeft, std::uint32_t upperLeft, std::uint32_t upperRight, std::uint32_t lowerRight);

    Ref<Mesh> _mesh = std::make_shared<Mesh>();
};

}
