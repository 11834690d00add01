#include "engine/core/app.h"
#include "engine/core/files.h"
#include "engine/core/picture.h"
#include "standins/league_week.h"
#include "standins/made_up_players.h"
#include "tests/standins/web_service_fixture.h"
#include <fmt/format.h>
#include <map>
#include <set>

using Engine::DateTime;
using Engine::Json;

namespace {

/// A player in a league week that ends on Monday, 13 May 2024. The tests begin in its last minute.
struct LaddersTest : WebServiceTest {
    const DateTime LastMinute{2024, 5, 12, 23, 59}, NextWeek{2024, 5, 13, 0, 1};

    LaddersTest() {
        // The clock is set first, so that the player is created within this week.
        Engine::Clock::Set(LastMinute);
        Player = newPlayer(R"({"DataVersion":4,"PlayerName":"Meera","CountryCode":"IN","AvatarURI":""})");
    }
    using WebServiceTest::ask;
    // The body is put together around the id: for the player "7" it is {"PlayerId":"7"}.
    Json ask(const std::string& name) { return ask(name, R"({"PlayerId":")" + Player + "\"}"); }
    void play(int league, std::int64_t earnings, int matches) {
        // Doubled braces are literal ones for `fmt::format`. The end date is fixed, so this save
        // belongs to the running week only while the clock is before 13 May. The reward counts as
        // collected, so that no earlier result is pending.
        ask("data/set", fmt::format(R"({{"PlayerId":"{}","leagues":{{"DataVersion":2,"LeagueID":{},"CurrentWeeklyEarnings":{},"CurrentMatchesPlayed":{},)"
                                    R"("EndLeagueDate":"2024-05-13 00:00:00","HasCollectedReward":true,"LeagueState":true}}}})",
                                    Player, league, earnings, matches));
    }
    std::vector<Json> rows() { return ask("leaderboards/league/get").At("League").Items; }

    std::string Player;
};

std::vector<Json> rowsOfTable(const std::string& name) {
    // The expected values come from the same content folder as the game's tables, so a changed
    // table doesn't need changed numbers here.
    return Json::Parse(Engine::Files::ReadText(Engine::App::HomeFolder() + "/content/tables/standard/" + name + ".json")).Items;
}

/// How many players of a league are promoted or relegated (`zone`: "Promotion" or "Relegation").
std::int64_t zoneOf(int league, const char* zone) {
    // Static, so the file is read only once, although the loops below ask for many zones.
    static const auto leagues = rowsOfTable("leagues");
    // Leagues are numbered from 1, rows from 0.
    return leagues.at(static_cast<std::size_t>(league - 1)).At(zone).ToInt();
}

/// The 49 generated players who share a league with one real player, at the end of a week.
auto ladderOf(int league, int week) {
    // Each number gives another week and so other results. Week 0 contains 24 December 2026, week
    // 1 the day seven days later.
    const auto end = StandIns::EndOfWeek(DateTime(2026, 12, 24) + Engine::TimeSpan::FromDays(7 * week));
    // The end of the week is also passed as the current time, so the results are final.
    auto people = StandIns::MadeUpPlayers::OfLeague(league, end, end);
    // The list is cut before it is ranked. Afterwards, the cut would remove the weakest players
    // and make the league look harder.
    people.resize(49);
    StandIns::Rank(people);
    return people;
}
}

