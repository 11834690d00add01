/*
 * Creates, compares and serialises the records of the players in a match, and loads their avatars.
 * Received bytes go through `FromBytes` into the same constructor as local data, so names are
 * cleaned and shortened either way. All records share two maps, one for loaded avatars and one for
 * downloads. Unless `SetPlayerAvatar` has supplied a picture, the future of `GetPlayerAvatarAsync`
 * must have its value before `GetLoadedPlayerAvatar` can find the image.
 */
#include "logic/game/sides/player_data.h"
#include "engine/core/text.h"
#include "logic/game/sides/player_avatar_helper.h"
#include "tech/general/log.h"
#include "tech/networking/payload.h"
#include <map>

namespace Logic {

/// Shortens long names, which would cover the scores in a match. Replaces line breaks and characters that change the text direction, because they
/// would move the text beside the name. Replaces quotation marks, because `<sprite="...">` in a name would show an icon.
std::string FittingName(const std::string& name) {
    constexpr std::size_t Most = 16; // the longest name that a player can enter: `Limit` in PlayerProfileDisplayScreen.txt
    // U+200D isn't in these ranges, so emoji that it joins stay whole.
    const auto isUnseen = [](char32_t c) {
        return c < ' ' || (c >= 0x7F && c < 0xA0) || c == 0x61C || c == 0x200E || c == 0x200F || (c >= 0x2028 && c <= 0x202E) ||
               (c >= 0x2060 && c <= 0x206F) || c == 0xFEFF;
    };
    std::string plain;
    for (const char32_t c : Engine::CodePoints(name)) plain += isUnseen(c) ? " " : c == '"' ? "'" : Engine::FromCodePoint(c);
    // Trimmed only now, because replaced characters at the ends have just become spaces.
    plain = Engine::Trim(plain);
    // A name of 20 characters keeps its first 15 and gets the ellipsis, which makes 16. The inner
    // trim avoids a space before the ellipsis. A shortened name passes unchanged if it comes here
    // again, as it does after `FromBytes`.
    return Engine::CharacterCount(plain) <= Most ? plain : Engine::Trim(Engine::FirstCharacters(plain, Most - 1)) + "…";
}

PlayerData::PlayerData(std::string playerName, std::string playerID, std::string playerSessionID, std::string playerAvatarURI,
                       std::string playerCountryCode, std::int32_t playerTrophiesCount, PlayerCardDeck cardDeck,
                       Logic::PlayerType playerType, std::int32_t botID, Logic::PlayerState playerState)
    : PlayerName(FittingName(playerName)), PlayerID(std::move(playerID)), PlayerSessionID(std::move(playerSessionID)),
      PlayerAvatarURI(std::move(playerAvatarURI)), PlayerCountryCode(std::move(playerCountryCode)),
      PlayerTrophiesCount(playerTrophiesCount), CardDeck(std::move(cardDeck)), PlayerType(playerType), BotID(botID) {
    // `_playerState` starts as `InGame`, and `SetPlayerState` ignores `Disconnected`, so a new
    // record is `InGame` whatever is passed here.
    SetPlayerState(playerState);
}

void PlayerData::SetPlayerState(Logic::PlayerState state) {
    if (state == _playerState) return;
    if (state == Logic::PlayerState::Disconnected) {
        Tech::Log::Warning("Can't set player state from Disconnected to Eliminated. Ignoring.");
        return;
    }
    // Not reached yet: the only other state is `InGame`, which every player already has.
    Tech::Log::Info("Change player state from: " + Engine::NameOf(_playerState) + " to: " + Engine::NameOf(state));
    _playerState = state;
    StateChanged.Raise(state);
}

// Ignores the id, deck and trophies, so two records of a player with different decks are equal.
// `GetHashCode` must use the same fields, otherwise equal records could get different hashes.
bool PlayerData::operator==(const PlayerData& other) const {
    return PlayerName == other.PlayerName && PlayerSessionID == other.PlayerSessionID && PlayerType == other.PlayerType;
}

// Don't send or save the result, because `std::hash` promises equal results only within one run of
// the program.
std::size_t PlayerData::GetHashCode() const {
    const std::hash<std::string> hash;
    return (hash(PlayerName) * 397 ^ hash(PlayerSessionID)) * 397 ^ static_cast<std::size_t>(PlayerType);
}

static std::string shortName(PlayerType type) {
    if (type == PlayerType::Human) return "P";
    if (type == PlayerType::AI) return "B";
    Tech::Log::Error("Unknown PlayerTyoe: " + Engine::NameOf(type));
    return Engine::NameOf(type);
}

std::string PlayerData::ToString() const {
    return "PlayerName: " + PlayerName + ", PlayerID: " + PlayerID + ", PlayerSessionID: " + PlayerSessionID +
           ", CountryCode: " + PlayerCountryCode + ", PlayerType: " + shortName(PlayerType) +
           ", PlayerState: " + Engine::NameOf(_playerState);
}

// The order of the fields is the format, so change it only together with `FromBytes`. The player's
// state isn't written; the receiver starts with `InGame`.
Engine::Bytes PlayerData::ToBytes() const {
    Tech::Networking::PayloadWriter writer;
    for (const auto* text : {&PlayerName, &PlayerID, &PlayerSessionID, &PlayerAvatarURI, &PlayerCountryCode}) writer.Put(*text);
    writer.Put(PlayerTrophiesCount);
    writer.PutArray(CardDeck.ToBytes());
    writer.Put(BotID);
    writer.Put(static_cast<std::uint32_t>(PlayerType));
    return writer.GetPayload();
}

Engine::Ref<PlayerData> PlayerData::FromBytes(const Engine::Bytes& bytes) {
    Tech::Networking::PayloadReader reader(bytes);
    // Each field is read in its own statement, because C++ doesn't fix the order in which function
    // arguments are evaluated. Reads inside the `make_shared` call could swap fields.
    const auto name = reader.GetString();
    const auto id = reader.GetString();
    const auto session = reader.GetString();
    const auto avatar = reader.GetString();
    const auto country = reader.GetString();
    const auto trophies = reader.GetInt();
    auto deck = PlayerCardDeck::FromBytes(reader.GetByteArray());
    const auto bot = reader.GetInt();
    const auto type = static_cast<Logic::PlayerType>(reader.GetUInt());
    return std::make_shared<PlayerData>(name, id, session, avatar, country, trophies, std::move(deck), type, bot,
                                        Logic::PlayerState::InGame);
}

// ---- avatars

namespace {

/// The player's id and the link to his avatar. The id alone isn't unique, because a recorded opponent's id is his name.
using AvatarKey = std::pair<std::string, std::string>;
constexpr const char* AnyLink = "*"; // for avatars that were set with `SetPlayerAvatar`
std::map<AvatarKey, Engine::Bytes> loadedAvatars; // kept until the app ends; empty bytes: the default avatar, which most players have
// Lets several calls for one avatar share a future. The pointers are weak, so this map doesn't
// keep finished images in memory.
std::map<AvatarKey, std::weak_ptr<Tech::Future<Engine::Bytes>>> avatarDownloads;

/// Null if the player's avatar hasn't been loaded yet.
const Engine::Bytes* findAvatar(const PlayerData& player) {
    // `AnyLink` comes first, so a picture from `SetPlayerAvatar` wins over a downloaded one,
    // whatever link the record has.
    for (const auto& link : {std::string(AnyLink), player.PlayerAvatarURI})
        if (const auto found = loadedAvatars.find({player.PlayerID, link}); found != loadedAvatars.end())
            return found->second.empty() ? &PlayerAvatarHelper::GetDefaultAvatar() : &found->second;
    return nullptr;
}

// The parameters are copies, because the coroutine goes on after `GetPlayerAvatarAsync` has
// returned.
Tech::Routine fetchAvatar(AvatarKey key, PlayerAvatarHelper::PictureFuture result) {
    const auto picture = PlayerAvatarHelper::GetPlayerAvatar(key.second);
    co_await EndOf(picture);
    // A failed download also arrives as the default avatar and is stored as empty bytes, so it
    // isn't tried again until the app ends. Store before setting `result`, so that whoever waits
    // for it can call `GetLoadedPlayerAvatar` at once.
    loadedAvatars.try_emplace(key, picture->Value == PlayerAvatarHelper::GetDefaultAvatar() ? Engine::Bytes{} : picture->Value);
    result->SetValue(picture->Value);
}

}

PlayerAvatarHelper::PictureFuture PlayerData::GetPlayerAvatarAsync() const {
    const AvatarKey key{PlayerID, PlayerAvatarURI};
    // The coroutine holds its future, so `lock` finds it while the download runs. Later it
    // succeeds only if somebody still keeps the future; otherwise `findAvatar` answers from the
    // loaded avatars.
    if (const auto running = avatarDownloads[key].lock(); running && !running->IsDeleted()) return running;
    const auto result = Tech::New<Tech::Future<Engine::Bytes>>("Future: GetPlayerAvatarAsync");
    if (const auto* known = findAvatar(*this)) {
        result->SetValue(*known);
    } else {
        result->EndWith(*Tech::New<Tech::Coroutine>(fetchAvatar(key, result)));
        avatarDownloads[key] = result;
    }
    return result;
}

// The reference can point into `loadedAvatars`. Adding other avatars leaves it valid, but
// `SetPlayerAvatar` for the same id can replace the bytes behind it.
const Engine::Bytes& PlayerData::GetLoadedPlayerAvatar() const {
    if (const auto* known = findAvatar(*this)) return *known;
    Tech::Log::Error("PlayerData.GetLoadedPlayerAvatar => No avatar yet loaded for playerID: " + PlayerID +
                     ", make sure you call GetPlayerAvatar() first.");
    return PlayerAvatarHelper::GetDefaultAvatar();
}

void PlayerData::SetPlayerAvatar(Engine::Bytes picture, const std::string& playerID) {
    loadedAvatars.insert_or_assign({playerID, AnyLink}, std::move(picture));
}

Engine::Ref<PlayerData> SinglePlayerPlayerDataGenerator::CreateSinglePlayerPlayerData(const PlayerData& active) {
    // Name and session id are kept, so the copy counts as the same player as a human `active`,
    // despite the different deck.
    return std::make_shared<PlayerData>(active.PlayerName, active.PlayerID, active.PlayerSessionID, active.PlayerAvatarURI, active.PlayerCountryCode,
                                        active.PlayerTrophiesCount, PlayerCardDeck::CreateDefaultPlayerDeck(), PlayerType::Human, -1,
                                        PlayerState::InGame);
}

}
