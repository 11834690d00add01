#pragma once
#include "engine/render/painter.h"

namespace Engine {

/// Combines shapes into one mesh. `Place`, `Tint` and `Bone` apply to the shapes added afterwards.
class MeshBuilder {
public:
    Matrix4 Place;
    Colour Tint;
    int Bone = 0;

    /// A box centred at the origin.
    void Box(Vector3 size);
    /// Rotates an outline (distance from the axis, height) about the y axis. List the points of an outer side from bottom to top. Bends below 60
    /// degrees are shaded smoothly. U runs around the axis, v along the outline.
    void Turned(const std::vector<Vector2>& outline, int sides = 12);
    /// A closed cylinder or cone whose lower end is at the origin.
    void Tube(float radiusBelow, float radiusAbove, float height, int sides = 12);
    void Ball(float radius, int sides = 12);
    /// A horizontal disc at height 0.
    void Disc(float radius, int sides = 48) { Turned({{radius, 0}, {0, 0}}, sides); }
    /// A flat quad, visible from the side where its corners run clockwise.
    void Face(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Vector2 uvMin = {0, 0}, Vector2 uvMax = {1, 1});
    struct Corner {
        Vector3 Place, Normal;
        Colour Tint;
    };
    /// A triangle with its own normals and tints, visible from the side where its corners run clockwise.
    void Soft(const Corner& one, const Corner& two, const Corner& three);
    /// A parallelogram, visible from the side where `right` points right and `up` points up.
    void Sheet(Vector3 corner, Vector3 right, Vector3 up, Vector2 uvMin = {0, 0}, Vector2 uvMax = {1, 1});

    /// Sets the tint of all vertices so far to the result of `tintOf`.
    void Repaint(auto&& tintOf) {
        for (MeshVertex& corner : _mesh->Vertices) corner.Tint = tintOf(corner);
    }
    /// Sets the normals of all vertices so far.
    void TurnNormals(auto&& normalOf) {
        for (MeshVertex& corner : _mesh->Vertices) corner.Normal = normalOf(corner).Normalised();
    }
    /// Sets the texture coordinates of all vertices so far.
    void Lay(auto&& uvOf) {
        for (MeshVertex& corner : _mesh->Vertices) corner.Uv = uvOf(corner);
    }
    bool IsEmpty() const { return _mesh->Indices.empty(); }
    /// Returns the mesh and starts a new one.
    Ref<Mesh> Take() { return std::exchange(_mesh, std::make_shared<Mesh>()); }

private:
    std::uint32_t add(Vector3 position, Vector3 normal, Vector2 uv);
    void quad(std::uint32_t lowerLeft, std::uint32_t upperLeft, std::uint32_t upperRight, std::uint32_t lowerRight);

    Ref<Mesh> _mesh = std::make_shared<Mesh>();
};

}
