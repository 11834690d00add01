/*
 * Tests the league week and its ladder as a player meets them: loading, refreshing, retries after
 * failures, the change of week, prizes, and the handling of data that other players control. The
 * setup initialises a manager and runs frames, so a test begins with a loaded ladder. A test then
 * changes the answers of the simulated service or moves the clock, runs frames with `step` or
 * `wait`, and checks the manager's state, its rows or the list of sent requests. Tests that count
 * requests clear this list first, because the setup has already sent some.
 */
#include "engine/core/picture.h"
#include "framework/services/user_login_manager.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/leagues/global_leaderboard_handler.h"
#include "logic/leagues/ladder_requests.h"
#include "logic/leagues/leagues_manager.h"
#include "tests/logic/service_fixture.h"
#include <set>

using namespace Logic;

namespace {

/// A player in the menus during a league week. 1 May 2024 is a Wednesday.
struct LeaguesTest : ServiceTest {
    LeaguesTest() {
        becomeKnown();
        FrontEndSection::Show();
        Globals::UserLoginManager = std::make_shared<OrvaneFramework::UserLoginManager>(OrvaneFramework::UserLogins());
        // The global pointer and `Manager` have to refer to the same object. A test that replaces
        // the manager must set both.
        Globals::LeagueManager = Manager = Tech::New<LeaguesManager>();
        LeagueDataModel::Reset();
        step(20);
        Manager->Initialise();
        step(20);
    }
    int asked(const std::string& name) const {
        // The slash in front of the name makes the whole path segment match, so "leagues/get"
        // isn't counted for an address that ends in "otherleagues/get".
        return static_cast<int>(std::ranges::count_if(Requests, [&](const auto& one) { return one.Url.ends_with("/" + name); }));
    }
    /// Runs frames of 1 s.
    static void wait(int seconds) { step(seconds, 1); }
    /// Returns the player's row of the ladder. Null: he isn't in the ladder.
    Engine::Ref<LeaguePlayerData> own() const {
        const auto& rows = Manager->LeaguePlayerData;
        const auto place = std::ranges::find_if(rows, [](const auto& row) { return row->IsPlayer; });
        // The row is shared with the ladder, not copied, so a test that changes its `Rank` changes
        // the ladder itself.
        return place == rows.end() ? nullptr : *place;
    }

    Engine::Ref<LeaguesManager> Manager;
};

/// A save can contain invalid numbers or a very long name. Such a player must not make the ladder unusable for others.
struct InvalidPlayerTest : LeaguesTest {
    /// Loads the weekly and the global ladder, whose first row contains this name, and this value in each field with a number. Both are JSON values.
    /// Returns the first row of each ladder.
    std::pair<LeaguePlayerData, GlobalPlayerData> loadRows(const std::string& name, const std::string& number) {
        // The regular reply is created first and then altered, so everything except the chosen
        // fields stays valid. The name and the number are captured by value because this answer
        // stays installed after the method has returned.
        Engine::Http::Answer(Base, [this, name, number](const Engine::HttpRequest& request) {
            auto reply = Service.Answer(request);
            auto sent = Engine::Json::Parse(reply.Text());
            // Relies on the order of the reply: the data is its last member, and the list of rows
            // is the last member of the data. This way the same code serves both ladders, whose
            // lists have different names.
            auto& lists = sent.Members.back().second;
            auto& ladder = lists.Members.back().second; // the list "League" or "User"
            for (auto& [field, value] : ladder.Items.front().Members) {
                if (field == "PlayerName") value = Engine::Json::Parse(name);
                // Each ladder has only some of these fields, and a field that a row lacks is
                // skipped.
                if (field == "Trophies" || field == "CurrentWeeklyEarnings" || field == "Rank") value = Engine::Json::Parse(number);
            }
            reply.Body = Engine::ToBytes(sent.Write());
            return reply;
        });
        const auto& me = local<LocalPlayerDataModel>()->PlayerID;
        const auto week = LeagueAPIHandler::GetLeaderboard(me);
        const auto world = GlobalLeaderboardHandler::GetLeaderboard(me);
        step(10);
        // One invalid row must not cost any rows: both ladders still arrive with their full
        // length.
        EXPECT_EQ(week->Value.size(), 50u);
        EXPECT_EQ(world->Value.User.size(), 51u);
        // A failed expectation doesn't end the method, so an empty list has to be caught before
        // `front` is called.
        return {week->Value.empty() ? LeaguePlayerData() : week->Value.front(),
                world->Value.User.empty() ? GlobalPlayerData() : world->Value.User.front()};
    }
};

}

