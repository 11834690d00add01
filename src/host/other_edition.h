#pragma once
#include "engine/core/app.h"

/// Simulates that the game's other edition is installed, if a setting says so. As on a phone, an edition can open the other one with a link, and is
/// then paused until it is in front again.
namespace Host::OtherEdition {

/// Opens a link of the other edition. Returns false if it is another link, or if the edition isn't installed.
bool Open(const std::string& link);
bool IsInstalled(const std::string& appId);
/// Opens a link that the other edition has sent to this one. Call it each frame; it checks only once a second.
void ReadLinks();

}
