#include "engine/ui/pack.h"
#include "engine/scene/stage.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "engine/ui/theme.h"

namespace Engine {

static const Components::Known<Pack> knownPack("Pack");
static const Components::Known<HousePanel> panelKnown("HousePanel");

static bool saysNothing(const Text& text) { return text.Value().empty() || text.Value() == "{0}"; }

Vector2 Pack::NeededSize(const SceneObject& object, float width) {
    if (const auto pack = object.Get<Pack>()) return pack->NeededSize(width);
    if (const auto text = object.Get<Text>()) {
        if (saysNothing(*text)) return {};
        const Vector2 size = text->NeededSize(width);
        return {std::min(width, std::ceil(size.X) + 8), std::ceil(size.Y)};
    }
    const Vector2 own = Rect::Of(object).Size();
    if (!object.Get<Button>() || own.X < own.Y * 1.5f) return {std::min(own.X, width), own.Y};
    // A button gets wider than its rect if its label and a margin for the thumb need more space.
    const auto label = object.GetBelow<Text>();
    return {std::min(width, std::max(own.X, label ? label->NeededSize().X + own.Y * 0.75f : 0)), own.Y};
}

Vector2 Pack::pack(float width) {
    _places.clear();
    _empty.clear();
    if (_widest > 0) width = std::min(width, *_widest);
    const float room = width - _margin->X - _margin->Z;
    std::size_t first = 0;
    Vector2 next, used; // relative to the upper left corner, y downwards
    float row = 0;
    const auto endRow = [&] {
        const float shift = (room - next.X + _gap) / 2;
        for (; first < _places.size(); ++first) {
            auto& [one, corner, size] = _places[first];
            corner = {_margin->X + corner.X + shift, -_margin->Y - corner.Y - (row - size.Y) / 2};
        }
        used = {std::max(used.X, next.X - _gap), next.Y + row};
        next = {0, next.Y + row + _gap};
        row = 0;
    };
    for (const auto& child : (*_object).Children) {
        if (!child->Active) continue;
        const SceneObject object = child->Self();
        Vector2 size = NeededSize(object, room);
        if (_abreast > 0 && size.X > 0) size.X = std::floor((room + _gap) / static_cast<float>(*_abreast) - _gap);
        if (size.X <= 0 || size.Y <= 0) {
            if (object.Get<Pack>()) _empty.push_back(&Rect::Of(object));
            continue;
        }
        if (next.X > 0 && (_isColumn || next.X + size.X > room + 0.5f)) endRow();
        _places.push_back({&Rect::Of(object), next, size});
        next.X += size.X + _gap;
        row = std::max(row, size.Y);
    }
    if (first < _places.size()) endRow();
    return _places.empty() ? Vector2{} : used + Vector2{_margin->X + _margin->Z, _margin->Y + _margin->W};
}

Vector2 Pack::NeededSize(float width) {
    return pack(width);
}

void Pack::OnArrange(Rect& rect) {
    Vector2 size = rect.Size();
    const Vector2 needed = pack(size.X);
    if (_fitsContent) {
        const Rect* parent = rect.Parent();
        const float height = std::max(needed.Y, parent && _fillsParent ? parent->Size().Y : 0);
        if (height != size.Y) rect.SetSize({size.X, height});
        size.Y = height;
    }
    const float drop = std::max(0.f, (size.Y - needed.Y) / 2);
    for (auto& place : _places) place.Corner.Y -= drop;
    if (_places == _put) return;
    for (const auto& place : _places) place.One->PutAt(place.Corner, place.Size);
    for (auto* one : _empty) one->PutAt({}, {}); // empty packs get the size 0, which also hides their background
    std::swap(_put, _places);
}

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

void HousePanel::OnArrange(Rect& rect) {
    const auto part = [this](const char* name) {
        const auto object = _object.Child(name);
        return object && object.Active() ? object : SceneObject();
    };
    SceneObject header = part("Header");
    if (const auto title = header ? header.GetBelow<Text>() : nullptr; title && saysNothing(*title)) {
        Rect::Of(header).PutAt({}, {});
        header = {};
    }
    const SceneObject corner = part("Corner"), body = part("Body"), footer = part("Footer");
    const float edge = Theme::Space(_isPopUp ? "inside" : "edge"), gap = Theme::Space("gap");
    const Vector2 screen = rect.Parent() ? rect.Parent()->Size() : rect.Size();
    const auto content = body ? body.Child("Content") : SceneObject();
    Vector2 size = rect.Size();
    const auto title = header ? header.GetBelow<Text>() : nullptr;
    // width of the title's background, with a margin at both ends
    const float plate = title ? title->NeededSize().X + 2.1f * Theme::Space("header") : 0;
    const Vector2 cross = corner ? Pack::NeededSize(corner, screen.X / 3) : Vector2{};
    if (_isPopUp) { // leaves space for the close button, which extends beyond the corner, especially during the opening animation
        const float beside = std::max(edge, cross.X * 0.3f + gap);
        size.X = popUpWidth(content, footer, plate, std::min(Theme::Space("popup"), screen.X - 2 * beside));
    }
    const float inner = size.X - 2 * edge;
    const Vector2 buttons = footer ? Pack::NeededSize(footer, inner) : Vector2{};
    const float strip = header ? Theme::Space("header") : 0;
    // Without buttons, the margin below a pop-up's content is smaller, about as large as at its sides.
    const float below = buttons.Y > 0 ? buttons.Y + gap : _isPopUp ? -gap : 0;
    const float top = strip * (_isPopUp ? 0.5f : 1) + gap;
    if (_isPopUp) {
        const float wanted = content ? Pack::NeededSize(content, inner).Y + 3 * gap : 0;
        size.Y = std::min(top + wanted + below + 2 * edge, screen.Y - strip);
        if (size != rect.Size()) rect.SetSize(size);
    }
    if (header) {
        const float width = std::clamp(plate, 560.f, inner - (corner ? 260 : 100));
        Rect::Of(header).PutAt({(size.X - width) / 2, _isPopUp ? strip / 2 : -gap / 2}, {width, strip});
    }
    if (corner) Rect::Of(corner).PutAt({_isPopUp ? size.X - cross.X * 0.7f : edge, _isPopUp ? cross.Y * 0.3f : -gap / 2}, cross);
    if (footer) Rect::Of(footer).PutAt({edge, buttons.Y + edge - size.Y}, {inner, buttons.Y});
    if (body) Rect::Of(body).PutAt({edge, -top}, {inner, std::max(0.f, size.Y - top - below - edge)});
}

}
