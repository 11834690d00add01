#pragma once
#include <string>

namespace Host {

/// Writes the last finished frame as PNG, or as raw pixels if the name ends with ".rgba". Throws if it can't be written. Does nothing if nothing is
/// drawn.
void WritePicture(const std::string& file);
/// "ball.png" at 1.5 s: "ball-0001.50.png", so that names sort by time.
std::string NameAt(const std::string& file, double seconds);

}
