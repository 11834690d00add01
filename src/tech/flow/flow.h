#pragma once
// Includes all flow types.
#include "tech/flow/barrier.h"
#include "tech/flow/coroutine.h"
#include "tech/flow/future.h"
#include "tech/flow/service.h"
#include "tech/flow/timer.h"
#include "tech/flow/transient.h"
