#pragma once
#include "engine/core/event.h"
#include "engine/core/files.h"
#include "logic/data/player_ids_data.h"
#include "logic/data/stored_model.h"
#include "logic/game/sides/player_data.h"

namespace Logic {

/// The player's profile: name, country, avatar image, and his ids at various services.
class PlayerDataModel : public StoredModel {
public:
    /// Country code of players without a country. Its flag is the game's emblem.
    static constexpr const char* DefaultFlagCode = "WT";

    /// Raised when the name, the country or the avatar was set.
    Engine::Event<> PlayerProfileUpdated;

    /// A random id of this instance of the model. Changes at each start of the app, and when a load replaces the model.
    std::string PlayerSessionID;
    std::string PlayerName = "New Player";
    std::string CountryCode;
    bool HasLoggedInToSocial = false;
    int LastSeenBotID = -1;
    PlayerIDsData PlayerIDs;
    /// When the account will be deleted at the player's request (UTC). `DateTime::Min()`: no deletion requested.
    DateTime AccountDeleteDate;
    std::uint32_t NameChangeCount = 0;
    bool UseSocialLoginAvatar = true;
    /// The last unlocked stadium, until the stadium selection screen has presented it to the player; 0: no stadium.
    std::uint32_t LevelUnlockRevealID = 0;
    bool Migrated = false;
    DateTime PrivacyConsentDateTime;
    DateTime InstallDate;

    PlayerDataModel();
    int Version() const override { return 4; }
    std::string DataModelName() const override { return "player"; }
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    static std::string AvatarFilePath() { return "PlayerAvatar.bytes"; }
    /// Returns the data about this player that a match needs, such as his name and his deck.
    Ref<PlayerData> GetPlayerData() const;
    static PlayerCardDeck GetPlayerCardDeck();

    /// Keeps the old name if the new name has no characters that can be displayed.
    void SetPlayerName(const std::string& written, bool fromSocialLogin, bool updateAnalytic, bool validate);
    /// Removes characters that can't be displayed. Set by the view module.
    static inline std::function<std::string(const std::string& written)> ReadableName;
    static bool ValidNameEntered(const std::string& name);
    void SetPlayerCountry(const std::string& code);
    void TogglePlayerAvatar(bool on);
    /// The image is written to the disk with the next save.
    void SetAvatar(const std::optional<Engine::Bytes>& picture);
    void SetPlayerAvatarURI(const std::string& uri) { _avatarURI = uri; }
    /// Returns the avatar as the content of an image file; the default image if there is no avatar or the player hides it.
    const Engine::Bytes& GetAvatar() const { return UseSocialLoginAvatar ? _avatar : GetDefaultAvatar(); }
    static const Engine::Bytes& GetDefaultAvatar();
    void SetDefaultAvatar();
    /// Returns the default avatar as a PNG file. Set by the view module.
    static inline std::function<Engine::Bytes()> DefaultAvatarSource;

    void FlagPrivacyConsentShown();
    /// Returns the date on which the account is deleted if the player requests this now: in seven days.
    static DateTime NextDeletionDate();
    void FlagAccountForDeletion();
    void CancelAccountDeletion();
    void LevelUnlocked(std::uint32_t levelID);
    bool ShouldShowLevelReveal() const { return LevelUnlockRevealID != 0; }
    void LevelRevealShown();
    void MigrationRewardReceived() { Migrated = true; }
    std::string ToString() const;
    static Ref<PlayerDataModel> CreateExampleDataModel(bool setEnrichedData);

private:
    void Fields(StoredFields& fields) override;
    void readAvatarFile();
    void writeAvatarFile();

    std::string _avatarURI;
    Engine::Bytes _avatar;
    /// False: the avatar has changed, so the next save writes it to the disk.
    bool _isAvatarOnDisk = false;
    static inline Engine::Bytes _defaultAvatar;
};

}
