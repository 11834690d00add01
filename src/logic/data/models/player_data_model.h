#pragma once
#include "engine/core/event.h"
#include "engine/core/files.h"
#include "logic/data/player_ids_data.h"
#include "logic/data/stored_model.h"
#include "logic/game/sides/player_data.h"

namespace Logic {

/// The player's profile: name, country, picture, and the ids that services know the player by.
class PlayerDataModel : public StoredModel {
public:
    /// Stands for the game's own emblem in the list of flags.
    static constexpr const char* DefaultFlagCode = "WT";

    /// Name, country or picture changed.
    Engine::Event<> PlayerProfileUpdated;

    /// Of this run only.
    std::string PlayerSessionID;
    std::string PlayerName = "New Player";
    std::string CountryCode;
    bool HasLoggedInToSocial = false;
    int LastSeenBotID = -1;
    PlayerIDsData PlayerIDs;
    /// When a requested deletion falls due (UTC); the first moment: none is requested.
    DateTime AccountDeleteDate;
    std::uint32_t NameChangeCount = 0;
    bool UseSocialLoginAvatar = true;
    /// The stadium that level select must still reveal; 0: none.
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
    /// The local player as a match sees it.
    Ref<PlayerData> GetPlayerData() const;
    static PlayerCardDeck GetPlayerCardDeck();

    /// Nothing changes when others would see nothing.
    void SetPlayerName(const std::string& written, bool fromSocialLogin, bool updateAnalytic, bool validate);
    /// What others can read of it; the view side knows which signs can be drawn.
    static inline std::function<std::string(const std::string& written)> ReadableName;
    static bool ValidNameEntered(const std::string& name);
    void SetPlayerCountry(const std::string& code);
    void TogglePlayerAvatar(bool on);
    /// Reaches the disk with the next save.
    void SetAvatar(const std::optional<Engine::Bytes>& picture);
    void SetPlayerAvatarURI(const std::string& uri) { _avatarURI = uri; }
    /// PNG; empty while none can be had.
    const Engine::Bytes& GetAvatar() const { return UseSocialLoginAvatar ? _avatar : GetDefaultAvatar(); }
    static const Engine::Bytes& GetDefaultAvatar();
    void SetDefaultAvatar();
    /// Gives the built-in picture as PNG; the view side knows where pictures lie.
    static inline std::function<Engine::Bytes()> DefaultAvatarSource;

    void FlagPrivacyConsentShown();
    /// When an account ends whose deletion is asked for now.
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
    /// A model is written several times a save; its picture only when it changed.
    bool _isAvatarOnDisk = false;
    static inline Engine::Bytes _defaultAvatar;
};

}
