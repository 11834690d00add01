#pragma once
#include <exception>
#include <utility>

namespace Engine {

/// For work whose every part must be done though some of them fail: the first error comes out at the end, the others go to the console.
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
    /// Only while an error is being handled.
    void keep();

    std::exception_ptr _first;
};

}
