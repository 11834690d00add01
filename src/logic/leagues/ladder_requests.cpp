/*
 * Sends the requests for leaderboards and friends to the web service and turns the JSON replies
 * into typed futures. Most functions build a JSON body, start the request and pass its future to
 * `ask` with a lambda that reads the reply. `ask` starts `answer`, which waits, runs the lambda
 * and sets the result. Failures reach the caller as empty lists, null or false, not as exceptions.
 * `DownloadFace` stands apart: it loads an image, but only from a link that `PlayerAvatarHelper`
 * accepts.
 */
#include "logic/leagues/ladder_requests.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/game/sides/player_avatar_helper.h"
#include "logic/leagues/global_leaderboard_handler.h"
#include "tech/networking/image_download_utility.h"

namespace Logic {

using Engine::Json;
using Engine::Ref;
namespace Web = RemoteDataWebRequestHelper;

/// Waits for the reply, and sets `result` to the value that `read` extracts from it. If the request fails or the reply can't be read, sets `result`
/// to a default value.
template <class T, class F> static Tech::Routine answer(RemoteDataFuture reply, Ref<Tech::Future<T>> result, F read) {
    co_await EndOf(reply);
    T value{};
    if (reply->Value.Result == RemoteDataResult::Success) {
        try {
            // `read` can throw when it has filled only some of the rows. It therefore works on
            // `fresh`, and `value` stays at its default, so the caller never gets half a list.
            T fresh{};
            read(reply->Value.JsonData, fresh);
            value = std::move(fresh);
        } catch (const std::exception& error) {
            Tech::Log::Error(result->Name + " => Unreadable reply: " + error.what());
        }
    }
    // Reached after a failure too, because callers wait for this future and would otherwise wait
    // forever.
    result->SetValue(std::move(value));
}

/// The coroutine has no owner, so it continues even if the caller is deleted.
template <class T, class F> static Ref<Tech::Future<T>> ask(const char* name, RemoteDataFuture reply, F read) {
    const auto result = Tech::New<Tech::Future<T>>(std::string("Future: ") + name);
    // The coroutine keeps its own copies of the arguments, because `ask` returns before the reply
    // is read. For the same reason, a lambda passed as `read` must not capture the caller's local
    // variables by reference.
    result->EndWith(*Tech::New<Tech::Coroutine>(answer<T, F>(std::move(reply), result, std::move(read))));
    return result;
}

// Keeps the order of the reply. `more` is passed on to each `Row::Read`: the league needs the
// player's id there, the other lists need nothing.
template <class Row> static std::vector<Row> rowsOf(const Json& sent, const char* list, const auto&... more) {
    std::vector<Row> rows;
    for (const auto& row : sent.At(list).Items) rows.push_back(Row::Read(row, more...));
    return rows;
}

Ref<Tech::Future<std::vector<LeaguePlayerData>>> LeagueAPIHandler::GetLeaderboard(const std::string& playerId) {
    const auto body = Web::BuildJsonRequest([&](ISerialiser& writer) { writer.WriteString(playerId, "PlayerId"); });
    return ask<std::vector<LeaguePlayerData>>("GetLeaderboard", Web::MakeGetRequestAsync(body, "leaderboards/league"),
                                              [playerId](const std::string& reply, std::vector<LeaguePlayerData>& rows) {
                                                  rows = rowsOf<LeaguePlayerData>(Json::Parse(reply), "League", playerId);
                                              });
}

Ref<Tech::Future<GlobalLeaderboardData>> GlobalLeaderboardHandler::GetLeaderboard(const std::string& playerId) {
    const auto body = Web::BuildJsonRequest([&](ISerialiser& writer) { writer.WriteString(playerId, "PlayerId"); });
    return ask<GlobalLeaderboardData>("GetLeaderboard", Web::MakeGetRequestAsync(body, DataName), [](const std::string& reply, auto& data) {
        // Parsed once and kept in a variable, because both lists are read from it.
        const auto sent = Json::Parse(reply);
        data = {rowsOf<GlobalPlayerData>(sent, "Top10"), rowsOf<GlobalPlayerData>(sent, "User")};
    });
}

namespace FriendsRequest {

// `fullData` is false for `GetFriendPlayerIDs`, which reads only the ids from the reply, and true
// for `GetFriends`, which reads complete rows.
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

// Takes the place of `answer` where only the outcome counts: the text of the reply isn't read, so
// it can't turn a success into a failure.
static Tech::Routine tellSuccess(RemoteDataFuture reply, Ref<Tech::Future<bool>> result) {
    co_await EndOf(reply);
    result->SetValue(reply->Value.Result == RemoteDataResult::Success);
}

Ref<Tech::Future<bool>> SendFriendsData(const std::string& playerID, const std::vector<std::string>& friendsSocialIDs) {
    const auto body = Web::BuildJsonRequest([&](ISerialiser& writer) {
        writer.WriteString(playerID, "PlayerId");
        writer.WriteStringArray(friendsSocialIDs, "FriendFacebookIDs");
    });
    const auto result = Tech::New<Tech::Future<bool>>("Future: SendFriendsData");
    result->EndWith(*Tech::New<Tech::Coroutine>(tellSuccess(Web::MakeSetRequestAsync(body, "friends"), result)));
    return result;
}

Ref<Tech::Future<std::vector<std::string>>> GetFriendPlayerIDs(const std::string& playerID) {
    return ask<std::vector<std::string>>("GetFriendPlayerIDs", Web::MakeGetRequestAsync(buildGetFriendsRequestJson(playerID, false), "friends"),
                                         [](const std::string& reply, std::vector<std::string>& ids) {
                                             // This must be a copy, because the parsed document is
                                             // a temporary that ends with this statement. A
                                             // reference into it would dangle in the loop below.
                                             const auto friends = Json::Parse(reply).At("friends");
                                             for (const auto& row : friends.Items) ids.push_back(row.At("PlayerId").Text);
                                         });
}

Ref<Tech::Future<std::vector<FriendPanelData>>> GetFriends(const std::string& playerID) {
    return ask<std::vector<FriendPanelData>>(
        "GetFriends", Web::MakeGetRequestAsync(buildGetFriendsRequestJson(playerID, true), "friends"),
        [](const std::string& reply, std::vector<FriendPanelData>& rows) { rows = rowsOf<FriendPanelData>(Json::Parse(reply), "friends"); });
}

// The future gets null if the request fails or the reply can't be read, so check it before use.
// Otherwise only the statistics, deck and leagues are filled in; `OtherData`, `FacebookAppScopeID`
// and `UniformID` keep their defaults.
Ref<Tech::Future<Ref<FriendStatsData>>> GetFullFriendData(const std::string& playerID, const std::string& friendID) {
    return ask<Ref<FriendStatsData>>("GetFullFriendData", Web::MakeFindRequestAsync(buildFindFriendsRequestJson(playerID, friendID), "friends"),
                                     [](const std::string& reply, Ref<FriendStatsData>& record) {
                                         record = std::make_shared<FriendStatsData>();
                                         Web::HandleFromJsonResponse(reply, [&record](IDeserialiser& reader) {
                                             // The value isn't needed, but the reader rejects
                                             // unread fields. Read all fields of the outer object
                                             // before "Leagues", because later calls look inside
                                             // that one.
                                             reader.ReadString("PlayerId");
                                             record->StatsData = std::make_shared<StatsDataModel>();
                                             record->StatsData->Deserialise(reader);
                                             auto ids = reader.ReadUIntArray("CardIDs");
                                             record->Deck = {std::move(ids), reader.ReadUIntArray("CardLevels")};
                                             reader.ReadString("Leagues"); // this is an object, so the next calls read inside it
                                             // This is the id inside "Leagues", not the one read
                                             // above.
                                             reader.ReadString("PlayerId");
                                             record->LeaguesModel = std::make_shared<LeagueDataModel>();
                                             record->LeaguesModel->Deserialise(reader);
                                         });
                                     });
}

}

/// It is agreed that these requests contain no access token, unlike those of `PlayerAvatarHelper` for the images of a match.
Ref<Tech::Future<std::optional<Engine::Bytes>>> DownloadFace(const std::string& address) {
    if (PlayerAvatarHelper::GetAvatarType(address) == PlayerAvatarType::URL) return Tech::Networking::ImageDownloadUtility::DownloadImage(address);
    // A refused link looks like a failed download to the caller: the future is already set, but
    // holds no image. `GlobalLeaderboardHandler` then uses the default avatar.
    const auto none = Tech::New<Tech::Future<std::optional<Engine::Bytes>>>("Future: DownloadFace");
    none->SetValue({});
    return none;
}

}