TEST_F(LaddersTest, TheLeaderboardZoneOnSundayDecidesAboutPromotionOrRelegationOnMonday) {
    std::set<int> changes;
    for (int league = 1; league <= 13; ++league) {
        // The previous round left the clock on Monday, and a save for the past week would be
        // evaluated at once.
        Engine::Clock::Set(LastMinute);
        play(league, 0, 0);
        const auto all = rows();
        ASSERT_EQ(all.size(), 50u);
        // the first and the last place, and the places at the edges of the leagues' zones
        for (const std::size_t place : {0u, 9u, 14u, 19u, 24u, 29u, 30u, 35u, 49u}) {
            // With the earnings of the player at this place, the real player lands at or near it.
            // The exact rank is read from the new leaderboard below, because equal earnings can
            // shift it.
            const auto earnings = all[place].At("CurrentWeeklyEarnings").ToInt();
            Engine::Clock::Set(LastMinute);
            // Earnings need matches, and a player without earnings is tested as one who hasn't
            // played.
            play(league, earnings, earnings > 0 ? 5 : 0);
            const auto sunday = rows();
            const auto row = std::ranges::find(sunday, Player, [](const Json& one) { return one.At("PlayerId").Text; });
            const auto rank = row->At("Rank").ToInt();
            // Includes the real player if he hasn't played.
            const auto idle = std::ranges::count(sunday, 0, [](const Json& one) { return one.At("CurrentMatchesPlayed").ToInt(); });
            const auto up = zoneOf(league, "Promotion"), down = zoneOf(league, "Relegation");
            // In a league with a relegation zone of 10 places and 14 idle players, the larger
            // number counts: 50 - 14 = 36, so ranks 37 to 50 go down. A league without a zone
            // relegates nobody, not even idle players.
            const bool goesDown = down != 0 && rank > 50 - std::max(down, idle); // all players without matches are relegated
            // Relegation is checked first, so it wins if many idle players push its zone up into
            // the promotion zone.
            const int change = goesDown ? -1 : rank <= up ? 1 : 0;

            Engine::Clock::Set(NextWeek);
            // The week is evaluated by the first request after its end.
            const auto monday = ask("leagues/get");
            EXPECT_EQ(monday.At("LeagueID").ToInt(), league + change) << "league " << league << ", place " << rank;
            // A player who didn't play has no place, which is stored as 0.
            EXPECT_EQ(monday.At("PreviousLeaguePlace").ToInt(), earnings > 0 ? rank : 0);
            EXPECT_EQ(monday.At("HasCollectedReward").ToBool(), earnings == 0)
                << "a player without matches gets a result, or a player with matches gets none";
            changes.insert(change);
        }
    }
    EXPECT_EQ(changes.size(), 3u) << "the test covers only some of promotion, relegation and staying";
}

TEST_F(LaddersTest, APlayerWhoWasAwayForWeeksIsRelegatedByOnlyOneLeague) {
    play(7, 0, 0);
    // A Wednesday more than six weeks after the end of the saved week. The weeks in between must
    // not be evaluated one by one.
    Engine::Clock::Set(DateTime(2024, 6, 26, 12));
    EXPECT_EQ(ask("leagues/get").At("LeagueID").ToInt(), 6);
    // The first request has already moved the player into the running week, so a second one must
    // not relegate him again.
    const auto again = ask("leagues/get");
    EXPECT_EQ(again.At("LeagueID").ToInt(), 6);
    EXPECT_EQ(again.At("EndLeagueDate").Text, "2024-07-01 00:00:00");
}

/// In the first league, 5,500 coins in a week are usually enough for a promotion. 20,000 coins always give a place in the upper half, but never one
/// of the first five.
TEST_F(LaddersTest, PromotionFromTheFirstLeagueIsEasyButItsFirstPlacesArent) {
    constexpr int weeks = 25;
    int goesUp = 0;
    for (int week = 0; week < weeks; ++week) {
        const auto people = ladderOf(1, week);
        const auto placeWith = [&](std::int64_t coins) {
            // Only players with more coins are ahead, so a tie counts in favour of the tested
            // amount. If 12 players have more than 5,500 coins, the place is 13.
            return 1 + std::ranges::count_if(people, [&](const auto& one) { return one.Earnings > coins; });
        };
        // The comparison adds 1 for a week with a promotion and 0 for one without.
        goesUp += placeWith(5500) <= zoneOf(1, "Promotion");
        EXPECT_GT(placeWith(20000), 5);
        EXPECT_LE(placeWith(20000), 25);
    }
    // "Usually" means at least 20 of the 25 weeks.
    EXPECT_GE(goesUp, weeks * 4 / 5);
}

