#pragma once
#include "logic/data/stored_model.h"
#include <set>

namespace Engine {
class Json;
}

namespace Logic {

/// Identifies a save at the web service. Each save is sent with its own name and the name of the save that it is based on, so the service can reject
/// the save if another device has saved in between.
struct SaveName {
    /// Each new save gets a higher number than the save on which it is based, and than all earlier saves since the start of the app.
    std::int64_t Number = 0;
    /// Random name of the device that made the save. Empty: there is no save, or the save has no name.
    std::string By;
    /// Hash of the player's progress in this save.
    std::string Holds;

    bool operator==(const SaveName&) const = default;
    Engine::Json ToJson() const;
    /// Reads the name from the service's reply. Returns an empty name if the reply has none.
    static SaveName In(const std::string& reply);
};

/// The name of a device at the service: 16 random hexadecimal digits, then a hash of the phone's id if that is known. Each start without a backup
/// file creates a new name.
namespace DeviceWord {
std::string New();
bool IsOfThisPhone(const std::string& word);
bool AreOfOnePhone(const std::string& one, const std::string& other);
}

/// The save with which the player continues: the save of this device or the save of the service. None: not decided.
enum class SaveChoice { None, Device, Server };

/// A save that the web service has or had, with the hash that this version of the game calculates for that save.
struct KnownSave {
    SaveName Name;
    /// Hash of the player's progress, calculated by this version of the game. `Name.Holds` can differ, because another version may have calculated
    /// it. Empty: there is no save.
    std::string Held;

    /// Hash of the progress that the player would miss: wallet, cards, statistics, paid purchases, and the prize of an event that he hasn't
    /// collected.
    static std::string HoldsOf(const std::vector<Ref<IDataModel>>& models);
};

/// Describes the save on this device: its player, its number, and the service's save on which it is based.
struct SaveOrigin {
    /// Empty: the player has no id yet.
    std::string PlayerID;
    /// Random name of this device.
    std::string Device;
    /// All later saves of this device get higher numbers.
    std::int64_t Number = 0;
    /// `Name`: the service's save that the next save of this device replaces. `Held`: hash of the progress that this device and the service last had
    /// in common.
    KnownSave Known;
    /// The account deletion date that this device and the web service last had in common, without fractions of a second.
    DateTime AccountDeleteDate;
    /// The last account deletion date that this device has sent, without fractions of a second. `DateTime::Min()`: none.
    DateTime SentDeleteDate;

    void Fields(StoredFields fields);
};
}
