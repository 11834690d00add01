#include "framework/data/binary_serialiser.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/local_shop_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "tests/logic/player_fixture.h"

using namespace Logic;

namespace {

struct SamplesTest : PlayerTest {
    /// Sets a date without campaigns and events, because the start of a campaign or event would change the data that is read.
    SamplesTest() { Engine::Clock::Set(DateTime(2099, 1, 1)); }
};

std::string modelName(const std::string& file) {
    return file.substr(0, file.find('.'));
}

int versionOf(const std::string& file) { return std::stoi(file.substr(file.find(".v") + 2)); }

Ref<IDataModel> modelOf(const std::string& file) {
    const auto name = modelName(file);
    if (name == "localplayer") return std::make_shared<LocalPlayerDataModel>();
    if (name == "settings") return DataModelType::FindByName("Wendrock.Logic.Data.SettingsDataModel")->Create();
    if (name == "localshop") return std::make_shared<LocalShopDataModel>();
    for (const auto& type : LumbrookRemoteSavePlayerData::RemoteDataModelTypes())
        if (auto model = type.Create(); model->DataModelName() == name) return model;
    return {};
}

void read(IDataModel& model, const std::string& file, const Engine::Bytes& bytes) {
    if (file.ends_with(".json")) {
        RemoteDataWebRequestHelper::HandleFromJsonResponse(Engine::ToString(bytes),
                                                           [&](IDeserialiser& reader) { model.Deserialise(reader); });
        return;
    }
    OrvaneFramework::BinaryDeserialiser reader(bytes);
    model.Deserialise(reader);
    EXPECT_ANY_THROW(reader.ReadBool("")) << "the model left some bytes of the sample file unread";
}

Engine::Bytes write(IDataModel& model, const std::string& file) {
    if (file.ends_with(".json"))
        return Engine::ToBytes(RemoteDataWebRequestHelper::BuildJsonRequest([&](ISerialiser& writer) { model.Serialise(writer); }));
    Engine::Bytes bytes;
    OrvaneFramework::BinarySerialiser writer(bytes);
    model.Serialise(writer);
    writer.Dispose();
    return bytes;
}

}

// The game must always be able to read what players have stored. Written again, files of the current version must keep the same bytes.
TEST_F(SamplesTest, SaveFilesOfAllVersionsCanBeRead) {
    for (const auto& entry : std::filesystem::directory_iterator("tests/samples")) {
        const auto file = entry.path().filename().string();
        if (!entry.is_regular_file() || file.ends_with(".py")) continue;
        SCOPED_TRACE(file);
        const auto bytes = Engine::Files::Read(std::filesystem::absolute(entry.path()).string());
        const auto model = modelOf(file);
        ASSERT_TRUE(model);
        ASSERT_NO_THROW(read(*model, file, bytes));
        EXPECT_EQ(std::static_pointer_cast<BaseDataModel>(model)->DeserialisedVersion, versionOf(file));

        const auto written = write(*model, file);
        if (file == "meta.v1.json") continue; // the service returns only the version of this model, so the written form is never read
        const bool isOneWay = file == "player.v4.json"; // the advertising id is added when the file is written
        if (model->Version() == versionOf(file) && !isOneWay) {
            if (file.ends_with(".json"))
                EXPECT_EQ(Engine::ToString(written), Engine::ToString(bytes));
            else
                EXPECT_EQ(written, bytes);
        }
        const auto again = modelOf(file);
        ASSERT_NO_THROW(read(*again, file, written));
    }
}

// If you change the fields of a model, add a sample file with tests/samples/make_samples.py. Without a sample, no test notices if a later version of
// the game can't read such saves any more.
TEST_F(SamplesTest, EachModelHasASampleFileOfItsCurrentVersion) {
    std::vector<std::string> files{"localplayer", "settings", "localshop"};
    for (const auto& type : LumbrookRemoteSavePlayerData::RemoteDataModelTypes()) files.push_back(type.Create()->DataModelName());
    for (const auto& name : files)
        EXPECT_TRUE(std::filesystem::exists("tests/samples/" + name + ".v" + std::to_string(modelOf(name)->Version()) + ".bin")) << name;
}

/// The files were written by an older version of the game, for a player without an id who had skipped the tutorial. Never replace them.
TEST_F(SamplesTest, TheFilesOfAPlayerCanBeReadAfterAnUpdate) {
    const auto copy = [](const std::string& file) {
        Engine::Files::Write(file, Engine::Files::Read(std::filesystem::absolute("tests/samples/files/" + file).string()));
    };
    startApp();
    copy("LocalPlayerData.sav");
    ASSERT_TRUE(finish(Globals::LocalPlayerData->LoadAsync()).DidSucceed);

    copy("RemoteSaveBackUp.sav");
    const auto file = RemoteSaveBackUpHandler().CreateBackUpData(LumbrookRemoteSavePlayerData::RemoteDataModelTypes());
    ASSERT_TRUE(file->LoadAsync()->Value.DidSucceed);
    EXPECT_EQ(file->Origin.Device, "86379c7fec3881bab3a01e10");
    EXPECT_EQ(file->Origin.Number, 60000);
    file->Delete();
    ASSERT_TRUE(finish(Globals::RemotePlayerData->LoadAsync()).DidSucceed);
    EXPECT_EQ(remote<PlayerDataModel>()->PlayerName, "Guest1364070");
    EXPECT_TRUE(remote<OnBoardingDataModel>()->IsOnBoardingComplete());
}

TEST_F(SamplesTest, OldSaveFilesGetTheFieldsThatTheyLackFromTheLocalModels) {
    const auto load = [](const std::string& file) {
        const auto bytes = Engine::Files::Read(std::filesystem::absolute("tests/samples/" + file).string());
        const auto model = modelOf(file);
        read(*model, file, bytes);
        return model;
    };
    Globals::LocalPlayerData->SetDataModel(load("localplayer.v2.bin"));
    Globals::LocalPlayerData->SetDataModel(load("localshop.v1.bin"));
    const auto player = std::static_pointer_cast<PlayerDataModel>(load("player.v1.json"));
    EXPECT_FALSE(player->UseSocialLoginAvatar);
    EXPECT_EQ(player->LevelUnlockRevealID, 4u);
    const auto shop = std::static_pointer_cast<ShopDataModel>(load("shop.v1.bin"));
    EXPECT_EQ(shop->RewardOffersEndUtcTimes.At(2), DateTime(2024, 5, 3, 10));
    EXPECT_EQ(shop->PurchasedBundles, std::vector<std::uint32_t>{99528});
    EXPECT_EQ(shop->NextUpsellTime, DateTime(2024, 5, 1, 12, 5));
}
