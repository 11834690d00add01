#pragma once
#include "engine/render/live_picture.h"
#include "engine/render/uploads.h"
#include <tuple>

namespace Engine {

/// Draws the 3D scene: everything that the cameras of a frame see.
class MeshDrawer {
public:
    explicit MeshDrawer(Uploads& uploads);
    void Begin();
    void Add(const CameraDraw& camera) { _cameras.push_back(camera); }
    void Add(MeshDraw mesh) { _meshes.push_back(std::move(mesh)); }
    void Add(const Light& light) { _light = light; }
    bool HasCameras() const { return !_cameras.empty(); }
    /// Adds invisible meshes, so that their shaders are compiled early. Otherwise the shaders would be compiled while a ball is in the air, and delay
    /// a frame.
    void Prepare();
    void Draw(Vector2 screen, float time);
    void Draw(const LivePicture& picture, float time);
    Painter::Work Painted() const { return _painted; }
    /// An empty vertex array, for drawing without vertex buffers.
    GLuint NoCorners() const { return _noCorners; }

private:
    struct Recipe;
    /// The compiled shaders of a look, and the locations of their uniforms.
    struct Look {
        Gl::Program Shaders;
        bool IsBlended;
        GLint ToScreen = Shaders.At("uToScreen"), Place = Shaders.At("uPlace"), Turn = Shaders.At("uTurn"), Bones = Shaders.At("uBones"),
              Tint = Shaders.At("uTint"), UvPlace = Shaders.At("uUvPlace"), Time = Shaders.At("uTime"), Amplitude = Shaders.At("uAmplitude"),
              Speed = Shaders.At("uSpeed"), Celebrate = Shaders.At("uCelebrate"), Colour = Shaders.At("uColour"),
              TextColour = Shaders.At("uTextColour"), Ring = Shaders.At("uRing"), Glow = Shaders.At("uGlow"), Tile = Shaders.At("uTile"),
              Reveal = Shaders.At("uReveal"), Flames = Shaders.At("uFlames"), Wide = Shaders.At("uWide"), Radius = Shaders.At("uRadius"),
              Sun = Shaders.At("uSun"), Sky = Shaders.At("uSky"), Ground = Shaders.At("uGround"), ToSun = Shaders.At("uToSun"),
              Eye = Shaders.At("uEye"), LowSun = Shaders.At("uLowSun"), Haze = Shaders.At("uHaze"), Line = Shaders.At("uLine"),
              Across = Shaders.At("uAcross"), Rough = Shaders.At("uRough"), Middle = Shaders.At("uMiddle"), Grass = Shaders.At("uGrass"),
              Mown = Shaders.At("uMown"), Pitch = Shaders.At("uPitch"), Far = Shaders.At("uFar");
        int LitInFrame = -1;
    };
    struct Sky {
        Gl::Program Shaders;
        GLint ToScreen = Shaders.At("uToScreen"), Above = Shaders.At("uAbove"), Horizon = Shaders.At("uHorizon"), Sun = Shaders.At("uSun"),
              ToSun = Shaders.At("uToSun"), Disc = Shaders.At("uDisc"), Blaze = Shaders.At("uBlaze"), Glow = Shaders.At("uGlow"),
              Shade = Shaders.At("uShade"), Shine = Shaders.At("uShine"), Clear = Shaders.At("uClear"), Drift = Shaders.At("uDrift");
    };
    struct Seen {
        const MeshDraw* Draw;
        const Uploads::Shape* Shape;
        Look* How;
        float Depth;
    };

    /// The meshes that a camera sees, in drawing order.
    struct SeenMeshes {
        std::vector<Seen> Solid, Blended;
    };

    void makePictures();
    Look& lookFor(const std::string& name, bool isJointed);
    SeenMeshes seenBy(const CameraDraw& camera, const Matrix4& toScreen, bool isDetailed);
    void drawCamera(const CameraDraw& camera, Vector2 screen);
    void drawMesh(const Seen& seen, const Matrix4& toScreen);
    void drawSky(const CameraDraw& camera, const Matrix4& toScreen, Vector4 area);
    void setSun(const Sky& sky, const CameraDraw& camera, const Matrix4& toScreen, Vector4 area) const;
    void drawOutlines(const std::vector<Seen>& all, const Matrix4& toScreen, Vector2 pixels, float tall);
    void drawShadows(const std::vector<Seen>& all, const Matrix4& toScreen);
    void drawShape(const Uploads::Shape& shape, int times = 1);
    void setMaterial(const Look& look, const MeshDraw& draw) const;
    void setPlace(const Look& look, const MeshDraw& draw) const;
    const Look& useAgain(const Seen& seen, const std::string& lookName, const Matrix4& toScreen);

    Uploads& _uploads;
    std::vector<CameraDraw> _cameras;
    std::vector<MeshDraw> _meshes;
    Light _light;
    std::map<std::tuple<const Recipe*, bool>, Look> _looks; // the flag is true for jointed meshes
    std::optional<Sky> _skies[2]; // the sky's shaders. [0]: no sun or moon is visible; [1]: one is visible
    GLuint _noCorners = 0;
    GLuint _spots = 0, _clouds = 0; // noise and clouds, bound to texture units 1 and 2
    Painter::Work _painted;
    Vector3 _eye; // position of the current camera
    float _depth = 0; // M[14] of the current camera's projection; a material's `_Nearer` multiplies it
    float _time = 0;
    int _frame = 0;
    bool _hasSky = true;
};

}
