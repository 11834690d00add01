/*
 * Loads, changes and stores the player's profile. The stored fields pass through `Fields` in both
 * directions, while the avatar image lives in a file of its own, which the constructor reads and
 * `Serialise` writes if the image has changed. Setters for the name, country and picture raise
 * `PlayerProfileUpdated` but leave saving to the caller; those for the avatar switch, account
 * deletion and level reveal start a save themselves. Some values come from other models, such as
 * the player's id from `ThisPhone()` and the deck from `CardsDataModel`.
 */
#include "logic/data/models/player_data_model.h"
#include "engine/core/crypto.h"
#include "engine/core/device.h"
#include "engine/core/services.h"
#include "engine/core/services/review.h"
#include "framework/data/json_serialiser.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "tech/general/log.h"

namespace Logic {

// The file is read first, so that the default image is used only if there is no file or it can't
// be read.
PlayerDataModel::PlayerDataModel() : PlayerSessionID(Engine::Crypto::NewUuid()) {
    readAvatarFile();
    if (_avatar.empty()) SetDefaultAvatar();
    PlayerIDs.EnrichedIDs.AddID(EnrichedPlayerIDsData::GAID, Engine::Device().AdvertisingId);
}

// Describes the fields once for reading and writing. Their order and the `Since` versions have to
// match existing saves, so a new field belongs at the end, with a higher `Version`.
void PlayerDataModel::Fields(StoredFields& fields) {
    fields("PlayerName", PlayerName)("CountryCode", CountryCode)("HasLoggedInToSocial", HasLoggedInToSocial);
    fields("LastSeenBotId", LastSeenBotID)("AvatarURI", _avatarURI);

    // It is agreed that only the service gets `EnrichedIDs`, and that all ids in its reply are read into `StandardIDs`.
    const bool isForService = dynamic_cast<OrvaneFramework::JsonSerialiser*>(fields.Writer()) != nullptr;
    const auto write = [](const PlayerID& id, ISerialiser& writer) {
        writer.WriteString(id.first, "Key");
        writer.WriteString(id.second, "Value");
    };
    const auto read = [this](IDeserialiser& reader) {
        // The key needs its own statement: as two arguments of one call, key and value could be
        // read in either order.
        const auto key = ReadText(reader, "Key");
        PlayerIDs.StandardIDs.AddID(key, ReadText(reader, "Value"), false);
    };
    fields("IDs", isForService ? PlayerIDs.GetAllIDs() : PlayerIDs.StandardIDs.GetAllIDs(), write, read);

    fields("AccountDeleteDate", AccountDeleteDate)("NameChangeCount", NameChangeCount);
    fields.Since(2)("UseSocialLoginAvatar", UseSocialLoginAvatar)("LevelUnlockRevealID", LevelUnlockRevealID);
    fields.Since(3)("Migrated", Migrated);
    fields.Since(4)("PrivacyConsentDateTime", PrivacyConsentDateTime)("InstallDate", InstallDate);
}

// The image isn't among the fields, so it goes to its file here, whichever serialiser is used.
void PlayerDataModel::Serialise(ISerialiser& serialiser) {
    StoredModel::Serialise(serialiser);
    writeAvatarFile();
}

void PlayerDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    // An empty code becomes "WT", and "gb" becomes "GB".
    CountryCode = CountryCode.empty() ? DefaultFlagCode : Engine::ToUpper(CountryCode);
    // Saves before version 2 lack these two values, which were kept in the model of this
    // installation until then.
    if (DeserialisedVersion < 2) {
        const auto local = ThisPhone();
        UseSocialLoginAvatar = local->UseSocialLoginAvatar;
        LevelUnlockRevealID = local->LevelUnlockRevealID;
    }
    if (DeserialisedVersion >= 4) FlagPrivacyConsentShown(); // agreed: a save of an older version gets the date only when it is loaded again
}

Ref<PlayerData> PlayerDataModel::GetPlayerData() const {
    constexpr std::int32_t noBot = -1;
    // The image address is left empty if the player hides his avatar, so the match data doesn't
    // contain it.
    return std::make_shared<PlayerData>(PlayerName, ThisPhone()->PlayerID, PlayerSessionID, UseSocialLoginAvatar ? _avatarURI : "", CountryCode,
                                        Globals::ConsumablesManager->GetTrophiesAmount(), GetPlayerCardDeck(), PlayerType::Human, noBot,
                                        PlayerState::InGame);
}

PlayerCardDeck PlayerDataModel::GetPlayerCardDeck() {
    return PlayerCardDeck(Saved<CardsDataModel>()->GetCharacterCardDeck());
}

static const Engine::WordFilter& wordFilter() {
    return Engine::Services::Get<Engine::WordFilter>();
}

// Cleans the name in two steps, first removing what can't be displayed, then replacing bad words
// if `validate` is set. A result that is empty or has only spaces is dropped, but the event is
// raised even then.
void PlayerDataModel::SetPlayerName(const std::string& written, bool, bool updateAnalytic, bool validate) {
    auto name = ReadableName ? ReadableName(written) : written;
    if (validate) name = wordFilter().Replace(name);
    if (name.find_first_not_of(' ') != std::string::npos) {
        PlayerName = name;
        // Counts accepted entries without comparing them with the old name, so entering the same
        // name again counts too.
        if (validate && updateAnalytic) ++NameChangeCount;
    }
    PlayerProfileUpdated.Raise();
}

