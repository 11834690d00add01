#pragma once
#include "engine/scene/layout.h"

namespace View {

/// The layout that an object carries; made from the object's children when its template has none.
template <class TLayout> TLayout& LayoutOf(const Engine::SceneObject& object) {
    if (const auto known = object.Get<TLayout>()) return *known;
    const auto made = object.Add<TLayout>();
    made->Bind(object);
    return *made;
}

}
