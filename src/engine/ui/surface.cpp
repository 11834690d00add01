#include "engine/ui/surface.h"
#include "engine/core/app.h"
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

void Surface::Arrange(Node& node) {
    Rect& rect = Rect::Of(node);
    rect.Settle();
    const auto& widgets = rect.widgets();
    for (std::size_t i = 0; i < widgets.size(); ++i)
        if (widgets[i]->Enabled()) App::Guard([&] { widgets[i]->OnArrange(rect); });
    for (std::size_t i = 0; i < node.Children.size(); ++i)
        if (node.Children[i]->Active) Arrange(*node.Children[i]);
}

// ---- drawing

Surface::Layer& Surface::newLayer(int order) {
    if (_used == _layers.size()) _layers.emplace_back();
    Layer& layer = _layers[_used++];
    layer.Order = order;
    layer.Lists.Begin();
    return layer;
}

void Surface::Draw(Painter& painter) {
    _used = 0;
    each([this](Canvas& canvas) {
        auto& layer = newLayer(canvas.Order());
        layer.Lists.Scale = canvas.Scale();
        draw(*canvas.Object(), {}, {{}, Display().Size}, &layer);
    });
    // Equal orders stay as they were found.
    _sorted.clear();
    for (std::size_t i = 0; i < _used; ++i) {
        const auto isAbove = [&](const Layer* one) { return one->Order > _layers[i].Order; };
        _sorted.insert(std::find_if(_sorted.begin(), _sorted.end(), isAbove), &_layers[i]);
    }
    for (const auto* layer : _sorted) layer->Lists.HandTo(painter);
}

std::size_t Surface::Drawings() const {
    std::size_t count = 0;
    for (std::size_t i = 0; i < _used; ++i) count += _layers[i].Lists.Count();
    return count;
}

void Surface::draw(Node& node, const Affine& above, const Box& clip, Layer* layer) {
    Rect& rect = Rect::Of(node);
    const Affine place = above * Rect::Local(node);
    const auto& widgets = rect.widgets();
    if (rect._canvas && rect._canvas->Order() != layer->Order) {
        const float scale = layer->Lists.Scale;
        layer = &newLayer(rect._canvas->Order());
        layer->Lists.Scale = scale;
    }
    const auto each = [&](void (Widget::*step)(Rect&, Brush&)) {
        Brush& brush = layer->Lists;
        for (auto* widget : widgets) {
            if (!widget->Enabled()) continue;
            brush.Place = place;
            brush.Clip = clip;
            App::Guard([&] { (widget->*step)(rect, brush); });
        }
    };
    each(&Widget::OnDraw);
    const Box inner = rect.CutsChildren && !rect.IsShaped ? clip.Common(Around(place, rect.Corners())) : clip;
    if (!inner.IsEmpty())
        for (const auto& child : node.Children)
            if (child->Active) draw(*child, place, inner, layer);
    each(&Widget::OnDrawn);
}

// ---- touches

Node* Surface::At(Vector2 pixel) const {
    Search found{pixel};
    each([&](Canvas& canvas) { search(*canvas.Object(), {}, canvas.Order(), found.Layers++, found); });
    return found.Found;
}

/// In the order of drawing: of all that takes the touch the last one on the highest layer counts.
void Surface::search(Node& node, const Affine& above, int order, int layer, Search& found) const {
    Rect& rect = Rect::Of(node);
    const Affine place = above * Rect::Local(node);
    const auto& widgets = rect.widgets();
    if (rect._canvas && rect._canvas->Order() != order) {
        order = rect._canvas->Order();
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