TEST_F(LaddersTest, PromotionNeedsMoreCoinsInEachHigherLeague) {
    constexpr int weeks = 25;
    std::int64_t before = 0;
    // Stops before league 13, the last league in these tests, from which no promotion is compared.
    for (int league = 1; league <= 12; ++league) {
        std::vector<std::int64_t> needed; // coins for a promotion in each week
        for (int week = 0; week < weeks; ++week)
            needed.push_back(ladderOf(league, week)[static_cast<std::size_t>(zoneOf(league, "Promotion") - 1)].Earnings);
        // Puts the median at index 12 and leaves the rest only roughly sorted. The median keeps a
        // single unusual week from deciding the result.
        std::ranges::nth_element(needed, needed.begin() + weeks / 2);
        // Each league must need over a quarter more than the one below: after 4,000 coins, more
        // than 5,000.
        EXPECT_GT(needed[weeks / 2], before * 5 / 4) << league;
        before = needed[weeks / 2];
    }
}

TEST_F(LaddersTest, TheNamesInALeagueDifferAndSomePlayersHaventPlayedThisWeek) {
    play(3, 100, 1);
    // A Thursday afternoon, when part of the week is still ahead and some players haven't begun.
    Engine::Clock::Set(DateTime(2024, 5, 9, 17, 5));
    std::set<std::string> names;
    int idle = 0;
    for (const auto& one : rows()) {
        names.insert(one.At("PlayerName").Text);
        idle += one.At("CurrentMatchesPlayed").ToInt() == 0;
    }
    // The real player's name is in the set too, so no generated player of this league may share
    // it.
    EXPECT_EQ(names.size(), 50u);
    EXPECT_GT(idle, 2);
    EXPECT_LT(idle, 20);
}

TEST_F(LaddersTest, GeneratedPlayersHavePortraitsAndNoOtherFileCanBeRequested) {
    play(3, 100, 1);
    std::set<std::string> pictures;
    for (const auto& one : rows()) pictures.insert(one.At("AvatarURI").Text);
    EXPECT_GT(pictures.size(), 40u) << "few portraits for 50 players";
    Engine::HttpRequest picture;
    picture.Url = *pictures.rbegin();
    EXPECT_TRUE(Engine::Texture::Decode(Service.Answer(picture).Body)) << picture.Url;
    // Both files exist, relative to the folders of the portraits and of the offers' images.
    for (const char* other : {"http://any/api/tarvel/portraits/../../Four.png", "http://any/pictures/../standard/leagues.json"}) {
        picture.Url = other;
        // These paths lead out of the folders that are served, so the reply must be the same as
        // for a file that doesn't exist.
        EXPECT_EQ(Service.Answer(picture).Status, 404) << other;
    }
}

TEST_F(LaddersTest, AGeneratedPlayersPortraitFitsTheName) {
    const auto cards = Engine::Files::ReadText(Engine::App::HomeFolder() + "/content/data/Figures/Cards.txt");
    const auto isWoman = [&](const std::string& face) { // "portraits/07.png"
        // The name of the folder and its slash have 10 characters, and `stoi` stops at the dot, so
        // "portraits/07.png" gives 7. The line break in the search text keeps card 7 from matching
        // card 70.
        const auto card = cards.find("Card = " + std::to_string(std::stoi(face.substr(10))) + "\n");
        // The line belongs to this card only if it comes before the next card. After the last card
        // no "-" follows and `find` returns `npos`, the largest value, so the comparison still
        // works.
        return cards.find("HasLashes = yes", card) < cards.find("  -\n", card); // "-" begins the next card
    };
    const std::map<std::string, bool> names{{"Ayesha", true}, {"Chloe", true}, {"Noor", true}, {"Kabir", false}, {"Lachlan", false}};
    std::set<std::string> found;
    for (const auto& one : StandIns::MadeUpPlayers::OfWorld())
        if (const auto name = names.find(one.Name); name != names.end()) {
            ASSERT_EQ(isWoman(one.Face), name->second) << one.Name << " has " << one.Face;
            found.insert(one.Name);
        }
    // Without this check, a name that no generated player has would pass unnoticed.
    EXPECT_EQ(found.size(), names.size());
}

