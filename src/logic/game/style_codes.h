#pragma once
#include "logic/meta/records/cards.h"

/// The numbers that the web service uses for the bowling and batting styles of cards.
namespace Logic::StyleCodes {

/// Returns 0 if the service has no number for the card's style.
std::uint32_t OfBowler(const CardCharacter& card);
std::uint32_t OfBatter(const CardCharacter& card);

}
