#pragma once
#include "engine/scene/layout.h"

namespace View {

/// Returns the object's layout. If its template has none, adds one and binds it to the object's children.
template <class TLayout> TLayout& LayoutOf(const Engine::SceneObject& object) {
    if (const auto known = object.Get<TLayout>()) return *known;
    const auto made = object.Add<TLayout>();
    made->Bind(object);
    return *made;
}

}
