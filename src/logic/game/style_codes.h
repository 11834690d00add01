#pragma once
#include "logic/meta/records/cards.h"

/// The web service's numbers for the styles of cards.
namespace Logic::StyleCodes {

/// 0 if the service has no number for the style.
std::uint32_t OfBowler(const CardCharacter& card);
std::uint32_t OfBatter(const CardCharacter& card);

}
