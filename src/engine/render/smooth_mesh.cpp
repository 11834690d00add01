#include "engine/render/smooth_mesh.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>

namespace Engine {

namespace {

/// A position in tenths of a millimetre, 21 bits per axis.
using Place = std::uint64_t;
Place placeOf(Vector3 at) {
    const auto part = [](float metres) { return static_cast<Place>(std::lround(metres * 1e4f)) & 0x1FFFFF; };
    return part(at.X) << 42 | part(at.Y) << 21 | part(at.Z);
}
struct EdgeHash {
    std::size_t operator()(const std::pair<Place, Place>& edge) const { return edge.first * 1'000'003 ^ edge.second; }
};

/// For each edge, the normals at its first end: one per triangle that shares the edge.
using Ends = std::unordered_map<std::pair<Place, Place>, std::vector<Vector3>, EdgeHash>;

/// For each vertex on the border of an open surface, such as an eyebrow or a lip: its neighbours along this border.
using Rims = std::unordered_map<Place, std::vector<Vector3>>;

using Triangle = std::array<const MeshVertex*, 3>;

/// Returns the triangle whose corners begin at `index` in the mesh's indices.
Triangle triangleAt(const Mesh& mesh, std::size_t index) {
    const auto corner = [&](std::size_t i) { return &mesh.Vertices[mesh.Indices[i]]; };
    return {corner(index), corner(index + 1), corner(index + 2)};
}

Ends endsOf(const Mesh& mesh) {
    Ends ends;
    ends.reserve(mesh.Indices.size() * 2);
    for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
        const Triangle corners = triangleAt(mesh, i);
        for (std::size_t a = 0; a < 3; ++a)
            for (std::size_t b = 0; b < 3; ++b)
                if (a != b) ends[{placeOf(corners[a]->Position), placeOf(corners[b]->Position)}].push_back(corners[a]->Normal);
    }
    return ends;
}

Rims rimsOf(const Mesh& mesh, const Ends& ends) {
    Rims rims;
    for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
        const Triangle corners = triangleAt(mesh, i);
        for (std::size_t a = 0; a < 3; ++a) {
            const Vector3 from = corners[a]->Position, to = corners[(a + 1) % 3]->Position;
            if (ends.at({placeOf(from), placeOf(to)}).size() > 1) continue;
            rims[placeOf(from)].push_back(to);
            rims[placeOf(to)].push_back(from);
        }
    }
    return rims;
}

/// Returns the control point near `from` of the curved edge, a cubic Bezier curve. Gives the same result for both triangles that share the edge.
Vector3 controlPoint(const Ends& ends, const Rims& rims, const MeshVertex& from, const MeshVertex& to) {
    const auto& normals = ends.at({placeOf(from.Position), placeOf(to.Position)});
    const Vector3 way = to.Position - from.Position;
    if (normals.size() == 1) { // the edge is on a border
        const auto& beside = rims.at(placeOf(from.Position));
        if (beside.size() != 2) return from.Position + way * (1.f / 3); // several borders meet here, so the edge stays straight
        const Vector3 before = from.Position - (placeOf(beside[0]) == placeOf(to.Position) ? beside[1] : beside[0]);
        const bool isRound = Dot(before.Normalised(), way.Normalised()) > 0.6f; // false: the border turns by more than 53 degrees, as at a corner
        return from.Position + (isRound ? (before.Normalised() + way.Normalised()).Normalised() * way.Length() : way) * (1.f / 3);
    }
    Vector3 sum, other = normals.front(); // `other`: the normal that differs most from the first one
    float least = 1; // cosine of the angle between these two
    for (const Vector3 normal : normals) {
        sum += normal;
        if (const float same = Dot(normals.front(), normal); same < least) {
            least = same;
            other = normal;
        }
    }
    Vector3 along;
    if (least > 0.9f) { // a smooth surface: the edge begins at a right angle to its normal
        const Vector3 up = sum.Normalised();
        along = way - up * Dot(way, up);
    } else { // a sharp edge: it begins along the line in which both sides meet
        const Vector3 edge = Cross(normals.front(), other).Normalised();
        along = edge * Dot(way, edge);
        if (along.Length() < 0.7f * way.Length()) along = way; // the edge ends at a corner, so it isn't curved here
    }
    return from.Position + along * (1.f / 3);
}

