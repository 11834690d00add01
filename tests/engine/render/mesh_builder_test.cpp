#include "engine/render/mesh_builder.h"
#include <gtest/gtest.h>

using namespace Engine;

TEST(MeshBuilder, AllFacesPointOutwards) {
    MeshBuilder builder;
    builder.Place = Matrix4::Placed({3, 1, -2}, Quaternion::FromAngles({20, 130, 5}), {1, 2, 0.5f});
    for (const auto& [name, make] : std::vector<std::pair<const char*, std::function<void()>>>{{"box", [&] { builder.Box({1, 2, 3}); }},
                                                                                              {"tube", [&] { builder.Tube(1, 0.5f, 2); }},
                                                                                              {"ball", [&] { builder.Ball(1); }},
                                                                                              {"disc", [&] { builder.Disc(1); }}}) {
        make();
        const auto mesh = builder.Take();
        ASSERT_FALSE(mesh->Indices.empty());
        for (std::size_t i = 0; i < mesh->Indices.size(); i += 3) {
            const auto &a = mesh->Vertices.at(mesh->Indices[i]), &b = mesh->Vertices.at(mesh->Indices[i + 1]),
                       &c = mesh->Vertices.at(mesh->Indices[i + 2]);
            const Vector3 face = Cross(b.Position - a.Position, c.Position - a.Position);
            if (face.Length() < 1e-5f) continue; // rounding can leave a triangle without area at a pole of a ball
            for (const auto& corner : {a, b, c}) EXPECT_GT(Dot(face.Normalised(), corner.Normal), 0.5f) << name << " " << i;
        }
    }
    EXPECT_TRUE(builder.Take()->Vertices.empty());
}

/// Shaders read "flat" values from a triangle's last corner. If the two triangles of a face had different last corners, there would be a visible seam
/// between the triangles.
TEST(MeshBuilder, BothTrianglesOfAFaceEndAtTheSameCorner) {
    MeshBuilder builder;
    builder.Sheet({}, {1, 0, 0}, {0, 1, 0});
    const auto corners = builder.Take()->Indices;
    ASSERT_EQ(corners.size(), 6u);
    EXPECT_EQ(corners[2], corners[5]);
}
