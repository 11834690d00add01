#pragma once
#include "logic/data/remote/known_save.h"

namespace Logic {

/// Decides which game goes on when this device and the web service have different ones. It knows only the names and hashes of saves:
/// `RemoteSavePlayerData` reads, writes and sends them, and asks the player. `tests/logic/data/save_rule_model.py` tries every order of events:
/// change the rule there first.
///
/// A load takes what the service has if nothing here is unsent. Otherwise nothing is merged:
///
/// | the service has                                              | the player goes on with                                    |
/// |--------------------------------------------------------------|------------------------------------------------------------|
/// | a save of this device, or one without a name                 | the game here                                              |
/// | another, with all that counts as it was                      | the game here                                              |
/// | one that this phone made after the backup file of this start | the other one: a backup was restored, or the disk was full |
/// | another, and here nothing that counts has changed            | the other one                                              |
/// | another, and both have changed                               | what he chooses                                            |
///
/// What counts is what he would miss (`KnownSave::HoldsOf`). In a match something always counts as unsent.
class SaveRule {
public:
    SaveRule() { _origin.Device = DeviceWord::New(); }

    /// For the backup file, from which the next start goes on.
    const SaveOrigin& Origin() const { return _origin; }
    const KnownSave& Known() const { return _origin.Known; }
    /// True also for a save for which a full disk had no room.
    bool IsUnsent() const { return _origin.Number > _confirmed; }

    /// A start goes on with the game in the backup file, which the service hasn't confirmed.
    void StartFrom(const SaveOrigin& file);
    /// The service refused the first load, and the player goes on with the game here. `held`: its hash. Until a load or a save has told what the
    /// service has, nothing overwrites what this phone has made since its backup file.
    void GoOnRefused(std::string held) { _heldAtRefusal = std::move(held); }
    bool IsRefused() const { return !_heldAtRefusal.empty(); }
    /// The service has told what it has. Not earlier, since number and device word of its file tell a start what is newer.
    void LeaveEarlierRuns();

    /// The service may have the save of another device, but the player would miss nothing if the game here overwrote it. `held`: the hash of the game
    /// here.
    bool MayGoOver(const KnownSave& there, const std::string& held) const;
    /// None: only the player can say. `isStart`: this is the first load of the run.
    SaveChoice Choose(const KnownSave& there, const std::string& held, bool isStart, bool isInMatch) const;
    /// The game here is the service's save `there` from now on.
    void GoOnFrom(KnownSave there) { _origin.Known = std::move(there); }
    /// The game here goes on, and its next save overwrites `there`.
    void GoOnOver(const SaveName& there);

    /// Each save gets a new number: a request that was lost on the way may still arrive after the next one.
    void NumberNextSave();
    /// The service has taken `sent`, and calls it `name`. False: a request from before the start may still overwrite it, so send the whole game
    /// again.
    bool HearTaken(const KnownSave& sent, const SaveName& name);
    /// The service has all saves up to this number.
    void Confirm(std::int64_t number) { _confirmed = number; }

private:
    SaveOrigin _origin;
    std::int64_t _confirmed = 0;
    /// Empty: the first load wasn't refused, or the service has told since what it has.
    std::string _heldAtRefusal;
};

}