TEST_F(LeaguesTest, TheLadderIsLoadedWithProfilePicturesAndRefreshedAfterFiveMinutes) {
    ASSERT_EQ(Manager->CurrentState, LeagueStates::Active);
    ASSERT_EQ(Manager->LeaguePlayerData.size(), 50u);
    ASSERT_TRUE(own());
    step(300); // profile pictures are downloaded one after another
    for (const auto& row : Manager->LeaguePlayerData)
        EXPECT_TRUE(row->AvatarURI.empty() || (row->ProfilePicture && *row->ProfilePicture != PlayerDataModel::GetDefaultAvatar())) << row->AvatarURI;
    Requests.clear();
    // The first 250 s stay within the five minutes, and the next 60 s lead past them. Exactly one
    // request shows that the refresh isn't repeated in each frame.
    wait(250);
    EXPECT_EQ(asked("leaderboards/league/get"), 0);
    wait(60);
    EXPECT_EQ(asked("leaderboards/league/get"), 1);
}

TEST_F(LeaguesTest, AProfilePictureIsDownloadedAgainOnlyIfItsDownloadHasFailed) {
    const auto isMissing = [](const auto& row) { return !row->AvatarURI.empty() && !row->ProfilePicture; };
    // Without its picture, each row that has an address counts as missing, so the check after a
    // refresh can't pass because of pictures from the setup.
    for (const auto& row : Manager->LeaguePlayerData) row->ProfilePicture.reset();
    // Takes the last row with an address. The ladder must contain at least one, since the result
    // of the search is used unchecked.
    const auto broken = (*std::ranges::find_if(Manager->LeaguePlayerData.rbegin(), Manager->LeaguePlayerData.rend(), isMissing))->AvatarURI;
    bool fails = true;
    std::set<std::string> downloaded;
    Engine::Http::Answer(Base, [&](const Engine::HttpRequest& request) {
        if (request.Url.find("/portraits/") != std::string::npos) downloaded.insert(request.Url);
        // An empty reply stands for a failed download. `fails` is captured by reference, so
        // changing it later takes effect without installing a new answer.
        return fails && request.Url == broken ? Engine::HttpReply{} : Service.Answer(request);
    });
    const auto refresh = [&] {
        downloaded.clear();
        Manager->RefreshData();
        step(400);
        EXPECT_TRUE(std::ranges::none_of(Manager->LeaguePlayerData, isMissing)) << "a failed download wasn't replaced by the default picture";
        return downloaded;
    };
    // The first refresh tries the broken address along with others. The second requests this
    // address alone, because the other downloads succeeded, and the third requests none.
    EXPECT_TRUE(refresh().contains(broken));
    fails = false;
    EXPECT_EQ(refresh(), std::set{broken});
    EXPECT_EQ(refresh(), std::set<std::string>());
}

