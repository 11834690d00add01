#pragma once
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <typeindex>

/// What lies outside the phone. Each service is an abstract class; a stand-in answers unless another was put in its place.
namespace Engine::Services {

namespace Detail {
std::shared_ptr<void>& Slot(std::type_index type);
}

/// Name the service, `Use<Store>(...)`: under the type of what answers for it nobody would ask, and the stand-in would stay.
template <class T> void Use(std::type_identity_t<std::shared_ptr<T>> service) {
    static_assert(std::is_abstract_v<T>, "Use<Store>(yours), not Use<YourStore>(yours)");
    Detail::Slot(typeid(T)) = std::move(service);
}

template <class T> bool Has() { return Detail::Slot(typeid(T)) != nullptr; }

/// Throws when nobody put one in place: the host does so at start.
template <class T> T& Get() {
    const auto& service = Detail::Slot(typeid(T));
    if (!service) throw std::logic_error("No service stands behind " + std::string(typeid(T).name()));
    return *static_cast<T*>(service.get());
}

/// Takes all out, as a restart of the app does.
void Clear();

}
