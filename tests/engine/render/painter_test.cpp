#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/render/gl_painter.h"
#include "engine/render/picture_page.h"
#include "engine/render/text_shaper.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/world/effects.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

constexpr Vector2 Size{320, 200};

/// All tests share a painter, because opening it is slow.
class PainterTest : public testing::Test {
protected:
    static void SetUpTestSuite() { painter = std::make_shared<GlPainter>("test", Size, true); }
    static void TearDownTestSuite() { painter.reset(); }

    template <class F> Ref<Texture> paint(F fill, Vector2 size = Size) {
        painter->Begin(size);
        fill(*painter);
        painter->End();
        return painter->Capture();
    }
    static inline Ref<GlPainter> painter;
};

/// Returns the colour of a pixel. y counts upwards.
Colour at(const Texture& picture, int x, int y) {
    const auto* pixel = &picture.Pixels()[4 * ((picture.Height - 1 - y) * picture.Width + x)];
    return {pixel[0] / 255.f, pixel[1] / 255.f, pixel[2] / 255.f};
}
bool isLike(Colour a, Colour b, float most = 0.03f) { return std::abs(a.R - b.R) < most && std::abs(a.G - b.G) < most && std::abs(a.B - b.B) < most; }

const Colour Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1}, White;

UiDraw box(Vector2 min, Vector2 max, Colour tint, Ref<const Texture> picture = nullptr) {
    UiDraw draw;
    draw.Picture = std::move(picture);
    draw.Vertices = {{min, {0, 1}, tint}, {{max.X, min.Y}, {1, 1}, tint}, {max, {1, 0}, tint}, {{min.X, max.Y}, {0, 0}, tint}};
    draw.Indices = {0, 1, 2, 0, 2, 3};
    return draw;
}

/// A cube with edges of 1 metre, around the origin.
Ref<Mesh> cube() {
    auto mesh = std::make_shared<Mesh>();
    for (const Vector3 side : {Vector3{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}}) {
        // Left-handed coordinates: seen from outside, the cross product of outwards and up points right.
        const Vector3 up = side.Y != 0 ? Vector3{0, 0, 1} : Vector3{0, 1, 0}, right = Cross(side, up);
        const auto first = static_cast<std::uint32_t>(mesh->Vertices.size());
        for (const auto& [x, y] : {std::pair{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}})
            mesh->Vertices.push_back({side * 0.5f + right * x + up * y, side, {x + 0.5f, 0.5f - y}, {}, 0});
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh->Indices.push_back(first + corner);
    }
    return mesh;
}
MeshDraw thing(const Ref<const Mesh>& shape, Vector3 place, Colour tint, Vector3 scale = {1, 1, 1}) {
    MeshDraw draw;
    draw.Shape = shape;
    draw.Place = Matrix4::Placed(place, {}, scale);
    draw.Tint = tint;
    return draw;
}
/// A camera at (0, 2, -6) that looks forward and slightly down.
CameraDraw camera() {
    CameraDraw draw;
    draw.View = Matrix4::Placed({0, 2, -6}, Quaternion::FromAngles({15, 0, 0}), {1, 1, 1}).Inverse();
    draw.Projection = Matrix4::Perspective(50, Size.X / Size.Y, 0.1f, 500);
    return draw;
}

Ref<Texture> plain(int width, int height, Bytes colour) {
    Bytes pixels;
    for (int i = 0; i < width * height; ++i) pixels.insert(pixels.end(), colour.begin(), colour.end());
    return std::make_shared<Texture>(width, height, std::move(pixels));
}

/// Without a window, frames are painted only when they are captured, so `Sweep` must first paint the old frame.
TEST_F(PainterTest, ASweepTransitionReplacesTheOldFrameFromLeftToRight) {
    const auto pass = [](Colour colour, float seconds) {
        App::Step(seconds);
        painter->Begin(Size);
        painter->Add(box({0, 0}, Size, colour));
        painter->End();
    };
    pass(Red, 0.1f);
    painter->Sweep(0.2f);
    pass(Blue, 0.1f);
    const auto half = painter->Capture();
    EXPECT_TRUE(isLike(at(*half, 1, 100), Blue));
    EXPECT_TRUE(isLike(at(*half, static_cast<int>(Size.X) - 2, 100), Red));
    EXPECT_EQ(painter->Painted().CanvasDraws, 2);
    pass(Blue, 0.15f);
    EXPECT_TRUE(isLike(at(*painter->Capture(), 100, 100), Blue));
    EXPECT_EQ(painter->Painted().CanvasDraws, 1);
}

