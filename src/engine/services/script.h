#pragma once
#include "engine/core/task.h"

/// Controls how the stand-ins behave. The settings begin with "script.", and come from `--set`, `config/` or a test. Examples:
///     script.ads.ready = 2.5      (seconds of game time; "never")
///     script.remote.fetch = bad
namespace Engine::Script {

std::string Get(const std::string& key, const std::string& absent);
double Number(const std::string& key, double absent);
bool Flag(const std::string& key, bool absent);

/// Runs `work` after `seconds` of game time, but never inside this call.
void Later(double seconds, std::function<void()> work);
/// Like `Later`, with the delay from a setting; `absent` is the default delay. "never": `work` doesn't run.
void LaterAs(const std::string& key, double absent, std::function<void()> work);
/// Returns a task that finishes with `value` in this frame or the next one, after this call.
template <class T> Task<T> Answer(const std::string& name, T value) {
    const Task<T> task(name);
    Later(0, [task, value = std::move(value)] { task.Finish(value); });
    return task;
}
/// Cancels all scheduled work. Needed when the services are replaced, because the work refers to the old services.
void Clear();

}
