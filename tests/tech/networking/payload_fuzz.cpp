// Fuzz test: reads a payload. Each of the first eight bytes chooses a type to read.
#include "tech/networking/packet.h"

using namespace Tech::Networking;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size < 8) return 0;
    PayloadReader reader(Bytes(data + 8, data + size));
    try {
        for (int i = 0; i < 8; ++i) switch (data[i] % 10) {
            case 0: reader.GetString(); break;
            case 1: reader.GetStringArray(); break;
            case 2: reader.GetByteArray(); break;
            case 3: reader.GetAnimationCurve(); break;
            case 4: reader.GetDoubleArray(); break;
            case 5: reader.GetBoolArray(); break;
            case 6: reader.GetUIntArray(); break;
            case 7: reader.GetKeyframe(); break;
            case 8: reader.GetLong(); break;
            default: Packet(Bytes(data, data + size)).ToString();
            }
    } catch (const std::logic_error&) { // too few bytes, or an invalid value
    }
    return 0;
}
