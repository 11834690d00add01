#pragma once
#include "engine/core/picture.h"

namespace Engine {

/// A clip, one channel of 16-bit samples.
class Sound : public Asset {
public:
    Sound(std::vector<std::int16_t> samples, int rate)
        : Seconds(static_cast<float>(samples.size()) / static_cast<float>(rate)), Samples(std::move(samples)), Rate(rate) {}
    /// A WAV file; none when it is damaged or of another kind.
    static Ref<Sound> Decode(const Bytes& file);
    Bytes ToWav() const;

    const float Seconds;
    const std::vector<std::int16_t> Samples;
    const int Rate; // samples a second
};

}
