/*
 * Plays a remote configuration whose values are files in a folder. `Fetch` only stores what it
 * read; `Get` sees the new values after `Activate` and falls back to the defaults for keys that
 * are absent.
 */
#include "engine/services/stand_ins.h"
#include "engine/core/app.h"
#include "engine/core/files.h"
#include "engine/core/settings.h"
#include "engine/services/script.h"

namespace Engine::StandIns {

void RemoteConfig::Configure(double, double) {}

Task<> RemoteConfig::Fetch(double) {
    const Task<> task("Fetch");
    const std::string outcome = Script::Get("remote.fetch", "ok");
    if (outcome == "never") return task;
    Script::Later(Script::Number("remote.delay", 0), [this, task, outcome] {
        if (outcome == "cancelled") return task.Fail({Cancelled, "The fetch was cancelled"});
        if (outcome == "bad") return task.Fail({CompletedBadly, "The fetch ended without values"});
        if (outcome == "fault") return task.Fail({"Fault", "The remote configuration is out of order"});
        // A new map is needed: after `Activate`, the fetched and the active values are the same
        // object, and filling it again would change the active values at once.
        const auto fetched = std::make_shared<Values>();
        const std::string folder = _folder + (Edition::IsPartner() ? "/partner/" : "/standard/");
        // The key is the file's name up to its last dot: "prices.json" gives "prices". Files
        // without a dot are skipped.
        for (const auto& file : Files::List(folder))
            if (const auto dot = file.rfind('.'); dot != std::string::npos) (*fetched)[file.substr(0, dot)] = Files::ReadText(folder + file);
        // Added after the files, so the setting wins over a file for the same key.
        if (const auto constants = Script::Get("remote.constants", ""); !constants.empty()) (*fetched)["constants"] = constants;
        _fetched = fetched;
        task.Finish();
    });
    return task;
}

bool RemoteConfig::Activate() {
    // Compares the contents, so fetching the same values again doesn't count as a change.
    if (*_fetched == *_active) return false;
    _active = _fetched;
    return true;
}

RemoteConfig::Value RemoteConfig::Get(const std::string& key) {
    if (const auto place = _active->find(key); place != _active->end()) return {Source::Remote, place->second};
    if (const auto place = _defaults.find(key); place != _defaults.end()) return {Source::Default, place->second};
    return {};
}

}