bool PlayerDataModel::ValidNameEntered(const std::string& name) {
    return !wordFilter().HasBadWord(name);
}

void PlayerDataModel::SetPlayerCountry(const std::string& code) {
    CountryCode = code;
    PlayerProfileUpdated.Raise();
}

// Changes only the switch. The picture itself is kept, so it can be shown again later.
void PlayerDataModel::TogglePlayerAvatar(bool on) {
    UseSocialLoginAvatar = on;
    Globals::RemotePlayerData->SaveAsync();
    PlayerProfileUpdated.Raise();
}

// Without a picture, nothing changes and no event is raised.
void PlayerDataModel::SetAvatar(const std::optional<Engine::Bytes>& picture) {
    if (!picture) return;
    _avatar = *picture;
    _isAvatarOnDisk = false;
    PlayerProfileUpdated.Raise();
}

const Engine::Bytes& PlayerDataModel::GetDefaultAvatar() {
    // An empty image isn't treated as loaded, so calls made before `DefaultAvatarSource` is set
    // return an empty image, and a later call tries again.
    if (_defaultAvatar.empty() && DefaultAvatarSource) _defaultAvatar = DefaultAvatarSource();
    return _defaultAvatar;
}

// Replaces the player's picture with a copy of the default image and, unlike `SetAvatar`, writes
// the file at once. If the default image isn't available yet, the avatar becomes empty and the
// file stays as it is.
void PlayerDataModel::SetDefaultAvatar() {
    _avatar = GetDefaultAvatar();
    _isAvatarOnDisk = false;
    PlayerProfileUpdated.Raise();
    writeAvatarFile();
}

void PlayerDataModel::readAvatarFile() {
    if (!Engine::Files::Exists(AvatarFilePath())) return;
    try {
        _avatar = Engine::Files::Read(AvatarFilePath());
        _isAvatarOnDisk = true;
    } catch (const Engine::FileError& error) {
        // `_avatar` is still empty here, which makes the constructor choose the default image.
        Tech::Log::Error(std::string("Failed to read the saved image: ") + error.what());
    }
}

void PlayerDataModel::writeAvatarFile() {
    // An empty avatar never overwrites the file, and an unchanged one isn't written again with
    // each save.
    if (_avatar.empty() || _isAvatarOnDisk) return;
    try {
        Engine::Files::Write(AvatarFilePath(), _avatar);
        _isAvatarOnDisk = true;
    } catch (const Engine::FileError& error) {
        // The flag stays false, so the next save tries again.
        Tech::Log::Error(std::string("Failled to save image to disk with exception: ") + error.what());
    }
}

// Sets the date only once; later calls keep it. A known install date is preferred to the present
// time.
void PlayerDataModel::FlagPrivacyConsentShown() {
    if (PrivacyConsentDateTime != DateTime::Min()) return;
    PrivacyConsentDateTime = InstallDate > DateTime::Min() ? InstallDate : UtcNow();
}

DateTime PlayerDataModel::NextDeletionDate() {
    // Starts from `ServiceNow()`, not from the `UtcNow()` that the consent date uses.
    const auto date = Saved<LimitedAttemptDataModel>()->ServiceNow() + TimeSpan::FromDays(7);
    // Removes fractions of a second, because the web service returns the date without them.
    return DateTimeUtility::FromFormattedPHPString(DateTimeUtility::FormatToPHPString(date));
}

void PlayerDataModel::FlagAccountForDeletion() {
    AccountDeleteDate = NextDeletionDate();
    Globals::RemotePlayerData->SaveAsync();
}

void PlayerDataModel::CancelAccountDeletion() {
    AccountDeleteDate = DateTime::Min();
    Globals::RemotePlayerData->SaveAsync();
}

// There is room for one level only: a second unlock before the reveal replaces the first.
void PlayerDataModel::LevelUnlocked(std::uint32_t levelID) {
    LevelUnlockRevealID = levelID;
    Globals::RemotePlayerData->SaveAsync();
}

// 0 makes `ShouldShowLevelReveal` false, and saving it keeps the reveal from returning after a
// restart.
void PlayerDataModel::LevelRevealShown() {
    LevelUnlockRevealID = 0;
    Globals::RemotePlayerData->SaveAsync();
}

std::string PlayerDataModel::ToString() const {
    return "PlayerSessionID:" + PlayerSessionID + ", PlayerName:" + PlayerName + ", CountryCode:" + CountryCode +
           ", HasLoggedInToSocial:" + Engine::ToText(HasLoggedInToSocial) + ", LastSeenBotID:" + std::to_string(LastSeenBotID);
}

Ref<PlayerDataModel> PlayerDataModel::CreateExampleDataModel(bool setEnrichedData) {
    auto model = std::make_shared<PlayerDataModel>();
    model->PlayerName = "Mute";
    model->CountryCode = "GB";
    model->LastSeenBotID = 1;
    if (setEnrichedData) {
        model->PlayerIDs.EnrichedIDs.AddID(EnrichedPlayerIDsData::FirebaseUserPseudoID, "ID");
        model->PlayerIDs.EnrichedIDs.AddID(EnrichedPlayerIDsData::IDFA, "ID");
    }
    return model;
}

}
