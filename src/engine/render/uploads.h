#pragma once
// Textures and meshes in graphics memory. They are uploaded when first drawn and after each change, and deleted after their last `Ref` was released.
#include "engine/render/gl.h"
#include "engine/render/live_picture.h"

namespace Engine {

class Uploads {
public:
    Uploads();
    /// Binds a texture, or a white pixel if it is null or can't be read. `repeats`: repeats at the edges, as for meshes; false: clamps, as for
    /// canvases. Bind unit 0 last, because it must stay the active unit.
    void Bind(const Ref<const Texture>& picture, bool repeats, int unit = 0);

    /// Binds a render target to unit 0.
    void Bind(GLuint painted) const { bind(painted, _plain, 0); }

    /// The texture of a live picture.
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

    /// Deletes unused textures and meshes, in every 30th call. Called in each drawn frame.
    void DropUnused();
    std::size_t Count() const { return _pictures.size() + _shapes.size(); }

private:
    struct Picture {
        std::weak_ptr<const Texture> Of;
        GLuint Id = 0;          // 0: the image can't be read
        std::uint64_t Seen = 0; // for pages: number of the last uploaded image
    };
    struct Reading {
        GLuint Sampler;
        GLint Smaller; // minification filter
    };
    static Reading newReading(GLint wrap, GLint smaller);
    static void bind(GLuint texture, const Reading& how, int unit);
    void dropUnusedPictures();
    void fill(Shape& shape, const Mesh& mesh);

    std::unordered_map<const Texture*, Picture> _pictures;
    std::unordered_map<const Mesh*, Shape> _shapes;
    // `_repeating`: repeats at the edges, with mipmaps. `_clamped`: with mipmaps. `_plain`: clamped, without mipmaps
    Reading _repeating, _clamped, _plain;
    GLuint _white = 0;
    int _frames = 0;
};

}
