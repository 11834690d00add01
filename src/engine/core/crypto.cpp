/*
 * Wraps OpenSSL for digests, Base64 and random data. `Sha1` and `Sha256` share `digest`, whose
 * bytes `hex` turns into text; `NewUuid` formats the result of `RandomBytes` in the same way.
 * Failed digests, malformed Base64 and a failing random source throw.
 */
#include "engine/core/crypto.h"
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace Engine::Crypto {

namespace {
std::string hex(const std::uint8_t* bytes, std::size_t count) {
    static constexpr char digits[] = "0123456789abcdef";
    std::string text;
    for (std::size_t i = 0; i < count; ++i) {
        text += digits[bytes[i] >> 4];
        text += digits[bytes[i] & 15];
    }
    return text;
}

std::string digest(const char* name, const Bytes& bytes) {
    std::uint8_t result[EVP_MAX_MD_SIZE];
    std::size_t length = 0;
    if (!EVP_Q_digest(nullptr, name, nullptr, bytes.data(), bytes.size(), result, &length))
        throw std::runtime_error("Unknown digest: " + std::string(name));
    return hex(result, length);
}
}

std::string Sha1(const Bytes& bytes) { return digest("SHA1", bytes); }
std::string Sha256(const Bytes& bytes) { return digest("SHA256", bytes); }

std::string ToBase64(const Bytes& bytes) {
    // Each started group of three bytes gives four characters, and `EVP_EncodeBlock` adds a null:
    // 4 bytes need 8 + 1. Its result excludes the null, so the resize removes it.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(
        static_cast<std::size_t>(EVP_EncodeBlock(reinterpret_cast<std::uint8_t*>(text.data()), bytes.data(), static_cast<int>(bytes.size()))));
    return text;
}

Bytes FromBase64(std::string_view text) {
    if (text.size() % 4) throw std::invalid_argument("Not Base64");
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    // Refuses "=" before the padding, and also spaces and line breaks, which the decoder would
    // otherwise trim at the ends.
    if (text.substr(0, text.size() - padding).find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/") != text.npos)
        throw std::invalid_argument("Not Base64");
    Bytes bytes(text.size() / 4 * 3);
    if (EVP_DecodeBlock(bytes.data(), reinterpret_cast<const std::uint8_t*>(text.data()), static_cast<int>(text.size())) < 0)
        throw std::invalid_argument("Not Base64");
    bytes.resize(bytes.size() - padding); // the decoder counts padding as data
    return bytes;
}

Bytes RandomBytes(std::size_t count) {
    Bytes bytes(count);
    if (count && RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) throw std::runtime_error("The system has no random bytes");
    return bytes;
}

bool AreEqual(std::string_view a, std::string_view b) { return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0; }

std::string NewUuid() {
    Bytes bytes = RandomBytes(16);
    // The high half of byte 6 becomes 4, the version for random UUIDs, and the top bits of byte 8
    // become 10, the variant.
    bytes[6] = static_cast<std::uint8_t>((bytes[6] & 0x0F) | 0x40);
    bytes[8] = static_cast<std::uint8_t>((bytes[8] & 0x3F) | 0x80);
    std::string text = hex(bytes.data(), 16);
    // The order must be ascending, because each position counts the hyphens already inserted: the
    // groups get 8, 4, 4, 4 and 12 digits.
    for (const std::size_t at : {8u, 13u, 18u, 23u}) text.insert(at, "-");
    return text;
}

}