/// A rectangle that shows an image from a texture that several images share.
UiDraw boxFromPage(Vector2 min, Vector2 max, const Ref<Texture>& picture) {
    const auto place = PicturePlace::Of(picture);
    auto draw = box(min, max, White, place.Picture);
    for (auto& corner : draw.Vertices) corner.Uv = place.UvMin + corner.Uv * place.UvSize;
    return draw;
}

TEST_F(PainterTest, SmallImagesShareATextureAndKeepTheirEdges) {
    const auto red = plain(50, 30, {255, 0, 0, 255}), green = plain(120, 30, {0, 255, 0, 255}), large = plain(600, 4, {0, 0, 255, 255});
    EXPECT_EQ(PicturePlace::Of(red).Picture, PicturePlace::Of(green).Picture);
    EXPECT_EQ(PicturePlace::Of(large).Picture, large);
    const auto picture = paint([&](Painter& p) {
        p.Add(boxFromPage({0, 0}, {100, 100}, red));
        p.Add(boxFromPage({100, 0}, {115, 4}, green)); // drawn at 1/8 of its size: its neighbours on the shared texture must not be visible
    });
    for (const int x : {0, 50, 99}) EXPECT_TRUE(isLike(at(*picture, x, x), Red)) << x;
    for (const int x : {100, 107, 114}) EXPECT_TRUE(isLike(at(*picture, x, 0), Green)) << x;
}

/// An object with a deleted image may still fade out, so other images use the image's place only later.
TEST_F(PainterTest, ThePlaceOfADeletedImageOnASharedTextureIsReusedLater) {
    Clock::Set({});
    auto red = plain(50, 30, {255, 0, 0, 255});
    const Vector2 room = PicturePlace::Of(red).UvMin;
    red.reset();
    const auto blue = plain(50, 30, {0, 0, 255, 255});
    EXPECT_NE(PicturePlace::Of(blue).UvMin, room);
    Clock::Advance(2);
    const auto next = plain(50, 30, {0, 0, 255, 255});
    EXPECT_EQ(PicturePlace::Of(next).UvMin, room);
    EXPECT_TRUE(isLike(at(*paint([&](Painter& p) { p.Add(boxFromPage({0, 0}, {50, 30}, next)); }), 25, 15), Blue));
    Clock::UseSystem();
}

TEST_F(PainterTest, CanvasDrawsAreBlendedInOrderAndClipped) {
    const auto picture = paint([](Painter& p) {
        p.Add(box({0, 0}, {160, 200}, Red));
        p.Add(box({0, 0}, {80, 200}, Blue));
        p.Add(box({100, 0}, {160, 200}, {0, 1, 0, 0.5f}));
        auto cut = box({200, 0}, {320, 200}, White);
        cut.Clip = {200, 0, 60, 100};
        p.Add(cut);
    });
    EXPECT_TRUE(isLike(at(*picture, 40, 100), Blue));
    EXPECT_TRUE(isLike(at(*picture, 90, 100), Red));
    EXPECT_TRUE(isLike(at(*picture, 130, 100), {0.5f, 0.5f, 0}));
    EXPECT_TRUE(isLike(at(*picture, 230, 50), White));
    EXPECT_FALSE(isLike(at(*picture, 230, 150), White));
    EXPECT_FALSE(isLike(at(*picture, 290, 50), White));
}

/// A `LivePicture` is drawn between the objects below and above it, and is transparent where its camera sees nothing.
TEST_F(PainterTest, ALivePictureIsDrawnInCanvasOrderAndShowsMovingObjects) {
    const auto live = std::make_shared<LivePicture>(100, 100);
    live->Camera = camera();
    live->Camera.Projection = Matrix4::Perspective(50, 1, 0.1f, 500);
    const auto look = [&](float x) {
        live->Meshes = {thing(cube(), {x, 0.5f, 0}, Green)};
        return paint([&](Painter& p) {
            p.Add(camera()); // this camera's scene is drawn behind all canvases
            p.Add(box({0, 0}, {200, 200}, Red));
            auto shown = box({50, 50}, {150, 150}, White, live);
            for (auto& corner : shown.Vertices) corner.Uv.Y = 1 - corner.Uv.Y; // v runs upwards in a `LivePicture`
            p.Add(shown);
            p.Add(box({100, 50}, {110, 150}, Blue));
        });
    };
    const auto isGreen = [](Colour colour) { return colour.G > 0.2f && colour.R < 0.1f; };
    const auto there = look(0), gone = look(-1.5f);
    EXPECT_TRUE(isGreen(at(*there, 95, 100)));
    EXPECT_TRUE(isLike(at(*there, 105, 100), Blue));
    for (const int corner : {52, 148}) EXPECT_TRUE(isLike(at(*there, corner, corner), Red)) << corner;
    EXPECT_FALSE(isGreen(at(*gone, 95, 100)));
    EXPECT_TRUE(isGreen(at(*gone, 68, 100)));
}

