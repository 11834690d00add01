#pragma once
#include <stdexcept>
#include <vector>

namespace Tech {

/// Keeps the newest items, at most as many as its size.
template <class T> class CircularBuffer {
public:
    explicit CircularBuffer(int size) {
        if (size < 1) throw std::invalid_argument("Circular Buffer requires a buffer size greater than 0");
        _buffer.resize(static_cast<std::size_t>(size));
    }

    void InsertItem(T item) {
        _current = next(_current);
        if (_count == _buffer.size())
            _start = next(_start);
        else
            ++_count;
        _buffer[_current] = std::move(item);
    }
    /// Returns the items, the oldest first.
    std::vector<T> GetBuffer() const {
        std::vector<T> items;
        for (std::size_t i = 0; i < _count; ++i) items.push_back(_buffer[(_start + i) % _buffer.size()]);
        return items;
    }
    /// Returns the item that will be overwritten next. When the buffer is full, this is the oldest item.
    const T& GetNextItem() const { return _buffer[next(_current)]; }
    void Reset() {
        _start = _count = 0;
        _current = _buffer.size() - 1;
    }

private:
    std::size_t next(std::size_t index) const { return (index + 1) % _buffer.size(); }

    std::vector<T> _buffer;
    std::size_t _start = 0, _count = 0, _current = static_cast<std::size_t>(-1);
};

}
