/*
 * Drives the simulated web service through signed requests and compares its JSON replies. Most
 * tests call the fixture's service directly, without sockets; two start a real server on a port.
 * Each test starts with empty storage, so it creates its players and recordings before it asks for
 * them. The clock and the dice are shared by the whole process: tests set the clock to reach a
 * date, and the fixture seeds the dice before a test and restores the system clock after it. Where
 * the service picks at random, a test repeats the request, usually 50 times.
 */
#include "engine/core/dice.h"
#include "standins/database.h"
#include "standins/web_server.h"
#include "tests/standins/web_service_fixture.h"
#include <arpa/inet.h>
#include <filesystem>
#include <fmt/format.h>
#include <set>
#include <sys/socket.h>

using Engine::DateTime;
using Engine::Json;

namespace {

// Runs `work` and returns the message of the exception it throws, or an empty string if it throws
// nothing. An exception that isn't derived from `std::exception` passes through and fails the
// test.
std::string faultOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}
}

TEST_F(WebServiceTest, ASecondServerCantShareThePort) {
    // With port 0 the system picks a free port, so the number must be read back through `Port()`
    // for the second server.
    const StandIns::WebServer first(Service, 0);
    EXPECT_EQ(faultOf([&] { StandIns::WebServer(Service, first.Port()); }), "Port " + std::to_string(first.Port()) + " is taken");
}

TEST_F(WebServiceTest, FortySilentConnectionsDontBlockOtherConnections) {
    const StandIns::WebServer server(Service, 0, 64); // 64 workers, as in the program `webservice`
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(server.Port()));
    std::vector<int> links;
    // Forty links stay silent and the 41st sends a request. Even if each silent link occupies a
    // worker, 24 of the 64 are left.
    for (int i = 0; i < 41; ++i) {
        links.push_back(socket(AF_INET, SOCK_STREAM, 0));
        ASSERT_EQ(connect(links.back(), reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    }
    const timeval longest{3, 0}; // 3 s: less than the 5 s after which silent connections are closed
    // Without this limit, `recv` could wait until the silent links are closed and their workers
    // are free again, and the test would pass although the connection had been blocked.
    setsockopt(links.back(), SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    // The empty line at the end completes the request. The next line needs `::` because the
    // fixture has a `send` of its own, which hides the socket function.
    const std::string request = "GET /pictures/none.png HTTP/1.1\r\nHost: any\r\n\r\n";
    ::send(links.back(), request.data(), request.size(), 0);
    char answer[16];
    // The content doesn't matter, since even an error page proves that a worker has answered.
    // `recv` returns -1 after the time limit and 0 if the server has closed the link.
    EXPECT_GT(recv(links.back(), answer, sizeof answer, 0), 0);
    for (const int link : links) close(link);
}

TEST_F(WebServiceTest, TheErrorForAnUnusableDatabaseContainsTheFilesName) {
    // The process ID keeps test runs that share the temporary folder apart. The subfolder `no` is
    // never created, so `nowhere` can't be opened, while `damaged` exists but has the wrong
    // content.
    const std::string folder = testing::TempDir() + "database-" + std::to_string(getpid()), damaged = folder + "/damaged.db", nowhere = folder + "/no/new.db";
    Engine::Files::Write(damaged, Engine::ToBytes("this is no database, and long enough to be read as one"));
    for (const auto& file : {damaged, nowhere})
        EXPECT_TRUE(faultOf([&] { StandIns::WebService(file, "salt", "credential"); }).starts_with(file + ": "));
    std::filesystem::remove_all(folder);
}

// Compares the reply as text, not as parsed JSON, so a changed order of fields or spelling of a
// number would also be found.
TEST_F(WebServiceTest, SavesAreReturnedUnchanged) {
    const auto id = newPlayer();
    // Each part of this model can be damaged in its own way: 52.70 would become 52.7 if it were
    // converted to a number and back, the Hindi letters need intact UTF-8, and the apostrophe
    // would end a string in an SQL statement that was put together from text.
    const std::string models = R"("cards":{"DataVersion":2,"Name":"राज'); DROP TABLE models;--","Rate":52.70},"wallet":{"DataVersion":1})";
    const auto save = ask("data/set", R"({"PlayerId":")" + id + "\"," + models + "}").At("Save").Write();
    // Asks for the models in a different order than they were saved in, and for one that was never
    // saved. The reply must follow the order of the request, leave out `new`, and begin each model
    // with the player's ID.
    const auto reply =
        send("data/get", R"({"PlayerId":")" + id + R"(","wallet":{"DataVersion":1},"cards":{"DataVersion":2},"new":{}})").Text();
    EXPECT_EQ(reply, R"({"Result":"Success","Data":{"Save":)" + save + R"(,"wallet":{"PlayerId":")" + id +
                         R"(","DataVersion":1},"cards":{"PlayerId":")" + id +
                         R"(","DataVersion":2,"Name":"राज'); DROP TABLE models;--","Rate":52.70}}})");
}