TEST_F(PainterTest, PaintedCountsOnlyTheDrawCallsOfTheLastFrame) {
    paint([](Painter& p) {
        p.Add(camera());
        p.Add(thing(cube(), {}, Red));
    });
    EXPECT_GT(painter->Painted().Draws, 0);
    paint([](Painter& p) { p.Add(box({0, 0}, {160, 200}, Red)); });
    EXPECT_EQ(painter->Painted().Draws, 0);
    EXPECT_EQ(painter->Painted().CanvasDraws, 1);
}

TEST_F(PainterTest, MasksCanBeNested) {
    const auto shape = [](Painter& p, Vector2 min, Vector2 max, UiDraw::Mask masking, int depth) {
        auto draw = box(min, max, White);
        draw.Masking = masking;
        draw.MaskDepth = depth;
        p.Add(draw);
    };
    const auto picture = paint([&](Painter& p) {
        using enum UiDraw::Mask;
        shape(p, {0, 0}, {100, 200}, Begin, 0);
        shape(p, {50, 0}, {150, 200}, Begin, 1);
        auto held = box({0, 0}, Size, Red);
        held.MaskDepth = 2;
        p.Add(held);
        shape(p, {50, 0}, {150, 200}, End, 2);
        held = box({0, 0}, {320, 100}, Green);
        held.MaskDepth = 1;
        p.Add(held);
        shape(p, {0, 0}, {100, 200}, End, 1);
        p.Add(box({300, 0}, {320, 200}, Blue));
    });
    EXPECT_TRUE(isLike(at(*picture, 75, 150), Red)) << "the content of a nested mask is missing where both masks overlap";
    EXPECT_FALSE(isLike(at(*picture, 25, 150), Red));
    EXPECT_FALSE(isLike(at(*picture, 125, 150), Red));
    EXPECT_TRUE(isLike(at(*picture, 25, 50), Green));
    EXPECT_FALSE(isLike(at(*picture, 125, 50), Green));
    EXPECT_TRUE(isLike(at(*picture, 310, 150), Blue)) << "a mask still clips an image that was drawn after the mask's end";
}

TEST_F(PainterTest, DistantObjectsFadeIntoTheColourOfTheHorizon) {
    const auto greenAt = [&](float distance, bool hasAir) {
        const auto picture = paint([&](Painter& p) {
            Light light;
            if (hasAir) light.Over = Air{Green, Green, 0, 40};
            p.Add(light);
            auto ahead = camera();
            ahead.View = {};
            p.Add(ahead);
            p.Add(thing(cube(), {0, 0, distance}, Red, Vector3{1, 1, 1} * distance));
        });
        return at(*picture, 160, 100).G;
    };
    EXPECT_LT(greenAt(200, false), 0.02f);
    EXPECT_LT(greenAt(4, true), 0.2f);
    EXPECT_GT(greenAt(200, true), 0.6f);
}

/// The shader must move each vertex in proportion to its distance from the paper's centre. Otherwise, the paper would become a long strip.
TEST_F(PainterTest, PaperIsShrunkButNotDistortedCloseToTheCamera) {
    const auto object =
        Scenes::Create(Template::Read("Confetti\n  Particles\n    Burst = 9\n    Life = 9\n    Speed = 0\n    Gravity = 0\n    Size = 1\n", "test"));
    object.SetPosition({0, 0, 6});
    const auto particles = object.Get<Particles>();
    particles->Play();
    for (int i = 0; i < 25; ++i) App::Step(0.02f); // until the pieces have their full size

    constexpr Vector2 Large{1600, 1000};
    const auto picture = paint(
        [&](Painter& p) {
            auto ahead = camera();
            ahead.View = {};
            ahead.Above = ahead.Horizon = Green; // the paper is white
            p.Add(ahead);
            p.Add(particles->Draw());
        },
        Large);
    int covered = 0; // number of pixels that show paper
    float farthest = 0; // greatest distance of such a pixel from the centre of the image
    for (int y = 0; y < picture->Height; ++y)
        for (int x = 0; x < picture->Width; ++x) {
            if (at(*picture, x, y).R < 0.4f) continue;
            ++covered;
            farthest = std::max(farthest, (Vector2{static_cast<float>(x), static_cast<float>(y)} - Large / 2).Length());
        }
    EXPECT_GT(covered, 100);
    EXPECT_LT(farthest, 30);
    Scenes::Clear();
    App::Reset();
}

