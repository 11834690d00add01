/*
 * Checks Smooth on three meshes from MeshBuilder: shared round normals must bulge the surface,
 * separate normals must keep it flat, and triangles on the excluded bone must not be split.
 */
#include "engine/render/smooth_mesh.h"
#include "engine/render/mesh_builder.h"
#include <algorithm>
#include <gtest/gtest.h>

using namespace Engine;

// Must differ from the builder's default Bone, which the first two tests rely on to get their
// triangles smoothed.
static constexpr int FlatBone = 1;

TEST(SmoothMesh, AnOctahedronWithRoundNormalsBecomesNearlyASphere) {
    MeshBuilder builder;
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f})
            for (const float z : {-1.f, 1.f}) builder.Soft({{x, 0, 0}, {x, 0, 0}, {}}, {{0, y, 0}, {0, y, 0}, {}}, {{0, 0, z}, {0, 0, z}, {}});
    const auto fine = Smooth(*builder.Take(), FlatBone, 4);
    // Level 4 cuts each of the 8 faces into 4 * 4 triangles, giving 384 indices.
    EXPECT_EQ(fine->Indices.size(), 3u * 8 * 4 * 4);
    for (const auto& vertex : fine->Vertices) {
        EXPECT_GT(vertex.Position.Length(), 0.78f); // on a flat side, some vertices would be only 0.61 from the centre
        EXPECT_LT(vertex.Position.Length(), 1.01f);
    }
}

TEST(SmoothMesh, EdgesWithSeparateNormalsStaySharp) {
    MeshBuilder builder;
    builder.Box({2, 2, 2});
    const auto fine = Smooth(*builder.Take(), FlatBone, 4);
    for (const auto& vertex : fine->Vertices) {
        const Vector3 at = vertex.Position;
        // The largest coordinate is 1 across a face, but would drop below 1 at a rounded edge.
        EXPECT_NEAR(std::max({std::abs(at.X), std::abs(at.Y), std::abs(at.Z)}), 1, 1e-4f) << "a vertex isn't on the surface of the box";
    }
}

TEST(SmoothMesh, TrianglesOfTheFlatBoneStayUnchanged) {
    MeshBuilder builder;
    builder.Bone = FlatBone;
    builder.Ball(1);
    const auto ball = builder.Take();
    EXPECT_EQ(Smooth(*ball, FlatBone, 4)->Indices.size(), ball->Indices.size());
}
