#include "host/contrast.h"
#include "engine/render/painter.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include <cmath>
#include <fmt/format.h>

namespace Host {

using namespace Engine;

namespace {

constexpr float Enough = 4.5f;
// minimum share of the text's area that has the text's colour. If the share is smaller, something covers the text
constexpr float ThinnestLetters = 0.04f;
constexpr int Reach = 5; // the background is searched up to this many pixels from a letter: beyond its soft edge, but before the next letter
/// Minimum contrast between neighbouring pixels at a letter's edge; inside a letter the contrast is lower. A ratio, because the difference between
/// two dark colours is small.
constexpr float LeastEdge = 1.1f;

/// Relative luminance, as defined by accessibility guidelines.
float brightness(Colour colour) {
    const auto linear = [](float part) { return part <= 0.04045f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f); };
    return 0.2126f * linear(colour.R) + 0.7152f * linear(colour.G) + 0.0722f * linear(colour.B);
}

class Frame {
public:
    explicit Frame(const Texture& picture) : Width(picture.Width), Height(picture.Height), _pixels(picture.Pixels()) {}
    const int Width, Height;
    Colour At(int x, int y) const {
        const auto* pixel = reinterpret_cast<const unsigned char*>(_pixels.data()) + (static_cast<std::ptrdiff_t>(Height - 1 - y) * Width + x) * 4;
        return {static_cast<float>(pixel[0]) / 255, static_cast<float>(pixel[1]) / 255, static_cast<float>(pixel[2]) / 255};
    }

private:
    const Bytes& _pixels;
};

float contrastOf(float a, float b) {
    const auto [dark, light] = std::minmax(a, b);
    return (light + 0.05f) / (dark + 0.05f);
}

bool isLike(Colour a, Colour b) { return std::abs(a.R - b.R) + std::abs(a.G - b.G) + std::abs(a.B - b.B) < 0.06f; }

/// The contrast between the letters and the median of the pixels around them; 0: not measurable, for example because something covers the text.
float contrastOf(const Text& text, const Frame& frame) {
    const Box box =
        text.Place().OnScreen().Common({{Reach, Reach}, {static_cast<float>(frame.Width - Reach - 1), static_cast<float>(frame.Height - Reach - 1)}});
    const Colour letters = text.Shown();
    const float own = brightness(letters);
    std::vector<float> around;
    int filled = 0;
    for (int y = static_cast<int>(box.Min.Y); y < static_cast<int>(box.Max.Y); ++y)
        for (int x = static_cast<int>(box.Min.X); x < static_cast<int>(box.Max.X); ++x) {
            if (!isLike(frame.At(x, y), letters)) continue;
            ++filled;
            for (const auto& [right, up] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
                float beside = own, last = brightness(frame.At(x, y));
                bool hasLeft = false; // true: the search has crossed the letter's edge
                for (int step = 1; step <= Reach; ++step) {
                    const float there = brightness(frame.At(x + right * step, y + up * step));
                    if (std::abs(there - own) > std::abs(beside - own)) beside = there;
                    hasLeft |= contrastOf(last, there) > LeastEdge;
                    last = there;
                }
                if (hasLeft) around.push_back(beside);
            }
        }
    const Vector2 words = text.Shaped().Size * text.Place().ToPixels().Up.Y;
    if (around.empty() || static_cast<float>(filled) < ThinnestLetters * words.X * words.Y) return 0;
    const auto middle = around.begin() + static_cast<std::ptrdiff_t>(around.size() / 2);
    std::ranges::nth_element(around, middle);
    return contrastOf(*middle, own);
}

}

std::string FaintTexts() {
    auto* painter = Render::Current();
    const auto picture = painter ? painter->Capture() : nullptr;
    if (!picture) return {};
    const Frame frame(*picture);
    std::string all;
    for (const auto& top : Scenes::TopLevel())
        for (const auto& text : top.GetAllBelow<Text>()) {
            if (!text->Enabled() || !text->Object().IsActiveInScene() || text->Value().empty() || !Canvas::Outermost(text->Object()) ||
                text->Shown().A < 1)
                continue;
            const float contrast = contrastOf(*text, frame);
            if (contrast > 0 && contrast < Enough) all += fmt::format("{:.1f} : 1  {}: {}\n", contrast, text->Object().Path(), text->Value());
        }
    return all;
}

}
