#!/usr/bin/env python3
"""Writes samples of the saved data models: each layout that players have on their devices (binary) or on the web service (JSON).
It doesn't use the game's code, so tests that read the samples find errors in that code. Run it after adding a layout. Never change a layout
that players have."""
import argparse
import json
import pathlib
import struct

argparse.ArgumentParser(description=__doc__).parse_args()
here = pathlib.Path(__file__).resolve().parent
NONE, NEVER = "0001-01-01 00:00:00", "9999-12-31 23:59:59"


# A field is (name, kind, value). Kinds: i, u (32-bit integer, signed or not), l (64-bit integer), f (float), b (bool), s (text), capital letters for
# lists of these, o (list of records), t (table).
def binary(fields):
    def one(kind, value):
        if kind in "iulf":
            return struct.pack("<" + {"i": "i", "u": "I", "l": "q", "f": "f"}[kind], value)
        if kind == "b":
            return bytes([value])
        text, length = value.encode(), b""
        size = len(text)  # written in groups of 7 bits, the lowest first
        while size >= 0x80:
            length += bytes([size & 0x7F | 0x80])
            size >>= 7
        return length + bytes([size]) + text

    out = b""
    for _, kind, value in fields:
        if kind == "o":
            out += struct.pack("<i", len(value)) + b"".join(binary(record) for record in value)
        elif kind == "t":
            pass  # the binary form has no tables
        elif kind.isupper():
            out += struct.pack("<i", len(value)) + b"".join(one(kind.lower(), item) for item in value)
        else:
            out += one(kind, value)
    return out


def members(fields):
    return {name: [members(record) for record in value] if kind == "o" else value for name, kind, value in fields}


def write(name, number, fields, has_json=True):
    if has_json:
        text = json.dumps(members(fields), separators=(",", ":"), ensure_ascii=False)
        (here / f"{name}.v{number}.json").write_text(text)
    (here / f"{name}.v{number}.bin").write_bytes(binary(fields))


# Some versions of a model differ from the previous one only in this number.
def version(number):
    return ("DataVersion", "i", number)


def card(number, slot, level=1, copies=1, new=False):
    return [("CardID", "u", number), ("IsInDeck", "b", slot >= 0), ("DeckIndex", "i", slot), ("CardLevel", "u", level),
            ("CardsCollected", "u", copies), ("LevelAnalyticsSent", "I", [1] if copies > 1 else []), ("IsNewCard", "b", new)]


cards = [card(6 * slot + 1, slot) for slot in range(8)] + [card(2, -1, 3, 17), card(38, -1, 1, 2, True)]
for number in (1, 2):
    write("cards", number, [version(number), ("HasNewCard", "b", False), ("OwnedCardIDs", "o", cards)])

daily = [("HasCollectedFreeReward", "b", True), ("CurrentWatches", "i", 4), ("ResetTime", "s", "2024-05-02 00:00:37"),
         ("CurrentMinutes", "i", 240), ("FreeRewardRefreshTime", "s", "2024-05-01 13:00:00"), ("CurrentRewardStackNumber", "u", 3),
         ("RewardStackRefreshTime", "s", "2024-05-01 20:15:00")]
for number, count in ((1, 3), (2, 4), (3, 7)):
    write("dailyrewards", number, [version(number)] + daily[:count])


def slot(state, opens, box):
    return [("GachaSlotState", "u", state), ("OpenTime", "s", opens), ("BoxID", "u", box)]


slots = [slot(1, NONE, 2), slot(2, "2024-05-01 15:30:00", 3), slot(0, NONE, 0), slot(3, "2024-05-01 09:00:00", 1)]
write("gacha", 1, [version(1), ("CurrentGachaCycleIndex", "u", 57), ("NextFreeGachaTime", "s", NEVER), ("CurrentRoundsTally", "u", 6),
                   ("CurrentRoundsNeeded", "u", 4), ("NumberOfRoundGachasOpened", "u", 1),
                   ("RoundsGachaResetTime", "s", "2024-05-02 00:00:10"), ("SlotsData", "o", slots), ("CurrentFreeGachaCount", "u", 2),
                   ("CurrentRoundsLevels", "I", [3, 3, 4, 1, 1, 2]), ("GachaHash", "u", 10000)])

for number in (1, 2):
    write("onboarding", number, [version(number), ("CurrentOnboardingState", "i", 17), ("HasPlayerRatedGame", "b", True),
                                 ("NumberOfTimesRatingPromptShown", "i", 2), ("FirstPlayFriendRewardAwarded", "b", False)])


