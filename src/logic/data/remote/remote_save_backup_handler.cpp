/*
 * Appends the origin of a save to the backup file, and creates the stores for this file.
 * `CreateBackUpData` leaves `Origin` at its defaults, so a caller that writes the file must set it
 * before saving.
 */
#include "logic/data/remote/remote_save_backup_handler.h"
#include "engine/core/crypto.h"
#include "tech/general/log.h"

namespace Logic {

void RemoteSaveBackUpFile::writeEnd(ISerialiser& serialiser) const {
    // `Fields` serves both reading and writing, so it can't be called on the const member; a copy
    // is written instead.
    auto written = Origin;
    written.Fields({serialiser, 0});
}

void RemoteSaveBackUpFile::readEnd(IDeserialiser& deserialiser) {
    // Fields that the file lacks keep these defaults; `readBackUp`, for example, accepts an empty
    // `PlayerID` as the player's own.
    Origin = {};
    try {
        Origin.Fields({deserialiser, 0});
    } catch (const std::exception&) { // files of older versions of the game have fewer fields
    }
}

Ref<RemoteSaveBackUpFile> RemoteSaveBackUpHandler::CreateBackUpData(const std::vector<DataModelType>& dataModelTypes) {
    return Tech::New<RemoteSaveBackUpFile>(BackUpFilePath(), dataModelTypes);
}

Ref<RemoteSaveBackUpFile> RemoteSaveBackUpHandler::CreateBackUpData(const BaseSavePlayerData& remotePlayerData,
                                                                    const std::vector<DataModelType>& dataModelTypes) {
    auto file = CreateBackUpData(dataModelTypes);
    file->Clone(remotePlayerData);
    return file;
}

std::string RemoteSaveBackUpHandler::GetBackUpFileAsText() {
    try {
        return Engine::Crypto::ToBase64(Engine::Files::Read(BackUpFilePath()));
    } catch (const std::exception& error) {
        Tech::Log::Error(std::string("Failed to serialise remote backup file to text with exception: ") + error.what());
        return "";
    }
}

}
