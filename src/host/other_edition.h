#pragma once
#include "engine/core/app.h"

/// The game's other edition on this machine, when a setting says that it is installed. As on a phone, links lead from one to the other, and the
/// app that has opened one stands still until it is in front again.
namespace Host::OtherEdition {

/// Hands over a link of the other edition, or gives back false.
bool Open(const std::string& link);
bool IsInstalled(const std::string& appId);
/// Whoever has opened this edition by a link. Cheap enough for each frame; it looks once a second.
void ReadLinks();

}