TEST_F(WebServiceTest, ARequestForAnUnknownPlayersSaveFails) {
    // Uses `send`, because `ask` expects success.
    EXPECT_EQ(send("data/get", R"({"PlayerId":"somebody"})").Text(), R"({"Result":"Failed","Data":{}})");
}

// Two conditions decide who is found: the player must have saved, and among those who have, the
// most recently created one wins. The time of the save doesn't count.
TEST_F(WebServiceTest, AnAdvertisingIdBelongsToTheNewestPlayerWhoHasSaved) {
    const std::string profile = R"({"DataVersion":4,"IDs":[{"Key":"GAID","Value":"phone"}]})";
    const auto create = [&] { return newPlayer(profile); };
    const auto save = [&](const std::string& id) { send("data/set", R"({"PlayerId":")" + id + R"(","wallet":{},"player":)" + profile + "}"); };
    // The ID is read from the wallet, where the service has inserted it, so this also shows whose
    // save was returned.
    const auto found = [&] { return ask("player/find", R"({"gaid":"phone","wallet":{}})").At("wallet").At("PlayerId").Text; };
    const auto used = create();
    create(); // the game has sent its request twice
    save(used);
    EXPECT_EQ(found(), used);
    create(); // the repeated request arrives after the first save
    save(used);
    EXPECT_EQ(found(), used);
    const auto later = create(); // the player has reinstalled the game and begun a new one
    save(later);
    // `used` now has the latest save, but `later` was created after it and has saved too, so the
    // advertising ID must stay with `later`.
    save(used); // a delayed save of the old game
    EXPECT_EQ(found(), later);
}

TEST_F(WebServiceTest, ServerDateIsTodaysDate) {
    const auto id = newPlayer();
    send("data/set", R"({"PlayerId":")" + id + R"(","limitedattempts":{"DataVersion":1,"ServerDate":"01/01/2027","TotalAttempts":2}})");
    // The clock changes after the save, so the service must fill in the date when the model is
    // read. The day 20 can't be a month, which makes the expected order of day and month clear.
    Engine::Clock::Set(DateTime(2027, 1, 20, 12));
    const auto model = ask("data/get", R"({"PlayerId":")" + id + R"(","limitedattempts":{}})").At("limitedattempts");
    EXPECT_EQ(model.At("ServerDate").Text, "20/01/2027");
    EXPECT_EQ(model.At("TotalAttempts").ToInt(), 2);
}

TEST_F(WebServiceTest, ALaterSaveCantResetTheMigratedFlag) {
    const auto id = newPlayer();
    // Both saves claim that the player hasn't migrated. Only the request `migration/set` between
    // them sets the flag.
    const auto set = [&](const char* name) {
        send("data/set", R"({"PlayerId":")" + id + R"(","player":{"DataVersion":4,"PlayerName":")" + name + R"(","Migrated":false}})");
    };
    set("Asha");
    send("migration/set", R"({"PlayerId":")" + id + "\"}");
    set("Ravi"); // from a phone that doesn't know about the migration
    // The new name proves that the second save was accepted as a whole and not simply dropped, so
    // the flag must have been kept separately.
    const auto player = ask("data/get", R"({"PlayerId":")" + id + R"(","player":{}})").At("player");
    EXPECT_EQ(player.At("PlayerName").Text, "Ravi");
    EXPECT_TRUE(player.At("Migrated").ToBool());
}

