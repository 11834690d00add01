#pragma once
#include "engine/ui/widget.h"

namespace Engine {

enum class GridFlow { Wrapped, Row, Column };

/// Places the shown children in sibling order.
class Grid : public Widget {
public:
    /// 0 in a direction leaves the child its own size there.
    Vector2 CellSize() const { return *_cellSize; }
    void SetCellSize(Vector2 size) { _cellSize = size; }
    Vector2 Spacing() const { return *_spacing; }
    void SetSpacing(Vector2 spacing) { _spacing = spacing; }

    void OnArrange(Rect& rect) override;

private:
    Vector2 grown(Vector2 room) const;

    Field<Vector2> _cellSize{this, "CellSize", Vector2{100, 100}};
    Field<Vector2> _spacing{this, "Spacing", Vector2{}};
    Field<GridFlow> _flow{this, "Flow", GridFlow::Wrapped};
    Field<Vector4> _margin{this, "Margin", Vector4{}}; // left, top, right, bottom
    Field<Vector2> _align{this, "Align", Vector2{0, 1}}; // of all cells together: 0..1 from the lower left
    Field<bool> _fills{this, "Fills", false}; // wrapped cells of a given size grow until there is no room left, in rows of nearly as many;
                                              // beside FitsContent only in width
    Field<bool> _fitsContent{this, "FitsContent", false}; // grows and shrinks with what it holds, so that a scroll area knows its ends

    struct Cell {
        Rect* One;
        Vector2 At, Size;
    };
    std::vector<Cell> _cells; // kept from frame to frame
};

}

NAMES_OF(Engine::GridFlow, Wrapped, Row, Column);
