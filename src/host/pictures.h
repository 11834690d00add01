#pragma once
#include <string>

namespace Host {

/// Writes the last finished frame as PNG, or as raw pixels if the name ends with ".rgba". Throws if the file can't be written. Does nothing in a run
/// without drawing.
void WritePicture(const std::string& file);
/// "ball.png" at 1.5 s: "ball-0001.50.png", so that names sort by time.
std::string NameAt(const std::string& file, double seconds);

}