/// The ladder is requested again one minute after a failure, both for the first request and for later ones.
TEST_F(LeaguesTest, TheLadderIsRequestedAgainAfterAFailure) {
    struct Case {
        const char* Name;
        std::function<Engine::HttpReply(const Engine::HttpRequest&)> Answer;
    };
    // These replies arrive with status 200, so the failure can only be noticed by looking at the
    // contents.
    const auto text = [](const std::string& body) { return Engine::HttpReply{Engine::HttpOutcome::Ok, 200, Engine::ToBytes(body)}; };
    const Case cases[]{
        {"failed", [](const auto&) { return Engine::HttpReply{}; }},
        {"empty", [&](const auto&) { return text(R"({"Result":"Success","Data":{"League":[]}})"); }},
        {"cut off", [&](const auto& request) { return text(Service.Answer(request).Text().substr(0, 900)); }},
        {"another ladder", [&](const auto&) { return text(R"({"Result":"Success","Data":{"Top10":[{"PlayerName":"A","PlayerId":"B"}]}})"); }},
    };
    for (const auto& [name, answer] : cases)
        for (const bool isFirst : {true, false}) {
            // A new manager covers the very first request. The second run reuses that manager,
            // which has become active with 50 rows by then, and covers a later request.
            if (isFirst) {
                Manager->Delete();
                Globals::LeagueManager = Manager = Tech::New<LeaguesManager>();
            }
            // The number of rows to be kept: those of the new manager in the first run, and the
            // full ladder of 50 in the second.
            const auto before = Manager->LeaguePlayerData.size();
            Engine::Http::Answer(Base, [&](const Engine::HttpRequest& request) {
                // Only the ladder's request gets the bad answer. Other requests are served
                // normally, so the state below results from the ladder alone.
                return request.Url.ends_with("/leaderboards/league/get") ? answer(request) : Service.Answer(request);
            });
            if (isFirst) Manager->Initialise();
            else Manager->RefreshData();
            // Ten seconds are enough for the request to fail but too short for the next try, so
            // there must still be time left until then.
            wait(10);
            EXPECT_EQ(Manager->CurrentState, LeagueStates::WaitingForNewData) << name;
            EXPECT_FALSE(Manager->IsFetching()) << name;
            EXPECT_EQ(Manager->LeaguePlayerData.size(), before) << name << ": the ladder's rows were removed after a failed request";
            EXPECT_GT(Manager->SecondsToNextTry(), 0) << name;
            connect();
            // 65 s cover the minute until the next try and a few frames for its reply.
            wait(65);
            EXPECT_EQ(Manager->CurrentState, LeagueStates::Active) << name;
            EXPECT_EQ(Manager->LeaguePlayerData.size(), 50u) << name;
        }
}

TEST_F(LeaguesTest, TheNextLeagueWeekIsLoadedAfterTheCurrentWeekHasEnded) {
    remote<LeagueDataModel>()->CurrentMatchesPlayed = 3;
    remote<LeagueDataModel>()->CurrentWeeklyEarnings = 100000;
    // The matches and earnings have to reach the service before the week ends, because the new
    // league and the reward are checked against them below.
    ASSERT_TRUE(save().DidSucceed);
    // Nine days are longer than a week, so the jump passes the end of the week on whichever day
    // the test starts.
    Engine::Clock::Jump(9 * 24 * 3600); // the date jumps past the end of the week while the app runs
    step(2);
    EXPECT_EQ(Manager->CurrentState, LeagueStates::WaitingForReset);
    Service.CurrentStatus = Status::Down;
    wait(70); // the first request fails
    // A failed request must leave the manager waiting with a next try planned, not active with the
    // data of the old week.
    EXPECT_EQ(Manager->CurrentState, LeagueStates::WaitingForReset);
    EXPECT_GT(Manager->SecondsToNextTry(), 0);
    Service.CurrentStatus = Status::Up;
    wait(60);
    EXPECT_EQ(Manager->CurrentState, LeagueStates::Active);
    EXPECT_TRUE(remote<LeagueDataModel>()->HasRewardToCollect());
    EXPECT_EQ(remote<LeagueDataModel>()->LeagueID, 2u);
    // An end date in the future shows that the new week was loaded and not the ended one again.
    EXPECT_GT(remote<LeagueDataModel>()->LeagueEndDate, Engine::Clock::UtcNow());
}

