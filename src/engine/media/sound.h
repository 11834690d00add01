#pragma once
#include "engine/core/picture.h"
#include <span>

namespace Engine {

/// A clip, one channel of 16-bit samples.
class Sound : public Asset {
    const Bytes _file; // the samples stay in it: the menu's ambience is the longest file of the start

public:
    Sound(const std::vector<std::int16_t>& samples, int rate);
    /// From byte `start` of a file on.
    Sound(Bytes file, std::size_t start, std::size_t count, int rate);
    Sound(const Sound&) = delete;
    /// A WAV file; none when it is damaged or of another kind.
    static Ref<Sound> Decode(Bytes file);
    Bytes ToWav() const;

    const std::span<const std::int16_t> Samples;
    const int Rate; // samples a second
    const float Seconds;
};

}