TEST_F(PainterTest, ImagesAreDrawnUprightAndCanBeGreyed) {
    Bytes halves;
    for (int i = 0; i < 8 * 8; ++i) halves.insert(halves.end(), {255, std::uint8_t(i < 32 ? 0 : 255), 0, 255}); // red above, yellow below
    const auto texture = std::make_shared<Texture>(8, 8, halves);
    const auto grey = std::make_shared<Material>();
    grey->Look = "Greyed";
    const auto picture = paint([&](Painter& p) {
        p.Add(box({0, 0}, {100, 200}, White, texture));
        auto greyed = box({100, 0}, {200, 200}, Green);
        greyed.Shading = grey;
        p.Add(greyed);
    });
    EXPECT_TRUE(isLike(at(*picture, 50, 170), Red));
    EXPECT_TRUE(isLike(at(*picture, 50, 30), {1, 1, 0}));
    const Colour greyed = at(*picture, 150, 100);
    EXPECT_NEAR(greyed.R, greyed.G, 0.01f);
}

TEST_F(PainterTest, GlassIsInvisibleWhereItHasFadedOut) {
    const auto glass = std::make_shared<Material>();
    glass->Look = "Glass";
    const auto picture = paint([&](Painter& p) {
        p.Add(box({0, 0}, {100, 200}, White));
        auto pane = box({0, 0}, {100, 200}, Red);
        pane.Shading = glass;
        pane.Fade = {100, 20, 0, 0}; // fades out from y = 80 to y = 100
        p.Add(pane);
    });
    EXPECT_TRUE(isLike(at(*picture, 50, 40), Red));
    EXPECT_TRUE(isLike(at(*picture, 50, 150), White));
}

TEST_F(PainterTest, LettersAreDrawn) {
    const auto letters = ShapeText("H", {.Size = 150, .Bold = true}, {});
    const Glyph& glyph = letters.Glyphs[0];
    const Vector2 size = glyph.Max - glyph.Min;
    const auto picture = paint([&](Painter& p) {
        auto letter = box({0, 0}, size, White, glyph.Page);
        const Vector2 uv[] = {{glyph.UvMin.X, glyph.UvMax.Y}, glyph.UvMax, {glyph.UvMax.X, glyph.UvMin.Y}, glyph.UvMin};
        for (int i = 0; i < 4; ++i) letter.Vertices[i].Uv = uv[i];
        letter.IsGlyphs = true;
        p.Add(letter);
    });
    const auto on = [&](float x, float y) { return at(*picture, static_cast<int>(size.X * x), static_cast<int>(size.Y * y)).R > 0.9f; };
    EXPECT_TRUE(on(0.12f, 0.8f) && on(0.5f, 0.5f) && on(0.88f, 0.2f)) << "the strokes of the letter H are missing";
    EXPECT_FALSE(on(0.5f, 0.8f) || on(0.5f, 0.2f)) << "the gaps of the letter H are filled";
}

TEST_F(PainterTest, TheBlueAsRedLookRecoloursBlueShirtsButNotSkin) {
    const auto theirs = std::make_shared<Material>();
    theirs->Look = "BlueAsRed";
    const Colour shirt{0.11f, 0.41f, 1}, skin{0.78f, 0.52f, 0.3f}, cap{0.6f, 0.4f, 0.95f}, inLight{0.32f, 0.62f, 0.99f};
    const auto picture = paint([&](Painter& p) {
        float x = 0;
        for (const Colour& colour : {shirt, skin, cap, inLight}) {
            auto draw = box({x, 0}, {x + 80, 200}, colour);
            draw.Shading = theirs;
            p.Add(draw);
            x += 80;
        }
    });
    const Colour changed = at(*picture, 40, 100);
    EXPECT_TRUE(changed.R > 0.8f && changed.G < 0.3f && changed.B < 0.3f);
    EXPECT_TRUE(isLike(at(*picture, 120, 100), skin));
    EXPECT_TRUE(isLike(at(*picture, 200, 100), cap)) << "the violet of a cap was recoloured like the blue of a shirt";
    const Colour lit = at(*picture, 280, 100);
    EXPECT_TRUE(lit.R > 0.8f && lit.G < 0.45f && lit.B < 0.45f) << "a blue shirt in bright light wasn't recoloured";
}

