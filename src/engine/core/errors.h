#pragma once
#include <exception>
#include <utility>

namespace Engine {

/// Runs several steps even if some of them fail. `Rethrow` throws the first exception; later exceptions are written to the console.
class Errors {
public:
    template <class F> void Attempt(F&& work) {
        try {
            work();
        } catch (...) {
            keep();
        }
    }
    void Rethrow() {
        if (_first) std::rethrow_exception(std::exchange(_first, nullptr));
    }

private:
    /// Call only inside a `catch` block.
    void keep();

    std::exception_ptr _first;
};

}
