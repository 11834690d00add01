/*
 * Loads a section through its view, and passes the section's deletion on to the view.
 */
#include "logic/sections/section.h"

namespace Logic {

Section::Section(Ref<ISectionView> view, std::string name) : Transient(std::move(name)), View(std::move(view)) {
    On(Deleted, [this] { View->Delete(); });
}

Routine Section::LoadAsync() { co_await View->LoadAsync(); }

}
