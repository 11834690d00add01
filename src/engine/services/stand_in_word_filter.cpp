/*
 * Masks listed words in a text with asterisks. The constructor and `Replace` normalise words in
 * the same way, so that an entry "bad" is also found as "B4D".
 */
#include "engine/services/stand_ins.h"
#include "engine/core/text.h"

namespace Engine::StandIns {

namespace {
// Bytes from 0x80 up count too, so that a UTF-8 letter doesn't split a word.
bool isWordCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || static_cast<unsigned char>(c) >= 0x80;
}

std::string plainWord(const std::string& word) {
    static constexpr std::string_view digits = "013457", letters = "oieast";
    std::string plain = ToLower(word);
    for (char& c : plain)
        if (const auto at = digits.find(c); at != digits.npos) c = letters[at];
    return plain;
}
}

WordFilter::WordFilter(const std::string& words) {
    for (const auto& line : Split(words, '\n'))
        if (const std::string word = Trim(line); !word.empty() && word[0] != '#') _words.insert(plainWord(word));
}

std::string WordFilter::Replace(const std::string& text) const {
    std::string clean = text;
    for (std::size_t start = 0; start < text.size();) {
        std::size_t end = start;
        while (end < text.size() && isWordCharacter(text[end])) ++end;
        if (_words.contains(plainWord(text.substr(start, end - start))))
            for (std::size_t i = start; i < end; ++i) clean[i] = '*';
        // Also skips the separator. At a separator the word is empty, which never matches because
        // the constructor stores no empty entry.
        start = end + 1;
    }
    return clean;
}

}