/// After a migration from the other edition, `DoLeagueMigration` marks the week as not running, even if it hasn't ended. The game then loads the data
/// of the week again.
TEST_F(LeaguesTest, ANewLeagueWeekIsRequestedAtMostOncePerMinuteUntilItHasBegun) {
    ASSERT_TRUE(Manager->IsActive());
    remote<LeagueDataModel>()->DoLeagueMigration();
    ASSERT_TRUE(save().DidSucceed); // an unsent save would be sent first, instead of a request for the week
    Requests.clear();
    Service.CurrentStatus = Status::Refusing;
    // Two direct calls and the following 130 s lead to two requests in all, so neither a repeated
    // call nor a new frame gets round the limit of one per minute.
    Manager->RefreshData();
    Manager->RefreshData();
    wait(130);
    EXPECT_EQ(asked("leagues/get"), 2);
    EXPECT_FALSE(remote<LeagueDataModel>()->LeagueState);
    Service.CurrentStatus = Status::Up;
    wait(60);
    // The third request is the first one that the service accepts, and only then does the week
    // count as running.
    EXPECT_EQ(asked("leagues/get"), 3);
    EXPECT_TRUE(remote<LeagueDataModel>()->LeagueState);
}

TEST_F(LeaguesTest, TheLeagueWeekIsLoadedAgainWhenAnAccountWasLinked) {
    Requests.clear();
    Globals::UserLoginManager->AccountLinked.Raise();
    step(20);
    EXPECT_EQ(asked("leagues/get"), 1);
}

TEST_F(LeaguesTest, AMigrationOffersLastWeeksPrizeOnlyIfThePlayerWasInALeagueLastWeek) {
    const auto week = remote<LeagueDataModel>();
    // Earnings of 0 stand for a player without a league last week, so only the second round offers
    // a reward.
    for (const std::uint32_t earnings : {0, 500}) {
        week->PreviousWeekEarnings = earnings;
        week->DoLeagueMigration();
        EXPECT_EQ(week->HasRewardToCollect(), earnings != 0) << earnings;
    }
}

TEST_F(LeaguesTest, IfTheDiskIsFullAMatchWhoseSaveHasFailedStillCounts) {
    // With a full disk and the service down, the save fails in both places, and the played matches
    // exist only in memory.
    fillDisk();
    Service.CurrentStatus = Status::Down;
    remote<LeagueDataModel>()->CurrentMatchesPlayed = 3;
    EXPECT_FALSE(save().DidSucceed);
    Service.CurrentStatus = Status::Up;
    LeagueDataModel::Reset();
    step(20);
    // The reset has to be finished here. Otherwise the next check could pass just because the old
    // value hasn't been replaced yet.
    EXPECT_FALSE(LeagueDataModel::IsResetting());
    EXPECT_EQ(remote<LeagueDataModel>()->CurrentMatchesPlayed, 3u);
}

TEST_F(LeaguesTest, AHigherPlaceInTheLadderIsAnnouncedOnce) {
    remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete;
    // Stores the current place as the one to compare with. Nothing has changed since, so there is
    // nothing to announce.
    Manager->SetCurrentPlace();
    EXPECT_EQ(Manager->GetPreviousPlace(), own()->Rank);
    EXPECT_FALSE(Manager->ShowLadderPopUp());
    // A smaller rank is a higher place, so this moves the player up by five.
    own()->Rank -= 5;
    EXPECT_TRUE(Manager->ShowLadderPopUp());
    // No frame runs between the two jumps, so the manager can't react to the later date before the
    // clock is set back.
    Engine::Clock::Jump(7 * 24 * 3600);
    EXPECT_FALSE(Manager->ShowLadderPopUp()) << "a higher place was announced after the end of the week";
    Engine::Clock::Jump(-7 * 24 * 3600);
    const auto week = remote<LeagueDataModel>();
    const auto end = week->LeagueEndDate;
    // The end date tells one week from another. With a different date, the stored place belongs to
    // another week and mustn't be compared.
    week->LeagueEndDate = end + TimeSpan::FromDays(7);
    EXPECT_FALSE(Manager->ShowLadderPopUp()) << "a higher place was announced by comparing places of two different weeks";
    week->LeagueEndDate = end;
    // Stores the higher place, which ends its announcement.
    Manager->SetCurrentPlace();
    EXPECT_FALSE(Manager->ShowLadderPopUp());
    // Storing the place while the ladder is empty leaves it unknown. The rows are then put back,
    // so only the previous place is missing in the check.
    const auto ladder = std::exchange(Manager->LeaguePlayerData, {});
    Manager->SetCurrentPlace();
    Manager->LeaguePlayerData = ladder;
    EXPECT_FALSE(Manager->ShowLadderPopUp()) << "a higher place was announced, although the previous place is unknown";
}

