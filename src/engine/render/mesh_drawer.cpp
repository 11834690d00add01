#include "engine/render/mesh_drawer.h"
#include "engine/render/cloud_picture.h"
#include "engine/render/shaders/board.h"
#include "engine/render/shaders/cricketer.h"
#include "engine/render/shaders/crowd.h"
#include "engine/render/shaders/ground.h"
#include "engine/render/shaders/lines.h"
#include "engine/render/shaders/lit.h"
#include "engine/render/shaders/pieces.h"
#include "engine/render/shaders/plain.h"
#include "engine/render/shaders/ring.h"
#include "engine/render/shaders/shared.h"
#include "engine/render/shaders/sky.h"
#include "engine/render/shaders/water.h"
#include "engine/render/soft_spots.h"

namespace Engine {

/// The shaders and settings for a material's look, such as "Lit".
struct MeshDrawer::Recipe {
    const char *Vertex, *Fragment, *Switches = "";
    bool IsBlended = false;
};

namespace {

/// Share of the screen, 0..1. Cameras that don't cover more than this share draw no outlines or shadows.
constexpr float LeastDetailedArea = 0.25f;
constexpr float FarthestSecondShadow = 15; // metres; farther figures have no second shadow, to save triangles
constexpr float ThickestLine = 0.012f; // metres; maximum thickness of outlines. Without it, the outlines of distant figures would be too thick

float determinant(const Matrix4& m) { return Dot(Cross({m.M[0], m.M[1], m.M[2]}, {m.M[4], m.M[5], m.M[6]}), {m.M[8], m.M[9], m.M[10]}); }

/// The visible space of a camera: six planes whose normals point inwards.
struct Frustum {
    Vector4 Planes[6];
    explicit Frustum(const Matrix4& m) {
        for (int i = 0; i < 6; ++i) {
            const float sign = i % 2 ? -1.f : 1.f;
            const auto part = [&](int column) { return m.M[column * 4 + 3] + sign * m.M[column * 4 + i / 2]; };
            Planes[i] = {part(0), part(1), part(2), part(3)};
            const float length = Vector3{Planes[i].X, Planes[i].Y, Planes[i].Z}.Length();
            Planes[i] = {Planes[i].X / length, Planes[i].Y / length, Planes[i].Z / length, Planes[i].W / length};
        }
    }
    bool Meets(Vector3 middle, float radius) const {
        return std::all_of(std::begin(Planes), std::end(Planes), [&](Vector4 p) { return Dot({p.X, p.Y, p.Z}, middle) + p.W > -radius; });
    }
};

const Material& plain() {
    static const Material one;
    return one;
}
const Material& materialOf(const MeshDraw& draw) { return draw.Shading ? *draw.Shading : plain(); }
bool liesFlat(const Material& material) { return material.Look == "Ground" || material.Look == "Water"; }

/// The light for cricketers, less coloured than on the ground. Otherwise faces would be blue at night.
Light onCricketers(Light light) {
    const auto mix = [](Colour colour, Colour grey) {
        const float mean = (colour.R + colour.G + colour.B) / 3;
        return Colour::Mix(colour, Colour{mean, mean, mean} * grey, 0.6f);
    };
    light.Sun = mix(light.Sun, {1.08f, 1, 0.88f});
    light.Sky = mix(light.Sky, {0.92f, 0.98f, 1.12f});
    light.Ground = mix(light.Ground, {0.92f, 0.98f, 1.12f});
    return light;
}

}

MeshDrawer::MeshDrawer(Uploads& uploads) : _uploads(uploads) {
    // These two settings aren't changed for each mesh, because older phones compile a shader again for each value with which it is used.
    glFrontFace(GL_CW);
    glDepthFunc(GL_LEQUAL);
    glGenVertexArrays(1, &_noCorners);
}

/// Creates the textures of clouds and noise. Called when a scene with a sky is first drawn, because the 3D figures in the menu don't need these
/// textures.
void MeshDrawer::makePictures() {
    _spots = NewSoftSpots();
    _clouds = NewClouds();
}

void MeshDrawer::Prepare() {
    const auto line = std::make_shared<Mesh>(); // a degenerate triangle that passes every visibility test
    for (const float end : {-1e6f, -1e6f, 1e6f}) line->Vertices.push_back({.Position = {end, 0, 0}});
    line->Indices = {0, 1, 2};
    // Older phones compile a shader again for each setting of the depth test. `through`: 1 turns it off, 0 leaves it on, as for this look in a match.
    for (const auto& [look, through] : {std::pair{"Pieces", 0}, {"Ring", 0}, {"Soft", 1}}) {
        const auto material = std::make_shared<Material>();
        material->Look = look;
        material->Set("_Through", through);
        MeshDraw draw;
        draw.Shape = line;
        draw.Shading = material;
        _meshes.push_back(draw);
    }
}

void MeshDrawer::Begin() {
    _cameras.clear();
    _meshes.clear();
    _light = {};
    _painted = {}; // reset here, because `Draw` isn't called in frames without cameras
}

/// Returns the look with this name, or "Lit" if the name is unknown. Compiles its shaders at the first call.
MeshDrawer::Look& MeshDrawer::lookFor(const std::string& name, bool isJointed) {
    using namespace Shaders;
    static const std::map<std::string, Recipe> Recipes = {
        {"Lit", {LitVertex, LitFragment}},
        {"Cutout", {LitVertex, LitFragment, "#define CUTOUT\n"}},
        {"Greyed", {LitVertex, LitFragment, "#define GREYED\n"}},
        {"Rope", {LitVertex, LitFragment}},
        {"Crowd", {CrowdVertex, CrowdFragment}},
        {"Ground", {GroundVertex, GroundFragment}},
        {"Water", {WaterVertex, WaterFragment}},
        {"Board", {BoardVertex, BoardFragment}},
        {"Unlit", {PlainVertex, PlainFragment}},
        {"Afloat", {PlainVertex, PlainFragment, "#define AFLOAT\n"}},
        {"Soft", {PlainVertex, PlainFragment, "", true}},
        {"Additive", {PlainVertex, PlainFragment, "#define ADDITIVE\n", true}},
        {"Pieces", {PiecesVertex, PiecesFragment, "", true}},
        {"Ring", {RingVertex, RingFragment, "", true}},
        {"Shadow", {ShadowVertex, ShadowFragment, "", true}},
        {"Outline", {OutlineVertex, OutlineFragment}},
    };
    static const Recipe Cricketer = {CricketerVertex, CricketerFragment};
    const auto known = Recipes.find(name);
    const Recipe* recipe = known == Recipes.end() ? &Recipes.at("Lit") : &known->second;
    if (isJointed && recipe->Vertex == LitVertex) recipe = &Cricketer;
    const std::tuple key{recipe, isJointed};
    if (const auto made = _looks.find(key); made != _looks.end()) return made->second;
    const Gl::Program shaders(std::string(recipe->Switches) + (isJointed ? "#define JOINTED " + std::to_string(MostJoints) + "\n" : "") + Shared,
                              std::string(Corner) + recipe->Vertex, recipe->Fragment);
    shaders.Use();
    glUniform1i(shaders.At("uSpots"), 1);
    glUniform1i(shaders.At("uMap"), 3);
    return _looks.emplace(key, Look{shaders, recipe->IsBlended}).first->second;
}

void MeshDrawer::Draw(Vector2 screen, float time) {
    _time = time;
    ++_frame;
    if (!_spots && _hasSky) makePictures();
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, _spots);
    glActiveTexture(GL_TEXTURE2);
    glBindTexture(GL_TEXTURE_2D, _clouds);
    glActiveTexture(GL_TEXTURE0);
    std::stable_sort(_cameras.begin(), _cameras.end(), [](const auto& a, const auto& b) { return a.Order < b.Order; });
    const auto coversAll = [](const CameraDraw& camera) { return camera.Area == Vector4{0, 0, 1, 1}; };
    const auto last = std::find_if(_cameras.rbegin(), _cameras.rend(), coversAll);
    if (last != _cameras.rend()) _cameras.erase(_cameras.begin(), last.base() - 1); // removes cameras whose image would be covered completely
    glEnable(GL_SCISSOR_TEST);
    for (const auto& camera : _cameras) drawCamera(camera, screen);
    glDisable(GL_SCISSOR_TEST);
}

