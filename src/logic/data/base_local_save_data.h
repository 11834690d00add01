#pragma once
#include "engine/core/files.h"
#include "logic/data/base_save_player_data.h"

namespace Logic {

/// A store in one file. `SaveAsync` and `LoadAsync` have finished when they return. Format of the file:
///     int32 count; for each record: the model's full name as a string, then the model's own data
/// Records have no length field, so a file with an unknown name can't be loaded.
class BaseLocalSaveData : public BaseSavePlayerData {
public:
    using BaseSavePlayerData::BaseSavePlayerData;

    virtual std::string SaveFilePath() const = 0;
    void Initialise() override;
    PlayerDataFuture SaveAsync() override;
    PlayerDataFuture LoadAsync() override;
    bool DoesHaveSaveFile() const { return Engine::Files::Exists(SaveFilePath()); }
    bool HasBackUpFile() const override { throw std::logic_error("BaseLocalSaveData.HasBackUpFile => Not implemented"); }
    /// The file in Base64, for an error report; empty if it can't be read.
    std::string GetSaveDataAsText() const;

protected:
    virtual bool usesBinaryForm() const = 0;
    /// Derived classes can write further data behind the records. Older versions of the game don't read it.
    virtual void writeEnd(ISerialiser&) const {}
    virtual void readEnd(IDeserialiser&) {}

private:
    void write(ISerialiser& serialiser);
    void read(IDeserialiser& deserialiser, std::vector<Ref<IDataModel>>& models);
};

/// A model of the data that belongs to this device. As with `Saved`, call this again after each wait instead of keeping the model.
template <class T> Ref<T> SavedHere() { return Globals::LocalPlayerData->GetDataModel<T>(); }

}
