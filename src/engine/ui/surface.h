#pragma once
#include "engine/ui/brush.h"
#include "engine/ui/canvas.h"
#include <deque>

namespace Engine {

/// Handles layout, drawing and touches of all canvases.
class Surface {
public:
    static Surface& Current();

    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);
    void Arrange(Node& top);
    void Draw(Painter& painter);
    /// Lets an object that is being hidden or destroyed fade out and shrink to `scale`. Only its last image is drawn, so it receives no touches, and
    /// the caller needn't wait.
    void SeeOff(Node& node, float seconds, Vector2 scale);
    /// Sweeps the old screen away when the whole screen changes, and ends the animations of `SeeOff`. `isCovered`: another object hides the change,
    /// so no transition is needed.
    void Change(bool isCovered = false);
    /// The topmost object that accepts touches at this point; null if there is none.
    Node* At(Vector2 pixel) const;
    /// Number of draw calls in the last frame, excluding the objects that fade out after `SeeOff`.
    std::size_t Drawings() const;

private:
    struct Layer {
        int Order = 0;
        Brush Lists;
    };
    struct Leaving {
        Layer Last;
        Vector2 Middle; // the object's middle, in pixels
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
    /// Calls `work` for each outermost canvas.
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
    Vector4 _fade; // fade of the current clip area, in pixels. x: upper edge; y: width of its fade; z: lower edge; w: width of its fade
    std::deque<Layer> _layers; // reused in each frame
    std::size_t _used = 0;
    std::vector<const Layer*> _sorted;
    std::vector<Leaving> _leaving;
    std::vector<Ref<void>> _hooks;
};

}