/// Interpolates the bones of three vertices and keeps the two with the largest weights.
void setBones(MeshVertex& point, const Triangle& corners, const std::array<float, 3>& shares) {
    std::array<std::pair<float, int>, 6> sorted; // pairs of a weight and its bone; weights are negative, so that the largest comes first
    auto end = sorted.begin();
    const auto add = [&](int bone, float share) {
        const auto known = std::find_if(sorted.begin(), end, [&](const auto& one) { return one.second == bone; });
        if (known == end) *end++ = {0.f, bone};
        known->first -= share;
    };
    for (int i = 0; i < 3; ++i) {
        add(corners[i]->Bone, shares[i] * (1 - corners[i]->OtherShare));
        add(corners[i]->OtherBone, shares[i] * corners[i]->OtherShare);
    }
    std::sort(sorted.begin(), end);
    if (end - sorted.begin() == 1) *end = {0.f, sorted.front().second};
    point.Bone = sorted[0].second;
    point.OtherBone = sorted[1].second;
    point.OtherShare = sorted[1].first / (sorted[0].first + sorted[1].first);
}

/// Adds the triangles between the vertices of a divided triangle. The vertices begin at `first`, in rows of `steps` + 1 to 1 vertices.
void addIndices(Mesh& fine, std::uint32_t first, std::uint32_t steps) {
    std::uint32_t at = first;
    for (std::uint32_t row = 0; row < steps; ++row, ++at)
        for (std::uint32_t column = 0; column < steps - row; ++column, ++at) {
            const std::uint32_t above = at + steps + 1 - row;
            for (const std::uint32_t p : {at, above, at + 1}) fine.Indices.push_back(p);
            if (column + 1 < steps - row)
                for (const std::uint32_t p : {above, above + 1, at + 1}) fine.Indices.push_back(p);
        }
}

/// Replaces a triangle by a curved surface, a cubic Bezier triangle, whose edges are divided into `steps`.
void addCurved(Mesh& fine, const Triangle& corners, const Ends& ends, const Rims& rims, int steps) {
    // The control points: two on each edge, and one in the centre.
    std::array<std::array<Vector3, 3>, 3> controls;
    Vector3 edges, middle;
    for (int a = 0; a < 3; ++a) {
        middle += corners[a]->Position * (1.f / 3);
        for (int b = 0; b < 3; ++b)
            if (a != b) edges += (controls[a][b] = controlPoint(ends, rims, *corners[a], *corners[b])) * (1.f / 6);
    }
    const Vector3 centre = edges + (edges - middle) * 0.5f;
    const auto first = static_cast<std::uint32_t>(fine.Vertices.size());
    for (int row = 0; row <= steps; ++row)
        for (int column = 0; column <= steps - row; ++column) {
            const float v = static_cast<float>(row) / static_cast<float>(steps), w = static_cast<float>(column) / static_cast<float>(steps);
            const std::array<float, 3> shares{1 - v - w, v, w};
            MeshVertex& point = fine.Vertices.emplace_back();
            point.Position = centre * (6 * shares[0] * shares[1] * shares[2]);
            const float part = w / std::max(v + w, 0.01f); // at the first corner, v and w are 0
            point.Tint = Colour::Mix(corners[0]->Tint, Colour::Mix(corners[1]->Tint, corners[2]->Tint, part), v + w);
            for (int a = 0; a < 3; ++a) {
                point.Position += corners[a]->Position * (shares[a] * shares[a] * shares[a]);
                for (int b = 0; b < 3; ++b)
                    if (a != b) point.Position += controls[a][b] * (3 * shares[a] * shares[a] * shares[b]);
                point.Normal += corners[a]->Normal * shares[a];
                point.Uv += corners[a]->Uv * shares[a];
            }
            point.Normal = point.Normal.Normalised();
            setBones(point, corners, shares);
        }
    addIndices(fine, first, static_cast<std::uint32_t>(steps));
}

}

Ref<Mesh> Smooth(const Mesh& mesh, int flatBone, int steps) {
    const Ends ends = endsOf(mesh);
    const Rims rims = rimsOf(mesh, ends);
    auto fine = std::make_shared<Mesh>();
    fine->Vertices.reserve(mesh.Indices.size() / 3 * static_cast<std::size_t>((steps + 1) * (steps + 2) / 2));
    fine->Indices.reserve(mesh.Indices.size() * static_cast<std::size_t>(steps * steps));
    for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
        const Triangle corners = triangleAt(mesh, i);
        if (std::ranges::all_of(corners, [&](const MeshVertex* one) { return one->Bone == flatBone; })) {
            for (const MeshVertex* one : corners) {
                fine->Indices.push_back(static_cast<std::uint32_t>(fine->Vertices.size()));
                fine->Vertices.push_back(*one);
            }
        } else {
            addCurved(*fine, corners, ends, rims, steps);
        }
    }
    return fine;
}

}
