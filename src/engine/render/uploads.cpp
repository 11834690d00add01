/*
 * Copies textures and meshes into graphics memory when they are first requested and finds them
 * again by their address. Each record keeps a weak reference, which tells whether the object still
 * lives or its address may now belong to another one. `Bind` selects a sampler and uploads what
 * has changed: a whole image once, the changed rows of a letter page, or the new images of a
 * picture page. `Get` does the same for meshes and refills their buffers when their change number
 * differs. All of this needs a current OpenGL context, also the deletion of unused entries.
 */
#include "engine/render/uploads.h"
#include "engine/render/glyph_page.h"
#include "engine/render/picture_page.h"
#include <cstddef>

namespace Engine {

namespace {

// 32 bytes without gaps. `fill` describes this layout to OpenGL, so both must change together.
struct PackedVertex {
    float Position[3];
    std::int8_t Normal[4];
    std::uint8_t Bones[4]; // [0], [1]: two bones; [2]: weight of the second bone
    float Uv[2];
    std::uint8_t Tint[4];
};

// Rounds to the nearest step: 0.5 becomes 128. Values outside 0 to 1 are clamped, because a float
// that doesn't fit into the byte can't be converted reliably.
std::uint8_t byte(float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); }

// Bone numbers must be from 0 to 255, or the cast changes them. Normals are scaled to 127, which
// OpenGL reads as 1.
PackedVertex pack(const MeshVertex& from) {
    const Vector3 n = from.Normal.Normalised() * 127;
    return {{from.Position.X, from.Position.Y, from.Position.Z},
            {static_cast<std::int8_t>(n.X), static_cast<std::int8_t>(n.Y), static_cast<std::int8_t>(n.Z), 0},
            {static_cast<std::uint8_t>(from.Bone), static_cast<std::uint8_t>(from.OtherBone), byte(from.OtherShare), 0},
            {from.Uv.X, from.Uv.Y},
            {byte(from.Tint.R), byte(from.Tint.G), byte(from.Tint.B), byte(from.Tint.A)}};
}

/// Returns the pixels with premultiplied alpha, so that transparent pixels don't change the colour of their neighbours. Frees the image's own pixels.
Bytes multiplied(const Texture& picture) {
    // Copies the pixels before they are dropped.
    Bytes pixels = picture.Pixels();
    picture.DropPixels();
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        // Adding 127 rounds to the nearest value: 201 with alpha 128 becomes 101, where plain
        // division would give 100.
        for (std::size_t part = i; part < i + 3; ++part) pixels[part] = static_cast<std::uint8_t>((pixels[part] * alpha + 127) / 255);
    }
    return pixels;
}

// Fills the texture that is currently bound. `Bind` has checked before that there are four bytes
// for each pixel.
void upload(const Texture& picture) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, picture.Width, picture.Height, 0, GL_RGBA, GL_UNSIGNED_BYTE, multiplied(picture).data());
    glGenerateMipmap(GL_TEXTURE_2D);
}

/// Uploads an image to its page, with a border that repeats its edge pixels. Also creates its mipmaps, because generating the mipmaps of the whole
/// page would take longer.
void uploadTo(const PicturePage::Spot& spot, const Texture& picture) {
    constexpr int Edge = PicturePage::Edge;
    const Bytes pixels = multiplied(picture);
    if (pixels.empty()) return; // the image's file can't be read any more
    int width = PicturePage::WithEdges(picture.Width), height = PicturePage::WithEdges(picture.Height);
    Bytes level(std::size_t(4) * width * height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // Clamping repeats the outermost pixels in the border. If `Edge` were 4, columns 0 to
            // 4 would all read column 0 of the image. Without the border, filtering would mix in
            // neighbouring images on the page.
            const int fromX = std::clamp(x - Edge, 0, picture.Width - 1), fromY = std::clamp(y - Edge, 0, picture.Height - 1);
            std::copy_n(&pixels[4 * (std::size_t(fromY) * picture.Width + fromX)], 4, &level[4 * (std::size_t(y) * width + x)]);
        }
    // Uploads a level, then halves it for the next one, up to and including level `Halvings`. This
    // matches the `Halvings` + 1 levels that `Bind` reserves. The levels stay aligned only if the
    // sizes and the corner of the spot, border included, can be halved that often without a
    // remainder.
    for (int halved = 0;; ++halved) {
        glTexSubImage2D(GL_TEXTURE_2D, halved, (spot.X - Edge) >> halved, (spot.Y - Edge) >> halved, width, height, GL_RGBA, GL_UNSIGNED_BYTE,
                        level.data());
        if (halved == PicturePage::Halvings) return;
        // The length of a row in bytes before halving, which is needed to find the pixel below.
        const std::size_t row = std::size_t(4) * width;
        width /= 2;
        height /= 2;
        // Halves the image in place: each byte is overwritten only after it was read.
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                for (int part = 0; part < 4; ++part) {
                    // Averages a square of four pixels. From a width of 8, where a row has 32
                    // bytes, pixel (1, 1) of the smaller image reads bytes 72, 76, 104 and 108 and
                    // is written to byte 20. The 2 rounds to the nearest value.
                    const std::uint8_t* from = &level[2 * y * row + 8 * x + part];
                    level[4 * (std::size_t(y) * width + x) + part] = static_cast<std::uint8_t>((from[0] + from[4] + from[row] + from[row + 4] + 2) / 4);
                }
    }
}

