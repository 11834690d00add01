#pragma once
#include <cstdint>
#include <string>

namespace Engine {

/// Small values of this device that survive a restart. Absent is not 0.
namespace Settings {
bool Has(const std::string& key);
std::int64_t Get(const std::string& key, std::int64_t absent);
std::string Get(const std::string& key, const std::string& absent);
void Set(const std::string& key, std::int64_t value);
void Set(const std::string& key, const std::string& value);
void Delete(const std::string& key);
}

/// Addresses, salts, keys and accounts, from all files `config/*.conf` beside the program, in order of their names: working values for
/// the local stand-ins. Read when first asked for, never logged.
namespace Config {
/// A missing key is an error that names it.
const std::string& Get(const std::string& key);
bool Has(const std::string& key);
void Set(const std::string& key, std::string value); // for tests and the host's options
/// Reads "key = value" lines over what is there.
void Load(const std::string& file);
}

}
