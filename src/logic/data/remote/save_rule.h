#pragma once
#include "logic/data/remote/known_save.h"

namespace Logic {

/// Decides with which save the player continues if this device and the web service have different saves. Uses only the names and hashes of saves:
/// `RemoteSavePlayerData` reads, writes and sends them, and asks the player. `tests/logic/data/save_rule_model.py` tests the rule with all sequences
/// of events up to a certain length: change the rule there first.
///
/// If this device has no unconfirmed save, a load takes the save of the service. Otherwise, one of the saves is kept:
///
/// | the service has                                                     | the player continues with                                            |
/// |---------------------------------------------------------------------|----------------------------------------------------------------------|
/// | no save, a save without a name, or an earlier save of this device   | the save of this device                                              |
/// | another save, with no progress that this device lacks               | the save of this device                                              |
/// | at the start: a save that this phone made after its backup file     | the service's save: an old backup was restored, or the disk was full |
/// | another save with new progress, and this device has no new progress | the service's save                                                   |
/// | another save, and both saves have new progress                      | the save that he chooses                                             |
///
/// Only progress that the player would miss counts, such as coins and cards. During a match, the save of this device always counts as unconfirmed.
class SaveRule {
public:
    SaveRule() { _origin.Device = DeviceWord::New(); }

    /// Written to the backup file, from which the next start continues.
    const SaveOrigin& Origin() const { return _origin; }
    const KnownSave& Known() const { return _origin.Known; }
    /// True if the service hasn't confirmed the latest save, even if the disk was too full for the backup file.
    bool IsUnsent() const { return _origin.Number > _confirmed; }

    /// Call it at a start that continues with the backup file, whose save the service hasn't confirmed.
    void StartFrom(const SaveOrigin& file);
    /// Call it if the service refused the first load and the player continues with the save of this device. `held`: the hash of this save. Until a
    /// load or a save has shown which save the service has, new saves don't overwrite saves that this phone made after its backup file.
    void GoOnRefused(std::string held) { _heldAtRefusal = std::move(held); }
    bool IsRefused() const { return !_heldAtRefusal.empty(); }
    /// Call it as soon as a load or a save has shown which save the service has. New saves then get higher numbers than all saves from earlier runs.
    /// Until then, the number and the device name of the backup file are needed to recognise newer saves.
    void LeaveEarlierRuns();

    /// True if the save of this device can overwrite `there` without loss of progress, or if `there` has no name. `held`: the hash of the save of
    /// this device.
    bool MayGoOver(const KnownSave& there, const std::string& held) const;
    /// Returns `None` if only the player can decide. `isStart`: true until the first load has succeeded.
    SaveChoice Choose(const KnownSave& there, const std::string& held, bool isStart, bool isInMatch) const;
    /// Call it when this device has taken the service's save `there`.
    void GoOnFrom(KnownSave there) { _origin.Known = std::move(there); }
    /// Call it when the player continues with the save of this device. The next save of this device overwrites `there`.
    void GoOnOver(const SaveName& there);

    /// Gives the next save a higher number, so that the service ignores older requests that arrive after this save.
    void NumberNextSave();
    /// Call it when the service has accepted `sent` and returned `name`. Returns false if a delayed request from before the start of the app could
    /// still overwrite the save: then send the save again.
    bool NoteAccepted(const KnownSave& sent, const SaveName& name);
    /// Call it when the saves up to this number no longer have to be sent.
    void Confirm(std::int64_t number) { _confirmed = number; }

private:
    SaveOrigin _origin;
    std::int64_t _confirmed = 0;
    /// Hash of this device's save when the service refused the first load. Empty: that load wasn't refused, or a later reply has shown which save the
    /// service has.
    std::string _heldAtRefusal;
};

}
