#pragma once
#include <cstdint>
#include <string>

namespace Engine {

/// Small values of this device that survive a restart. `absent` is returned if the key doesn't exist, or if a number is requested and the value is a
/// text.
namespace Settings {
bool Has(const std::string& key);
std::int64_t Get(const std::string& key, std::int64_t absent);
std::string Get(const std::string& key, const std::string& absent);
void Set(const std::string& key, std::int64_t value);
void Set(const std::string& key, const std::string& value);
void Delete(const std::string& key);
}

/// Addresses, keys, prices and other settings from the files `config/*.conf`, which contain working values for the simulated services (stand-ins).
/// The files are read in alphabetical order on first use. Never log these values.
namespace Config {
/// Throws an error with the key's name if the key is missing.
const std::string& Get(const std::string& key);
bool Has(const std::string& key);
void Set(const std::string& key, std::string value); // for tests and the host's options
/// Reads lines of the form "key = value"; these replace existing values.
void Load(const std::string& file);
}

}