TEST_F(PainterTest, NearObjectsHideDistantObjectsAndTheSky) {
    const auto shape = cube();
    const auto picture = paint([&](Painter& p) {
        p.Add(camera());
        p.Add(thing(shape, {0, 1, 0}, Red));
        p.Add(thing(shape, {0, 1, 4}, Green, {4, 2, 1}));
        p.Add(thing(shape, {2.2f, 1, 0}, White));
        p.Add(thing(shape, {-4, 50, 4}, Red, {1, 100, 1})); // a mast: only its lower end is in the image
    });
    const Colour middle = at(*picture, 160, 110), side = at(*picture, 125, 145), sky = at(*picture, 20, 195), mast = at(*picture, 71, 150);
    EXPECT_GT(middle.R, 0.3f);
    EXPECT_LT(middle.G, 0.1f);
    EXPECT_GT(side.G, 0.3f);
    EXPECT_LT(side.R, 0.1f);
    EXPECT_GT(sky.B, sky.R);
    EXPECT_GT(mast.R, mast.B + 0.2f) << "an object disappears if its middle is outside the image";
    // x points to the right, so the white cube is on the right side of the image.
    const auto isWhite = [](Colour c) { return std::abs(c.R - c.B) < 0.15f && c.R > 0.2f; };
    EXPECT_TRUE(isWhite(at(*picture, 255, 100)));
}

/// `_Farther` sorts a transparent mesh as if it were this many metres farther away. `_Through` draws it even if other meshes hide it.
TEST_F(PainterTest, MaterialsCanDrawAMeshBehindFartherMeshesOrInFrontOfNearerMeshes) {
    const auto shape = cube();
    const auto middle = [&](const char* nearLook, const char* nearValue, const char* farValue) {
        const auto picture = paint([&](Painter& p) {
            const auto add = [&](float z, Colour tint, const char* look, const char* value) {
                const auto material = std::make_shared<Material>();
                material->Look = look;
                material->Set(value, 100);
                auto draw = thing(shape, {0, 1, z}, tint, {4, 4, 1});
                draw.Shading = material;
                p.Add(draw);
            };
            p.Add(camera());
            add(0, Blue, nearLook, nearValue);
            add(4, Red, "Soft", farValue);
        });
        return at(*picture, 160, 110);
    };
    EXPECT_TRUE(isLike(middle("Soft", "", ""), Blue));
    EXPECT_TRUE(isLike(middle("Soft", "_Farther", ""), Red));
    EXPECT_TRUE(isLike(middle("Unlit", "", ""), Blue));
    EXPECT_TRUE(isLike(middle("Unlit", "", "_Through"), Red));
}

TEST_F(PainterTest, EachCameraDrawsItsLayersInItsArea) {
    const auto shape = cube();
    const auto picture = paint([&](Painter& p) {
        auto left = camera(), right = camera();
        left.Area = {0, 0, 0.5f, 1};
        left.Layers = 1u << 15;
        right.Area = {0.5f, 0, 0.5f, 1};
        right.Layers = 1u << 16;
        p.Add(right);
        p.Add(left);
        auto mine = thing(shape, {0, 1, 0}, Red), theirs = thing(shape, {0, 1, 0}, Blue);
        mine.Layer = 15;
        theirs.Layer = 16;
        p.Add(mine);
        p.Add(theirs);
    });
    EXPECT_GT(at(*picture, 80, 110).R, 0.3f);
    EXPECT_LT(at(*picture, 80, 110).B, 0.1f);
    EXPECT_GT(at(*picture, 240, 110).B, 0.3f);
    EXPECT_LT(at(*picture, 240, 110).R, 0.1f);
}

