#pragma once
#include "logic/data/base_local_save_data.h"
#include "logic/data/remote/known_save.h"

namespace Logic {

class RemoteSaveBackUpFile : public BaseLocalSaveData {
public:
    const std::string FilePath;
    SaveOrigin Origin;

    RemoteSaveBackUpFile(std::string filePath, std::vector<DataModelType> dataModelTypes)
        : BaseLocalSaveData(std::move(dataModelTypes), "RemoteSaveBackUpFile"), FilePath(std::move(filePath)) {}
    std::string SaveFilePath() const override { return FilePath; }

protected:
    bool usesBinaryForm() const override { return true; }
    void writeEnd(ISerialiser& serialiser) const override;
    void readEnd(IDeserialiser& deserialiser) override;
};

/// Keeps the last save that the web service has not confirmed yet.
struct IRemoteSaveBackUpHandler {
    virtual ~IRemoteSaveBackUpHandler() = default;
    virtual bool HasBackUpFile() const = 0;
    /// To read the file. Delete the store when done with it, also the other one.
    virtual Ref<RemoteSaveBackUpFile> CreateBackUpData(const std::vector<DataModelType>& dataModelTypes) = 0;
    /// To write it: shares the models of the remote store.
    virtual Ref<RemoteSaveBackUpFile> CreateBackUpData(const BaseSavePlayerData& remotePlayerData,
                                                       const std::vector<DataModelType>& dataModelTypes) = 0;
    virtual void DestroyBackUpFile() = 0;
};

class RemoteSaveBackUpHandler : public IRemoteSaveBackUpHandler {
public:
    static std::string BackUpFilePath() { return "RemoteSaveBackUp.sav"; }

    bool HasBackUpFile() const override { return Engine::Files::Exists(BackUpFilePath()); }
    Ref<RemoteSaveBackUpFile> CreateBackUpData(const std::vector<DataModelType>& dataModelTypes) override;
    Ref<RemoteSaveBackUpFile> CreateBackUpData(const BaseSavePlayerData& remotePlayerData,
                                               const std::vector<DataModelType>& dataModelTypes) override;
    void DestroyBackUpFile() override { Engine::Files::Delete(BackUpFilePath()); }
    /// In Base64, for a report; empty when it can't be read.
    static std::string GetBackUpFileAsText();
};

}
