#pragma once
// Pictures and meshes as the graphics memory has them: uploaded when first drawn, again when changed, dropped after their last `Ref` has
// gone.
#include "engine/render/gl.h"
#include "engine/render/live_picture.h"

namespace Engine {

class Uploads {
public:
    Uploads();
    /// None: one white pixel. `repeats`: for meshes; canvases hold pictures at their edge. Bind to the first unit last: it stays the active one.
    void Bind(const Ref<const Texture>& picture, bool repeats, int unit = 0);

    /// One that has been painted on, to the first unit.
    void Bind(GLuint painted) const { bind(painted, _letters, 0); }

    /// What it is painted on.
    GLuint Get(const Ref<const LivePicture>& picture);

    struct Shape {
        std::weak_ptr<const Mesh> Of;
        GLuint Array = 0, Vertices = 0, Indices = 0;
        GLsizei Count = 0;
        std::uint64_t Change = 0;
        Vector3 Middle;
        float Radius = 0;
    };
    const Shape& Get(const Ref<const Mesh>& mesh);

    /// Once a frame.
    void DropUnused();
    std::size_t Count() const { return _pictures.size() + _shapes.size(); }

private:
    struct Picture {
        std::weak_ptr<const Texture> Of;
        GLuint Id = 0;          // none: it can't be read
        std::uint64_t Seen = 0; // of a page's pictures
    };
    struct Reading {
        GLuint Sampler;
        GLint Smaller; // how it reads what is shown smaller
    };
    static Reading newReading(GLint wrap, GLint smaller);
    static void bind(GLuint texture, const Reading& how, int unit);
    void dropUnusedPictures();
    void fill(Shape& shape, const Mesh& mesh);

    std::unordered_map<const Texture*, Picture> _pictures;
    std::unordered_map<const Mesh*, Shape> _shapes;
    Reading _repeating, _held, _letters;
    GLuint _white = 0;
    int _frames = 0;
};

}