/// Draws a live picture with its own camera, meshes and light. Afterwards, restores the cameras, meshes and light of the frame.
void MeshDrawer::Draw(const LivePicture& picture, float time) {
    auto cameras = std::exchange(_cameras, {picture.Camera});
    auto meshes = std::exchange(_meshes, picture.Meshes);
    const Light light = std::exchange(_light, picture.Lit);
    _hasSky = false;
    Draw(Vector2{static_cast<float>(picture.Width), static_cast<float>(picture.Height)}, time);
    _hasSky = true;
    _cameras = std::move(cameras);
    _meshes = std::move(meshes);
    _light = light;
}

/// `isDetailed`: true if outlines and shadows are drawn.
MeshDrawer::SeenMeshes MeshDrawer::seenBy(const CameraDraw& camera, const Matrix4& toScreen, bool isDetailed) {
    const Frustum frustum(toScreen);
    SeenMeshes seen;
    for (const auto& draw : _meshes) {
        if (!draw.Shape || draw.Shape->Indices.empty() || !(camera.Layers >> (draw.Layer & 31) & 1)) continue;
        const auto& shape = _uploads.Get(draw.Shape);
        const auto& m = draw.Place.M;
        const float scale = std::max({Vector3{m[0], m[1], m[2]}.Length(), Vector3{m[4], m[5], m[6]}.Length(), Vector3{m[8], m[9], m[10]}.Length()});
        // Enlarges the bounds: moving joints can leave them, and a shadow can be visible although its object isn't.
        const float reach = draw.CastsShadow && isDetailed ? 4 : draw.Bones.empty() ? 1 : 2;
        const Vector3 middle = draw.Place.Point(shape.Middle);
        if (!frustum.Meets(middle, shape.Radius * scale * reach)) continue;
        const Material& material = materialOf(draw);
        Look& look = lookFor(material.Look, !draw.Bones.empty());
        const float depth = (toScreen * Vector4{middle.X, middle.Y, middle.Z, 1}).W;
        if (look.IsBlended || draw.Tint.A < 1) seen.Blended.push_back({&draw, &shape, &look, depth + material.Number("_Farther")});
        else seen.Solid.push_back({&draw, &shape, &look, depth});
    }
    // Draws ground and water after the other solid meshes, which cover much of them.
    std::stable_partition(seen.Solid.begin(), seen.Solid.end(), [](const Seen& one) { return !liesFlat(materialOf(*one.Draw)); });
    std::stable_sort(seen.Blended.begin(), seen.Blended.end(), [](const Seen& a, const Seen& b) { return a.Depth > b.Depth; });
    return seen;
}