/// Last week's place may win a bag in the old league but not in the new one.
TEST_F(LeaguesTest, LastWeeksPrizeComesFromTheNewLeagueOrElseFromTheOldOne) {
    struct Case {
        std::uint32_t Before, Now, Place, Box;
    };
    for (const auto& [before, now, place, box] : {Case{2, 3, 16, 3}, Case{6, 7, 15, 10}, Case{1, 2, 1, 32}, Case{1, 2, 21, 0}, Case{4, 3, 12, 4}}) {
        const auto week = remote<LeagueDataModel>();
        week->PreviousWeekLeagueID = before;
        week->LeagueID = now;
        week->PreviousWeekPlace = place;
        const auto prize = week->GetLastWeeksPrize();
        // A missing prize is compared as box 0, as for place 21 after the change from league 1 to
        // 2.
        EXPECT_EQ(prize ? prize->ID : 0u, box) << before << " to " << now << ", place " << place;
    }
}

TEST_F(InvalidPlayerTest, AnInvalidNumberIsClampedOrReplacedByZero) {
    constexpr auto most = std::numeric_limits<std::uint32_t>::max();
    constexpr int mostInt = std::numeric_limits<int>::max();
    // 5000000000 is above the largest value of both types, and the next number doesn't even fit
    // into 64 bits; both are clamped. -3 becomes 0 in the signed fields too, and 1.5 becomes 0
    // instead of being rounded.
    for (const auto& [number, asUnsigned, asSigned] : {std::tuple<const char*, std::uint32_t, int>{"7", 7, 7},
                                                       {"5000000000", most, mostInt},
                                                       {"900000000000000000000", most, mostInt},
                                                       {"-3", 0, 0},
                                                       {"1.5", 0, 0},
                                                       {"\"many\"", 0, 0},
                                                       {"null", 0, 0},
                                                       {R"({"a":[1]})", 0, 0}}) {
        SCOPED_TRACE(number);
        const auto [week, world] = loadRows("\"Asha\"", number);
        EXPECT_EQ(week.Trophies, asUnsigned);
        EXPECT_EQ(week.CurrentWeeklyEarnings, asSigned);
        EXPECT_EQ(week.Rank, asSigned);
        EXPECT_EQ(world.Trophies, asUnsigned);
        // An invalid number must not cost the rest of the row, so the name is still there.
        EXPECT_EQ(world.Name, "Asha");
    }
}

TEST_F(InvalidPlayerTest, ANameThatCantBeShownIsShortenedOrRemoved) {
    // The name with 20000 letters is cut and ends in "…". The line break inside the second name
    // becomes a space, and a value that isn't a string gives an empty name.
    for (const auto& [name, shown] : {std::pair('"' + std::string(20000, 'x') + '"', "xxxxxxxxxxxxxxx…"), {R"("Ra\nvi")", "Ra vi"}, {"[5]", ""}}) {
        const auto [week, world] = loadRows(name, "7");
        EXPECT_EQ(week.Name, shown);
        EXPECT_EQ(world.Name, shown);
    }
}

