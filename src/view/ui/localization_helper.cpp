/*
 * Makes `HindiTextFixer` known to the engine's components under its name.
 */
#include "view/ui/localization_helper.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<HindiTextFixer> knownHindiTextFixer("HindiTextFixer");

}