void MeshDrawer::drawCamera(const CameraDraw& camera, Vector2 screen) {
    const auto pixel = [](float at) { return static_cast<GLint>(std::lround(at)); };
    const GLint x = pixel(camera.Area.X * screen.X), y = pixel(camera.Area.Y * screen.Y);
    const GLint width = pixel((camera.Area.X + camera.Area.Z) * screen.X) - x, height = pixel((camera.Area.Y + camera.Area.W) * screen.Y) - y;
    if (width <= 0 || height <= 0) return;
    glViewport(x, y, width, height);
    glScissor(x, y, width, height);
    // Clears the depth, because the camera's area may overlap that of the previous camera.
    if (&camera != &_cameras.front()) glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);

    const Matrix4 toScreen = camera.Projection * camera.View;
    _eye = camera.View.Inverse().Point({});
    _depth = camera.Projection.M[14];
    const bool isDetailed = camera.Area.Z * camera.Area.W > LeastDetailedArea;
    const SeenMeshes meshes = seenBy(camera, toScreen, isDetailed);

    glEnable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    for (const auto& seen : meshes.Solid) drawMesh(seen, toScreen);
    if (isDetailed) drawOutlines(meshes.Solid, toScreen, {static_cast<float>(width), static_cast<float>(height)}, camera.Projection.M[5]);
    glDepthMask(GL_FALSE);
    if (_hasSky) drawSky(camera, toScreen, {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height)});
    glEnable(GL_BLEND);
    if (isDetailed) drawShadows(meshes.Solid, toScreen);
    for (const auto& seen : meshes.Blended) {
        (materialOf(*seen.Draw).Number("_Through") > 0 ? glDisable : glEnable)(GL_DEPTH_TEST);
        drawMesh(seen, toScreen);
    }
    glDepthMask(GL_TRUE); // otherwise, `glClear` wouldn't clear the depth
}

void MeshDrawer::drawShape(const Uploads::Shape& shape, int times) {
    glBindVertexArray(shape.Array);
    glDrawElementsInstanced(GL_TRIANGLES, shape.Count, GL_UNSIGNED_INT, nullptr, times);
    ++_painted.Draws;
    _painted.Triangles += shape.Count / 3 * times;
}

