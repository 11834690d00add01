#pragma once
#include "engine/render/painter.h"
#include "engine/scene/assets.h"

namespace View {

/// What each point of a cricketer is made of; whoever dresses him gives the colours. In the order of `cloths` in the shape.
enum class Cloth : std::uint8_t {
    Skin,
    Blush,
    Lips,
    Hair,
    Brow,
    White,
    Iris,
    Dark,
    Shirt,
    Side,
    Yoke,
    Band,
    Sleeve,
    Trim,
    Trousers,
    Pad,
    Accent,
    Hat,
    Peak,
    Steel,
    Wood,
    Sole,
    Ball,
    Seam,
    Number,
    Lens,
    Count
};

/// All parts that cricketers are put together from, written by tools/make_cricketer.py.
class CricketerShape final : public Engine::Asset {
public:
    struct Part {
        std::vector<Engine::MeshVertex> Vertices; // the tint is the shade
        std::vector<Cloth> Cloths;                // of each vertex
        std::vector<std::uint32_t> Indices;
    };
    /// Throws when the text is no shape.
    explicit CricketerShape(const std::string& text);

    /// None when nobody has drawn it.
    const Part* Find(const std::string& name) const;

private:
    std::map<std::string, Part> _parts;
};

}