/// The player has requested the deletion of his account. The deletion must not depend on later requests from his phones.
TEST_F(WebServiceTest, AnAccountIsHiddenAtItsDeletionDateAndDeletedOnTheNextDay) {
    // The database must be a file here, because the test opens it a second time to read the raw
    // rows. One in memory couldn't be reached from outside the service.
    const auto file = fmt::format("{}accounts-{}.db", testing::TempDir(), getpid());
    Engine::Clock::Set(DateTime(2027, 1, 13, 15));
    {
        // This service lives in an inner block, so that it and the second connection have closed
        // the files before they are removed at the end.
        StandIns::WebService service(file, "salt", "credential");
        const auto call = [&](const std::string& name, const std::string& body) {
            return Json::Parse(service.Answer(signedRequest(name, body)).Text());
        };
        const auto idOf = [](const Json& reply) { return reply.At("Data").At("PlayerId").Text; };
        const auto asha = idOf(call("newplayer/set", "{}")), ravi = idOf(call("newplayer/set", "{}"));
        for (const auto& [id, name] : {std::pair(asha, "Asha"), {ravi, "Ravi"}}) {
            // Only Asha has a deletion date, one week ahead. The first day of the year 1 means
            // that no deletion was requested.
            const auto date = id == asha ? "2027-01-20 15:00:00" : "0001-01-01 00:00:00";
            // The name is written six times per player: as the player's name, at the start of the
            // advertising ID, and in stats, cards, leagues and wallet. The count at the end of the
            // test relies on this. Doubled braces are single ones in the formatted text.
            call("data/set",
                 fmt::format(R"({{"PlayerId":"{0}","player":{{"DataVersion":4,"PlayerName":"{1}","IDs":[{{"Key":"GAID","Value":"{1}-1"}}],)"
                             R"("AccountDeleteDate":"{2}","Migrated":false}},"stats":{{"Name":"{1}"}},"cards":{{"Name":"{1}"}},)"
                             R"("leagues":{{"Name":"{1}"}},"wallet":{{"Trophies":999999,"Name":"{1}"}}}})",
                             id, name, date));
            // These two requests store the reports, which contain the name but lie outside the
            // save. They must disappear with the account as well.
            call("feedback/set", fmt::format(R"({{"PlayerName":"{}","PlayerID":"{}"}})", name, id));
            call("matchlog/set", fmt::format(R"({{"PlayerId":"{}","Name":"{}"}})", id, name));
        }
        // Returns two answers: whether the leaderboard contains the player's ID, and whether Ravi
        // can find the player as a friend.
        const auto sees = [&](const std::string& id) {
            return std::pair(call("leaderboards/globalnew/get", R"({"PlayerId":""})").Write().find(id) != std::string::npos,
                             call("friends/find", fmt::format(R"({{"PlayerId":"{}","FriendID":"{}"}})", ravi, id)).At("Result").Text == "Success");
        };
        EXPECT_EQ(sees(asha), std::pair(true, true));
        // This is after the deletion time of 15:00 but still on the same day, so the account must
        // be hidden while its save still exists.
        Engine::Clock::Set(DateTime(2027, 1, 20, 23, 59));
        EXPECT_EQ(sees(asha), std::pair(false, false));
        EXPECT_EQ(sees(ravi), std::pair(true, true));
        EXPECT_TRUE(call("data/get", fmt::format(R"({{"PlayerId":"{}","wallet":{{}}}})", asha)).At("Data").Find("wallet"))
            << "the save of an account was deleted on the deletion date instead of the next day";

        Engine::Clock::Set(DateTime(2027, 1, 21));
        call("internet/get", "{}"); // the first request of a day, by any player, deletes the accounts
        // Reads the tables directly, because a reply that leaves out a deleted player doesn't
        // prove that the rows are gone.
        StandIns::Database database(file);
        std::string all;
        for (const auto* rows : {"SELECT * FROM models", "SELECT * FROM links", "SELECT * FROM reports"})
            for (const auto& row : database.Run(rows)) all += fmt::format("{}\n", fmt::join(row, " "));
        EXPECT_EQ(all.find("Asha"), std::string::npos) << all;
        std::size_t ravis = 0;
        // The opening quote restricts the count to names at the start of a JSON string. The search
        // goes on one character after each match, so the result is 6 from the save plus 2 from the
        // reports.
        for (auto at = all.find("\"Ravi"); at != std::string::npos; at = all.find("\"Ravi", at + 1)) ++ravis;
        EXPECT_EQ(ravis, 8u) << "deleting Asha's account has changed Ravi's data: his name must be six times in his save, and in two reports\n"
                             << all;
    }
    std::filesystem::remove(file);
    // The service keeps the partner's edition in a second file next to the first.
    std::filesystem::remove(file + ".partner");
}

