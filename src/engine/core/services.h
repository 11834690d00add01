#pragma once
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <typeindex>

/// Outside services that the game uses, such as the app store or ads. Each service is an abstract class. At the start, the host installs stand-ins
/// for them. A service whose library replies in another thread must pass each reply to the game with `App::Post`.
namespace Engine::Services {

namespace Detail {
std::shared_ptr<void>& Slot(std::type_index type);
}

/// Installs a service under its abstract class: `Use<Store>(mine)`. Under the derived class, no caller would find it.
template <class T> void Use(std::type_identity_t<std::shared_ptr<T>> service) {
    static_assert(std::is_abstract_v<T>, "Use<Store>(yours), not Use<YourStore>(yours)");
    Detail::Slot(typeid(T)) = std::move(service);
}

template <class T> bool Has() { return Detail::Slot(typeid(T)) != nullptr; }

/// Throws if no such service is installed.
template <class T> T& Get() {
    const auto& service = Detail::Slot(typeid(T));
    if (!service) throw std::logic_error("No service is installed for " + std::string(typeid(T).name()));
    return *static_cast<T*>(service.get());
}

/// Removes all services, as a restart of the app does.
void Clear();

}
