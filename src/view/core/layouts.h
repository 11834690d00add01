#pragma once
#include "engine/scene/layout.h"

namespace View {

/// Returns the object's layout, a component whose fields are the parts of a template. If the object has no layout, adds one and binds its fields to
/// the object's descendants.
template <class TLayout> TLayout& LayoutOf(const Engine::SceneObject& object) {
    if (const auto known = object.Get<TLayout>()) return *known;
    const auto made = object.Add<TLayout>();
    made->Bind(object);
    return *made;
}

}