def pair(key, value):
    return [("Key", "s", key), ("Value", "s", value)]


profile = [("PlayerName", "s", "Asha राज"), ("CountryCode", "s", "IN"), ("HasLoggedInToSocial", "b", True), ("LastSeenBotId", "i", 12),
           ("AvatarURI", "s", "https://pictures.example/a.png"), ("IDs", "o", [pair("FacebookAppScopedID", "1234567890")]),
           ("AccountDeleteDate", "s", NONE), ("NameChangeCount", "u", 1), ("UseSocialLoginAvatar", "b", False),
           ("LevelUnlockRevealID", "u", 3), ("Migrated", "b", True), ("PrivacyConsentDateTime", "s", "2024-02-03 04:05:06"),
           ("InstallDate", "s", "2024-02-03 04:00:00")]
for number, count in ((1, 8), (2, 10), (3, 11), (4, 13)):
    write("player", number, [version(number)] + profile[:count])

purchase = [("ProductID", "s", "com.orvane.wendrocktarvel.hard1"), ("RewardID", "u", 1), ("PurchaseLocation", "s", "FromStore"),
            ("TimeOutUTCTime", "s", "05/01/2024 12:35:00"), ("State", "u", 0), ("TransactionID", "s", ""), ("SoftCurrencyAmount", "i", 0),
            ("HardCurrencyAmount", "i", 80), ("CardID", "u", 0), ("CardQuantity", "u", 0), ("DoUseKitBag", "b", True),
            ("KitBagType", "s", "Bag3")]
stock = [("CardPurchaseTallys", "I", [2, 0, 1, 5]), ("ResetTime", "s", "2024-05-02 00:00:30"), ("CurrentCardsForSale", "U", [3, 9, 777]),
         ("HasShopReset", "b", True), ("HasMadePurchaseThatDisablesAds", "b", True)]
offers = [("RewardOffersEndUtcTimesIDArray", "U", [2, 4]),
          ("RewardOffersEndUtcTimesDateTimeArray", "S", ["05/03/2024 10:00:00", "05/04/2024 10:00:00"]), ("PurchasedBundles", "U", [99528]),
          ("LastBundleUpsellOrder", "u", 3), ("NextUpsellTime", "s", "2024-05-01 12:05:00")]
pending = [("PendingPurchases", "o", [purchase])]
write("shop", 1, [version(1)] + stock + pending)
for number in (2, 3):
    write("shop", number, [version(number)] + stock + offers + pending)
write("shop", 4, [version(4)] + stock + offers + pending + [("GrantedTransactionIDs", "S", ["GPA.3301-1", "GPA.3301-2"])])

write("stadiums", 1, [version(1), ("HighestStadiumUnlocked", "i", 3), ("EarnedStarsForStadiums", "I", [20, 41, 9] + [0] * 10)])

stats = [("TotalWinnings", "l", 5_000_000_000), ("TotalMatches", "i", 40), ("TotalWins", "i", 21), ("WinPercentage", "f", 52.5),
         ("CurrentWinStreak", "i", 2), ("LongestWinStreak", "i", 7), ("TotalSixes", "i", 120), ("TotalBallsFaced", "i", 900),
         ("TotalRuns", "i", 2100), ("TotalFours", "i", 160), ("BestTrophyCount", "i", 70), ("TotalTimesDismissed", "i", 44),
         ("TotalRoundsWon", "i", 63), ("WinLossResults", "B", [True, True, False]), ("MatchesLastRoundsGacha", "i", 0),
         ("BallRecordTimingWindows", "I", [1, -2, 2]), ("BallRecordHitMiss", "B", [True, True, False])]
write("stats", 1, [version(1)] + stats[:15])
write("stats", 2, [version(2)] + stats)

write("wallet", 1, [version(1), ("SoftCurrency", "l", 5_000_000_350), ("HardCurrency", "l", 30), ("Trophies", "l", 70)])
write("userproperties", 1, [version(1), ("UserProperties", "t", {"matches_played": "40", "language": "Hindi"})])

league = [("LeagueID", "u", 4), ("LeagueNumber", "u", 17), ("CurrentWeeklyEarnings", "u", 12_000), ("CurrentMatchesPlayed", "u", 9),
          ("HighestWeeklyEarnings", "u", 90_000), ("HighestLeagueReached", "u", 5), ("PreviousWeekLeagueID", "u", 3),
          ("PreviousWeekEarning", "u", 31_000), ("PreviousLeaguePlace", "u", 12), ("MenuFirstTapAnalytic", "b", True),
          ("WelcomeFirstTapAnalytic", "b", True), ("WelcomeSecondTapAnalytic", "b", False), ("JoinedLeagueAnalytic", "b", True),
          ("ViewAllLeagueAnalytic", "b", False), ("IsInLeague", "b", True), ("EndLeagueDate", "s", "2024-05-06 00:00:00"),
          ("HasCollectedReward", "b", False), ("LeagueState", "b", True), ("MigratedThisWeek", "b", True)]
