#pragma once
#include "engine/core/task.h"

/// How the stand-ins behave: settings that begin with "script.", from a file of `config/` or a test. For example
///     script.ads.ready = 2.5      (seconds of game time; "never")
///     script.remote.fetch = bad
namespace Engine::Script {

std::string Get(const std::string& key, const std::string& absent);
double Number(const std::string& key, double absent);
bool Flag(const std::string& key, bool absent);

/// Runs `work` in a later frame, after that many seconds of game time.
void Later(double seconds, std::function<void()> work);
/// The same with a delay from the script; "never" means it doesn't run at all.
void LaterAs(const std::string& key, double absent, std::function<void()> work);
/// Brings `value` in a later frame.
template <class T> Task<T> Answer(const std::string& name, T value) {
    const Task<T> task(name);
    Later(0, [task, value = std::move(value)] { task.Finish(value); });
    return task;
}
/// Forgets what still waits: its service is gone.
void Clear();

}
