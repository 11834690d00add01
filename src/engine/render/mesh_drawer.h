#pragma once
#include "engine/render/live_picture.h"
#include "engine/render/uploads.h"

namespace Engine {

/// What the cameras of one frame see.
class MeshDrawer {
public:
    explicit MeshDrawer(Uploads& uploads) : _uploads(uploads) {}
    void Begin();
    void Add(const CameraDraw& camera) { _cameras.push_back(camera); }
    void Add(MeshDraw mesh) { _meshes.push_back(std::move(mesh)); }
    void Add(const Light& light) { _light = light; }
    bool SeesAnything() const { return !_cameras.empty(); }
    void Draw(Vector2 screen, float time);
    void Draw(const LivePicture& picture, float time);
    Painter::Work Painted() const { return _painted; }

private:
    enum class Kind { Solid, Blended };
    struct Look {
        Gl::Program Shaders;
        Kind Order;
        GLint ToScreen, Place, Turn, Bones, Tint, UvPlace, Time, Amplitude, Speed, Celebrate, Colour, TextColour, Ring, Glow, Tile, Reveal, Flames,
            Wide, Radius;
        GLint Sun, Sky, Ground, ToSun, Line, Haze, Rough, Middle, Grass, Mown, Lanes, Pitch, Far;
        int LitInFrame = -1;
    };
    struct Seen {
        const MeshDraw* Draw;
        const Uploads::Shape* Shape;
        Look* How;
        float Depth;
    };

    void prepare();
    Look& lookFor(const MeshDraw& draw);
    void drawCamera(const CameraDraw& camera, Vector2 screen);
    void drawMesh(const Seen& seen, const Matrix4& toScreen);
    void drawSky(const CameraDraw& camera, const Matrix4& toScreen);
    void drawOutlines(const std::vector<Seen>& seen, const Matrix4& toScreen, Vector2 pixels, float tall);
    void drawShadows(const std::vector<Seen>& seen, const Matrix4& toScreen);
    void drawShape(const Uploads::Shape& shape, int times = 1);
    void setMaterial(const Look& look, const MeshDraw& draw) const;
    void setPlace(const Look& look, const MeshDraw& draw) const;
    const Look& useAgain(const Seen& seen, const std::shared_ptr<const Material>& as, const Matrix4& toScreen);

    Uploads& _uploads;
    std::vector<CameraDraw> _cameras;
    std::vector<MeshDraw> _meshes;
    Light _light;
    std::map<std::string, Look> _looks;
    std::optional<Gl::Program> _sky;
    GLuint _nothing = 0; // the sky's vertices need no buffer
    GLuint _spots = 0, _clouds = 0; // stay bound to the second and the third unit
    Painter::Work _painted;
    Vector3 _eye; // where the camera is that draws
    float _depth = 0; // what a distance of 1 adds to its depths
    float _time = 0;
    int _frame = 0;
    bool _hasSky = true;
};

}
