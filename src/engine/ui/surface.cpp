#include "engine/ui/surface.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/scene/stage.h"
#include "engine/ui/pointer_router.h"

namespace Engine {

Surface& Surface::Current() {
    static Surface surface;
    return surface;
}

Surface::Surface() {
    _hooks = {App::During(Phase::Input, [](float) { PointerRouter::Current().Step(); }),
              App::During(Phase::Arrange,
                          [this](float) {
                              each([this](Canvas& canvas) { Arrange(*canvas.Object()); });
                          }),
              App::During(Phase::Draw, [this](float) {
                  if (auto* painter = Render::Current()) Draw(*painter);
              })};
}

void Surface::Add(Canvas& canvas) { _canvases.push_back(&canvas); }
void Surface::Remove(Canvas& canvas) { std::erase(_canvases, &canvas); }

/// Repeats the layout until no size changes any more, because children can change the size that their parent was arranged with.
void Surface::Arrange(Node& top) {
    constexpr int Most = 8; // a limit, in case two sizes never settle
    std::uint64_t before = 0;
    for (int turn = 0; turn < Most && std::exchange(before, Node::SizeChanges) != Node::SizeChanges; ++turn) arrange(top);
}

/// Skips objects without changes, including their descendants. Never skips widgets that override `OnArrange`, or their ancestors.
void Surface::arrange(Node& node) {
    Rect& rect = Rect::Of(node);
    rect.Settle();
    node.Stirred = false;
    const auto& widgets = rect.widgets();
    for (std::size_t i = 0; i < widgets.size(); ++i) {
        if (!widgets[i]->_arranges) continue;
        if (widgets[i]->Enabled()) App::Guard([&] { widgets[i]->OnArrange(rect); });
        node.Stirred |= widgets[i]->_arranges;
    }
    for (std::size_t i = 0; i < node.Children.size(); ++i) {
        Node& child = *node.Children[i];
        if (!child.Active) continue;
        if (child.Stirred || child.Settled != Node::SizeChanges) arrange(child);
        node.Stirred |= child.Stirred;
    }
}

// ---- drawing

Surface::Layer& Surface::newLayer(int order) {
    if (_used == _layers.size()) _layers.emplace_back();
    Layer& layer = _layers[_used++];
    layer.Order = order;
    return layer;
}

void Surface::Draw(Painter& painter) {
    _used = 0;
    for (auto& layer : _layers) layer.Lists.Begin(); // including unused layers, which would keep references to old textures
    each([this](Canvas& canvas) {
        auto& layer = newLayer(canvas.Order());
        layer.Lists.Scale = canvas.Scale();
        draw(*canvas.Object(), {}, {{}, Display().Size}, 1, &layer);
    });
    // Sorts the layers by their canvas order. Layers of the same order keep their sequence.
    _sorted.clear();
    for (std::size_t i = 0; i < _used; ++i) {
        const auto isAbove = [&](const Layer* one) { return one->Order > _layers[i].Order; };
        _sorted.insert(std::ranges::find_if(_sorted, isAbove), &_layers[i]);
    }
    for (std::size_t i = 0; i < _sorted.size(); ++i) {
        _sorted[i]->Lists.HandTo(painter);
        const int order = _sorted[i]->Order, next = i + 1 == _sorted.size() ? std::numeric_limits<int>::max() : _sorted[i + 1]->Order;
        drawLeaving(painter, order, next);
    }
}

static void setDestroyed(Node& node, bool destroyed) {
    node.Destroyed = destroyed;
    for (const auto& child : node.Children) setDestroyed(*child, destroyed);
}

void Surface::Change(bool isCovered) {
    _leaving.clear();
    if (auto* painter = Render::Current(); painter && !isCovered) painter->Sweep(0.22f);
}

void Surface::SeeOff(Node& node, float seconds, Vector2 scale) {
    if (!Render::Current()) return;
    const struct Restored {
        Node& Top;
        const bool WasDestroyed = Top.Destroyed;
        ~Restored() { setDestroyed(Top, WasDestroyed); }
    } restored{node};
    setDestroyed(node, false); // an object can't be drawn while it is marked as destroyed
    const Rect* above = Rect::Of(node).Parent();
    const auto canvas = Canvas::Outermost(node.Self()); // empty if an ancestor is being destroyed: then only the ancestor can fade out
    if (!above || !canvas) return;
    Box clip{{}, Display().Size};
    for (const Rect* one = above; one; one = one->Parent())
        if (one->CutsChildren && !one->IsShaped) clip = clip.Common(one->OnScreen());
    if (clip.IsEmpty()) return;
    Node* nearest = &node; // the nearest object with a canvas
    while (!Rect::Of(*nearest).canvas()) nearest = nearest->Parent;
    auto& one = _leaving.emplace_back(Leaving{{Rect::Of(*nearest).canvas()->Order(), {}}, {}, Clock::Uptime(), seconds, scale});
    one.Last.Lists.Scale = canvas->Scale();
    const Box all = Rect::Of(node).OnScreen();
    one.Middle = (all.Min + all.Max) / 2;
    // Leaves out nested canvases with another order: they are drawn into `_layers`, which the next frame clears.
    draw(node, above->ToPixels(), clip, 1, &one.Last);
}

/// Draws the disappearing objects whose canvas order is at least `from` and less than `below`. Leaves an object out if it and the canvases together
/// would need too many draw calls, for example if one large pop-up replaces another. Several objects at once can exceed this limit.
void Surface::drawLeaving(Painter& painter, int from, int below) {
    constexpr std::size_t Most = 60; // number of draw calls per frame above which disappearing objects are left out
    const double now = Clock::Uptime();
    std::erase_if(_leaving, [now](const Leaving& one) { return now >= one.Since + one.Seconds; });
    for (const Leaving& one : _leaving) {
        if (one.Last.Order < from || one.Last.Order >= below || Drawings() + one.Last.Lists.Count() > Most) continue;
        const float share = static_cast<float>(now - one.Since) / one.Seconds;
        const Vector2 scale = Vector2{1, 1} + (one.Scale - Vector2{1, 1}) * share;
        for (std::size_t i = 0; i < one.Last.Lists.Count(); ++i) {
            UiDraw draw = one.Last.Lists.At(i);
            for (auto& corner : draw.Vertices) {
                corner.Position = one.Middle + (corner.Position - one.Middle) * scale;
                // Stays opaque in the first half, because half-transparent texts look broken. The shapes of masks don't fade (see `Brush::Use`).
                if (draw.Masking == UiDraw::Mask::None) corner.Tint.A *= std::min(1.f, 2 - 2 * share);
            }
            if (!draw.Indices.empty()) painter.Add(draw);
        }
    }
}

std::size_t Surface::Drawings() const {
    std::size_t count = 0;
    for (std::size_t i = 0; i < _used; ++i) count += _layers[i].Lists.Count();
    return count;
}

void Surface::draw(Node& node, const Affine& above, const Box& clip, float alpha, Layer* layer) {
    Rect& rect = Rect::Of(node);
    Affine place = above * Rect::Local(node);
    const auto& widgets = rect.widgets();
    Motion motion;
    for (auto* widget : widgets)
        if (widget->Enabled()) App::Guard([&] { widget->OnMove(motion); });
    if (motion.Scale != 1 || motion.Shift != Vector2{}) {
        const Box box = rect.Corners();
        const Vector2 middle = (box.Min + box.Max) / 2;
        place = place * Affine{{motion.Scale, 0}, {0, motion.Scale}, motion.Shift + middle - middle * motion.Scale};
    }
    alpha *= motion.Alpha;
    if (alpha <= 0) return;
    if (const auto* canvas = rect.canvas(); canvas && canvas->Order() != layer->Order) {
        const float scale = layer->Lists.Scale;
        layer = &newLayer(canvas->Order());
        layer->Lists.Scale = scale;
    }
    const auto call = [&](void (Widget::*step)(Rect&, Brush&)) {
        Brush& brush = layer->Lists;
        for (auto* widget : widgets) {
            if (!widget->Enabled()) continue;
            brush.Place = place;
            brush.Clip = clip;
            brush.Fade = _fade;
            brush.Alpha = alpha;
            App::Guard([&] { (widget->*step)(rect, brush); });
        }
    };
    call(&Widget::OnDraw);
    const Box inner = rect.CutsChildren && !rect.IsShaped ? clip.Common(Around(place, rect.Corners())) : clip;
    const Vector4 fade = _fade;
    if (const Vector2 within = rect.FadesWithin * layer->Lists.Scale; within != Vector2{}) _fade = {inner.Max.Y, within.X, inner.Min.Y, within.Y};
    if (!inner.IsEmpty())
        for (const auto& child : node.Children)
            if (child->Active) draw(*child, place, inner, alpha, layer);
    _fade = fade;
    call(&Widget::OnDrawn);
}

// ---- touches

Node* Surface::At(Vector2 pixel) const {
    Search found{pixel};
    each([&](Canvas& canvas) { search(*canvas.Object(), {}, canvas.Order(), found.Layers++, found); });
    return found.Found;
}

/// Searches in drawing order: the last widget on the highest layer that accepts touches wins.
void Surface::search(Node& node, const Affine& above, int order, int layer, Search& found) const {
    Rect& rect = Rect::Of(node);
    const Affine place = above * Rect::Local(node);
    const auto& widgets = rect.widgets();
    if (const auto* canvas = rect.canvas(); canvas && canvas->Order() != order) {
        order = canvas->Order();
        layer = found.Layers++;
    }
    const bool isInside = place.Area() != 0 && rect.Corners().Holds(place.Back(found.Pixel));
    const bool isAbove = !found.Found || order > found.Order || (order == found.Order && layer >= found.Layer);
    if (isInside && isAbove && std::any_of(widgets.begin(), widgets.end(), [](const auto* one) { return one->Enabled() && one->TakesTouch(); })) {
        found.Found = &node;
        found.Order = order;
        found.Layer = layer;
    }
    if (rect.CutsChildren && !isInside) return;
    for (const auto& child : node.Children)
        if (child->Active) search(*child, place, order, layer, found);
}

}