TEST_F(LaddersTest, ALeaderboardChangesOnlyOnceAnHour) {
    play(3, 100, 1);
    // Joins the complete rows, so a change in any field or in their order makes the texts differ.
    const auto textAt = [this](int hour, int minute) {
        Engine::Clock::Set(DateTime(2024, 5, 9, hour, minute));
        std::string text;
        for (const auto& one : rows()) text += one.Write();
        return text;
    };
    const auto first = textAt(17, 5);
    // Both times are within the same hour.
    EXPECT_EQ(textAt(17, 55), first);
    EXPECT_NE(textAt(20, 0), first) << "the leaderboard hasn't changed in three hours";
}

TEST_F(LaddersTest, AGeneratedPlayersRecordHasADeckAndTheLeagueOfTheLeaderboard) {
    play(3, 100, 1);
    const auto record = ask("friends/find", R"({"PlayerId":")" + Player + R"(","FriendID":")" + rows()[3].At("PlayerId").Text + "\"}");
    EXPECT_EQ(record.At("CardIDs").Items.size(), 8u);
    // The player was found in the leaderboard of league 3, so his own record must name the same
    // league.
    EXPECT_EQ(record.At("Leagues").At("LeagueID").ToInt(), 3);
}

TEST_F(LaddersTest, AGeneratedPlayersLongestStreakFitsHisLastResultsAndHisWins) {
    for (int rank = 4970; rank <= 5000; ++rank) { // these players have the fewest matches
        // `value` throws if there is no player with this rank, so a gap in the ranks fails the
        // test.
        const auto record = StandIns::MadeUpPlayers::RecordOf("WRLD-" + std::to_string(rank), LastMinute).value();
        const auto longest = record.At("LongestWinStreak").ToInt();
        int streak = 0;
        for (const auto& hasWon : record.At("WinLossResults").Items) {
            // Counts the wins in a row up to each result: win, win, loss, win gives 1, 2, 0, 1.
            // The longest streak may lie before these results, so it can be greater than 2 here,
            // but not smaller.
            streak = hasWon.ToBool() ? streak + 1 : 0;
            EXPECT_LE(streak, longest) << rank;
        }
        EXPECT_LE(longest, record.At("TotalWins").ToInt()) << rank;
    }
}

TEST_F(LaddersTest, GeneratedPlayersWinThePrizeOfTheHighestStadiumThatTheyHaveUnlocked) {
    const auto stadiums = rowsOfTable("stadiums");
    for (int league = 1; league <= 13; ++league)
        for (const auto& player : ladderOf(league, 0)) {
            // Finds the first stadium that needs more trophies than the player has, so the table
            // must be sorted by `TrophyUnlock`.
            const auto locked =
                std::ranges::find_if(stadiums, [&](const Json& stadium) { return stadium.At("TrophyUnlock").ToInt() > player.Trophies; });
            // The stadium before it is the highest unlocked one. With unlocks at 0, 100 and 300, a
            // player with 150 trophies gets the prize of the second. If nothing is locked, this is
            // the last stadium. The first stadium must be open to everyone, or there would be none
            // before it.
            const auto prize = std::prev(locked)->At("Prize").ToInt();
            // Earnings consist of whole prizes. With a prize of 200, earnings of 600 are three
            // wins, which need at least three matches.
            EXPECT_EQ(player.Earnings % prize, 0) << player.Id;
            EXPECT_LE(player.Earnings / prize, player.Matches) << player.Id;
        }
}

TEST_F(LaddersTest, TheWorldRankingHasTheTopTenAndThePlayersNeighbours) {
    play(3, 100, 1);
    const auto world = ask("leaderboards/globalnew/get");
    EXPECT_EQ(world.At("Top10").Items.size(), 10u);
    // The player himself and 50 neighbours. The next check makes sure that he is listed exactly
    // once.
    EXPECT_EQ(world.At("User").Items.size(), 51u);
    EXPECT_EQ(std::ranges::count(world.At("User").Items, Player, [](const Json& one) { return one.At("PlayerId").Text; }), 1);
}

