#pragma once
#include "engine/core/files.h"

namespace Engine::Crypto {

/// Lower-case hexadecimal digests.
std::string Sha1(const Bytes& bytes);
std::string Sha256(const Bytes& bytes);
std::string ToBase64(const Bytes& bytes);
/// Throws if the text isn't Base64.
Bytes FromBase64(std::string_view text);
/// Cryptographically secure.
Bytes RandomBytes(std::size_t count);
/// Compares secrets in constant time.
bool AreEqual(std::string_view a, std::string_view b);
/// Returns a random UUID: 36 characters, lower case.
std::string NewUuid();

}
