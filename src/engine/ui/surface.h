#pragma once
#include "engine/ui/brush.h"
#include "engine/ui/canvas.h"
#include <deque>

namespace Engine {

/// All canvases together: they are arranged, drawn and touched as one.
class Surface {
public:
    static Surface& Current();

    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);
    void Arrange(Node& top);
    void Draw(Painter& painter);
    /// Shows for a moment how an object looked that is being hidden or destroyed: it fades, and shrinks to `scale`. It takes no touches, and
    /// nobody waits for it.
    void SeeOff(Node& node, float seconds, Vector2 scale);
    /// When all of the picture changes, the next one is swept in, unless that happens below a cover.
    void Change(bool isCovered = false);
    /// What a finger at this place meets first; null when nothing takes it.
    Node* At(Vector2 pixel) const;
    /// Drawings of the last frame.
    std::size_t Drawings() const;

private:
    struct Layer {
        int Order = 0;
        Brush Lists;
    };
    struct Leaving {
        Layer Last;
        Vector2 Middle; // pixels
        double Since;
        float Seconds;
        Vector2 Scale;
    };
    struct Search {
        Vector2 Pixel;
        Node* Found = nullptr;
        int Order = 0, Layer = 0, Layers = 0;
    };

    Surface();
    /// Each canvas that lies in no other.
    template <class F> void each(F work) const {
        for (std::size_t i = 0; i < _canvases.size(); ++i)
            if (!_canvases[i]->Place().Parent()) work(*_canvases[i]);
    }
    void arrange(Node& node);
    Layer& newLayer(int order);
    void drawLeaving(Painter& painter, int from, int below);
    void draw(Node& node, const Affine& above, const Box& clip, float alpha, Layer* layer);
    void search(Node& node, const Affine& above, int order, int layer, Search& search) const;

    std::vector<Canvas*> _canvases;
    Vector4 _fade; // where what is being drawn fades away
    std::deque<Layer> _layers; // kept from frame to frame
    std::size_t _used = 0;
    std::vector<const Layer*> _sorted;
    std::vector<Leaving> _leaving;
    std::vector<Ref<void>> _hooks;
};

}
