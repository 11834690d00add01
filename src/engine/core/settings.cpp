/*
 * Keeps two stores of keys and values: settings in a JSON file, which is rewritten after each
 * change, and configuration from text files, whose changes stay in memory. Access goes through
 * `settings()` and `config()`, which read the files when first called. `settings()` reads again as
 * soon as the data folder is another one, whereas `config()` lists its folder only once.
 */
#include "engine/core/settings.h"
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/core/files.h"
#include "engine/core/json.h"
#include "engine/core/text.h"
#include <filesystem>
#include <map>

namespace Engine {

namespace {

constexpr const char* FileName = "settings.json";

/// The settings of the current data folder, read on first use.
Json& settings() {
    static std::string folder;
    static Json values = Json::Object();
    if (folder == Files::DataFolder()) return values;
    // Remembered before reading, so that a damaged file is read and reported once, not at every
    // access.
    folder = Files::DataFolder();
    values = Json::Object();
    if (!Files::Exists(FileName)) return values;
    try {
        auto read = Json::Parse(Files::ReadText(FileName));
        // Valid JSON of another kind, such as a list, is ignored, because the code below looks for
        // keys in `Members`.
        if (read.Type == Json::Kind::Object) values = std::move(read);
    } catch (const std::exception& error) {
        Console::Write(error); // the file is damaged or can't be read: continue with empty settings, because losing the settings does little harm
    }
    return values;
}

void set(const std::string& key, std::optional<Json> value) {
    auto& members = settings().Members;
    const auto place = std::ranges::find_if(members, [&](const auto& member) { return member.first == key; });
    // Without a change, the file isn't written: either an absent key is deleted, or type and text
    // are both the same. The type counts too, so the number 5 replaces the text "5".
    if (place == members.end() ? !value : value && place->second.Type == value->Type && place->second.Text == value->Text) return;
    if (!value)
        members.erase(place);
    else if (place == members.end())
        members.emplace_back(key, std::move(*value));
    else
        place->second = std::move(*value);
    // If writing fails, for example because the disk is full, the game continues with the new value, but may lose it at the next start.
    App::Guard([] { Files::Write(FileName, ToBytes(settings().Write())); });
}

using Values = std::map<std::string, std::string>;

void readConfig(const std::string& file, Values& values) {
    int number = 0;
    for (const auto& line : Split(Files::ReadText(file), '\n')) {
        ++number;
        const std::string text = Trim(line);
        if (text.empty() || text.starts_with('#')) continue;
        // Only the first sign separates, so "a = b=c" gives the key "a" the value "b=c".
        const auto sign = text.find('=');
        if (sign == std::string::npos)
            Console::Write(LogKind::Error, file + ":" + std::to_string(number) + ": expected \"key = value\"");
        else
            values[Trim(text.substr(0, sign))] = Trim(text.substr(sign + 1));
    }
}

Values& config() {
    static Values values = [] {
        Values read;
        const std::string folder = std::filesystem::absolute(App::HomeFolder() + "/config").string();
        // Each file has its own guard, so one that can't be read doesn't keep the others from
        // loading.
        for (const auto& name : Files::List(folder))
            if (name.ends_with(".conf")) App::Guard([&] { readConfig(folder + "/" + name, read); });
        return read;
    }();
    return values;
}

}

namespace Settings {
bool Has(const std::string& key) { return settings().Find(key) != nullptr; }
std::int64_t Get(const std::string& key, std::int64_t absent) {
    const Json* value = settings().Find(key);
    return value && value->Type == Json::Kind::Integer ? ParseInt(value->Text).value_or(absent) : absent;
}
std::string Get(const std::string& key, const std::string& absent) {
    const Json* value = settings().Find(key);
    // Doesn't check the type: a stored number 5 is returned as "5".
    return value ? value->Text : absent;
}
void Set(const std::string& key, std::int64_t value) { set(key, Json(value)); }
void Set(const std::string& key, const std::string& value) { set(key, Json(value)); }
// The empty optional tells `set` to remove the key.
void Delete(const std::string& key) { set(key, {}); }
}

namespace Config {
// The reference stays valid when other keys are added, but `Set` or `Load` with the same key
// changes the text behind it.
const std::string& Get(const std::string& key) {
    const auto place = config().find(key);
    if (place == config().end()) throw std::runtime_error("The setting \"" + key + "\" is missing in config/");
    return place->second;
}
bool Has(const std::string& key) { return config().contains(key); }
void Set(const std::string& key, std::string value) { config()[key] = std::move(value); }

void Load(const std::string& file) { readConfig(file, config()); }
}

}