void MeshDrawer::setPlace(const Look& look, const MeshDraw& draw) const {
    Gl::Set(look.Place, draw.Place);
    const auto& m = draw.Place.M;
    // The cofactor matrix transforms normals correctly even if the object is stretched. `side`: -1 if the object is mirrored, which also swaps front
    // and back faces.
    const float side = determinant(draw.Place) < 0 ? -1.f : 1.f;
    const Vector3 x{m[0], m[1], m[2]}, y{m[4], m[5], m[6]}, z{m[8], m[9], m[10]};
    const Vector3 a = Cross(y, z) * side, b = Cross(z, x) * side, c = Cross(x, y) * side;
    const float turn[9] = {a.X, a.Y, a.Z, b.X, b.Y, b.Z, c.X, c.Y, c.Z};
    glUniformMatrix3fv(look.Turn, 1, GL_FALSE, turn);
    const bool hasMirroredBones = !draw.Bones.empty() && determinant(draw.Bones.front()) < 0; // left-handed cricketers are mirrored
    // Doesn't change `glFrontFace` for mirrored meshes, because older phones would compile the shader again.
    glCullFace((side < 0) != hasMirroredBones ? GL_FRONT : GL_BACK);
    if (draw.Bones.empty()) return;
    float rows[MostJoints * 12];
    const std::size_t count = std::min<std::size_t>(draw.Bones.size(), MostJoints);
    for (std::size_t i = 0; i < count; ++i)
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 4; ++column) rows[i * 12 + row * 4 + column] = draw.Bones[i].M[column * 4 + row];
    glUniform4fv(look.Bones, static_cast<GLsizei>(3 * count), rows);
}

void MeshDrawer::setMaterial(const Look& look, const MeshDraw& draw) const {
    const Material& material = materialOf(draw);
    const bool isRope = material.Look == "Rope";
    const Colour tint = material.Get<Colour>("_Tint"); // for a rope, only the colour of its glow
    Gl::Set(look.Tint, isRope ? draw.Tint : draw.Tint * tint);
    Gl::Set(look.UvPlace, Vector4{material.TextureScale.X, material.TextureScale.Y, material.TextureOffset.X, material.TextureOffset.Y});
    const Colour glow = isRope ? tint : Colour{1, 0.7f, 0.25f};
    const float strength = isRope ? material.Number("_Brightness") * 0.25f : material.Number("_Zing") * (0.45f + 0.25f * std::sin(_time * 18));
    Gl::Set(look.Glow, Vector4{glow.R * strength, glow.G * strength, glow.B * strength, 0});
    glUniform1f(look.Time, _time);
    // Each of these groups belongs to few looks. The other shaders don't use its uniforms, so their locations are -1.
    if (look.Amplitude >= 0) {
        glUniform1f(look.Amplitude, material.Number("_Amplitude"));
        glUniform1f(look.Speed, material.Number("_FlipbookSpeed", 10));
        glUniform1f(look.Celebrate, material.Number("_Celebrate"));
    }
    if (look.Flames >= 0) {
        Gl::Set(look.Colour, material.Get<Colour>("_Colour"));
        Gl::Set(look.TextColour, material.Get<Colour>("_TextColour"));
        glUniform1f(look.Tile, material.Number("_Tile"));
        glUniform1f(look.Reveal, material.Number("_Tile") > 0 ? material.Number("_TimeTest") : 1);
        glUniform1f(look.Flames, material.Number("_Flames"));
        glUniform1f(look.Wide, material.Number("_WideDisplay"));
    }
    if (look.Rough >= 0) {
        glUniform1f(look.Rough, material.Number("_Rough"));
        Gl::Set(look.Middle, material.Get<Vector4>("_Middle"));
        Gl::Set(look.Grass, material.Get<Colour>("_Grass"));
        Gl::Set(look.Mown, material.Get<Colour>("_Mown"));
        Gl::Set(look.Pitch, material.Get<Vector4>("_Pitch"));
        Gl::Set(look.Far, material.Get<Colour>("_Far"));
    }
    if (look.Ring >= 0) {
        const auto ring = material.Get<Vector4>("_RingPos");
        Gl::Set(look.Ring, Vector4{ring.X, ring.Y, ring.Z, material.Number("_TimeInput")});
        glUniform1f(look.Radius, material.Number("_Radius", 6));
    }
}

