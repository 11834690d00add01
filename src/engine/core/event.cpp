#include "engine/core/event.h"

namespace Engine {

namespace {
bool isDead(const Ref<Line>& line) { return !line->Live; }
}

bool EventBase::HasListeners() const { return _lines && !std::all_of(_lines->begin(), _lines->end(), isDead); }

void EventBase::add(Ref<Line> line) {
    if (!_lines)
        _lines = std::make_shared<std::vector<Ref<Line>>>();
    else if (_lines->size() == _lines->capacity())
        removeDead(); // removes ended subscriptions; otherwise the list would grow for ever if listeners come and go
    if (_lines.use_count() > 1) _lines = std::make_shared<std::vector<Ref<Line>>>(*_lines);
    _lines->push_back(std::move(line));
}

void EventBase::removeDead() {
    if (!_lines || std::none_of(_lines->begin(), _lines->end(), isDead)) return;
    auto living = std::make_shared<std::vector<Ref<Line>>>();
    for (const auto& line : *_lines)
        if (line->Live) living->push_back(line);
    _lines = std::move(living);
}

void EventBase::Remove(const Ref<Line>& line) {
    if (!line || !_lines) return;
    const auto place = std::find(_lines->rbegin(), _lines->rend(), line);
    if (place == _lines->rend()) return;
    auto rest = std::make_shared<std::vector<Ref<Line>>>(*_lines);
    rest->erase(rest->begin() + (_lines->rend() - place - 1));
    _lines = std::move(rest);
}

void EventBase::Close() {
    if (!_lines) return;
    for (const auto lines = std::exchange(_lines, nullptr); const auto& line : *lines) line->Drop();
}

Listener::~Listener() { cutLines(); }

void Listener::cutLines() {
    for (const auto& weak : std::exchange(_heard, {}))
        if (const auto line = weak.lock()) line->Drop();
}

void Listener::remember(const Ref<Line>& line) {
    if (_heard.size() == _heard.capacity()) std::erase_if(_heard, [](const auto& weak) { return weak.expired(); });
    _heard.push_back(line);
}

}