TEST_F(WebServiceTest, ADeletedAccountKeepsItsDeletionDateAndRejectsIncompleteSaves) {
    Engine::Clock::Set(DateTime(2027, 1, 13, 15));
    const auto id = newPlayer();
    send("data/set", fmt::format(R"({{"PlayerId":"{}","player":{{"DataVersion":4,"AccountDeleteDate":"2027-01-20 15:00:00","Migrated":false}},)"
                                 R"("wallet":{{"Trophies":9}},"limitedattempts":{{"DataVersion":1,"TotalAttempts":7,"ServerDate":"13/01/2027"}}}})",
                                 id));
    const auto load = [&] { return ask("data/get", fmt::format(R"({{"PlayerId":"{}","wallet":{{}},"player":{{}},"limitedattempts":{{}}}})", id)); };
    // Must be loaded before the clock moves on, because the save sent below refers to this state
    // from before the deletion.
    const auto before = load();
    Engine::Clock::Set(DateTime(2027, 1, 21));
    // This is the first request on the day after the deletion date, so it triggers the deletion
    // itself. The wallet disappears, the deletion date stays, and the attempts fall from 7 to 0
    // with today's date.
    const auto after = load();
    EXPECT_FALSE(after.Find("wallet"));
    EXPECT_EQ(after.At("player").At("AccountDeleteDate").Text, "2027-01-20 15:00:00");
    EXPECT_EQ(after.At("limitedattempts").At("ServerDate").Text, "21/01/2027");
    EXPECT_EQ(after.At("limitedattempts").At("TotalAttempts").ToInt(), 0);
    // Imitates a phone that still has the old state: `After` names the save from before the
    // deletion, and only the stats are sent, as if the service still had the rest.
    const auto save = fmt::format(R"({{"PlayerId":"{}","Save":{{"Number":1,"By":"phone","Holds":"it"}},"After":{},"stats":{{"DataVersion":2}}}})", id,
                                  before.At("Save").Write());
    const auto reply = Json::Parse(send("data/set", save).Text());
    // The reply must name the same save as the load after the deletion. A different one would mean
    // that the phone's data had been stored.
    EXPECT_EQ(reply.At("Data").At("Save").Write(), after.At("Save").Write()) << "an incomplete save for a deleted account was accepted";
}

// The editions keep separate dates until `migration/set`. From then on, a date saved in the
// partner's edition also applies in the standard one, whether it sets, moves or cancels the
// deletion. Once the date has passed, neither a save nor a repeated migration can change it.
TEST_F(WebServiceTest, AMigratedPlayersAccountDeletionAppliesToBothEditions) {
    const auto id = newPlayer();
    const auto set = [&](const char* edition, const char* date) {
        send(std::string(edition) + "data/set",
             fmt::format(R"({{"PlayerId":"{}","player":{{"DataVersion":4,"AccountDeleteDate":"{}","Migrated":false}}}})", id, date));
    };
    const auto dateHere = [&] {
        return ask("data/get", fmt::format(R"({{"PlayerId":"{}","player":{{}}}})", id)).At("player").At("AccountDeleteDate").Text;
    };
    // The first part of this test runs on the system clock, so both dates lie far in the future
    // and can't have passed yet.
    const char *const never = "0001-01-01 00:00:00", *const first = "2999-01-01 12:00:00", *const second = "2999-02-01 12:00:00";
    set("", never);
    set("partner/", first);
    EXPECT_EQ(dateHere(), never) << "the deletion date has changed in the standard edition before the player's migration was complete";
    send("migration/set", fmt::format(R"({{"PlayerId":"{}"}})", id));
    EXPECT_EQ(dateHere(), first);
    set("partner/", never);
    EXPECT_EQ(dateHere(), never);
    set("partner/", second);
    EXPECT_EQ(dateHere(), second);
    // One day after `second`, so the account counts as deleted when the cancellation arrives.
    Engine::Clock::Set(DateTime(2999, 2, 2));
    set("partner/", never); // the player has cancelled in time, but without a connection
    send("migration/set", fmt::format(R"({{"PlayerId":"{}"}})", id));
    EXPECT_EQ(dateHere(), second) << "the deletion date of an already deleted account has changed";
}

