#include "logic/leagues/ladder_requests.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/game/sides/player_avatar_helper.h"
#include "logic/leagues/global_leaderboard_handler.h"
#include "tech/networking/image_download_utility.h"

namespace Logic {

using Engine::Ref;
namespace Web = RemoteDataWebRequestHelper;

/// Waits for a reply and tells what `read` makes of it; a value as new when it failed or can't be read.
template <class T, class F> static Tech::Routine answer(RemoteDataFuture reply, Ref<Tech::Future<T>> result, F read) {
    co_yield EndOf(reply);
    T value{};
    if (reply->Value.Result == RemoteDataResult::Success) try {
            T fresh{};
            Web::HandleFromJsonResponse(reply->Value.JsonData, [&](IDeserialiser& reader) { read(reader, fresh); });
            value = std::move(fresh);
        } catch (const std::exception& error) {
            Tech::Log::Error(result->Name + " => Unreadable reply: " + error.what());
        }
    result->SetValue(std::move(value));
}

/// Nobody's, so that who asked may go.
template <class T, class F> static Ref<Tech::Future<T>> ask(const char* name, RemoteDataFuture reply, F read) {
    const auto result = Tech::New<Tech::Future<T>>(std::string("Future: ") + name);
    Tech::New<Tech::Coroutine>(answer<T, F>(std::move(reply), result, std::move(read)));
    return result;
}

Ref<Tech::Future<std::vector<LeaguePlayerData>>> LeagueAPIHandler::GetLeaderboard(const std::string& playerId) {
    const auto body = Web::BuildJsonRequest([&](ISerialiser& writer) { writer.WriteString(playerId, "PlayerId"); });
    return ask<std::vector<LeaguePlayerData>>("GetLeaderboard", Web::MakeGetRequestAsync(body, "leaderboards/league"),
                                              [playerId](IDeserialiser& reader, std::vector<LeaguePlayerData>& rows) {
                                                  reader.ReadDeserialisableArray(
                                                      [&](IDeserialiser& row) { rows.push_back(LeaguePlayerData::Read(row, playerId)); }, "League");
                                              });
}

Ref<Tech::Future<GlobalLeaderboardData>> GlobalLeaderboardHandler::GetLeaderboard(const std::string& playerId) {
    const auto body = Web::BuildJsonRequest([&](ISerialiser& writer) { writer.WriteString(playerId, "PlayerId"); });
    return ask<GlobalLeaderboardData>(
        "GetLeaderboard", Web::MakeGetRequestAsync(body, DataName), [](IDeserialiser& reader, GlobalLeaderboardData& data) {
            reader.ReadDeserialisableArray([&](IDeserialiser& row) { data.Top10.push_back(GlobalPlayerData::Read(row)); }, "Top10");
            reader.ReadDeserialisableArray([&](IDeserialiser& row) { data.User.push_back(GlobalPlayerData::Read(row)); }, "User");
        });
}

namespace FriendsRequest {

static std::string buildGetFriendsRequestJson(const std::string& playerID, bool fullData) {
    return Web::BuildJsonRequest([&](ISerialiser& writer) {
        writer.WriteString(playerID, "PlayerId");
        writer.WriteBool(fullData, "RequestFullData");
    });
}

static std::string buildFindFriendsRequestJson(const std::string& playerID, const std::string& friendID) {
    return Web::BuildJsonRequest([&](ISerialiser& writer) {
        writer.WriteString(playerID, "PlayerId");
        writer.WriteString(friendID, "FriendID");
    });
}

static Tech::Routine tellSuccess(RemoteDataFuture reply, Ref<Tech::Future<bool>> result) {
    co_yield EndOf(reply);
    result->SetValue(reply->Value.Result == RemoteDataResult::Success);
}

Ref<Tech::Future<bool>> SendFriendsData(const std::string& playerID, const std::vector<std::string>& friendsSocialIDs) {
    const auto body = Web::BuildJsonRequest([&](ISerialiser& writer) {
        writer.WriteString(playerID, "PlayerId");
        writer.WriteStringArray(friendsSocialIDs, "FriendFacebookIDs");
    });
    const auto result = Tech::New<Tech::Future<bool>>("Future: SendFriendsData");
    Tech::New<Tech::Coroutine>(tellSuccess(Web::MakeSetRequestAsync(body, "friends"), result));
    return result;
}

Ref<Tech::Future<std::vector<std::string>>> GetFriendPlayerIDs(const std::string& playerID) {
    return ask<std::vector<std::string>>("GetFriendPlayerIDs", Web::MakeGetRequestAsync(buildGetFriendsRequestJson(playerID, false), "friends"),
                                         [](IDeserialiser& reader, std::vector<std::string>& ids) {
                                             reader.ReadDeserialisableArray(
                                                 [&](IDeserialiser& row) { ids.push_back(row.ReadString("PlayerId").value_or("")); }, "friends");
                                         });
}

Ref<Tech::Future<std::vector<FriendPanelData>>> GetFriends(const std::string& playerID) {
    return ask<std::vector<FriendPanelData>>("GetFriends", Web::MakeGetRequestAsync(buildGetFriendsRequestJson(playerID, true), "friends"),
                                             [](IDeserialiser& reader, std::vector<FriendPanelData>& rows) {
                                                 reader.ReadDeserialisableArray(
                                                     [&](IDeserialiser& row) { rows.push_back(FriendPanelData::Read(row)); }, "friends");
                                             });
}

Ref<Tech::Future<Ref<FriendStatsData>>> GetFullFriendData(const std::string& playerID, const std::string& friendID) {
    return ask<Ref<FriendStatsData>>("GetFullFriendData", Web::MakeFindRequestAsync(buildFindFriendsRequestJson(playerID, friendID), "friends"),
                                     [](IDeserialiser& reader, Ref<FriendStatsData>& record) {
                                         record = std::make_shared<FriendStatsData>();
                                         reader.ReadString("PlayerId");
                                         record->StatsData = std::make_shared<StatsDataModel>();
                                         record->StatsData->Deserialise(reader);
                                         auto ids = reader.ReadUIntArray("CardIDs");
                                         record->Deck = {std::move(ids), reader.ReadUIntArray("CardLevels")};
                                         reader.ReadString("Leagues"); // may open an object that holds the rest
                                         reader.ReadString("PlayerId");
                                         record->LeaguesModel = std::make_shared<LeagueDataModel>();
                                         record->LeaguesModel->Deserialise(reader);
                                     });
}

}

Ref<Tech::Future<std::optional<Engine::Bytes>>> DownloadFace(const std::string& address) {
    const bool isAtService = address.starts_with(LumbrookRemoteDataWebRequestHelper::Address() + "/");
    if (isAtService || PlayerAvatarHelper::GetAvatarType(address) == PlayerAvatarType::URL)
        return Tech::Networking::ImageDownloadUtility::DownloadImage(address);
    const auto none = Tech::New<Tech::Future<std::optional<Engine::Bytes>>>("Future: DownloadFace");
    none->SetValue({});
    return none;
}

}
