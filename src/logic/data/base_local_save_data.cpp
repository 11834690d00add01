/*
 * Turns the models of the store into one file and back. A save builds all its bytes in memory
 * before it writes the file, so an exception from a model leaves the old file as it was. A load
 * finds each record's type by its name, creates the model, lets it read its own data and puts it
 * into the store. Exceptions during either become a failed result with the message, so callers
 * must look at the result.
 */
#include "logic/data/base_local_save_data.h"
#include "engine/core/crypto.h"
#include "framework/data/binary_serialiser.h"
#include "framework/data/text_serialiser.h"
#include "logic/data/local_save_data_model.h"
#include "logic/data/newer_save.h"
#include "tech/general/log.h"

namespace Logic {

using Engine::Files::Read;
using Tech::Log::Error;
using Tech::Log::Info;

void BaseLocalSaveData::Initialise() {
    // Must come first, because it sets the flag below back to false.
    BaseSavePlayerData::Initialise();
    SaveDataInitiallyLoaded = true; // allows the first save immediately, because a new device has no file to load
}

PlayerDataFuture BaseLocalSaveData::SaveAsync() {
    constexpr const char* name = "Future: SaveAsync";
    if (!SaveDataInitiallyLoaded) return finished(name, {false, false, "Load incomplete", 0});
    Info("Save profile data at: " + SaveFilePath());
    try {
        Engine::Bytes bytes;
        if (usesBinaryForm()) {
            OrvaneFramework::BinarySerialiser serialiser(bytes);
            write(serialiser);
            serialiser.Dispose();
        } else {
            OrvaneFramework::TextSerialiser serialiser(bytes);
            write(serialiser);
            serialiser.Dispose();
        }
        Engine::Files::Write(SaveFilePath(), bytes);
    } catch (const std::exception& error) {
        Error(std::string("Failed to save with exception: ") + error.what());
        return finished(name, {false, false, std::string("Failed to save Local Save Data with exception: ") + error.what(), 0});
    }
    return finished(name, {true, false, "", 0});
}

void BaseLocalSaveData::write(ISerialiser& serialiser) {
    auto models = GetAllDataModels();
    // Goes into the copied list only, not into the store. So a store with four models gives a file
    // with the count 5, and even an empty store gives 1, which `read` accepts.
    models.push_back(std::make_shared<LocalSaveDataModel>());
    serialiser.WriteInt(static_cast<int>(models.size()), "");
    for (const auto& held : models) {
        // `typeid` needs the object itself to find the derived model's type. Applied to `held`, it
        // would give the type of the pointer.
        const auto& model = *held;
        serialiser.WriteString(DataModelType::Find(typeid(model)).FullName, "");
        held->Serialise(serialiser);
    }
    writeEnd(serialiser);
}

PlayerDataFuture BaseLocalSaveData::LoadAsync() {
    constexpr const char* name = "Future: LoadAsync";
    if (!DoesHaveSaveFile()) {
        Info("File does not exist at path: " + SaveFilePath());
        return finished(name, {false, false, "Failed to find local save file at expected path", 0});
    }
    Info("Start Load...");
    try {
        const auto bytes = Read(SaveFilePath());
        std::vector<Ref<IDataModel>> models;
        NewerSave::Watch(models, [&] {
            if (usesBinaryForm()) {
                OrvaneFramework::BinaryDeserialiser deserialiser(bytes);
                read(deserialiser, models);
            } else {
                OrvaneFramework::TextDeserialiser deserialiser(bytes);
                read(deserialiser, models);
            }
        });
    } catch (const std::exception& error) {
        Error(std::string("Failed to load with exception: ") + error.what());
        return finished(name, {false, false, std::string("Failed to load local save file with excpetion: ") + error.what(), 0});
    }
    SaveDataInitiallyLoaded = true;
    return finished(name, {true, false, "", 0});
}

void BaseLocalSaveData::read(IDeserialiser& deserialiser, std::vector<Ref<IDataModel>>& models) {
    const int count = deserialiser.ReadInt("");
    // Each file has at least one record, the device's id. After a power cut, a file can consist of zeros. Such a file must not count as an empty
    // save: the game would then continue with a new player.
    if (count < 1) throw std::runtime_error("The file contains no records");
    for (int i = 0; i < count; ++i) {
        const auto typeName = ReadText(deserialiser, "");
        Info("BaseLocalSaveData.load => typeName = " + typeName);
        const auto* type = DataModelType::FindByName(typeName);
        if (!type) {
            Error("BaseLocalSaveData.load => unable to find type for name " + typeName);
            throw std::runtime_error("Unknown record " + typeName); // the record can't be skipped, because its length is unknown
        }
        const auto model = models.emplace_back(type->Create());
        // Must consume exactly what the model's `Serialise` wrote, because the next record's name
        // is read from where this stops.
        model->Deserialise(deserialiser);
        // `write` adds a new `LocalSaveDataModel` to each file. If a loaded one entered the store,
        // the next save would contain two. A record with an old name enters by its type, and is
        // next saved under the name that `DataModelType::Find` gives.
        if (type->Type != typeid(LocalSaveDataModel)) SetDataModel(model);
    }
    readEnd(deserialiser);
}

std::string BaseLocalSaveData::GetSaveDataAsText() const {
    try {
        // Reads the file, not the models, so changes since the last save are missing.
        return Engine::Crypto::ToBase64(Read(SaveFilePath()));
    } catch (const std::exception& error) {
        Error(std::string("Failed to serialise local data to text with exception: ") + error.what());
        return "";
    }
}

}
