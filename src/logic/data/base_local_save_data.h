#pragma once
#include "engine/core/files.h"
#include "logic/data/base_save_player_data.h"

namespace Logic {

/// A store that is one file of typed records. Saving and loading are done when the call returns.
///     int32 count; then for each record: text, the model's full name; what the model writes.
/// The records have no length, so a name nobody knows ends the read.
class BaseLocalSaveData : public BaseSavePlayerData {
public:
    using BaseSavePlayerData::BaseSavePlayerData;

    virtual std::string SaveFilePath() const = 0;
    void Initialise() override;
    PlayerDataFuture SaveAsync() override;
    PlayerDataFuture LoadAsync() override;
    bool DoesHaveSaveFile() const { return Engine::Files::Exists(SaveFilePath()); }
    bool HasBackUpFile() const override { throw std::logic_error("BaseLocalSaveData.HasBackUpFile => Not implemented"); }
    /// In Base64, for a report; empty when it can't be read.
    std::string GetSaveDataAsText() const;

protected:
    virtual bool usesBinaryForm() const = 0;
    /// What a kind of file keeps behind its records, where older versions don't look.
    virtual void writeEnd(ISerialiser&) const {}
    virtual void readEnd(IDeserialiser&) {}

private:
    void write(ISerialiser& serialiser);
    void read(IDeserialiser& deserialiser, std::vector<Ref<IDataModel>>& models);
};

/// What this device keeps of a kind. As with `Saved`, ask again after a wait.
template <class T> Ref<T> SavedHere() { return Globals::LocalPlayerData->GetDataModel<T>(); }

}
