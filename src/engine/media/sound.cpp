/*
 * Reads and writes sound clips as WAV data, and registers the loader that finds a clip's file by
 * the last part of its asset path. `Decode` walks through the chunks of a file and hands the whole
 * file to the constructor, so the samples stay in place. `ToWav` builds a new file.
 */
#include "engine/media/sound.h"
#include "engine/scene/assets.h"
#include <cstring>

namespace Engine {

// The lowest byte comes first: the bytes 44 AC give 0xAC44, which is 44100.
static std::uint32_t number(const Bytes& file, std::size_t at, int size) {
    std::uint32_t value = 0;
    for (int i = size - 1; i >= 0; --i) value = value << 8 | static_cast<std::uint8_t>(file[at + static_cast<std::size_t>(i)]);
    return value;
}

Sound::Sound(const std::vector<std::int16_t>& samples, int rate)
    : Sound(Bytes(reinterpret_cast<const std::uint8_t*>(samples.data()), reinterpret_cast<const std::uint8_t*>(samples.data() + samples.size())), 0,
            samples.size(), rate) {}

// `_file` must be declared before `Samples`, which points into it. An incomplete last group is
// dropped: of 7 samples in 2 takes, 6 remain, 3 for each take.
Sound::Sound(Bytes file, std::size_t start, std::size_t count, int rate, std::size_t takes)
    : _file(std::move(file)), Samples(reinterpret_cast<const std::int16_t*>(_file.data() + start), count / takes * takes), Takes(takes), Rate(rate),
      Seconds(static_cast<float>(count / takes) / static_cast<float>(rate)) {}

Ref<Sound> Sound::Decode(Bytes file) {
    const auto says = [&](std::size_t at, const char* word) { return std::memcmp(file.data() + at, word, 4) == 0; };
    if (file.size() < 12 || !says(0, "RIFF") || !says(8, "WAVE")) return {};
    int rate = 0;
    std::size_t takes = 0;
    for (std::size_t at = 12; at + 8 <= file.size();) {
        const std::size_t size = number(file, at + 4, 4), start = at + 8;
        // `start` is within the file here, so the subtraction can't wrap, as a sum with a huge
        // `size` could.
        if (size > file.size() - start) return {};
        if (says(at, "fmt ")) {
            const bool isPlain = size >= 16 && number(file, start, 2) == 1 && number(file, start + 14, 2) == 16;
            takes = isPlain ? number(file, start + 2, 2) : 0;
            if (takes == 0) return {};
            rate = static_cast<int>(number(file, start + 4, 4));
        } else if (says(at, "data")) {
            // Also rejects samples that come before the format, because `rate` is still 0 then.
            if (rate < 1000 || rate > 192000) return {};
            // WAV chunks begin at even offsets, so the samples are aligned
            return std::make_shared<Sound>(std::move(file), start, size / 2, rate, takes);
        }
        // A chunk of odd size is followed by a padding byte: 5 bytes take up 6.
        at = start + size + size % 2;
    }
    return {};
}

Bytes Sound::ToWav() const {
    const auto size = static_cast<std::uint32_t>(Samples.size() * 2), rate = static_cast<std::uint32_t>(Rate);
    Bytes file;
    const auto add = [&file](std::uint32_t value, int bytes) {
        for (int i = 0; i < bytes; ++i) file.push_back(static_cast<Bytes::value_type>(value >> 8 * i));
    };
    const auto say = [&file](const char* word) { file.insert(file.end(), word, word + 4); };
    // The 36 bytes are the rest of the header: 4 for "WAVE", 24 for the format and 8 before the
    // samples.
    say("RIFF"), add(36 + size, 4), say("WAVE");
    say("fmt "), add(16, 4), add(1, 2), add(1, 2), add(rate, 4), add(rate * 2, 4), add(2, 2), add(16, 2);
    say("data"), add(size, 4);
    for (const auto sample : Samples) add(static_cast<std::uint16_t>(sample), 2);
    return file;
}

static const bool known = [] {
    Assets::AddLoader<Sound>([](const std::string& path) -> Ref<Asset> {
        // Without a slash, `rfind` gives `npos`, and adding 1 wraps to 0, so the whole path is
        // used.
        const std::string file = Assets::Folder() + "/sounds/" + path.substr(path.rfind('/') + 1) + ".wav";
        return Files::Exists(file) ? Sound::Decode(Files::Read(file)) : nullptr;
    });
    return true;
}();

}
