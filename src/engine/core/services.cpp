/*
 * Keeps one untyped pointer per service type; looking up an unknown type adds a null entry.
 */
#include "engine/core/services.h"

namespace Engine::Services {

namespace {
std::unordered_map<std::type_index, std::shared_ptr<void>> services;
}

std::shared_ptr<void>& Detail::Slot(std::type_index type) { return services[type]; }
void Clear() { services.clear(); }

}