TEST_F(WebServiceTest, TheSameSeedGivesTheSameOpponents) {
    for (int i = 0; i < 10; ++i)
        send("opponent/set", R"({"StadiumID":1,"Trophies":5,"PlayerName":"Player )" + std::to_string(i) + "\"}");
    // Seeds the dice anew at the start of each round, so random numbers used while the opponents
    // were stored, or in an earlier round, have no influence.
    const auto meetSome = [this] {
        Engine::Dice::Seed(1);
        std::string met;
        for (int i = 0; i < 10; ++i) met += send("opponent/get", R"({"StadiumID":1,"TrophyCount":5,"RecentWinRate":50})").Text() + "\n";
        return met;
    };
    const auto met = meetSome();
    // Makes sure that at least one of the stored opponents was met. Otherwise the comparison below
    // wouldn't cover the choice between them.
    EXPECT_NE(met.find("Player "), std::string::npos);
    EXPECT_EQ(meetSome(), met);
}

TEST_F(WebServiceTest, GeneratedOpponentsSuitTheStadiumAndThePlayersWinRate) {
    // Adds up the card levels of 50 opponents, so that chance hardly matters when two sums are
    // compared. No opponents were stored, so all of them are generated.
    const auto levelsAt = [this](int stadium, int winRate) {
        std::int64_t sum = 0;
        for (int i = 0; i < 50; ++i) {
            const auto request = fmt::format(R"({{"StadiumID":{},"TrophyCount":5,"RecentWinRate":{}}})", stadium, winRate);
            const auto opponent = ask("opponent/get", request);
            for (const auto& level : opponent.At("CardDeckLevels").Items) sum += level.ToInt();
            // The weakest cards are those whose ID leaves a remainder of 1, such as 1, 7 and 13.
            // IDs 6 and 12 leave 0 and are allowed.
            for (const auto& card : opponent.At("CardDeckIDs").Items)
                EXPECT_NE(card.ToInt() % 6, 1) << "a generated opponent in a high stadium has the weakest card of a category";
        }
        return sum;
    };
    // Stadium 7 with a win rate of 50 is the reference. Each comparison changes just one of the
    // two values.
    const auto usual = levelsAt(7, 50);
    EXPECT_GT(levelsAt(10, 50), usual);
    EXPECT_GT(levelsAt(7, 75), usual);
    EXPECT_LT(levelsAt(7, 25), usual);
}

/// Beginners win their first matches by design, so their win rate is high.
TEST_F(WebServiceTest, ABeginnerMeetsWeakOpponentsDespiteAHighWinRate) {
    // Adds up absolute values, because early and late hits would cancel out: -3 and 3 count as 6,
    // not 0. The comparison below multiplies by 2 and 3 to stay with integers: if the experienced
    // player's sum is 200, the beginner's must be above 300.
    const auto framesOff = [this](int trophies, int winRate) {
        std::int64_t sum = 0;
        const auto request =
            fmt::format(R"({{"BowlerID":9,"BatterIDArray":[3],"TrophyCount":{},"RecentWinRate":{},"AppVersion":"1"}})", trophies, winRate);
        for (int i = 0; i < 50; ++i) {
            const auto over = ask("over/get", request);
            for (const auto& frames : over.At("TimingArray").Items) sum += std::abs(frames.ToInt());
        }
        return sum;
    };
    // on average, a beginner's opponents are about twice as many frames off, so 1.5 times is a safe limit
    EXPECT_GT(2 * framesOff(10, 100), 3 * framesOff(100, 50));
}

TEST_F(WebServiceTest, OnlyRecordedOversOfHumanPlayersAreReused) {
    const auto keep = [this](bool isPlayer) {
        send("over/set",
             std::string(R"({"Trophies":5,"BowlerID":9,"BatterID":3,"BallScoreArray":[6],"IsPlayer":)") + (isPlayer ? "true}" : "false}"));
    };
    const auto isMet = [this] {
        // A recorded over isn't certain to be chosen even if there is one, so a single request
        // would prove nothing.
        for (int i = 0; i < 50; ++i)
            if (ask("over/get", R"({"BowlerID":9,"BatterIDArray":[3],"TrophyCount":5,"RecentWinRate":50,"AppVersion":"1"})").At("OverFound").ToBool())
                return true;
        return false;
    };
    // The over of a computer player must come first. After `keep(true)` there is an over to be
    // found, and its origin couldn't be told.
    keep(false);
    EXPECT_FALSE(isMet());
    keep(true);
    EXPECT_TRUE(isMet());
}

