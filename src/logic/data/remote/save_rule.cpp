#include "logic/data/remote/save_rule.h"

namespace Logic {

/// Save numbers are normally multiples of 10,000. If the service has refused the first load, new saves get numbers between two multiples until the
/// service's save is known.
static constexpr std::int64_t StepOfNumbers = 10'000;

void SaveRule::StartFrom(const SaveOrigin& file) {
    if (file.Device.empty()) _origin.Known = file.Known; // an older version of the game wrote the file, without save names
    else _origin = file;
    _origin.Number = std::max(_origin.Number, std::int64_t{1}); // so that the file's save counts as unconfirmed
}

void SaveRule::LeaveEarlierRuns() {
    // Requests of earlier runs may still arrive. If the disk was full, their numbers can be higher than the number in the backup file. New saves need
    // even higher numbers, so these are based on the clock.
    const bool wasUnsent = IsUnsent();
    _origin.Number = std::max(_origin.Number, static_cast<std::int64_t>((UtcNow() - DateTime::Min()).TotalSeconds()) * StepOfNumbers);
    if (!wasUnsent) _confirmed = _origin.Number;
    _heldAtRefusal.clear();
    // If the backup file was copied from another phone, that phone may still be in use. With the same device name, the two phones would overwrite
    // each other's saves.
    if (!DeviceWord::IsOfThisPhone(_origin.Device)) _origin.Device = DeviceWord::New();
}

bool SaveRule::MayGoOver(const KnownSave& there, const std::string& held) const {
    const auto& [number, by, holds] = there.Name;
    if (by.empty() || holds == _heldAtRefusal) return true;
    if (by == _origin.Device) return number <= _origin.Number;
    if (there.Name == Known().Name || holds == Known().Held) return true;
    return there.Held == Known().Held || there.Held == held; // another version of the game may have calculated `Name.Holds` differently
}

SaveChoice SaveRule::Choose(const KnownSave& there, const std::string& held, bool isStart, bool isInMatch) const {
    if (!IsUnsent() && !isInMatch) return SaveChoice::Server;
    if (MayGoOver(there, held)) return SaveChoice::Device;
    const bool isAsInFile = isStart || held == _heldAtRefusal;
    if (isAsInFile && there.Name.Number > _origin.Number && DeviceWord::AreOfOnePhone(there.Name.By, _origin.Device)) return SaveChoice::Server;
    return held == Known().Held ? SaveChoice::Server : SaveChoice::None;
}

void SaveRule::GoOnOver(const SaveName& there) {
    // Keeps `Held`, even if `there` is an earlier save of this device, because another device may have replaced it in the meantime.
    _origin.Known.Name = there;
}

void SaveRule::NumberNextSave() {
    if (IsRefused()) ++_origin.Number;
    else _origin.Number = (std::max(_origin.Number, Known().Name.Number) / StepOfNumbers + 1) * StepOfNumbers;
}

bool SaveRule::NoteAccepted(const KnownSave& sent, const SaveName& name) {
    const bool isAll = !IsRefused();
    if (isAll) _origin.Known = sent;
    _origin.Known.Name = name;
    if (!isAll) LeaveEarlierRuns();
    return isAll;
}
}
