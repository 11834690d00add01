#include "engine/core/errors.h"
#include "engine/core/console.h"

namespace Engine {

void Errors::keep() {
    if (!_first) {
        _first = std::current_exception();
        return;
    }
    static thread_local bool writing = false; // if writing to the log fails, that error must not be logged again
    if (std::exchange(writing, true)) return;
    try {
        throw;
    } catch (const std::exception& error) {
        Console::Write(error);
    } catch (...) {
        Console::Write(LogKind::Exception, "An error of an unknown kind");
    }
    writing = false;
}

}