TEST_F(LaddersTest, APlayerWithAllTrophiesLeadsTheWorldRanking) {
    // The trophies of all active stadiums together are the most that a player can earn, so nobody
    // may be ranked above this total.
    std::int64_t all = 0;
    for (const auto& stadium : rowsOfTable("stadiums"))
        if (stadium.At("StadiumActive").ToBool()) all += stadium.At("MaxTrophies").ToInt();
    ask("data/set", fmt::format(R"({{"PlayerId":"{}","wallet":{{"DataVersion":1,"Trophies":{}}}}})", Player, all));
    EXPECT_EQ(ask("leaderboards/globalnew/get").At("Top10").Items.at(0).At("PlayerId").Text, Player) << all;
}

TEST_F(LaddersTest, ADisabledProfileImageIsInNeitherLeaderboard) {
    play(1, 500, 3);
    const auto faceIn = [this](const std::vector<Json>& rows) {
        return std::ranges::find(rows, Player, [](const Json& one) { return one.At("PlayerId").Text; })->At("AvatarURI").Text;
    };
    // The first round proves that the image reaches both leaderboards at all. Only then does its
    // absence in the second round mean something.
    for (const bool isShown : {true, false}) {
        // The same address is sent in both rounds, so only the flag can make the difference.
        ask("data/set",
            fmt::format(R"({{"PlayerId":"{}","player":{{"PlayerName":"Meera","AvatarURI":"https://a.example/1","UseSocialLoginAvatar":{}}}}})",
                        Player, isShown));
        const std::string expected = isShown ? "https://a.example/1" : "";
        EXPECT_EQ(faceIn(rows()), expected);
        EXPECT_EQ(faceIn(ask("leaderboards/globalnew/get").At("User").Items), expected);
    }
}

/// Each of these invalid numbers is in the save of a different player. All other players must still get their league week, their leaderboard and the
/// world ranking.
TEST_F(LaddersTest, InvalidNumbersInASaveDontBreakTheLeaderboardsOfOtherPlayers) {
    play(1, 500, 3);
    // JSON texts that are inserted without quotes: a number above the 32-bit range, a negative
    // number, a fraction, a string, null and a list.
    for (const char* figure : {"5000000000", "-7", "1.5", "\"many\"", "null", "[]"}) {
        const auto other = newPlayer(R"({"DataVersion":4,"PlayerName":"Ravi"})");
        // `{0}` puts the same text into all three fields.
        const auto league =
            fmt::format(R"({{"DataVersion":2,"LeagueID":1,"CurrentWeeklyEarnings":{0},"CurrentMatchesPlayed":{0},"PreviousLeaguePlace":{0},)"
                        R"("EndLeagueDate":"2024-05-13 00:00:00","LeagueState":true}})",
                        figure);
        ask("data/set", fmt::format(R"({{"PlayerId":"{}","leagues":{},"wallet":{{"DataVersion":1,"Trophies":{}}}}})", other, league, figure));
    }
    // `this->` is necessary, because the new variable already hides the method of the same name in
    // its own initializer.
    const auto rows = this->rows();
    EXPECT_EQ(rows.size(), 50u);
    // One for each invalid number: these players stay in the leaderboard instead of being left
    // out.
    EXPECT_EQ(std::ranges::count(rows, "Ravi", [](const Json& one) { return one.At("PlayerName").Text; }), 6);
    EXPECT_EQ(ask("leaderboards/globalnew/get").At("User").Items.size(), 51u);
    Engine::Clock::Set(NextWeek);
    // The real player's own valid result must survive the evaluation of the week.
    EXPECT_EQ(ask("leagues/get").At("PreviousWeekEarning").ToInt(), 500);
}

