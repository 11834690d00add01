#pragma once
#include <string>

namespace Host {

/// The last finished frame as PNG; throws when it can't be written. Nothing in a run without drawing.
void WritePicture(const std::string& file);
/// "ball.png" at 1.5 s: "ball-0001.50.png", so that names sort by time.
std::string NameAt(const std::string& file, double seconds);

}
