#include "engine/ui/house_panel.h"
#include "engine/scene/stage.h"
#include "engine/ui/pack.h"
#include "engine/ui/theme.h"

namespace Engine {

static const Components::Known<HousePanel> knownHousePanel("HousePanel");

/// The width of a pop-up: narrow for a short question. A long text gets little more than the smallest width that needs no additional line, so that
/// the last line isn't a single word.
static float popUpWidth(const SceneObject& content, const SceneObject& footer, float title, float widest) {
    const float edges = 2 * Theme::Space("inside"), least = std::min(std::max(Theme::Space("dialog"), title + 260), widest);
    const auto needed = [&](const SceneObject& part, float width) { return part ? Pack::NeededSize(part, width - edges) : Vector2{}; };
    const Vector2 words = needed(content, widest), buttons = needed(footer, widest);
    float width = std::clamp(std::max(words.X, buttons.X) + edges, least, widest);
    constexpr float Step = 40;
    while (width - Step >= least && needed(content, width - Step).Y <= words.Y && needed(footer, width - Step).Y <= buttons.Y) width -= Step;
    return std::min(width + edges, widest);
}

/// Returns the shown child objects. An empty header is hidden.
HousePanel::Parts HousePanel::parts() const {
    const auto part = [this](const char* name) {
        const auto object = _object.Child(name);
        return object && object.Active() ? object : SceneObject();
    };
    Parts parts{part("Header"), part("Corner"), part("Body"), part("Footer")};
    const auto title = parts.Header ? parts.Header.GetBelow<Text>() : nullptr;
    if (title && title->SaysNothing()) {
        Rect::Of(parts.Header).PutAt({}, {});
        parts.Header = {};
    }
    return parts;
}

HousePanel::Measures HousePanel::measure(const Rect& rect, const Parts& parts) const {
    Measures m;
    const float gap = Theme::Space("gap");
    const Vector2 screen = rect.Parent() ? rect.Parent()->Size() : rect.Size();
    const auto content = parts.Body ? parts.Body.Child("Content") : SceneObject();
    m.Edge = Theme::Space(_isPopUp ? "inside" : "edge");
    m.Size = rect.Size();
    if (const auto title = parts.Header ? parts.Header.GetBelow<Text>() : nullptr) m.Title = title->NeededSize().X + 2.1f * Theme::Space("header");
    if (parts.Corner) m.Corner = Pack::NeededSize(parts.Corner, screen.X / 3);
    if (_isPopUp) { // leaves space for the close button, which extends beyond the corner, especially during the opening animation
        const float beside = std::max(m.Edge, m.Corner.X * 0.3f + gap);
        m.Size.X = popUpWidth(content, parts.Footer, m.Title, std::min(Theme::Space("popup"), screen.X - 2 * beside));
    }
    m.Inner = m.Size.X - 2 * m.Edge;
    if (parts.Header) m.Strip = Theme::Space("header");
    if (parts.Footer) m.Buttons = Pack::NeededSize(parts.Footer, m.Inner).Y;
    m.Above = m.Strip * (_isPopUp ? 0.5f : 1) + gap;
    // Without buttons, the margin below a pop-up's content is smaller, about as large as at its sides.
    m.Below = m.Buttons > 0 ? m.Buttons + gap : _isPopUp ? -gap : 0;
    if (_isPopUp) {
        const float wanted = content ? Pack::NeededSize(content, m.Inner).Y + 3 * gap : 0;
        m.Size.Y = std::min(m.Above + wanted + m.Below + 2 * m.Edge, screen.Y - m.Strip);
    }
    return m;
}

void HousePanel::OnArrange(Rect& rect) {
    const Parts parts = this->parts();
    const Measures m = measure(rect, parts);
    if (m.Size != rect.Size()) rect.SetSize(m.Size);
    const float overScreen = -Theme::Space("gap") / 2; // height of header and corner on a screen
    if (parts.Header) {
        const float width = std::clamp(m.Title, 560.f, m.Inner - (parts.Corner ? 260 : 100));
        Rect::Of(parts.Header).PutAt({(m.Size.X - width) / 2, _isPopUp ? m.Strip / 2 : overScreen}, {width, m.Strip});
    }
    if (parts.Corner)
        Rect::Of(parts.Corner).PutAt(_isPopUp ? Vector2{m.Size.X - m.Corner.X * 0.7f, m.Corner.Y * 0.3f} : Vector2{m.Edge, overScreen}, m.Corner);
    if (parts.Footer) Rect::Of(parts.Footer).PutAt({m.Edge, m.Buttons + m.Edge - m.Size.Y}, {m.Inner, m.Buttons});
    if (parts.Body) Rect::Of(parts.Body).PutAt({m.Edge, -m.Above}, {m.Inner, std::max(0.f, m.Size.Y - m.Above - m.Below - m.Edge)});
}

}
