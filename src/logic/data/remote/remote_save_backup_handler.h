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

/// Manages the backup file, which contains the latest save until the web service has confirmed that save.
struct IRemoteSaveBackUpHandler {
    virtual ~IRemoteSaveBackUpHandler() = default;
    virtual bool HasBackUpFile() const = 0;
    /// Creates a store that reads the file. The caller must delete the store.
    virtual Ref<RemoteSaveBackUpFile> CreateBackUpData(const std::vector<DataModelType>& dataModelTypes) = 0;
    /// Creates a store that writes the file. The store shares the models of `remotePlayerData`. The caller must delete the store.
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
    /// Returns the file in Base64, for an error report; empty if the file can't be read.
    static std::string GetBackUpFileAsText();
};

}
