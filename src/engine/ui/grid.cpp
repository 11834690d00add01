#include "engine/ui/grid.h"
#include "engine/scene/stage.h"

namespace Engine {

static const Components::Known<Grid> knownGrid("Grid");

/// The cell size that fills the space: as many columns as fit at the minimum size, or one more row if all rows then have the same length.
Vector2 Grid::grown(Vector2 room) const {
    const Vector2 smallest = _cellSize, gap = _spacing;
    const auto count = static_cast<float>(std::ranges::count_if((*_object).Children, [](const auto& child) { return child->Active; }));
    float columns = std::clamp(std::floor((room.X + gap.X) / (smallest.X + gap.X)), 1.f, std::max(1.f, count));
    float rows = std::max(1.f, std::ceil(count / columns));
    const float more = rows + 1; // one more row, to avoid rows of different lengths
    if (std::fmod(count, rows) != 0 && std::fmod(count, more) == 0 && more * (smallest.Y + gap.Y) <= room.Y + gap.Y) {
        rows = more;
        columns = count / rows;
    }
    return {std::max(smallest.X, (room.X + gap.X) / columns - gap.X), std::max(smallest.Y, (room.Y + gap.Y) / rows - gap.Y)};
}

/// Places the cells one after another. Returns the space that they need.
Vector2 Grid::lineUp(Vector2 cell, float width) {
    const Vector2 gap = _spacing;
    _cells.clear();
    Vector2 next, used; // relative to the first cell's upper left corner, y downwards
    float row = 0;      // height of the current row
    for (const auto& child : (*_object).Children) {
        if (!child->Active) continue;
        Rect& one = Rect::Of(*child);
        const Vector2 size{cell.X == 0 ? one.Size().X : cell.X, cell.Y == 0 ? one.Size().Y : cell.Y};
        if (_flow == GridFlow::Wrapped && next.X > 0 && next.X + size.X > width + 0.5f) {
            next = {0, next.Y + row + gap.Y};
            row = 0;
        }
        _cells.push_back({&one, next, size});
        used = {std::max(used.X, next.X + size.X), std::max(used.Y, next.Y + size.Y)};
        row = std::max(row, size.Y);
        if (_flow == GridFlow::Column) next.Y += size.Y + gap.Y;
        else next.X += size.X + gap.X;
    }
    return used;
}

/// Distributes the cells evenly among the rows, so that the last row has no gap. `width`: length of the rows.
void Grid::distribute(Vector2 cell, float width) {
    if (_cells.empty()) return;
    const Vector2 gap = _spacing;
    const std::size_t rows = 1 + static_cast<std::size_t>(std::lround(_cells.back().At.Y / (cell.Y + gap.Y)));
    for (std::size_t line = 0, next = 0; line < rows; ++line) {
        const std::size_t count = _cells.size() / rows + (line < _cells.size() % rows);
        const float wide = (width + gap.X) / static_cast<float>(count) - gap.X;
        for (std::size_t i = 0; i < count; ++i, ++next) {
            _cells[next].At = {static_cast<float>(i) * (wide + gap.X), static_cast<float>(line) * (cell.Y + gap.Y)};
            _cells[next].Size = {wide, cell.Y};
        }
    }
}

/// Moves all cells together. `first`: upper left corner of the first cell, y downwards.
static void align(const auto& cells, Vector2 first) {
    for (const auto& [one, at, size] : cells) one->PutAt({first.X + at.X, -first.Y - at.Y}, size);
}

void Grid::OnArrange(Rect& rect) {
    const Vector4 margin = _margin;
    const Vector2 margins{margin.X + margin.Z, margin.Y + margin.W};
    Vector2 whole = rect.Size();
    const float width = whole.X - margins.X;
    const Vector2 cell = _fills ? grown({width, _fitsContent ? 0 : whole.Y - margins.Y}) : *_cellSize;
    const Vector2 used = lineUp(cell, width);
    if (_fitsContent) {
        if (_flow == GridFlow::Row) whole.X = used.X + margins.X;
        else whole.Y = used.Y + margins.Y;
        if (whole != rect.Size()) rect.SetSize(whole);
    }
    if (_fills && _flow == GridFlow::Wrapped) distribute(cell, used.X);
    const Vector2 free = whole - margins - used;
    align(_cells, {margin.X + free.X * _align->X, margin.Y + free.Y * (1 - _align->Y)});
}

}