void MeshDrawer::drawMesh(const Seen& seen, const Matrix4& toScreen) {
    Look& look = *seen.How;
    const Material& material = materialOf(*seen.Draw);
    look.Shaders.Use();
    Matrix4 nearer = toScreen;
    nearer.M[14] += _depth * material.Number("_Nearer"); // changes only the depth, not the position on the screen
    Gl::Set(look.ToScreen, nearer);
    if (std::exchange(look.LitInFrame, _frame) != _frame) {
        const Light light = seen.Draw->Bones.empty() ? _light : onCricketers(_light);
        Gl::Set(look.Sun, light.Sun);
        Gl::Set(look.Sky, light.Sky);
        Gl::Set(look.Ground, light.Ground);
        Gl::Set(look.ToSun, -_light.Direction.Normalised());
        Gl::Set(look.LowSun, _light.Over.value_or(Air()).LowSun);
        // The haze has the colour of the sky at this height: 0 is the horizon, where ground and water meet the sky, and 1 the sky above.
        const float high = liesFlat(material) ? 0 : 0.25f;
        if (const auto& air = _light.Over) Gl::Set(look.Haze, Colour::Mix(air->Horizon, air->Above, high).WithAlpha(1 / air->Haze));
        else Gl::Set(look.Haze, Vector4{});
    }
    Gl::Set(look.Eye, _eye);
    setPlace(look, *seen.Draw);
    setMaterial(look, *seen.Draw);
    if (material.Map) _uploads.Bind(material.Map, false, 3);
    _uploads.Bind(material.Picture, true);
    (look.IsBlended ? glDisable : glEnable)(GL_CULL_FACE); // trails and sparks are visible from both sides
    drawShape(*seen.Shape);
}

/// `area`: the part of the screen that the camera covers: x, y, width and height in pixels.
void MeshDrawer::drawSky(const CameraDraw& camera, const Matrix4& toScreen, Vector4 area) {
    const Air air = _light.Over.value_or(Air{camera.Above, camera.Horizon, 0});
    const bool isSunSeen = air.LowSun.Length() > 0;
    auto& sky = _skies[isSunSeen];
    if (!sky) {
        sky.emplace(Sky{{std::string(isSunSeen ? "#define SUN\n" : "") + Shaders::Shared, Shaders::SkyVertex, Shaders::SkyFragment}});
        sky->Shaders.Use();
        glUniform1i(sky->Shaders.At("uHeaps"), 2);
    }
    sky->Shaders.Use();
    const Colour above = air.Above, horizon = air.Horizon, sun = _light.Over ? _light.Sun : Colour{0, 0, 0};
    Gl::Set(sky->ToScreen, toScreen);
    Gl::Set(sky->Above, above);
    Gl::Set(sky->Horizon, horizon);
    Gl::Set(sky->Sun, sun);
    Gl::Set(sky->ToSun, isSunSeen ? air.LowSun : -_light.Direction.Normalised());

    const float lightest = std::max({horizon.R, horizon.G, horizon.B});
    const float white = 0.57f * std::max({above.R, above.G, above.B}); // clouds are less white at night, so that the white ball stays visible
    const Colour shade = Colour::Mix(horizon, above, 0.3f), lit = Colour::Mix(horizon, {lightest, lightest, lightest}, white);
    Gl::Set(sky->Shade, Vector3{shade.R, shade.G, shade.B});
    Gl::Set(sky->Shine, Vector3{lit.R - shade.R + 0.04f, lit.G - shade.G + 0.04f, lit.B - shade.B + 0.04f});
    glUniform2f(sky->Clear, 0.6f * air.Clouds, air.Clouds);
    glUniform1f(sky->Drift, 3 * (horizon.G + above.G) + 0.0004f * _time); // the colours are included, so that each stadium has different clouds

    if (isSunSeen) setSun(*sky, camera, toScreen, area);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(_noCorners);
    // Draws the sky at a depth just below 1, because some phones render incorrectly after something was drawn at depth 1. The depth is fixed, because
    // the calculated depth of some vertices is undefined if the camera is exactly level.
    glDepthRangef(0.999999f, 0.999999f);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, Shaders::SkyCorners, Shaders::SkySides);
    glDepthRangef(0, 1);
    ++_painted.Draws;
    _painted.Triangles += (Shaders::SkyCorners - 2) * Shaders::SkySides;
}

