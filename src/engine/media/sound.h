#pragma once
#include "engine/core/picture.h"
#include <span>

namespace Engine {

/// A clip of 16-bit samples. A file's channels are takes of the same thing: each time it is played, the next one is heard.
class Sound : public Asset {
    const Bytes _file; // the samples stay in it: the menu's ambience is the longest file of the start

public:
    Sound(const std::vector<std::int16_t>& samples, int rate);
    /// From byte `start` of a file on.
    Sound(Bytes file, std::size_t start, std::size_t count, int rate, std::size_t takes = 1);
    Sound(const Sound&) = delete;
    /// A WAV file; none when it is damaged or of another kind.
    static Ref<Sound> Decode(Bytes file);
    Bytes ToWav() const;

    const std::span<const std::int16_t> Samples; // the takes' first ones, their second ones ...
    const std::size_t Takes;
    const int Rate; // samples a second
    const float Seconds; // of a take
    std::size_t NextTake = 0;
};

}