/// After lost matches, a player gets the recorded over with the fewest runs; after won matches, the one with the most runs.
TEST_F(WebServiceTest, TheRunsOfAnOverAreCalculatedFromItsBallsAndOversWithImpossibleBallsArentStored) {
    // `claim` is the total that the client reports. It is wrong on purpose: -99 for an over with 6
    // x 4 = 24 runs, and 36 for one with a single run.
    const auto keep = [this](const char* balls, int claim) {
        send("over/set",
             fmt::format(R"({{"Trophies":5,"BowlerID":9,"BatterID":3,"RoundScore":{},"BallScoreArray":{},"IsPlayer":true}})", claim, balls));
    };
    keep("[4,4,4,4,4,4]", -99);
    keep("[1,0,0,0,0,0]", 36);
    // Each of these would show up below if it were stored: totals of 999 and 30 exceed 24, and -99
    // and -1 are less than 1. The claim of 12 is plausible, so only the balls give them away.
    for (const char* impossible : {"[999,0,0,0,0,0]", "[-99,0,0,0,0,0]", "[5,5,5,5,5,5]", "[-1,0,0,0,0,0]"}) keep(impossible, 12);
    for (const auto& [winRate, runs] : {std::pair(0, 1), {100, 24}}) {
        std::set<std::int64_t> found;
        const auto request = fmt::format(R"({{"BowlerID":9,"BatterIDArray":[3],"TrophyCount":5,"RecentWinRate":{},"AppVersion":"1"}})", winRate);
        for (int i = 0; i < 50; ++i) {
            const auto over = ask("over/get", request);
            // Generated overs are skipped. If no recorded over were met at all, the set would stay
            // empty and the comparison would fail too.
            if (over.At("OverFound").ToBool()) found.insert(over.At("RoundScore").ToInt());
        }
        EXPECT_EQ(found, std::set<std::int64_t>{runs}) << winRate;
    }
}

/// Other players' apps download these recordings, so they must be short.
TEST_F(WebServiceTest, OversizedOpponentsAndOversArentStored) {
    // 4000 numbers make a text of 12001 characters. Both lists begin with `[77`, so the same
    // search finds either of them.
    const std::string few = "[77]", many = fmt::format("[{}]", fmt::join(std::vector(4000, 77), ","));
    const auto isMet = [this](const char* name, const char* request) {
        for (int i = 0; i < 50; ++i)
            if (send(name, request).Text().find("[77") != std::string::npos) return true;
        return false;
    };
    // The long list must come first, because the short one is stored and would then be found in
    // its place.
    for (const auto& [picks, isKept] : {std::pair{many, false}, {few, true}}) {
        send("opponent/set", R"({"StadiumID":1,"Trophies":5,"PlayerName":"Ravi","BowlerSelectionIndicies":)" + picks + "}");
        EXPECT_EQ(isMet("opponent/get", R"({"StadiumID":1,"TrophyCount":5,"RecentWinRate":50})"), isKept);
        send("over/set", R"({"Trophies":5,"BowlerID":9,"BatterID":3,"IsPlayer":true,"BallScoreArray":[6],"OverTimingArray":)" + picks + "}");
        EXPECT_EQ(isMet("over/get", R"({"BowlerID":9,"BatterIDArray":[3],"TrophyCount":5,"RecentWinRate":50,"AppVersion":"1"})"), isKept);
    }
}

TEST_F(WebServiceTest, RequestsWithAWrongSignatureCredentialOrMethodAreRefused) {
    // The signature has the right length for a SHA-1 in hexadecimal digits, but the wrong value.
    Engine::HttpRequest request{
        "POST", "http://any/api/tarvel/newplayer/set", {{"X-Signature", std::string(40, '0')}}, Engine::ToBytes("{}")};
    EXPECT_EQ(Service.Answer(request).Status, 403);
    // Now the signature is right, so the refusal must come from the credential. The other tests
    // send no such header and are answered, but a wrong one is refused.
    request.Headers = {{"X-Signature", Engine::Crypto::Sha1(Engine::ToBytes("salt{}"))}, {"Authorization", "Basic other"}};
    EXPECT_EQ(Service.Answer(request).Status, 403);
    // Changes the last header, so `Authorization` must stay at the end of the list above.
    request.Headers.back().second = "Basic credential";
    EXPECT_EQ(Service.Answer(request).Status, 200);
    request.Method = "GET";
    EXPECT_EQ(Service.Answer(request).Status, 404) << "a GET request, whose signature isn't checked, returned something other than an image";
}
