#pragma once
#include "engine/core/files.h"
#include "logic/data/base_save_player_data.h"

namespace Logic {

/// Stores a save in one file. `SaveAsync` and `LoadAsync` are synchronous: the futures that they return are already complete. File format:
///     int32 count; for each record: the model's full name as a string, then the model's own data
/// Records have no length field, so a file with an unknown model can't be loaded.
class BaseLocalSaveData : public BaseSavePlayerData {
public:
    using BaseSavePlayerData::BaseSavePlayerData;

    virtual std::string SaveFilePath() const = 0;
    void Initialise() override;
    PlayerDataFuture SaveAsync() override;
    PlayerDataFuture LoadAsync() override;
    bool DoesHaveSaveFile() const { return Engine::Files::Exists(SaveFilePath()); }
    bool HasBackUpFile() const override { throw std::logic_error("BaseLocalSaveData.HasBackUpFile => Not implemented"); }
    /// Returns the file in Base64, for an error report; empty if the file can't be read.
    std::string GetSaveDataAsText() const;

protected:
    virtual bool usesBinaryForm() const = 0;
    /// Derived classes can write further data after the records. Older versions of the game ignore this data.
    virtual void writeEnd(ISerialiser&) const {}
    virtual void readEnd(IDeserialiser&) {}

private:
    void write(ISerialiser& serialiser);
    void read(IDeserialiser& deserialiser, std::vector<Ref<IDataModel>>& models);
};

/// Returns a model of the data that belongs to this device. Don't keep the model during a `co_await`, because a load can replace it.
template <class T> Ref<T> SavedHere() { return Globals::LocalPlayerData->GetDataModel<T>(); }

}
