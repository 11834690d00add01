#pragma once
#include "engine/core/picture.h"
#include <span>

namespace Engine {

/// A clip of 16-bit samples. The channels of a file are variants of the same sound (takes), played in turn.
class Sound : public Asset {
    const Bytes _file; // `Samples` refers to these bytes instead of a copy, because long files are loaded at the start

public:
    Sound(const std::vector<std::int16_t>& samples, int rate);
    /// Uses the samples of `file` from byte `start` on.
    Sound(Bytes file, std::size_t start, std::size_t count, int rate, std::size_t takes = 1);
    Sound(const Sound&) = delete;
    /// Reads a WAV file; null if it is damaged or has another format.
    static Ref<Sound> Decode(Bytes file);
    Bytes ToWav() const;

    // Interleaved recordings (takes) of the same sound: the first sample of each take, then the second sample of each take, and so on.
    const std::span<const std::int16_t> Samples;
    const std::size_t Takes;
    const int Rate; // samples per second
    const float Seconds; // length of one take
    std::size_t NextTake = 0;
};

}
