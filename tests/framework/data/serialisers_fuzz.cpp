// Fuzz test: the first byte chooses a deserialiser, and the next six the types to read.
#include "engine/core/console.h"
#include "framework/data/binary_serialiser.h"
#include "framework/data/json_serialiser.h"
#include "framework/data/text_serialiser.h"

using namespace OrvaneFramework;

// The remainder of a plan byte picks the read, so 17 gives 8 and an array of nested records. These
// are read with the same plan at depth 1, where the default case does nothing, so the recursion
// ends after one level.
static void read(IDeserialiser& reader, const std::uint8_t* plan, int depth) {
    for (int i = 0; i < 6; ++i) switch (plan[i] % 9) {
        case 0: reader.ReadInt("a"); break;
        case 1: reader.ReadString("a"); break;
        case 2: reader.ReadIntArray("a"); break;
        case 3: reader.ReadStringArray("a"); break;
        case 4: reader.ReadDateTimeArray("a"); break;
        case 5: reader.ReadByteArray("a"); break;
        case 6: reader.ReadDouble("a"); break;
        case 7: reader.ReadChar("a"); break;
        default:
            if (depth == 0) reader.ReadDeserialisableArray([&](IDeserialiser& nested) { read(nested, plan, 1); }, "a");
        }
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const bool silent = (Engine::Console::ShowFrom({}), true);
    // One byte for the format and six for the plan come first, so the data to read starts at index
    // 7 and can be empty.
    if (!silent || size < 7) return 0;
    const Bytes bytes(data + 7, data + size);
    // Exceptions of types other than the two caught below leave the function, and the fuzzer
    // reports them as a crash.
    try {
        if (data[0] % 3 == 0) {
            BinaryDeserialiser reader(bytes);
            read(reader, data + 1, 0);
        } else if (data[0] % 3 == 1) {
            TextDeserialiser reader(bytes);
            read(reader, data + 1, 0);
        } else {
            JsonDeserialiser reader(bytes);
            read(reader, data + 1, 0);
            reader.Dispose();
        }
    } catch (const std::runtime_error&) { // expected for damaged data
    } catch (const std::invalid_argument&) {
    }
    return 0;
}
