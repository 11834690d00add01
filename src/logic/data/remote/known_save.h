#pragma once
#include "logic/data/stored_model.h"
#include <set>

namespace Engine {
class Json;
}

namespace Logic {

/// What a save is called at the web service. By its name anybody can tell whether a save was made from another, so nobody has to guess where the
/// player has been.
struct SaveName {
    /// Above that of the save from which it was made, and never the same for two that one device has sent.
    std::int64_t Number = 0;
    /// The device that made it. Empty: there is no save, or the service knows no names.
    std::string By;
    /// A hash of what he would miss.
    std::string Holds;

    bool operator==(const SaveName&) const = default;
    Engine::Json ToJson() const;
    /// The one that the service tells in a reply's data, which may be empty.
    static SaveName In(const std::string& reply);
};

/// By which the service knows a device: chance, and behind it a mark of the phone, if its host tells an id. Each run without a file has a new one.
namespace DeviceWord {
std::string New();
bool IsOfThisPhone(const std::string& word);
bool AreOfOnePhone(const std::string& one, const std::string& other);
}

/// Which of his two saves a player goes on with. None: he hasn't said.
enum class SaveChoice { None, Device, Server };

/// A save that the web service has or had, with the hash that this version of the game gives it.
struct KnownSave {
    SaveName Name;
    /// `HoldsOf` its models; `Name.Holds` may come from another version of the game. Empty: there is no such save.
    std::string Held;

    /// Of purse, cards and statistics, one of which changes with all that he does, and of what he has paid and not got yet.
    static std::string HoldsOf(const std::vector<Ref<IDataModel>>& models);
};

/// Whose save this device keeps, and from which one it was made.
struct SaveOrigin {
    /// Empty: he has no id yet.
    std::string PlayerID;
    /// A `DeviceWord`, and the highest number that the device has given a save.
    std::string Device;
    std::int64_t Number = 0;
    /// The save on which this device and the web service last agreed, and the date of the account's deletion that it held, to the second.
    KnownSave Known;
    DateTime AccountDeleteDate;

    void Fields(StoredFields fields);
};
}
