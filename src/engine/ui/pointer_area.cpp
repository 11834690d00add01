/*
 * Registers the component `PointerArea` under its name during static initialisation.
 */
#include "engine/ui/pointer_area.h"
#include "engine/scene/template.h"

namespace Engine {

static const Components::Known<PointerArea> knownPointerArea("PointerArea");

}