TEST_F(LeaguesTest, TheDataOfAnotherPlayerCanBeLoaded) {
    const auto& me = local<LocalPlayerDataModel>()->PlayerID;
    for (const auto& id : {me, Manager->LeaguePlayerData.front()->PlayerId}) {
        const auto record = FriendsRequest::GetFullFriendData(me, id);
        step(5);
        ASSERT_TRUE(record->Value) << id;
        // The other player's week ends on the same date as the player's own week.
        EXPECT_EQ(record->Value->LeaguesModel->LeagueEndDate, remote<LeagueDataModel>()->LeagueEndDate);
        EXPECT_EQ(record->Value->Deck.CharacterDeckCardIDs.size(), 8u);
    }
    const auto nobody = FriendsRequest::GetFullFriendData(me, "nobody");
    step(5);
    // An unknown player completes the request without a record, so a caller has to check the value
    // and not just wait for completion.
    EXPECT_TRUE(nobody->HasValueBeenSet);
    EXPECT_FALSE(nobody->Value);
}

/// Players choose the addresses of their profile pictures, and all phones that load the ladder download these pictures.
TEST_F(LeaguesTest, ProfilePicturesAreOnlyLoadedFromAllowedHostsAndUpToALimitedSize) {
    const auto hosts = Engine::Config::Get("social.picture_hosts");
    // The hosts with the oversized, wide and non-picture replies are on the list, so these can
    // only be refused for their contents. `unknown.test` is left off to be refused as a host.
    Engine::Config::Set("social.picture_hosts", "faces.test big.test wide.test words.test");
    const auto picture = [](int width) { return Engine::Texture(width, 1, Engine::Bytes(width * 4)).ToPng(); };
    Engine::Bytes big = picture(1);
    // Starts with a valid picture and exceeds 1 MiB by one byte, so the size is the only reason to
    // refuse it.
    big.resize((1 << 20) + 1);
    const auto serve = [](const std::string& address, const Engine::Bytes& bytes) {
        Engine::Http::Answer(address, [bytes](const auto&) { return Engine::HttpReply{Engine::HttpOutcome::Ok, 200, bytes}; });
    };
    serve("http://192.168.1.1/", picture(1));
    // This host begins with the service's own host name, so comparing only the beginning of the
    // address would wrongly accept it.
    serve("http://service.test.elsewhere/", picture(1));
    serve("https://faces.test/", picture(1));
    serve("https://unknown.test/", picture(1));
    serve("https://big.test/", big);
    // 1025 pixels in one row take 4100 bytes before compression, far below the limit in bytes, so
    // this picture has to be refused for its width.
    serve("https://wide.test/", picture(1025));
    serve("https://words.test/", Engine::ToBytes("<html>Not here</html>"));
    for (const auto& [address, isThere] :
         {std::pair("http://service.test/api/tarvel/portraits/07.png", true), std::pair("https://faces.test/1.png", true),
          std::pair("http://192.168.1.1/1.png", false), std::pair("http://service.test.elsewhere/1.png", false),
          std::pair("https://unknown.test/1.png", false), std::pair("file:///etc/passwd", false), std::pair("https://big.test/1.png", false),
          std::pair("https://wide.test/1.png", false), std::pair("https://words.test/1.png", false)}) {
        const auto face = DownloadFace(address);
        step(3);
        // A refused address has to complete the request as well, or whoever waits for the picture
        // would wait forever.
        ASSERT_TRUE(face->HasValueBeenSet);
        EXPECT_EQ(face->Value.has_value(), isThere) << address;
    }
    // The setting is global, so the previous list is put back for the tests that follow.
    Engine::Config::Set("social.picture_hosts", hosts);
}

TEST_F(LeaguesTest, TheDownloadOfAProfilePictureTimesOutAfterTenSeconds) {
    Engine::Http::Answer(Base, [](const auto&) { return Engine::HttpReply{.Seconds = 1000}; });
    const auto face = DownloadFace(Base + "/api/tarvel/portraits/07.png");
    // Nine seconds lie just before the limit, and two more lead to 11 s, just past it. The reply
    // itself would take 1000 s, so only the time limit can complete the request.
    wait(9);
    EXPECT_FALSE(face->HasValueBeenSet);
    wait(2);
    EXPECT_TRUE(face->HasValueBeenSet);
}
