#pragma once
#include "engine/core/app.h"

/// Simulates that the game's other edition is installed, if this is enabled in the settings. As on a phone, each edition can open the other edition
/// with a link, and is then paused until the player returns.
namespace Host::OtherEdition {

/// Opens a link of the other edition. Returns false if the link is for another app, or if the other edition isn't installed.
bool Open(const std::string& link);
bool IsInstalled(const std::string& appId);
/// Opens a link that the other edition has sent to this edition. Call it each frame; it checks only once a second.
void ReadLinks();

}
