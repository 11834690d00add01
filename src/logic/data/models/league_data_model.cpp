#include "logic/data/models/league_data_model.h"
#include "logic/core/globals.h"
#include "logic/core/leagues.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"

namespace Logic {

void LeagueDataModel::Fields(StoredFields& fields) {
    fields("LeagueID", LeagueID)("LeagueNumber", LeagueNumber)("CurrentWeeklyEarnings", CurrentWeeklyEarnings);
    fields("CurrentMatchesPlayed", CurrentMatchesPlayed);
    fields("HighestWeeklyEarnings", HighestWeeklyEarnings)("HighestLeagueReached", HighestLeagueReached);
    fields("PreviousWeekLeagueID", PreviousWeekLeagueID)("PreviousWeekEarning", PreviousWeekEarnings)("PreviousLeaguePlace", PreviousWeekPlace);
    fields("MenuFirstTapAnalytic", MenuFirstTapAnalticFired)("WelcomeFirstTapAnalytic", WelcomeFirstTapAnalyticFired);
    fields("WelcomeSecondTapAnalytic", WelcomeSecondTapAnalyticFired)("JoinedLeagueAnalytic", JoinedLeagueAnalyticFired);
    fields("ViewAllLeagueAnalytic", ViewedAllLeaguesAnalyticFired)("IsInLeague", IsInLeague)("EndLeagueDate", LeagueEndDate);
    fields("HasCollectedReward", HasCollectedReward)("LeagueState", LeagueState);
    fields.Since(2)("MigratedThisWeek", MigratedThisWeek);
}

void LeagueDataModel::AddMatchStats(const StatsTrackingData& match) {
    ++CurrentMatchesPlayed;
    CurrentWeeklyEarnings += static_cast<std::uint32_t>(match.Winnings);
}

/// Reads the reply into a copy first, so that an incomplete reply can't change only a part of the model.
static void takeOver(LeagueDataModel& model, const std::string& reply) {
    LeagueDataModel fresh = model;
    RemoteDataWebRequestHelper::HandleFromJsonResponse(reply, [&fresh](IDeserialiser& reader) {
        reader.ReadString("PlayerId");
        fresh.Deserialise(reader);
    });
    model = fresh;
}

/// Loads the current week's data. The unused parameter exists until the coroutine ends, even after an error. Its destructor resets `_isResetting`.
static Tech::Routine fetchWeek(Ref<BaseSavePlayerData> store, std::shared_ptr<void>) {
    RemoteDataFuture reply;
    // If the service doesn't know the last match or a collected prize yet, its reply would undo them. So unconfirmed changes are saved first.
    bool hasNews = RemoteSave().IsUnsent();
    while (true) {
        if (hasNews) {
            const auto save = store->SaveAsync();
            co_await save;
            if (!save->Value.DidSucceed || Globals::RemotePlayerData != store) co_return;
        }
        const auto before = RemoteDataWebRequestHelper::BuildJsonRequest(*store->GetDataModel<LeagueDataModel>());
        const std::string player = ThisPhone()->PlayerID;
        reply = RemoteDataWebRequestHelper::MakeGetRequestAsync(
            RemoteDataWebRequestHelper::BuildJsonRequest([&player](ISerialiser& writer) { writer.WriteString(player, "PlayerId"); }), "leagues");
        co_await reply;
        if (Globals::RemotePlayerData != store) co_return;
        if (player != ThisPhone()->PlayerID) { // another player's save was loaded meanwhile
            hasNews = RemoteSave().IsUnsent();
            continue;
        }
        if (reply->Value.Result != RemoteDataResult::Success) co_return;
        hasNews = RemoteSave().IsUnsent() || RemoteDataWebRequestHelper::BuildJsonRequest(*store->GetDataModel<LeagueDataModel>()) != before;
        if (!hasNews) break;
    }
    try {
        takeOver(*store->GetDataModel<LeagueDataModel>(), reply->Value.JsonData);
    } catch (const std::exception& error) {
        Tech::Log::Error(std::string("LeagueDataModel.Reset => Unreadable reply: ") + error.what());
        co_return;
    }
    store->SaveAsync();
    if (Globals::LeagueManager) Globals::LeagueManager->RefreshData();
}

void LeagueDataModel::Reset() {
    if (_isResetting) return;
    _isResetting = true;
    std::shared_ptr<void> busy(nullptr, [](void*) { _isResetting = false; });
    Tech::New<Tech::Coroutine>(fetchWeek(Globals::RemotePlayerData, std::move(busy)));
}

const LeagueData& LeagueDataModel::RecordOf(std::uint32_t leagueID) {
    if (const auto* league = MetaData::Instance->LeagueData.Find(leagueID)) return **league;
    const auto& all = MetaData::Instance->AllLeagueData;
    return leagueID == 0 ? *all.front() : *all.back();
}

/// It is agreed that place 0, and places without a prize in the table, get the prize of places 16 to 20.
static Ref<Box> boxFor(const LeagueData& league, int place) {
    if (place > 20) return {};
    std::uint32_t id = 0;
    if (place == 1) id = league.PrizeOne;
    if (place == 2) id = league.PrizeTwo;
    if (place == 3) id = league.PrizeThree;
    if (place >= 4 && place <= 10) id = league.PrizeFour;
    if (place >= 11 && place <= 15) id = league.PrizeElevenToFifteen;
    if (id == 0) id = league.PrizeSixteenToTwenty;
    return id == 0 ? nullptr : MetaData::Instance->Boxes.At(id);
}

Ref<Box> LeagueDataModel::GetRewardBox(int place) const { return boxFor(RecordOf(LeagueID), place); }

Ref<Box> LeagueDataModel::GetLastWeeksPrize() const {
    const auto place = static_cast<int>(PreviousWeekPlace);
    const auto box = GetRewardBox(place);
    return box ? box : boxFor(RecordOf(PreviousWeekLeagueID), place);
}

/// Reports the collected prize to the service, but only after the save has succeeded. Otherwise, the prize could count as collected although the
/// player doesn't have it.
static Tech::Routine tellCollected(PlayerDataFuture save) {
    const std::string player = ThisPhone()->PlayerID; // a sign-in can change the id during the save
    co_await EndOf(save);
    if (!save->Value.DidSucceed) co_return; // the save also contains `HasCollectedReward`, and is sent again later
    const auto body = RemoteDataWebRequestHelper::BuildJsonRequest([&player](ISerialiser& writer) {
        writer.WriteString(player, "PlayerId");
        writer.WriteBool(true, "HasCollectedReward");
    });
    RemoteDataWebRequestHelper::MakeSetRequestAsync(body, "leagues/rewards");
}

void LeagueDataModel::DoRewards() {
    InstantBox::Opened prize; // stays empty for places without a prize
    const auto box = GetLastWeeksPrize();
    if (box) prize = InstantBox::Draw({{box->ID}}, StadiumsDataModel::PlayerLevel());
    const auto save = InstantBox::Give(prize, box ? "Division_Prize_" + Engine::NameOf(box->BoxType) : "", [this] { HasCollectedReward = true; });
    Tech::New<Tech::Coroutine>(tellCollected(save));
    if (box) {
        InstantBox::Queue(prize);
        Globals::ScreenModels->GetDataModel<LeagueRewardScreenModel>()->GachaOpening = prize.Bags.front();
    }
    GotoFrontEndScreen(FrontEndScreenType::LeagueReward);
}

void LeagueDataModel::DoLeagueMigration() {
    if (PreviousWeekEarnings != 0) HasCollectedReward = false; // 0: he had no last week, although `PreviousWeekPlace` is 1
    LeagueState = false;
    MigratedThisWeek = true;
}

}