/// Sets the position, size and glow of the sun or moon. `area`: as in `drawSky`.
void MeshDrawer::setSun(const Sky& sky, const CameraDraw& camera, const Matrix4& toScreen, Vector4 area) const {
    const Air& air = *_light.Over; // always set here, because a camera's own sky has no sun
    const Colour sun = _light.Sun;
    const Vector4 at = toScreen * Vector4{air.LowSun.X, air.LowSun.Y, air.LowSun.Z, 0};
    // `unit`: number of pixels that an object covers if its size equals its distance
    const float ahead = std::max(at.W, 0.001f), unit = camera.Projection.M[5] * area.W / 2;
    const bool isMoon = air.HasLamps; // floodlights are used only at night
    const float size = at.W <= 0 ? -99 : isMoon ? 0.034f : 0.052f; // -99: hidden, because it is behind the camera
    Gl::Set(sky.Disc, Vector3{area.X + (at.X / ahead + 1) * area.Z / 2, area.Y + (at.Y / ahead + 1) * area.W / 2, size * unit});
    Gl::Set(sky.Blaze, Colour{std::min(1.1f * sun.R, 1.f), std::min(1.1f * sun.G + 0.06f, 1.f), std::min(1.1f * sun.B + 0.08f, 1.f), 18 / unit});
    glUniform1f(sky.Glow, isMoon ? 0.3f : 0.85f);
}

/// Prepares drawing a mesh again with another look.
const MeshDrawer::Look& MeshDrawer::useAgain(const Seen& seen, const std::string& lookName, const Matrix4& toScreen) {
    const Look& look = lookFor(lookName, !seen.Draw->Bones.empty());
    look.Shaders.Use();
    Gl::Set(look.ToScreen, toScreen);
    setPlace(look, *seen.Draw);
    return look;
}

/// Draws outlines: the back faces again, slightly enlarged, so that they are visible around the figures. `tall`: height on the screen of a 1 m object
/// at a distance of 1 m; 1 is half of the camera's height on the screen.
void MeshDrawer::drawOutlines(const std::vector<Seen>& all, const Matrix4& toScreen, Vector2 pixels, float tall) {
    glFrontFace(GL_CCW);
    for (const auto& seen : all) {
        if (seen.Draw->Outline <= 0) continue;
        const Look& look = useAgain(seen, "Outline", toScreen);
        const float width = 2 * seen.Draw->Outline;
        Gl::Set(look.Line, Vector4{width / pixels.X, width / pixels.Y, ThickestLine, ThickestLine * tall * pixels.Y / width});
        Gl::Set(look.Colour, Colour{0.05f, 0.05f, 0.11f});
        drawShape(*seen.Shape);
    }
    glFrontFace(GL_CW);
}

/// Draws shadows: the meshes again, projected onto the ground along the light. The stencil buffer prevents overlapping parts from being darker.
void MeshDrawer::drawShadows(const std::vector<Seen>& all, const Matrix4& toScreen) {
    const Vector3 ray = _light.Direction.Normalised();
    if (ray.Y > -0.05f || _light.Shadow <= 0) return; // the shadows of a light near the horizon would be endless
    const float x = ray.X / ray.Y, z = ray.Z / ray.Y, height = _light.ShadowHeight;
    Matrix4 flat;
    flat.M[4] = -x;
    flat.M[5] = 0;
    flat.M[6] = -z;
    flat.M[12] = x * height;
    flat.M[13] = height;
    flat.M[14] = z * height;
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, 0, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    glDisable(GL_CULL_FACE);
    for (const auto& seen : all) {
        if (!seen.Draw->CastsShadow) continue;
        const Look& look = useAgain(seen, "Shadow", toScreen * flat);
        Gl::Set(look.Colour, Colour{0, 0, 0, _light.Shadow});
        glUniform2f(look.Across, 2 * x, height);
        const bool hasTwo = _light.Over && _light.Over->HasLamps && !seen.Draw->Bones.empty() && seen.Depth < FarthestSecondShadow;
        drawShape(seen.Draw->ShadowShape ? _uploads.Get(seen.Draw->ShadowShape) : *seen.Shape, hasTwo ? 2 : 1);
    }
    Gl::EndStencil();
}

}