/// Uploads images added after number `seen`.
void refresh(const PicturePage& page, std::uint64_t seen) {
    // Spots and textures are held weakly, so images that have been freed since are skipped.
    for (const auto& row : page.Rows)
        for (const auto& one : row.Spots) {
            const auto spot = one.lock();
            const auto picture = spot && spot->Number > seen ? spot->Of.lock() : nullptr;
            if (picture) uploadTo(*spot, *picture);
        }
}

/// Uploads new letters.
void refresh(const GlyphPage& page) {
    // The changed rows run from `ChangedFrom` up to, but not including, `ChangedTo`. Afterwards
    // the range is set to an empty one, from `Side` to 0, which later changes can widen with a
    // minimum and a maximum.
    if (page.ChangedTo <= page.ChangedFrom) return;
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, page.ChangedFrom, GlyphPage::Side, page.ChangedTo - page.ChangedFrom, GL_RED, GL_UNSIGNED_BYTE,
                    &page.Cover[page.ChangedFrom * GlyphPage::Side]);
    page.ChangedFrom = GlyphPage::Side;
    page.ChangedTo = 0;
}

}

Uploads::Uploads()
    : _repeating(newReading(GL_REPEAT, GL_LINEAR_MIPMAP_LINEAR)), _clamped(newReading(GL_CLAMP_TO_EDGE, GL_LINEAR_MIPMAP_NEAREST)),
      _plain(newReading(GL_CLAMP_TO_EDGE, GL_LINEAR)) {
    // The white pixel has no mipmaps, so it must be bound with `_plain`: with a mipmap filter, the
    // texture would be incomplete and wouldn't show white.
    glGenTextures(1, &_white);
    glBindTexture(GL_TEXTURE_2D, _white);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, "\xFF\xFF\xFF\xFF");
}

Uploads::Reading Uploads::newReading(GLint wrap, GLint smaller) {
    GLuint sampler = 0;
    glGenSamplers(1, &sampler);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, wrap);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, wrap);
    glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, smaller);
    glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    return {sampler, smaller};
}

// The texture stays bound to the active unit, where the uploads in `Bind` expect it. The filter
// must be set after `glBindTexture`, because it applies to the bound texture.
void Uploads::bind(GLuint texture, const Reading& how, int unit) {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindSampler(unit, how.Sampler);
    glBindTexture(GL_TEXTURE_2D, texture);
    // needed by some PowerVR chips, which otherwise use the size of the previously bound texture
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, how.Smaller);
}

void Uploads::Bind(const Ref<const Texture>& picture, bool repeats, int unit) {
    if (!picture) return bind(_white, _plain, unit);
    const auto* letters = dynamic_cast<const GlyphPage*>(picture.get());
    const auto* page = dynamic_cast<const PicturePage*>(picture.get());
    const auto* live = dynamic_cast<const LivePicture*>(picture.get());
    // Decide whether the picture is new before unused ones are dropped: that may erase this very
    // record, after which `place` is invalid. The record is therefore looked up again below.
    const auto place = _pictures.find(picture.get());
    // The texture is new, or a freed texture had the same address, or the image couldn't be read before.
    const bool isNew = place == _pictures.end() || place->second.Of.expired() || !place->second.Id;
    if (isNew) dropUnusedPictures(); // frees memory first, because a phone may not have enough for old and new textures
    Picture& known = _pictures[picture.get()];
    if (isNew) {
        known.Of = picture;
        // An image whose pixels don't fill its size gets no texture. It is shown as white and
        // tried again at the next `Bind`.
        if (letters || page || live || picture->Pixels().size() == std::size_t(4) * picture->Width * picture->Height) glGenTextures(1, &known.Id);
    }
    if (!known.Id) return bind(_white, _plain, unit);
    bind(known.Id, letters ? _plain : repeats ? _repeating : _clamped, unit);
    if (letters) {
        if (isNew) { // uploads the whole page, because another painter may have uploaded parts of it before
            glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, GlyphPage::Side, GlyphPage::Side);
            letters->ChangedFrom = 0;
            letters->ChangedTo = static_cast<int>(letters->Cover.size()) / GlyphPage::Side;
        }
        refresh(*letters);
    } else if (page) {
        if (isNew) glTexStorage2D(GL_TEXTURE_2D, PicturePage::Halvings + 1, GL_RGBA8, PicturePage::Side, PicturePage::Side);
        // A new record has seen number 0, so it receives all images on the page with higher
        // numbers. Later calls upload only those added since.
        if (known.Seen < page->Newest) refresh(*page, known.Seen);
        known.Seen = page->Newest;
    } else if (live) {
        // Reserves the memory without filling it. A single level is enough for the mipmap filter
        // of `_clamped`, because `glTexStorage2D` fixes the number of levels.
        if (isNew) glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, live->Width, live->Height);
    } else if (isNew) {
        upload(*picture);
    }
}

