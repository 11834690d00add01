/*
 * Turns the text of a shape file into named meshes with bone weights and materials. A loader
 * registered at startup reads the file and passes its text to the constructor, which checks two
 * header lines and then reads parts until the text ends. Each part is a name line, two counts, the
 * vertices and the triangle indices, taken in that order by one cursor that only moves forward.
 * Find looks up the finished parts.
 */
#include "view/game/cricketers/cricketer_shape.h"
#include "engine/core/files.h"
#include "view/game/cricketers/cricketer_bones.h"
#include <charconv>
#include <filesystem>

namespace View {

// The comma expression runs AddLoader for its effect and yields true, so registration happens
// during static initialisation. A missing file gives null, but a malformed one throws from the
// constructor.
static const bool loadsShapes = (Engine::Assets::AddLoader<CricketerShape>([](const std::string& path) -> Engine::Ref<Engine::Asset> {
                               const std::string file = std::filesystem::absolute(Engine::Assets::Folder() + "/data/" + path + ".shape").string();
                               if (!Engine::Files::Exists(file)) return nullptr;
                               const Engine::Bytes bytes = Engine::Files::Read(file);
                               return std::make_shared<CricketerShape>(std::string(bytes.begin(), bytes.end()));
                           }),
                           true);

namespace {

/// Reads the lines and integers of a text, one after another.
class Words {
public:
    // Keeps pointers into the text, which must outlive this object.
    explicit Words(const std::string& text) : _at(text.data()), _end(text.data() + text.size()) {}

    std::string_view Line() {
        const char* end = std::find(_at, _end, '\n');
        const std::string_view line(_at, static_cast<std::size_t>(end - _at));
        _at = end == _end ? end : end + 1;
        return line;
    }
    // from_chars doesn't skip blanks itself, hence the loop. It leaves the cursor directly behind
    // the last digit.
    int Number(int least, int most) {
        while (_at < _end && (*_at == ' ' || *_at == '\n')) ++_at;
        int value = 0;
        const auto read = std::from_chars(_at, _end, value);
        if (read.ec != std::errc() || value < least || value > most) throw std::runtime_error("The cricketers' shape file is invalid");
        _at = read.ptr;
        return value;
    }
    float Share(int whole) { return static_cast<float>(Number(-whole, whole)) / static_cast<float>(whole); }
    void EndLine() { Line(); }
    bool IsAtEnd() const { return _at == _end; }

private:
    const char *_at, *_end;
};

}

CricketerShape::CricketerShape(const std::string& text) {
    Words words(text);
    // A header line is a leading word and one name for each entry, so its spaces equal the
    // entries.
    const auto count = [](std::string_view line) { return std::count(line.begin(), line.end(), ' '); };
    if (count(words.Line()) != CricketerBone::Count || count(words.Line()) != static_cast<int>(Cloth::Count))
        throw std::runtime_error("The cricketers' shape file has other bones or materials than this version");
    constexpr int Most = 65536;
    while (!words.IsAtEnd()) {
        const std::string_view name = words.Line().substr(5); // skips "part "
        Part& part = _parts[std::string(name)];
        const int vertices = words.Number(0, Most), triangles = words.Number(0, Most);
        // Stored in tenths of a millimetre: 9300 becomes 0.93.
        const auto metres = [&] { return static_cast<float>(words.Number(-Most, Most)) / 10000; };
        for (int i = 0; i < vertices; ++i) {
            Engine::MeshVertex& vertex = part.Vertices.emplace_back();
            vertex.Position.X = metres();
            vertex.Position.Y = metres();
            vertex.Position.Z = metres();
            vertex.Normal.X = words.Share(127);
            vertex.Normal.Y = words.Share(127);
            vertex.Normal.Z = words.Share(127);
            vertex.Uv.X = words.Share(1024);
            vertex.Uv.Y = words.Share(1024);
            const float shade = words.Share(255);
            vertex.Tint = {shade, shade, shade};
            vertex.Bone = words.Number(0, CricketerBone::Count - 1);
            vertex.OtherBone = words.Number(0, CricketerBone::Count - 1);
            vertex.OtherShare = words.Share(255);
            part.Cloths.push_back(static_cast<Cloth>(words.Number(0, static_cast<int>(Cloth::Count) - 1)));
        }
        // With no vertices the upper limit is -1, so any index throws.
        for (int i = 0; i < triangles * 3; ++i) part.Indices.push_back(static_cast<std::uint32_t>(words.Number(0, vertices - 1)));
        // Number stops before the line break; without this, the next Line would return an empty
        // rest instead of a part's name.
        words.EndLine();
    }
}

const CricketerShape::Part* CricketerShape::Find(const std::string& name) const {
    const auto place = _parts.find(name);
    return place == _parts.end() ? nullptr : &place->second;
}

}
