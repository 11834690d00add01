/*
 * Tests the general helpers: formatting of amounts, times and dates, version comparison, random
 * numbers, interpolation, lists and logging. Most tests are tables of inputs and exact results,
 * chosen at the borders where a rule changes. Random numbers are mainly checked by properties that
 * hold for any draw. The log test sets the clock and installs its own logger, since log lines
 * contain the time, and gives the clock back to the system before it ends.
 */
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "tech/general/date_time_utility.h"
#include "tech/general/game_text.h"
#include "tech/general/list_utility.h"
#include "tech/general/log.h"
#include "tech/general/maths.h"
#include "tech/general/random.h"
#include "tech/general/time_format_utility.h"
#include <gtest/gtest.h>

using namespace Tech;
using Engine::DateTime;
using Engine::TimeSpan;

namespace {

TEST(General, AmountsPlacesAndResultsAreFormatted) {
    // The unit is chosen before rounding, so 999999 becomes 1000.0k and not 1m. Halves round up,
    // as 1250 shows. Exactly 1000 has no decimal, while 1001 gives 1.0k; for millions a zero
    // decimal is dropped, so 1040000 gives 1m. Negative amounts aren't shortened.
    const std::pair<std::int64_t, const char*> amounts[] = {{999, "999"},       {1000, "1k"},         {1001, "1.0k"},     {1250, "1.3k"},
                                                            {12345, "12.3k"},   {999999, "1000.0k"},  {1000000, "1m"},    {1040000, "1m"},
                                                            {1500000, "1.5m"},  {-5000, "-5000"}};
    for (const auto& [amount, text] : amounts) EXPECT_EQ(CurrencyFormatUtility::IntToThousandsAndMillions(amount), text);
    // This amount is too large for a signed 32-bit integer, and there is no unit above m.
    EXPECT_EQ(CurrencyFormatUtility::UIntToThousandsAndMillions(3'000'000'000), "3000m");
    EXPECT_EQ(CurrencyFormatUtility::AddThousandAndMillionsCommas(1234567), "1,234,567");
    EXPECT_EQ(CurrencyFormatUtility::AddThousandAndMillionsCommas(-1234), "-1,234");
    EXPECT_EQ(CurrencyFormatUtility::AddThousandAndMillionsCommas(999), "999");
    // 11 and 113 take th although they end in 1 and 3, whereas 21 and 123 follow their last digit.
    const std::pair<int, const char*> places[] = {{0, "0th"},   {1, "1st"},    {2, "2nd"},    {3, "3rd"},     {10, "10th"},
                                                  {11, "11th"}, {21, "21st"},  {102, "102nd"}, {113, "113th"}, {123, "123rd"}};
    for (const auto& [place, text] : places) EXPECT_EQ(RoundTextUtility::GetRoundText(place), text);
    // The only win comes first in the input and last in the result, so the order is reversed.
    EXPECT_EQ(WinLossRecordUtility::WinLossRecordToString({true, false, false}, 5, 2), "LW");
    EXPECT_EQ(WinLossRecordUtility::WinLossRecordToString({true}, 0), "N/A");
}

TEST(General, RemainingTimesAreFormatted) {
    using namespace TimeFormatUtility;
    // Each row holds the seconds, then the result of each function. Both show the two largest
    // units and give at least 1s, but only the second leaves out a zero unit: 120 s is 2m 0s in
    // one and 2m in the other. 12300 s is 3 hours (10800) and 25 minutes (1500).
    const std::tuple<double, const char*, const char*> spans[] = {
        {0, "1s", "1s"}, {90, "1m 30s", "1m 30s"}, {120, "2m 0s", "2m"}, {12300, "3h 25m", "3h 25m"}, {25 * 3600, "1d 1h", "1d 1h"}};
    for (const auto& [seconds, both, second] : spans) {
        EXPECT_EQ(TimeSpanToStringFormat(TimeSpan::FromSeconds(seconds)), both);
        EXPECT_EQ(MinutesToHoursToDays(TimeSpan::FromSeconds(seconds)), second);
    }
    // Fractions of a second are cut off. The leading zero of the hours is dropped for 05 but 00
    // stays, and whole days move to the front: 26 hours become 1d 02:00:00.
    EXPECT_EQ(FormatToTimeFormat("00:05:30.1234567"), "00:05:30");
    EXPECT_EQ(FormatToTimeFormat("05:30:00"), "5:30:00");
    EXPECT_EQ(FormatToTimeFormat(TimeSpan::FromHours(26).ToText()), "1d 02:00:00");
}

TEST(General, DatesAreParsedAndFormatted) {
    using namespace DateTimeUtility;
    // The day comes before the month.
    EXPECT_EQ(FromDateTimeFormatMetaDataFormat("05/10/2025"), DateTime(2025, 10, 5));
    // A day with one digit, a date that doesn't exist and a trailing space all give the minimum
    // date instead of an exception.
    for (const char* bad : {"1/12/2023", "31/02/2024", "", "05/10/2025 "}) EXPECT_EQ(FromDateTimeFormatMetaDataFormat(bad), DateTime::Min());
    EXPECT_EQ(FromFormattedPHPString(FormatToPHPString(DateTime(2027, 3, 5, 7, 8, 9))), DateTime(2027, 3, 5, 7, 8, 9));
    // The comparison is exact to the second: one second earlier no longer counts as the maximum.
    EXPECT_TRUE(IsMaxDateTime(DateTime(9999, 12, 31, 23, 59, 59)));
    EXPECT_FALSE(IsMaxDateTime(DateTime(9999, 12, 31, 23, 59, 58)));
    EXPECT_EQ(DateTimeExtensions::DateTimeFromUnixTimeStampInMilliSeconds(
                  DateTimeExtensions::UnixTimeStampInMilliSecondsFromDateTime(DateTime(2027, 1, 1))),
              DateTime(2027, 1, 1));
}

TEST(General, VersionsAreComparedByTheirNumbers) {
    using namespace VersionChecker;
    // Each row holds a version, the least version allowed and whether an update is needed. As
    // text, 1.9.0 would come after 1.10.0; as numbers, it comes before. A missing part ranks below
    // zero, so 1.2 is older than 1.2.0.
    const std::tuple<const char*, const char*, bool> cases[] = {{"1.9.0", "1.10.0", true},  {"2.0.0", "1.99.99", false}, {"1.2.3", "1.2.3", false},
                                                                {"1.2", "1.2.0", true},     {"1.2.3.9", "1.2.3", false}, {"1.2.3", "", true}};
    for (const auto& [version, least, old] : cases) EXPECT_EQ(DoesVersionNeedUpdating(version, least), old) << version << " " << least;
    EXPECT_TRUE(IsVersionGreaterThan("1.6.1", "1.6.0"));
    EXPECT_FALSE(IsVersionGreaterThan("1.6.1", "1.6.1"));
}

TEST(General, RandomNumbersStayWithinTheirRange) {
    // A fixed seed makes a failure repeatable.
    Random::Seed(1);
    for (int i = 0; i < 2000; ++i) {
        const auto value = Random::NextUInt(3, 5);
        EXPECT_TRUE(value == 3 || value == 4);
        // The second list holds items that must not be drawn; the 9 isn't in the first list and
        // has no effect.
        EXPECT_NE(Random::RandomItem<int>({1, 2, 3}, {2, 9}), 2);
    }
    // The upper bound is excluded, but an empty range returns its bound instead of throwing. Only
    // reversed bounds are an error.
    EXPECT_EQ(Random::NextInt(5, 5), 5);
    // This range is 4294967294 wide, which overflows a signed 32-bit difference.
    EXPECT_LT(Random::NextInt(-2147483647, 2147483647), 2147483647) << "a random number from a range wider than an int is outside the range";
    EXPECT_EQ(Random::NextUInt(0, 0), 0u);
    EXPECT_THROW(Random::NextInt(5, 4), std::invalid_argument);
}

TEST(General, ValuesAreInterpolated) {
    EXPECT_THROW(Maths::Lerp(0, 10, 1.5f), std::invalid_argument);
    // The exact result is about 5.5, and the fraction is cut off rather than rounded. The call
    // above shows that a factor beyond 1 is refused, not clamped.
    EXPECT_EQ(LerpUtility::Lerp(std::int64_t{0}, std::int64_t{10}, 0.55f), 5);
}

TEST(General, ShufflingKeepsAllItemsAndAPoolReturnsEachItemOnceBeforeItStartsAgain) {
    std::vector<int> list{1, 2, 2, 3};
    const auto before = list;
    Random::Shuffle(list);
    EXPECT_TRUE(ListUtility::DoListsHaveSameContents(list, before));
    Pool<int> pool({1, 2}, {1, 2});
    // Two draws empty the pool, so they must be 1 and 2 in either order. A repeated item would
    // give 2 or 4.
    for (int round = 0; round < 10; ++round) EXPECT_EQ(pool.GetRandomObject() + pool.GetRandomObject(), 3) << "an item was returned twice in a row";
}

TEST(General, TheLogKeepsTheNewestLinesAndErrorsGoToTheConsole) {
    Engine::Clock::Set(DateTime(2027, 1, 1, 14, 3, 9));
    Log::Intitialise(std::make_shared<EngineLogger>());
    Engine::Console::ShowFrom({});
    struct Ear : Engine::Listener {
        std::vector<std::string> Heard;
        Ear() {
            On(Engine::Console::Written, [this](const Engine::LogLine& line) { Heard.push_back(line.Text); });
        }
    } ear;
    for (int i = 1; i <= 25; ++i) Log::Info("line " + std::to_string(i), i == 25 ? "Networking" : "");
    Log::Error("not in the ring");
    EXPECT_EQ(std::ranges::count(ear.Heard, "not in the ring"), 1);
    Engine::Console::ShowFrom(Engine::LogKind::Error);
    const auto lines = Log::Logger().GetLogBuffer();
    ASSERT_EQ(lines.size(), 20u);
    EXPECT_EQ(lines.front(), "[14:03:09] line 6");
    EXPECT_EQ(lines.back(), "[14:03:09][Networking] line 25");
    {
        // Measures the time until the end of this block and logs it in its destructor. 1.5327 s is
        // cut to 1532 ms, and the line carries the time at the end, 14:03:10.
        const CodeDiagnostic step("Globals.LoadAsync");
        Engine::Clock::Advance(1.5327);
    }
    EXPECT_EQ(Log::Logger().GetLogBuffer().back(), "[14:03:10][CodeDiagnostic] CodeDiagnostic. Executed Globals.LoadAsync in 1532 ms.");
    Engine::Clock::UseSystem();
    EXPECT_TRUE(DummyLogger().GetLogBuffer().empty());
    EXPECT_TRUE(ConsoleLogger(true).GetLogBuffer().empty());
    // Asking for lines from a logger without a buffer returns none and leaves a message in the
    // current logger.
    EXPECT_NE(Log::Logger().GetLogBuffer().back().find("logger does not maintain a log buffer"), std::string::npos);
    EXPECT_THROW(CircularBuffer<int>(0), std::invalid_argument);
}

}