/// The game rejects a leaderboard of more than 64 KB.
TEST_F(LaddersTest, ALeaderboardStaysBelow64KbDespiteLongNames) {
    play(1, 500, 3);
    // Half of 130 players are 65, more than the 49 other places of a league, so a leaderboard can
    // be filled with the longest texts.
    for (int i = 0; i < 130; ++i) {
        // Half of the players have the longest permitted texts. The texts of the others are too long by one character, so they are left out.
        const auto text = [i](std::size_t longest) { return std::string(longest + static_cast<std::size_t>(i % 2), 'x'); };
        const auto profile =
            fmt::format(R"({{"DataVersion":4,"PlayerName":"{}","CountryCode":"{}","AvatarURI":"{}"}})", text(198), text(198), text(498));
        const auto other = newPlayer(profile);
        // The largest unsigned 32-bit number has ten digits, so the numbers take up as much room
        // as possible too.
        ask("data/set",
            fmt::format(R"({{"PlayerId":"{}","leagues":{{"LeagueID":1,"CurrentWeeklyEarnings":4294967295,"CurrentMatchesPlayed":4294967295,)"
                        R"("EndLeagueDate":"2024-05-13 00:00:00","LeagueState":true}},"wallet":{{"DataVersion":1,"Trophies":4294967295}}}})",
                        other));
    }
    const auto ladder = ask("leaderboards/league/get"), world = ask("leaderboards/globalnew/get");
    // 64 KB are 65,536 bytes, so this limit leaves more than 500 for the rest.
    EXPECT_LT(std::max(ladder.Write().size(), world.Write().size()), 65000u); // the rest of the reply also needs some bytes
    const auto& rows = ladder.At("League").Items;
    EXPECT_EQ(rows.size(), 50u);
    EXPECT_EQ(std::ranges::count(rows, Player, [](const Json& one) { return one.At("PlayerId").Text; }), 1);
    // A name with 199 characters must be dropped completely, not shortened to 198.
    for (const auto& row : world.At("Top10").Items) EXPECT_TRUE(row.At("PlayerName").Text.size() == 198 || row.At("PlayerName").Text.empty());
}

TEST(LeagueWeekTest, ANewLeagueWeekBeginsWhenTheLastWeekHasEnded) {
    const DateTime wednesday(2024, 5, 8, 12);
    // A player without a league week joins the one that is already running, which ends on the
    // following Monday, and has no reward to collect.
    const auto first = StandIns::NextLeagueWeek({}, {}, wednesday);
    EXPECT_EQ(first.At("EndLeagueDate").Text, "2024-05-13 00:00:00");
    EXPECT_TRUE(first.At("LeagueState").ToBool());
    EXPECT_TRUE(first.At("HasCollectedReward").ToBool());

    // This week ended on Monday, two days before the time of the test.
    const auto played = Json::Parse(
        R"({"LeagueID":4,"CurrentWeeklyEarnings":500,"CurrentMatchesPlayed":3,"EndLeagueDate":"2024-05-06 00:00:00","LeagueState":true})");
    EXPECT_TRUE(StandIns::IsWeekOver(played, wednesday));
    // The second place with a change of 1: the player rises from league 4 to league 5.
    const auto next = StandIns::NextLeagueWeek(played, StandIns::LastPlace{2, 1}, wednesday);
    EXPECT_EQ(next.At("PreviousLeaguePlace").ToInt(), 2);
    EXPECT_EQ(next.At("PreviousWeekEarning").ToInt(), 500);
    // The 500 coins have moved to the previous week, and the new week begins at zero.
    EXPECT_EQ(next.At("CurrentWeeklyEarnings").ToInt(), 0);
    EXPECT_EQ(next.At("LeagueID").ToInt(), 5);
    // The result of the finished week is still waiting to be collected.
    EXPECT_FALSE(next.At("HasCollectedReward").ToBool());

    // A running week can't end later than the next Monday, so an end seven weeks further on must
    // be wrong.
    const auto ahead = Json::Parse(R"({"LeagueID":4,"EndLeagueDate":"2024-07-01 00:00:00","LeagueState":true})");
    EXPECT_EQ(StandIns::NextLeagueWeek(ahead, {}, wednesday).At("EndLeagueDate").Text, "2024-05-13 00:00:00")
        << "the wrong end date of a league week wasn't corrected";
}
