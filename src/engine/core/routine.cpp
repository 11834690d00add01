#include "engine/core/routine.h"

namespace Engine {

void Routine::begin() {
    if (_frame.Handle) return;
    if (!_closure) throw std::logic_error("An empty coroutine can't run");
    Routine made = _closure->Make();
    made.begin();
    _closure->Inner = std::move(made._closure); // set if the lambda has returned the `Routine` of another lambda
    _frame = std::move(made._frame);
}

bool Routine::Step() {
    begin();
    if (_frame.Handle.done()) return false;
    _frame.Handle.promise().Waiting = NextFrame(); // releases the awaited object
    _frame.Handle.resume();
    return !_frame.Handle.done();
}

void Routine::Fail(std::exception_ptr error) { _frame.Handle.promise().Error = std::move(error); }

const Routine::Wait& Routine::Waiting() const { return _frame.Handle.promise().Waiting; }

}
