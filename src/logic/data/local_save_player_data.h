#pragma once
#include "logic/data/base_local_save_data.h"

namespace Logic {

/// Stores the data that belongs to this device and isn't sent to the web service: `LocalPlayerDataModel` and the settings.
class LocalSavePlayerData : public BaseLocalSaveData {
public:
    static const std::vector<DataModelType>& LocalDataModelTypes();
    static std::string LocalSavePlayerDataFilePath() { return "LocalPlayerData.sav"; }

    const bool UseBinaryFile;

    explicit LocalSavePlayerData(bool useBinaryFile = true)
        : BaseLocalSaveData(LocalDataModelTypes(), "LocalSavePlayerData"), UseBinaryFile(useBinaryFile) {}
    std::string SaveFilePath() const override { return LocalSavePlayerDataFilePath(); }

protected:
    bool usesBinaryForm() const override { return UseBinaryFile; }
};

/// A store that neither saves nor loads anything.
class DummySavePlayerData : public BaseLocalSaveData {
public:
    DummySavePlayerData() : BaseLocalSaveData({}, "DummySavePlayerData") {}
    std::string SaveFilePath() const override { return ""; }
    void Initialise() override;
    PlayerDataFuture SaveAsync() override;
    PlayerDataFuture LoadAsync() override;

protected:
    bool usesBinaryForm() const override { return true; }
};

}