TEST_F(PainterTest, BonesMoveTheirVerticesAndShadowsFallOnTheGround) {
    auto jointed = cube();
    for (auto& vertex : jointed->Vertices) vertex.Bone = 1;
    const auto ground = thing(cube(), {0, -0.5f, 0}, White, {60, 1, 60});
    const auto scene = [&](bool castsShadow) {
        return paint([&](Painter& p) {
            p.Add(camera());
            Light light;
            light.Direction = {0, -1, 0};
            p.Add(light);
            p.Add(ground);
            auto draw = thing(jointed, {0, 0, 0}, Red);
            draw.Bones = {{}, Matrix4::Placed({-1.5f, 1.5f, 0}, {}, {1, 1, 1})};
            draw.CastsShadow = castsShadow;
            p.Add(draw);
        });
    };
    const auto dark = scene(true), light = scene(false);
    // Returns the pixel at which a point of the world appears.
    const auto pixel = [](Vector3 point) {
        const Vector3 at = (camera().Projection * camera().View).Point(point);
        return std::pair{static_cast<int>((at.X + 1) / 2 * Size.X), static_cast<int>((at.Y + 1) / 2 * Size.Y)};
    };
    const auto [x, y] = pixel({-1.5f, 1.5f, -0.5f});
    EXPECT_GT(at(*light, x, y).R, 2 * at(*light, x, y).G);
    const auto [sx, sy] = pixel({-1.5f, 0, 0});
    EXPECT_LT(at(*dark, sx, sy).G, 0.75f * at(*light, sx, sy).G);
    const auto [fx, fy] = pixel({1.5f, 0, 0});
    EXPECT_TRUE(isLike(at(*dark, fx, fy), at(*light, fx, fy)));
}

/// Skin between two joints follows both joints. An outline separates a figure from the background, but not if the camera's area on the screen is
/// small.
TEST_F(PainterTest, VerticesFollowTwoBonesAndFiguresHaveAnOutline) {
    auto skin = cube();
    const auto nose = cube(); // a smaller cube in front of the skin: only the figure as a whole has an outline
    for (const std::uint32_t corner : nose->Indices) skin->Indices.push_back(corner + static_cast<std::uint32_t>(skin->Vertices.size()));
    for (auto vertex : nose->Vertices) {
        vertex.Position = vertex.Position * 0.4f + Vector3{0, 0, -0.5f};
        skin->Vertices.push_back(vertex);
    }
    for (auto& vertex : skin->Vertices) {
        vertex.OtherBone = 1;
        vertex.OtherShare = 0.5f;
    }
    const auto scene = [&](float outline, Vector4 area, float side = 1) { // side -1: mirrored, like a left-handed player
        return paint([&](Painter& p) {
            auto eye = camera();
            eye.View = Matrix4::Placed({0.6f, 0, -2.2f}, {}, {1, 1, 1}).Inverse();
            eye.Above = eye.Horizon = White;
            eye.Area = area;
            p.Add(eye);
            auto draw = thing(skin, {}, Red, {0.6f, 0.6f, 0.6f});
            for (const float joint : {0, 2}) draw.Bones.push_back(Matrix4::Placed({joint, 0, 0}, {}, {side, 1, 1}));
            draw.Outline = outline;
            p.Add(draw);
        });
    };
    const auto darkBeside = [](const Texture& picture) { // counts dark pixels from the middle to the right
        int dark = 0;
        for (int x = 160; x < 220; ++x) dark += at(picture, x, 100).R < 0.45f;
        return dark;
    };
    const auto plain = scene(0, {0, 0, 1, 1}), lined = scene(3, {0, 0, 1, 1}), leftHanded = scene(3, {0, 0, 1, 1}, -1);
    for (const auto& picture : {plain, lined, leftHanded})
        for (int x = 160; x < 185; ++x)
            EXPECT_GT(at(*picture, x, 100).R, 3 * at(*picture, x, 100).G)
                << "the skin isn't between both joints, or the nose has an outline, at x = " << x;
    EXPECT_EQ(darkBeside(*plain), 0);
    EXPECT_GE(darkBeside(*lined), 1);
    EXPECT_EQ(darkBeside(*scene(3, {0.3f, 0.3f, 0.4f, 0.4f})), 0);
}

TEST_F(PainterTest, AnObjectIsVisibleWithEveryMaterialLook) {
    const auto shape = cube();
    const auto texture = std::make_shared<Texture>(2, 2, Bytes(16, 255));
    const auto empty = paint([&](Painter& p) { p.Add(camera()); });
    for (const char* look : {"Lit", "Ground", "Water", "Unlit", "Afloat", "Cutout", "Soft", "Pieces", "Additive", "Greyed", "Rope", "Crowd", "Board",
                             "Ring", "unheard of"})
        for (const bool hasPicture : {false, true}) {
            const auto material = std::make_shared<Material>();
            material->Look = look;
            material->Set("_Colour", Green);
            material->Set("_TimeInput", 0.1f);
            if (hasPicture) material->Picture = texture;
            auto draw = thing(shape, {0, 1, 0}, White);
            draw.Shading = material;
            const auto shown = paint([&](Painter& p) {
                p.Add(camera());
                p.Add(draw);
            });
            int seen = 0; // counted in the whole image, because objects with the look "Afloat" sway
            for (int x = 0; x < shown->Width; x += 4)
                for (int y = 0; y < shown->Height; y += 4) seen += !isLike(at(*shown, x, y), at(*empty, x, y), 0.01f);
            EXPECT_GT(seen, 20) << look << (hasPicture ? " with an image" : " without an image");
        }
}

