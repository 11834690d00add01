#pragma once
#include "engine/ui/widget.h"

namespace Engine {

enum class GridFlow { Wrapped, Row, Column };

/// Arranges the active children in a grid, in sibling order.
class Grid : public Widget {
public:
    /// Size of each child, before `Fills` enlarges it. If X or Y is 0, the children keep their own width or height.
    Vector2 CellSize() const { return *_cellSize; }
    void SetCellSize(Vector2 size) { _cellSize = size; }
    Vector2 Spacing() const { return *_spacing; }
    void SetSpacing(Vector2 spacing) { _spacing = spacing; }

    void OnArrange(Rect& rect) override;

private:
    Vector2 grown(Vector2 room) const;
    Vector2 lineUp(Vector2 cell, float width);
    void distribute(Vector2 cell, float width);

    Field<Vector2> _cellSize{this, "CellSize", Vector2{100, 100}};
    Field<Vector2> _spacing{this, "Spacing", Vector2{}};
    Field<GridFlow> _flow{this, "Flow", GridFlow::Wrapped};
    Field<Vector4> _margin{this, "Margin", Vector4{}}; // left, top, right, bottom
    Field<Vector2> _align{this, "Align", Vector2{0, 1}}; // alignment of all cells together: 0..1 from the lower left corner
    // Enlarges the cells of a wrapped grid to fill the space, with about the same number in each row. With `FitsContent`, only the width grows.
    Field<bool> _fills{this, "Fills", false};
    Field<bool> _fitsContent{this, "FitsContent", false}; // the height (of a `Row`: the width) follows the content

    struct Cell {
        Rect* One;
        Vector2 At, Size;
    };
    std::vector<Cell> _cells; // reused in each frame
};

}

NAMES_OF(Engine::GridFlow, Wrapped, Row, Column);