// Creates the texture if necessary and leaves it bound to unit 0.
GLuint Uploads::Get(const Ref<const LivePicture>& picture) {
    Bind(picture, false);
    return _pictures[picture.get()].Id;
}

// The mesh must not be null. If a freed mesh had the same address, its buffers are reused and
// refilled. The result stays valid until `DropUnused` erases the record.
const Uploads::Shape& Uploads::Get(const Ref<const Mesh>& mesh) {
    Shape& shape = _shapes[mesh.get()];
    const bool isNew = shape.Of.expired();
    if (isNew) {
        shape.Of = mesh;
        if (!shape.Array) {
            glGenVertexArrays(1, &shape.Array);
            glGenBuffers(1, &shape.Vertices);
            glGenBuffers(1, &shape.Indices);
        }
    }
    // A new mesh must be filled even if its change number equals the one in the record, as with 0
    // in a fresh record.
    if (isNew || shape.Change != mesh->Change) fill(shape, *mesh);
    return shape;
}

void Uploads::fill(Shape& shape, const Mesh& mesh) {
    shape.Change = mesh.Change;
    shape.Count = static_cast<GLsizei>(mesh.Indices.size());
    if (mesh.Vertices.empty()) return;
    std::vector<PackedVertex> packed;
    packed.reserve(mesh.Vertices.size());
    // Starts at the first vertex, because a start at zero would always include the origin in the
    // box.
    Vector3 low = mesh.Vertices[0].Position, high = low;
    for (const auto& vertex : mesh.Vertices) {
        const Vector3 p = vertex.Position;
        packed.push_back(pack(vertex));
        low = {std::min(low.X, p.X), std::min(low.Y, p.Y), std::min(low.Z, p.Z)};
        high = {std::max(high.X, p.X), std::max(high.Y, p.Y), std::max(high.Z, p.Z)};
    }
    shape.Middle = (low + high) / 2;
    // Half the diagonal of the box, so the sphere around its middle contains all vertices: a box
    // of 2 x 4 x 4 has a diagonal of 6 and a radius of 3.
    shape.Radius = (high - low).Length() / 2;
    // Meshes that have already changed are expected to change again.
    const GLenum use = mesh.Change ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW;
    // Bind the array first, because it records the index buffer and the attributes that follow.
    glBindVertexArray(shape.Array);
    glBindBuffer(GL_ARRAY_BUFFER, shape.Vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(packed.size() * sizeof(PackedVertex)), packed.data(), use);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, shape.Indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh.Indices.size() * 4), mesh.Indices.data(), use);
    const auto floats = [](GLuint index, GLint count, GLenum type, GLboolean isNormalised, std::size_t at) {
        glVertexAttribPointer(index, count, type, isNormalised, sizeof(PackedVertex), reinterpret_cast<const void*>(at));
        glEnableVertexAttribArray(index);
    };
    floats(0, 3, GL_FLOAT, GL_FALSE, offsetof(PackedVertex, Position));
    floats(1, 3, GL_BYTE, GL_TRUE, offsetof(PackedVertex, Normal));
    floats(2, 2, GL_FLOAT, GL_FALSE, offsetof(PackedVertex, Uv));
    floats(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(PackedVertex, Tint));
    // Passes whole numbers to the shader: two bone numbers and a weight from 0 to 255, not from 0
    // to 1.
    glVertexAttribIPointer(4, 3, GL_UNSIGNED_BYTE, sizeof(PackedVertex), reinterpret_cast<const void*>(offsetof(PackedVertex, Bones)));
    glEnableVertexAttribArray(4);
}

void Uploads::dropUnusedPictures() {
    std::erase_if(_pictures, [](const auto& entry) {
        if (!entry.second.Of.expired()) return false;
        glDeleteTextures(1, &entry.second.Id);
        return true;
    });
}

void Uploads::DropUnused() {
    constexpr int FramesBetween = 30;
    // Continues in calls 30, 60 and so on. Textures can go earlier, when `Bind` meets a new
    // picture.
    if (++_frames % FramesBetween) return;
    dropUnusedPictures();
    std::erase_if(_shapes, [](const auto& entry) {
        const Shape& shape = entry.second;
        if (!shape.Of.expired()) return false;
        glDeleteVertexArrays(1, &shape.Array);
        // Deleting a vertex array doesn't delete its buffers.
        for (const GLuint buffer : {shape.Vertices, shape.Indices}) glDeleteBuffers(1, &buffer);
        return true;
    });
}

}