TEST_F(PainterTest, TheMapImageOfTheGroundDefinesWhereTheGrassIsMown) {
    const auto material = std::make_shared<Material>();
    material->Look = "Ground";
    material->Set("_Tint", Colour{1, 1, 1, 0}); // alpha 0: lawn
    material->Set("_Middle", Vector4{0, 0, 60, 0});
    material->Set("_Far", Colour{1, 1, 1, 0});
    material->Set("_Grass", Colour{0, 0.3f, 0});
    material->Set("_Mown", Colour{0, 0.6f, 0});
    material->Picture = plain(1, 1, {128, 128, 128, 255});
    material->Map = std::make_shared<Texture>(2, 1, Bytes{0, 0, 0, 255, 255, 0, 0, 255}); // dark lane on the left, light one on the right
    auto lawn = thing(cube(), {0, 0, 0}, White, {40, 0.1f, 40});
    lawn.Shading = material;
    const auto picture = paint([&](Painter& p) {
        p.Add(camera());
        p.Add(lawn);
    });
    EXPECT_GT(at(*picture, 300, 20).G, 1.5f * at(*picture, 20, 20).G);
}

TEST_F(PainterTest, ConfettiDisappearsCloseToTheCamera) {
    const auto material = std::make_shared<Material>();
    material->Look = "Pieces";
    const auto paper = cube();
    for (auto& vertex : paper->Vertices) vertex.Uv = {2, 2}; // u = 2: the particle is drawn in its own colour
    const auto redAt = [&](float distance) {
        const auto picture = paint([&](Painter& p) {
            auto ahead = camera();
            ahead.View = {};
            ahead.Above = ahead.Horizon = Green;
            p.Add(ahead);
            auto piece = thing(paper, {0, 0, distance}, Red, {1, 1, 0.01f});
            piece.Shading = material;
            p.Add(piece);
        });
        return at(*picture, 160, 100).R;
    };
    EXPECT_GT(redAt(5), 0.97f);
    EXPECT_LT(redAt(1.5f), 0.03f);
}

/// Each object sways with its own phase. The alpha of its vertices contains this phase instead of the transparency.
TEST_F(PainterTest, FloatingObjectsSwayAndAreOpaque) {
    const auto material = std::make_shared<Material>();
    material->Look = "Afloat";
    const auto shownAt = [&](float phase) {
        auto shape = cube();
        for (auto& vertex : shape->Vertices) vertex.Tint = Colour{1, 0, 0, phase};
        const auto picture = paint([&](Painter& p) {
            auto ahead = camera();
            ahead.View = {};
            p.Add(ahead);
            auto draw = thing(shape, {0, 0, 9}, White);
            draw.Shading = material;
            p.Add(draw);
        });
        for (int y = 0; y < picture->Height; ++y)
            for (int x = 0; x < picture->Width; ++x)
                if (isLike(at(*picture, x, y), Red)) return std::pair{x, y};
        return std::pair{-1, -1};
    };
    App::Step(0); // each painted frame adds the length of the last step to the time
    const auto one = shownAt(0.2f), other = shownAt(0.25f);
    App::Step(3);
    const auto later = shownAt(0.2f);
    for (const auto& place : {one, other, later}) EXPECT_GE(place.first, 0) << "the object isn't visible";
    EXPECT_GT(std::abs(one.first - other.first) + std::abs(one.second - other.second), 10);
    EXPECT_NE(one, later) << "the object doesn't move";
}

TEST_F(PainterTest, ChangedMeshesAreUploadedAgainAndDeletedMeshesAreFreed) {
    const auto freeUnused = [&] {
        for (int i = 0; i < 30; ++i) paint([](Painter&) {}); // the painter frees unused objects in every 30th frame
    };
    freeUnused(); // frees the objects of earlier tests
    const auto before = painter->Uploaded();
    auto shape = cube();
    auto texture = std::make_shared<Texture>(1, 1, Bytes{255, 255, 255, 255});
    const auto scene = [&](Painter& p) {
        p.Add(camera());
        p.Add(thing(shape, {0, 1, 0}, Red));
        p.Add(box({0, 0}, {10, 10}, White, texture));
    };
    EXPECT_GT(at(*paint(scene), 160, 110).R, 0.3f);
    for (auto& vertex : shape->Vertices) vertex.Position.X += 50;
    ++shape->Change;
    const Colour uncovered = at(*paint(scene), 160, 110);
    EXPECT_LT(uncovered.R, uncovered.B) << "the mesh is still drawn at its old place";
    EXPECT_EQ(painter->Uploaded(), before + 2);
    shape.reset();
    texture.reset();
    freeUnused();
    EXPECT_LE(painter->Uploaded(), before);
}

