#pragma once
#include "logic/meta/records/cards.h"

/// Cards' styles as the web service numbers them.
namespace Logic::StyleCodes {

/// 0: none of those that it knows.
std::uint32_t OfBowler(const CardCharacter& card);
std::uint32_t OfBatter(const CardCharacter& card);

}
