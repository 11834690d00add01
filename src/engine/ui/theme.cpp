/*
 * Reads the theme's values and pictures once, on the first lookup, into a single `House` that
 * stays until the program ends. The public functions look names up in its maps and replace a
 * missing colour, size or space with a fixed default. The constructor reads the values, cuts the
 * sprites out of one shared texture and then registers them as text icons. A hook also lets other
 * code resolve colour names through the same maps.
 */
#include "engine/ui/theme.h"
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/core/files.h"
#include "engine/core/text.h"
#include "engine/render/text_shaper.h"
#include "engine/scene/colour_names.h"
#include "engine/scene/field_reader.h"
#include "engine/scene/fields.h"
#include "engine/ui/brush.h"
#include <map>
#include <set>
#include <sstream>

namespace Engine::Theme {

namespace {

struct House {
    std::map<std::string, Colour> Colours;
    std::map<std::string, float> Sizes, Spaces;
    std::map<std::string, Ref<Sprite>> Pictures;
    Ref<Sprite> White;
    // Kind and name of each failed lookup, so that a name that is missing both as a colour and as
    // a size is reported for each.
    std::set<std::string> Missed;

    House() {
        read("house.txt", [this](const std::string& line) { return readValue(line); });
        readPictures();
        // Needs the finished map, so it comes after `readPictures`.
        for (const auto& [name, picture] : Pictures) SetTextIcon(name, picture);
    }

    // The pointer leads into the map and stays valid, because the maps aren't changed after
    // construction.
    template <class T> const T* Find(const std::map<std::string, T>& all, const std::string& name, const char* kind) {
        if (const auto place = all.find(name); place != all.end()) return &place->second;
        if (Missed.insert(kind + name).second) Console::Write(LogKind::Warning, std::string("The theme has no ") + kind + " \"" + name + "\"");
        return nullptr;
    }

private:
    // Passes each line to `readLine`, which returns false for a line it can't use. Such a line is
    // recorded and skipped, so one mistake doesn't lose the rest of the file. A file that can't be
    // read leaves `text` empty.
    template <class F> void read(const std::string& name, F readLine) {
        Faults faults("theme/" + name);
        std::string text;
        try {
            text = Files::ReadText(App::HomeFolder() + "/content/theme/" + name);
        } catch (const FileError& error) {
            faults.Add(0, error.what());
        }
        int number = 0;
        for (const std::string& line : Split(text, '\n')) {
            // Counts blank lines and comments too, so that the number matches the line in the
            // file.
            ++number;
            if (Trim(line).empty() || line.starts_with('#') || readLine(line)) continue;
            faults.Add(number, "can't read \"" + line + "\"");
        }
        faults.Tell();
    }

    // Accepts lines such as "size title = 48". The spaces around "=" are required, because the
    // line is split at white space; words after the value are ignored.
    bool readValue(const std::string& line) {
        std::istringstream words(line);
        std::string kind, name, sign, value;
        if (!(words >> kind >> name >> sign >> value) || sign != "=") return false;
        if (kind == "colour") return readColour(name, value);
        const auto number = ParseDouble(value);
        if (!number || (kind != "size" && kind != "space")) return false;
        (kind == "size" ? Sizes : Spaces)[name] = static_cast<float>(*number);
        return true;
    }

    bool readColour(const std::string& name, const std::string& value) {
        if (value[0] != '#') return false; // the names of other colours aren't allowed here, because the theme is still being read
        try {
            Colours[name] = Detail::ReadColour(value);
            return true;
        } catch (const std::invalid_argument&) {
            return false;
        }
    }

    void readPictures() {
        const Ref<Texture> picture = load("house.png");
        read("house.sprites", [&](const std::string& line) {
            std::istringstream words(line);
            std::string name;
            Vector2 place, size;
            Vector4 border, beyond;
            // A line holds a name and twelve numbers: position, size, four for `border` and four
            // for `beyond`. If a name occurs twice, the later line wins.
            if (!(words >> name >> place.X >> place.Y >> size.X >> size.Y >> border.X >> border.Y >> border.Z >> border.W)) return false;
            if (!(words >> beyond.X >> beyond.Y >> beyond.Z >> beyond.W)) return false;
            Pictures[name] = cut(picture, name, place, size, border, beyond);
            return true;
        });
        // The fallback is the one pixel at the picture's origin. It isn't added to `Pictures`, so
        // `Has` doesn't find it.
        White = Pictures.contains("White") ? Pictures["White"] : cut(picture, "White", {}, {1, 1}, {});
        // Uses only the middle point of the white image, so that a large rectangle shows no edges of it.
        White->UvMin = White->UvMax = (White->UvMin + White->UvMax) / 2;
    }

    static Ref<Texture> load(const std::string& name) {
        Faults faults("theme/" + name);
        try {
            if (auto picture = Texture::Open([file = App::HomeFolder() + "/content/theme/" + name] { return Files::Read(file); })) return picture;
            faults.Add(0, "no picture");
        } catch (const FileError& error) {
            faults.Add(0, error.what());
        }
        faults.Tell();
        // A white pixel stands in for the picture, so `cut` still has a texture with a size to
        // divide by.
        return std::make_shared<Texture>(1, 1, Bytes{255, 255, 255, 255});
    }

    static Ref<Sprite> cut(const Ref<Texture>& picture, const std::string& name, Vector2 place, Vector2 size, Vector4 border,
                           Vector4 beyond = {}) {
        const auto sprite = std::make_shared<WideSprite>();
        sprite->Beyond = beyond;
        // Converts pixels to texture coordinates: in a picture of 1024 x 512, a sprite at {256,
        // 128} of size {64, 64} gets `UvMin` {0.25, 0.25} and `UvMax` {0.3125, 0.375}.
        const Vector2 whole{1.f / static_cast<float>(picture->Width), 1.f / static_cast<float>(picture->Height)};
        sprite->Name = name;
        sprite->Picture = picture;
        sprite->UvMin = place * whole;
        sprite->UvMax = (place + size) * whole;
        sprite->Size = size;
        sprite->Border = border;
        return sprite;
    }
};

House& house() {
    // Built on the first call. The constructor mustn't call `house()` itself, because entering the
    // initialisation of a static again is undefined behaviour.
    static House one;
    return one;
}

// The variable exists only to run the assignment at program start; the comma operator makes its
// value true. The theme's files aren't read until the hook is called. An unknown name gives
// `nullopt` without a warning, because `Find` isn't used.
const bool named = (ColourNamed = [](const std::string& name) -> std::optional<Colour> {
    const auto& all = house().Colours;
    const auto place = all.find(name);
    return place == all.end() ? std::nullopt : std::optional(place->second);
}, true);

}

Colour ColourOf(const std::string& name) {
    const auto* found = house().Find(house().Colours, name, "colour");
    return found ? *found : Colour{1, 0, 1, 1};
}

float LetterSize(const std::string& name) {
    const auto* found = house().Find(house().Sizes, name, "size");
    return found ? *found : 36;
}

float Space(const std::string& name) {
    const auto* found = house().Find(house().Spaces, name, "space");
    return found ? *found : 24;
}

Ref<Sprite> Picture(const std::string& name) {
    const auto* found = house().Find(house().Pictures, name, "picture");
    return found ? *found : nullptr;
}

// Doesn't log a missing picture, unlike `Picture`, so it suits pictures that are optional.
bool Has(const std::string& picture) { return house().Pictures.contains(picture); }

const Ref<Sprite>& White() { return house().White; }

}