TEST_F(PainterTest, AnImageFileIsReadAgainOnlyWhenTheImageMovesToASharedTexture) {
    for (const bool isWhole : {true, false}) { // a damaged file is drawn in white, and not read again
        Bytes file = plain(2, 2, {0, 255, 0, 255})->ToPng();
        if (!isWhole) file.resize(file.size() / 2);
        int reads = 0;
        const Ref<const Texture> picture = Texture::Open([&] { return ++reads, file; }); // decodes only the image's size
        const auto shown = [&](const Ref<const Texture>& from) {
            return at(*paint([&](Painter& p) { p.Add(box({0, 0}, Size, White, from)); }), 1, 199);
        };
        for (int frame = 0; frame < 3; ++frame) EXPECT_TRUE(isLike(shown(picture), isWhole ? Green : White));
        EXPECT_EQ(reads, 2) << "the file wasn't read exactly twice: for the image's size, and for its pixels";
        const auto place = PicturePlace::Of(picture);
        shown(place.Picture); // uploads the pixels that `Of` has read
        EXPECT_EQ(place.Picture == picture, !isWhole);
        EXPECT_EQ(reads, isWhole ? 3 : 2);
    }
}

TEST_F(PainterTest, EachFrameHasTheCurrentSizeOfTheScreen) {
    const auto larger = paint([](Painter& p) { p.Add(box({400, 300}, {500, 400}, Red)); }, {500, 400});
    EXPECT_EQ(larger->Width, 500);
    EXPECT_EQ(larger->Height, 400);
    EXPECT_TRUE(isLike(at(*larger, 450, 350), Red));
    EXPECT_EQ(paint([](Painter&) {})->Width, 320);
}

/// Compares multisampling within the graphics chip (if the driver supports it) with multisampling in a separate buffer. Also checks that nothing of
/// the last frame remains after a change of size.
TEST(SmoothEdgesTest, BothKindsOfMultisamplingGiveTheSameImage) {
    App::Step(0); // stops the clouds, because the compared images are painted at different times
    const auto show = [](GlPainter& painter, Vector2 size) {
        const auto figure = std::make_shared<LivePicture>(static_cast<int>(size.X / 2), static_cast<int>(size.Y / 2));
        figure->Camera = camera();
        figure->Meshes = {thing(cube(), {0.3f, 1, 0}, Green)};
        painter.Begin(size);
        auto beside = camera();
        beside.Area = {0.6f, 0.6f, 0.3f, 0.3f};
        beside.Order = 1;
        painter.Add(camera());
        painter.Add(beside);
        painter.Add(thing(cube(), {0, 1, 0}, Red, {2, 1, 1}));
        for (const auto masking : {UiDraw::Mask::Begin, UiDraw::Mask::None, UiDraw::Mask::End}) {
            const bool isShape = masking != UiDraw::Mask::None;
            auto draw = box(size * 0.1f, size * (isShape ? 0.5f : 0.7f), White, isShape ? nullptr : figure);
            draw.Masking = masking;
            draw.MaskDepth = masking == UiDraw::Mask::Begin ? 0 : 1;
            painter.Add(draw);
        }
        painter.End();
        return painter.Capture()->Pixels();
    };
    const auto paint = [&](const char* mayStayInChip, Vector2 first, Vector2 second) {
        setenv("GL_EXT_multisampled_render_to_texture", mayStayInChip, 1); // SDL reads this variable to check for the extension
        GlPainter painter("test", first, true);
        const Bytes pixels = show(painter, first);
        return std::pair{pixels, show(painter, second)};
    };
    const Vector2 wide{500, 100};
    const auto [inChip, wideInChip] = paint("1", Size, wide);
    const auto [wideBeside, beside] = paint("0", wide, Size);
    unsetenv("GL_EXT_multisampled_render_to_texture");
    EXPECT_EQ(inChip, beside);
    EXPECT_EQ(wideInChip, wideBeside);
}

}
