#include "logic/game/style_codes.h"
#include "engine/core/text.h"

namespace Logic::StyleCodes {

/// Returns the position in `words`, from 1, of the first word that `style` contains; 0 if it contains none of them.
static std::uint32_t codeOf(const std::string& style, std::initializer_list<const char*> words) {
    const auto text = Engine::ToLower(style);
    std::uint32_t code = 0;
    for (const char* word : words) {
        ++code;
        if (text.find(word) != std::string::npos) return code;
    }
    return 0;
}

std::uint32_t OfBowler(const CardCharacter& card) {
    // `_BowlingStyle` isn't exact enough: for example, it is "SPIN" for both kinds of spin
    return codeOf(card.BowlingStyleString, {"slow", "medium", "fast", "fingerspin", "wristspin", "inswing", "outswing"});
}
std::uint32_t OfBatter(const CardCharacter& card) { return codeOf(card._BattingStyle, {"standard", "elegant", "powerful", "creative"}); }

}