write("leagues", 1, [version(1)] + league[:18])
write("leagues", 2, [version(2)] + league)

write("meta", 1, [version(1), ("LastSaveDateTime", "s", "2024-05-01 10:20:30")], has_json=False)
(here / "meta.v1.json").write_text('{"DataVersion":1}')  # the web service doesn't return the date of the save

fees = [("EntryFee", "i", 800), ("TrophyFee", "i", 4)]
write("playerlostmatch", 1, fees + [version(1)])
write("playerlostmatch", 2, fees + [version(2), ("OpponentType", "u", 7)])

run = [("HasShownInitialCampaignLaunch", "b", True), ("CurrentTotalRuns", "i", 310), ("LastMatchRuns", "i", 24),
       ("LevelRewardIDsReceived", "U", [1, 3]), ("CampaignId", "u", 1)]
write("campaign", 1, [version(1)] + run[:4])
write("campaign", 2, [version(2)] + run)

receipt = [("ProductId", "s", "com.orvane.wendrocktarvel.hard1"), ("TransactionId", "s", "T-1"), ("Store", "s", "GooglePlay"),
           ("Receipt", "s", "{\"a\":\"b\"}"), ("Timestamp", "s", "1714558830")]
write("userreceipt", 1, [version(1), ("receipts", "o", [receipt, receipt])])

write("limitedattempts", 1, [version(1), ("LimitedAttemptID", "u", 1), ("AttemptsRemaining", "u", 2), ("HighestScore", "i", 40),
                             ("FirstAttempt", "i", 35), ("AllScores", "I", [35, 40]), ("TotalAttempts", "u", 2),
                             ("PurchaseMade", "b", True), ("ServerDate", "s", "01/01/2020"), ("RewardIDReadyToCollect", "u", 3)])

# Models that are stored only on the device have only a binary form.
given = [("PlayerID", "s", "AB12-CD34-EF56-7890")] + [(name, kind, "GPA.3301-2" if name == "TransactionID" else value) for name, kind, value in purchase]
start = [("PlayerID", "s", "AB12-CD34-EF56-7890"), ("NextProfileUpdateTime", "s", "05/02/2024 00:00:40"), ("HasSeenLeagueReveal", "b", True),
         ("AppForegroundSeconds", "l", 86_400), ("PreviousPlace", "i", 5), ("CompletedOnboardingStates", "S", []),
         ("LastMatchLogs", "s", "over 1\nover 2")]
avatar = [("UseSocialLoginAvatar", "b", False)]
end = [("RemoteDataSuccessfullySaved", "b", True), ("AccountDeleteDate", "s", NONE)]
latest = [("HasMigrationReward", "b", True), ("GivenPurchases", "o", [given]), ("HasToTellOfMove", "b", True), ("AsksAgainAboutDeletion", "b", False),
          ("PreviousPlaceWeek", "s", "2024-05-06 00:00:00"), ("HasSearchedForSave", "b", True)]
write("localplayer", 1, [version(1)] + start + avatar + end, has_json=False)
write("localplayer", 2, [version(2)] + start + avatar + end + [("LevelUnlockRevealID", "u", 4)], has_json=False)
for number, count in ((3, 0), (4, 1), (5, 2), (6, 4), (7, 5), (8, 6)):
    write("localplayer", number, [version(number)] + start + end + latest[:count], has_json=False)
settings = [("PlayingSounds", "b", True), ("PlayingVibrations", "b", False), ("CurrentLanguageIndex", "i", 1)]
for number, count in ((1, 2), (2, 2), (3, 3)):
    write("settings", number, [version(number)] + settings[:count], has_json=False)
write("localshop", 1, [version(1), ("NumberOfRewardOffers", "i", 1), ("RewardOfferID", "u", 2), ("RewardOfferEndUtcTime", "s", "05/03/2024 10:00:00"),
                       ("PurchasedBundles", "U", [99528]), ("LastBundleUpsellOrder", "u", 3),
                       ("NextUpsellTime", "s", "05/01/2024 12:05:00")], has_json=False)
write("localshop", 2, [version(2)], has_json=False)
