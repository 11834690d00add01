#!/usr/bin/env python3
"""Writes the data tables of both editions, the remote tables, and the keys of all assets (make_asset_maps.py).

    tools/make_tables.py

Most names and texts come from tools/tables/words.py, numbers from tools/tables/balance.py. Each row is a line, so that a diff is readable.
If names or numbers are inconsistent, prints the error and writes no tables.
"""
import datetime
import itertools
import json
import math
import pathlib
import re
import sys

import make_asset_maps
import make_bowling_flights
import usage
from tables import balance, words
from tables.words import EVENT_BATTER, both

CONTENT = pathlib.Path(__file__).resolve().parent.parent / "content"
SETTINGS = dict(line.split(" = ") for line in (CONTENT.parent / "config/editions.conf").read_text().splitlines() if " = " in line)
STANDARD, PARTNER = (SETTINGS[f"edition.{edition}.store.application_id"] + "." for edition in ("standard", "partner"))  # prefixes of product IDs
LEVELS = range(1, 14)
TABLES = {}  # rows by file; `save` writes them after all checks


def add_table(folder, key, rows):
    TABLES[CONTENT / folder / f"{key}.json"] = list(rows)


def stored(path):
    return json.loads(path.read_text()) if path.exists() else []


# ---- dates: tables contain texts such as 30/06/2027, balance.py contains texts such as 2027-06-30

def text_of(day):
    return day.strftime("%d/%m/%Y")


def day_of(text):
    return datetime.datetime.strptime(text, "%d/%m/%Y").date()


def iso_day(text):
    return datetime.date.fromisoformat(text)


# ---- checks: each ends the program with an error if the new rows of a table are inconsistent

def check_unique(path, rows, what):
    """Checks that no two rows have the same value of `what`."""
    seen = {}
    for row in rows:
        if seen.setdefault(row[what], row) is not row:
            sys.exit(f"{path}: {what} {row[what]} is used twice, by {seen[row[what]]['ID']} and {row['ID']}")


def check_nothing_is_deleted(path, rows):
    """Checks that no row would be deleted: saves may contain its ID, and rows of a schedule may have been written by hand."""
    kept = {row["ID"] for row in rows}
    gone = [row for row in stored(path) if row["ID"] not in kept]
    if gone:
        hint = ("Add your own cups and events to OWN_CUPS or OWN_EVENTS in balance.py. Delete rows of ended cups and events by hand, but keep them for some months, "
                "because players may not have collected their kit bags yet.") if path.stem in ("campaign", "limitedAttemptMetaData") else "Saves may contain their IDs."
        sys.exit(f"{path}: this would delete {len(gone)} of its rows, first {json.dumps(gone[0], ensure_ascii=False)[:120]}...\n{hint}")


def check_no_overlap(path, rows, start, end):
    """Checks that rows don't overlap. A save knows only one cup and one event, and would lose its progress at each change."""
    for row, after in itertools.pairwise(sorted(rows, key=lambda row: day_of(row[start]))):
        if day_of(after[start]) < day_of(row[end]):
            sys.exit(f"{path}: {row['ID']} lasts until {row[end]}, but {after['ID']} begins on {after[start]}")


def check_begun_cups(path, cups, levels):
    """Checks that no cup that has begun gets other dates or targets: players would lose runs, or be promised a bag that they already have."""
    begun = {cup["ID"]: cup["Name"] for cup in stored(path) if day_of(cup["StartDate"]) <= datetime.date.today()}
    for file, rows, cup_of, fixed in ((path, cups, "ID", ("StartDate", "EndDate", "RewardCollectionEndDate")),
                                      (path.with_name("campaignLevels.json"), levels, "CampaignId", ("Target", "RewardBoxType"))):
        before, after = ({row["ID"]: [row[key] for key in fixed] for row in table if row[cup_of] in begun} for table in (stored(file), rows))
        if before != after:
            changed = next(row for row in [*rows, *stored(file)] if before.get(row["ID"]) != after.get(row["ID"]) and row[cup_of] in begun)
            sys.exit(f"{file}: {begun[changed[cup_of]]} has begun, so these can't change any more: {', '.join(fixed)}")


def check_events(path, events):
    for event in events:
        if day_of(event["HardEndDateString"]) <= day_of(event["SoftEndDateString"]):
            sys.exit(f"{path}: {event['ID']} must end (HardEndDateString) after {event['SoftEndDateString']}, because tickets promise 24 more hours")
        for level in ("BowlerLevel", "BatterLevel"):
            if not 1 <= event[level] <= 10:
                sys.exit(f"{path}: {event['ID']} needs a {level} from 1 to 10, not {event[level]}")


def check_trophies(path, stadiums):
    """Checks that no stadium gives fewer trophies than before: players would lose the others at the next start."""
    most = {row["ID"]: row["MaxTrophies"] for row in stored(path)}
    for row in stadiums:
        if row["MaxTrophies"] < most.get(row["ID"], 0):
            sys.exit(f"{path}: the maximum of trophies at stadium {row['ID']} can't be lowered from {most[row['ID']]} to {row['MaxTrophies']}")


def check_constants(path, rows):
    """Checks the constants that ask players to update the game or to move to the other edition."""
    values, before = ({row["Name"]: row["Data"] for row in table} for table in (rows, stored(path)))
    app = re.search(r"^app\.version = (.*)$", (CONTENT.parent / "config/local.conf").read_text(), re.M)[1]
    for name in ("minimum_supported_build", "minimum_recommended_build"):
        if not re.fullmatch(r"\d+\.\d+\.\d+", values[name]):
            sys.exit(f"{path}: {name} must be a version such as 1.7.0, not {values[name]}")
        if [int(part) for part in values[name].split(".")] > [int(part) for part in app.split(".")]:
            sys.exit(f"{path}: {name} {values[name]} is above app.version {app}, so players would be asked for an update that doesn't exist")
    try:
        end = day_of(values["migration_end_date"])
    except ValueError:
        sys.exit(f"{path}: migration_end_date must be a date such as 30/06/2027, not {values['migration_end_date']}")
    begins = values["migration_active"] == "TRUE" and before.get("migration_active") != "TRUE"
    if begins and end < datetime.date.today():
        sys.exit(f"{path}: migration_active also needs a new migration_end_date, because after {text_of(end)} no player can start this edition")


def check_cup_names(cups):
    """Checks that each cup has a name in both languages, and a flag for the menu."""
    flags = (CONTENT / "templates/Parts/CampaignMark.txt").read_text()
    for name in dict.fromkeys(cup["Name"] for cup in cups):
        lacking = [f"content/texts/{language}.txt: {name} = ..." for language in ("en", "hi") if f"\n{name} = " not in (CONTENT / f"texts/{language}.txt").read_text()]
        if f" elementName = {name}\n" not in flags or f"\n  + {name}\n" not in flags:
            lacking.append("content/templates/Parts/CampaignMark.txt: its flag: an entry in the list, and a child as for the other cups")
        if lacking:
            sys.exit(f"{name} is a new cup. These are missing:\n  " + "\n  ".join(lacking))


def check_cricketers(cards):
    """Checks that each card has a cricketer, and that each cricketer has a different shirt number."""
    path = CONTENT / "data/Figures/Cards.txt"
    players = [dict(re.findall(r"(\w+) = (.*)", player)) for player in path.read_text().split("\n  -\n")[1:]]
    numbers, owners = {player["Card"]: player.get("Number") for player in players}, {}
    for card in (str(card["ID"]) for card in cards):
        if card not in numbers:
            sys.exit(f"{path}: card {card} has no cricketer")
        if owners.setdefault(numbers[card], card) != card:
            sys.exit(f"{path}: card {card} has the same Number as card {owners[numbers[card]]}")


def warn_about_missing_files():
    """Warns about missing images of cards, and about missing files of open stadiums, without which no match can begin there."""
    for card, *_ in all_cards():
        if not (CONTENT / f"pictures/Miscellaneous/CardSprites/CollectedCardVisual/card_bat_{card:02}.png").exists():
            print(f"Card {card} shows a ball until tools/make_card_pictures.py {card} has made its image")
    for order in range(1, balance.ACTIVE_STADIUMS + 1):
        for file, what in ((f"data/Stadiums/Level_{order}.txt", "is its ground"), (f"scenes/Levels/Level_{order}.txt", "is what a match opens"),
                           (f"pictures/Stadiums/Card{order:02}.jpg", "is for the stadium choice: run tools/take_pictures")):
            if not (CONTENT / file).exists():
                print(f"Stadium {order} is open but lacks content/{file}, which {what}")


def check_tables():
    for path, rows in TABLES.items():
        check_unique(path, rows, "ID")
        if path.stem == "CardCharacters_Game":
            check_unique(path, rows, "CardVisualCollected")
            check_cricketers(rows)
        if path.parent.parent.name == "remote":
            if path.stem != "boxCurrency":  # no save contains the ID of a price
                check_nothing_is_deleted(path, rows)
            if path.stem == "campaign":
                check_cup_names(rows)
                check_no_overlap(path, rows, "StartDate", "EndDate")
                check_begun_cups(path, rows, TABLES[path.with_name("campaignLevels.json")])
            if path.stem == "stadiums":
                check_trophies(path, rows)
            if path.stem == "constants":
                check_constants(path, rows)
            if path.stem == "limitedAttemptMetaData":
                check_events(path, rows)
                check_no_overlap(path, rows, "PreviewDateString", "HardEndDateString")


def save():
    for path, rows in TABLES.items():
        path.parent.mkdir(parents=True, exist_ok=True)
        lines = ",\n".join(json.dumps(row, ensure_ascii=False, separators=(", ", ": ")) for row in rows)
        path.write_text(f"[\n{lines}\n]\n")


# ---- numbers

def nice(value):
    """Rounds down to two significant digits, so that amounts are easy to read."""
    value = round(value)
    step = 10 ** max(0, len(str(value)) - 2)
    return value // step * step


def entry_fee(order):
    return balance.LADDER[order - 1][3]


def growth(order, power):
    return (entry_fee(order) / entry_fee(1)) ** power


def coins_at(order, power):
    """Factor for the coins in a bag, relative to the first stadium."""
    return growth(order, power) * (balance.COIN_BONUS if order > 1 else 1)


# ---- stadiums, bags and rewards

def stadiums():
    for i, (unlock, overs, crown, fee, most, win, loss, search, (fallback, latest, none), coins) in enumerate(balance.LADDER):
        yield {"Order": i + 1, "_Name": both(*words.STADIUMS[i]), "StadiumActive": i < balance.ACTIVE_STADIUMS, "TrophyUnlock": unlock,
               "BestOf": overs, "CrownBag": crown, "EntryFee": fee, "Prize": 2 * fee, "MaxTrophies": most, "TrophiesWin": win,
               "TrophiesLoss": loss, "ShowHitAssistOnStadium": i == 0, "SearchRangeAbove": search, "SearchRangeBelow": search,
               "BotFallbackMin": fallback, "BotFallbackMax": latest, "NoOpponentMin": none, "NoOpponentMax": none, "RewardedPrize": coins,
               "WinRateMinPercentage": 0, "WinRateMaxPercentage": 100, "WinStreakBuster": 9999, "LossStreakBuster": 9999, "ID": i + 1}


def live_stadiums():
    """Like the built-in stadiums, but with short searches, which always find at least a recorded opponent, with more coins for a video at later stadiums,
    and with the white line also at the second stadium."""
    for i, row in enumerate(stadiums()):
        shortest, longest = balance.LIVE_SEARCH[i >= 3]
        yield {**row, "ShowHitAssistOnStadium": i < 2, "BotFallbackMin": shortest, "BotFallbackMax": longest,
               "NoOpponentMin": longest, "NoOpponentMax": longest, "RewardedPrize": live_reward(i + 1, row["RewardedPrize"])}


def bag(kind, order, content, name, **more):
    (low, high), gems, total, rare, epic = content
    minutes, per_gem = balance.UNLOCK.get(kind, (0, 0))
    style = f"bigshot{kind - 9}" if 10 <= kind <= 14 else "default"
    return {"BoxType": kind, "_BoxName": name, "BoxSkin": "", "LevelOrder": order, "MinSoftCurrency": low, "MaxSoftCurrency": high,
            "MinHardCurrency": gems[0], "MaxHardCurrency": gems[1], "Total": total, "TotalRare": rare, "TotalEpic": epic,
            "UnlockMinutes": float(minutes), "UnlockMinutesPerUnitCost": float(per_gem), "Style": style, **more}


def content_at(kind, order):
    (low, high), gems, total, rare, epic = balance.BAGS[kind]
    more = 1 + balance.CARD_GROWTH * (order - 1)
    if order > 1:
        coins = coins_at(order, balance.COIN_GROWTH if kind else balance.FREE_COIN_GROWTH)
        low, high = nice(low * coins), nice(high * coins)
    return (low, high), gems, int(total * more), int(rare * more), int(epic * more)


def bag_id(kind, order):
    """The ID of a bag of the kinds 0 to 6."""
    return kind * 10 + order if order <= 10 else 1000 + kind * 10 + order  # kind * 10 + 11 belongs to the next kind


def boxes():
    rows = []
    for kind in range(7):
        for order in LEVELS:
            rows.append(bag(kind, order, content_at(kind, order), both(*words.BOXES[kind]), ID=bag_id(kind, order)))
    for identity, (kind, order, coins, gems, total, rare, epic) in zip(range(71, 76), balance.STARTER_BAGS):
        rows.append(bag(kind, order, (coins, gems, total, rare, epic), both(*words.BOXES[kind]), ID=identity))
    for kind in range(10, 15):
        for order in LEVELS:  # a 14th stadium needs IDs from another range, because saves may contain these
            rows.append(bag(kind, order, content_at(kind, order), both(*words.BOXES[kind]), ID=2000 + (kind - 10) * 13 + order - 1))
    return rows


def live_boxes():
    """Like the built-in bags, but with shorter waits, and with a number of cards in Elite Bags that fits their price."""
    rows, (elite, king) = boxes(), (balance.BAG_GEMS[kind] for kind in (3, 4))
    kings = {row["LevelOrder"]: row for row in rows if row["BoxType"] == 4}
    for row in rows:
        if row["BoxType"] == 3:
            order = row["LevelOrder"]
            sold = min(order, len(elite), len(king)) - 1  # bags of inactive stadiums have no price yet
            share = elite[sold] / king[sold] * balance.LIVE_ELITE_CARDS
            row.update((key, round(kings[order][key] * share)) for key in ("Total", "TotalRare", "TotalEpic"))
        yield {**row, "UnlockMinutes": float(balance.LIVE_UNLOCK.get(row["BoxType"], row["UnlockMinutes"]))}


def campaign_boxes(card_growth=balance.CAMPAIGN_BAG_GROWTH, most=balance.CAMPAIGN_BAG_MOST, has_hindi_names=True):
    identity = 10520
    most_cards, most_rare, most_epic = most
    for i, ((name, hindi), (coins, gems, total, rare, epic)) in enumerate(zip(words.CAMPAIGN_BOXES, balance.CAMPAIGN_BAGS)):
        additional = balance.CAMPAIGN_LAST_BAG if i == len(balance.CAMPAIGN_BAGS) - 1 else 0
        for order in LEVELS:
            low, more = coins * coins_at(order, balance.COIN_GROWTH), 1 + card_growth * (order - 1)
            content = ((nice(low), nice(low * 1.3)), gems, min(most_cards, round(total * more) + additional),
                       min(most_rare, round(rare * more)), min(most_epic, int(epic * more)))
            yield bag(15 + i, order, content, both(name, hindi) if has_hindi_names else name, BoxSkin=words.key(name), Style="lantern", ID=identity)
            identity += 1


LEAGUE_PLACES = ("PrizeOne", "PrizeTwo", "PrizeThree", "PrizeFour", "PrizeElevenToFifteen", "PrizeSixteenToTwenty")


def leagues():
    names = ["Beginner", "Rookie", "Rookie II", "Rookie III", "Pro", "Pro II", "Pro III", "Expert", "Expert II", "Expert III", "Master", "Master II",
             "Master III"]
    for i, (name, row) in enumerate(zip(names, balance.LEAGUES), 1):
        first, _, numeral = name.partition(" ")
        yield dict(zip(("_Name", "Bonus", "Promotion", "Relegation", *LEAGUE_PLACES, "ID"), (both(name, f"{words.LEAGUES[first]} {numeral}".strip()), *row, i)))


def free_rewards():
    cooldown, reset = balance.REWARD_MINUTES
    for i, (free, first, second, gems) in enumerate(balance.FREE_REWARDS, 1):
        yield {"LevelNumber": i, "FreeRewardType": "SoftCurrency", "FreeRewardValue": free, "FreeRewardCooldown": cooldown, "StackReset": reset,
               "Stack1Type": "SoftCurrency", "Stack1Value": str(first), "Stack2Type": "SoftCurrency", "Stack2Value": str(second),
               "Stack3Type": "KitBag", "Stack3Value": "bag2", "Stack4Type": "HardCurrency", "Stack4Value": str(gems), "ID": i}


def live_reward(order, coins):
    return max(coins, int(entry_fee(order) * balance.LIVE_REWARD))


def live_free_rewards():
    for row in free_rewards():
        coins = {key: live_reward(row["LevelNumber"], int(row[key])) for key in ("FreeRewardValue", "Stack1Value", "Stack2Value")}
        yield {**row, **coins, "Stack1Value": str(coins["Stack1Value"]), "Stack2Value": str(coins["Stack2Value"])}


def live_leagues():
    """Replaces most bags by better ones. If two places in a row get the same kind, the lower one gets its bag from an earlier stadium."""
    for row, stadium in zip(leagues(), balance.LIVE_LEAGUE_STADIUMS):
        last = None
        for place, kind in zip(LEAGUE_PLACES, balance.LIVE_LEAGUE_BAGS):
            if row[place]:
                stadium -= kind == last
                last, row[place] = kind, bag_id(kind, stadium)
        yield row


# ---- cards

# Keys of the deliveries, by their identifiers without the last digit.
DELIVERY_KEYS = {delivery.identifier.rpartition("_")[0]: delivery.number for delivery in make_bowling_flights.read()}
# By type of bowler: name of the style, ID of the animation, and end of the name of the style's image.
BOWLING = {"FAST": ("FAST", "501", "fast"), "MEDIUM": ("MEDIUM", "502", "medium"), "SLOW": ("SLOW", "503", "slow"), "FINGER": ("SPIN", "504", "fingerspin"),
           "WRIST": ("SPIN", "505", "wristspin"), "INSWING": ("SWING", "501", "inswing"), "OUTSWING": ("SWING", "501", "outswing")}
STARTER_BOWLING = ["R SLOW", "R SLOW", "R SLOW", "R MEDIUM", "R MEDIUM", "R FINGER", "R FAST", "R OUTSWING"]
BATTING = ["POWERFUL", "ELEGANT", "CREATIVE", "STANDARD", "STANDARD", "STANDARD", "STANDARD", "STANDARD"]


def deliveries(arm, kind):
    """Returns eight keys for right-handed batters, then eight for left-handed batters."""
    speed, plan = balance.DELIVERIES[kind]
    arm = "RGHT" if arm == "R" else "LEFT"
    keys = []
    for hand in ("RGHT", "LEFT"):
        for ball in plan:
            form, length, line, side = ball.split()
            approach = "OVER" if side == "S" else "ARND"
            keys.append(DELIVERY_KEYS[f"{arm}_{approach}_{speed}_{form}_{length}_{line}_{hand}"])
    return keys


def all_cards():
    """Yields (id, category 0-7, name, rarity, stadium, batting hand, bowling)."""
    if any(len(cards) != 5 for cards in words.CARDS):
        sys.exit("words.py: each category of CARDS must keep its five cards, because saves contain their numbers. Add new cards to NEW_CARDS")
    for category, cards in enumerate(words.CARDS):
        yield category * 6 + 1, category, words.BEGINNER, "S", 1, "R", STARTER_BOWLING[category]
        for i, (name, hindi, rarity, stadium, hand, bowling) in enumerate(cards):
            yield category * 6 + 2 + i, category, (name, hindi), rarity, stadium, hand, bowling
    codes = [category[2] for category in words.CATEGORIES]
    for i, (code, name, hindi, rarity, stadium, hand, bowling) in enumerate(words.NEW_CARDS):
        if max(map(len, name.split())) > 9:
            sys.exit(f"words.py: {name} has a word of more than nine letters, which would be too small on the card")
        yield words.FIRST_NEW_CARD + i, codes.index(code), (name, hindi), rarity, stadium, hand, bowling
    yield EVENT_BATTER, 0, words.EVENT_BATTER_NAME, "E", 1, "R", "R SLOW"


def card_characters():
    for identity, category, name, rarity, stadium, hand, bowling in all_cards():
        arm, kind = bowling.split()
        label, animation, picture = BOWLING[kind]
        limit, first, base, increase = balance.STORE[rarity]
        batting = BATTING[category]
        number = 6 if identity == EVENT_BATTER else identity if identity >= words.FIRST_NEW_CARD else (identity - 1) % 6  # unique within the category
        yield {"_CardName": both(*name), "CardRarity": "CRES".index(rarity), "CardCategory": category + 1,
               "CategoryID": f"{words.CATEGORIES[category][2]}_{number}", "CardUnlockLevel": stadium,
               "BattingHand": "RL".index(hand), "_BattingStyle": both(batting, words.BATTING_STYLES[batting]), "BowlingHand": "RL".index(arm),
               "_BowlingStyle": both(label, words.BOWLING_STYLES[label]), "DeliveryIDs": deliveries(arm, kind), "SpecialBall1Desc": None,
               "SpecialBall2Desc": None, "BowlerAnimationID": animation, "BatterObjString": f"Batter_{identity}",
               "BowlerObjString": f"BowlerObj_{identity:02}", "CardVisualString": f"card_bat_{identity:02}",
               "BowlingStyleString": f"card_style_{picture}", "BattingStyleString": f"card_style_{batting.lower()}", "CardStoreLimit": limit,
               "CardStoreFirst": first, "CardStoreBase": base, "CardStoreIncrease": increase, "ID": identity}


def card_stats():
    for identity, category, _, rarity, stadium, *_ in all_cards():
        shares = balance.CATEGORIES[category]
        entries = []
        for level in range(1, 11):
            if rarity == "S":
                numbers, variation = balance.STARTER_SKILLS[category], 30
            else:
                low, high = balance.RARITIES[rarity][2]
                skill = (low + (high - low) * ((level - 1) / 9) ** balance.SKILL_CURVE) * (1 + balance.SKILL_GROWTH * (stadium - 1))
                numbers = tuple(max(1, min(100, round(skill * share))) for share in shares[:4])
                most = shares[4] if rarity == "E" else shares[4] - 10 if rarity == "R" else max(30, shares[4] - 20)
                # from 30 to the card's maximum, in steps of 10
                variation = 30 + (most - 30) * (level - 1) // 9 // 10 * 10
            power, timing, bowl, accuracy = numbers
            entries.append({"CardCharacterID": identity, "UpgradeLevel": level, "BattingPower": power, "BattingTiming": timing,
                            "BattingEffectiveness": (power + timing) / 2, "BowlingSkill": bowl, "BowlingAccuracy": accuracy,
                            "BowlingVariation": variation, "BowlingEffectiveness": round((bowl + accuracy) / 2 + variation / 3, 1)})
        yield {"Entries": entries, "ID": identity}


def card_upgrades():
    for identity, _, _, rarity, stadium, *_ in all_cards():
        if identity == EVENT_BATTER:
            continue
        copies, weight, _ = balance.RARITIES.get(rarity, ((0,) * 10, 0, None))
        coins, more = balance.UPGRADE_COINS.get(rarity, (0,) * 10), growth(stadium, balance.UPGRADE_GROWTH)
        yield {"Entries": [{"CardCharacterID": identity, "Level": level, "CardUpgrade": copies[level - 1],
                            "CardUpgradeCost": nice(coins[level - 1] * more), "CardProbability": weight}
                           for level in range(1, 11)], "ID": identity}


def categories():
    for i, (short, order, _, name, hindi, tip, tip_hindi) in enumerate(words.CATEGORIES, 1):
        yield {"_Name": both(name, hindi), "_ShortName": both(short, hindi), "_Description": both(name, hindi), "SortOrder": order,
               "_TipText": both(tip, tip_hindi), "ID": i}


def differentials():
    points = balance.DIFFERENCES
    usual_window = next(window for diff, window, _ in points if diff == 0)
    for i in range(61):
        diff = 30 - i
        (d0, w0, f0), (d1, w1, f1) = next((a, b) for a, b in zip(points, points[1:]) if b[0] <= diff <= a[0])
        share = (d0 - diff) / (d0 - d1)
        window, force = round(w0 + (w1 - w0) * share, 3), round(f0 + (f1 - f0) * share, 3)
        yield {"Diff": diff, "TimingValue": window, "TimingPerc": round(window / usual_window * 100), "ForceValue": force, "ForcePerc": round(force * 100), "ID": i}


# ---- the shop

def bundle(name, title, sash, description, kind, style, **more):
    row = {"BundleName": name, "_BundleTitle": title, "_CampaignLabel": "", "_CampaignDesc": description, "_SashMessage": sash, "Type": kind,
           "BundleStyle": style, "SoftCurrency": 0, "SoftCurrencyIndex": 0, "HardCurrency": 0, "HardCurrencyIndex": 0, "CardID": 0, "CardQuantity": 0,
           "CardIndex": 0, "KitBagType": 0, "KitBagIndex": 0, "ProductID": "", "BundleCampaignURL": "", "BundleCampaignMenuURL": ""}
    return {**row, **more}


def reward_offers(prefix):
    for i, (coins, gems, kind) in enumerate(balance.STADIUM_OFFERS):
        unlocked = min(i + 2, 12)  # agreed: stadium 12 has two offers, and stadium 13 has none
        name, hindi = words.STADIUMS[unlocked - 1]
        title = f"{name} Unlocked"
        text = both(f"You have unlocked {name}! \nTo celebrate, here is a great value deal.", f"{hindi} स्टेडियम खुल गया! \nइसी ख़ुशी में एक ऑफ़र।")
        yield {"AvailableMinutes": balance.STADIUM_OFFER_MINUTES, "StadiumUnlocked": unlocked,
               **bundle(title, both("REWARD OFFER", "इनामी ऑफ़र"), both("GREAT VALUE", "बढ़िया दाम"), text, 0, 1, SoftCurrency=coins, SoftCurrencyIndex=3,
                        HardCurrency=balance.PARTNER_OFFER_GEMS.get(unlocked, gems) if prefix == PARTNER else gems, HardCurrencyIndex=2,
                        KitBagType=kind, KitBagIndex=1, ProductID=f"{prefix}reward{i + 2}"),
               "BundleInstanceID": title, "ID": i + 1}


def live_reward_offers(prefix):
    """Several of these offers can be side by side in the shop, so each has the name of its stadium and a short text."""
    for row in reward_offers(prefix):
        name, hindi = words.STADIUMS[row["StadiumUnlocked"] - 1]
        yield {**row, "_BundleTitle": both(name.upper(), hindi),
               "_CampaignDesc": both(f"{name} is open!\nAn offer to celebrate.", f"{hindi} स्टेडियम खुल गया!\nइसी ख़ुशी में एक ऑफ़र।")}


def special_offer(identity, start, end, place, product, gems, bag_type, base):
    deal, hindi = words.DEALS[place]
    name = f"{deal}Bundle_{start.strftime('%b%y')}"
    return {"StartDateTimeString": text_of(start), "EndDateTimeString": text_of(end), "RepeatPurchase": False, "BundlePopupOrder": place + 1,
            "BundleGroupingID": f"deals_{start.strftime('%Y%m%d')}", "BaseGemsValue": base,
            **bundle(name, both(f"{deal.upper()} DEAL", f"{hindi} डील"), both("{value}% OFF!", "{value}% ज़्यादा फ़ायदा!"),
                     both("Only for a few days: gems and a kit bag.", "सिर्फ़ कुछ दिनों के लिए: रत्न और किट बैग।"), 1, 0, HardCurrency=gems,
                     HardCurrencyIndex=1, KitBagType=bag_type, KitBagIndex=2, ProductID=product),
            "BundleInstanceID": f"{name}_{text_of(end)}", "IsForSale": False, "ID": identity}


# Products of the four offers that are shown side by side.
DEAL_PRODUCTS = {STANDARD: [f"{STANDARD}bundle{i}" for i in (1, 2, 4, 5)], PARTNER: [f"{PARTNER}bundle{i}" for i in ("29", "_nonpur1", "_nonpur2", "_nonpur3")]}


def deals(ids, first, prefix):
    """Yields an offer for each ID: four at a time, one period after another. An offer ends at the beginning of its last day."""
    end = first
    for i, identity in enumerate(ids):
        period, place = divmod(i, len(balance.DEALS))
        if place == 0:
            start, end = end, end + datetime.timedelta(balance.DEAL_DAYS[period % len(balance.DEAL_DAYS)])
        yield special_offer(identity, start, end, place, DEAL_PRODUCTS[prefix][place], *balance.DEALS[place])


def live_deals(ids, first, prefix, pictures):
    """Once a month, one of the offers is a campaign: the same offer, with images from the address `pictures`. From LIVE_DEAL_PAIRS on, only two of the
    four offers are for sale at a time. The others keep their IDs, because saves contain the IDs."""
    month = None
    for i, offer in enumerate(deals(ids, first, prefix)):
        period, place = divmod(i, len(balance.DEALS))
        start = day_of(offer["StartDateTimeString"])
        if start >= iso_day(balance.LIVE_DEAL_PAIRS) and place % 2 != period % 2:
            continue
        # The value is what the player gets in addition, and can be more than 100 %, so "off" would be wrong.
        offer["_SashMessage"] = both("{value}% MORE!", "{value}% ज़्यादा फ़ायदा!")
        if place == 1 and start.month != month:
            offer |= {"BundleStyle": 2, "BundleCampaignURL": f"{pictures}/deal.png", "BundleCampaignMenuURL": f"{pictures}/deal_menu.png"}
            month = start.month
        yield offer


def box_currency():
    for kind, prices in balance.BAG_GEMS.items():
        if len(prices) < balance.ACTIVE_STADIUMS:
            sys.exit(f"balance.py: BAG_GEMS[{kind}] has no price for stadium {len(prices) + 1}")
    rows = [(kind, order, cost) for kind, prices in balance.BAG_GEMS.items() for order, cost in enumerate(prices, 1)]
    return [{"Type": kind, "StadiumLevelOrder": order, "Cost": cost, "Currency": 2, "IsActive": True, "ID": i} for i, (kind, order, cost) in enumerate(rows, 1)]


def live_box_currency():
    """A bag that is sold for coins, listed before the bags that are sold for gems."""
    (kind, costs), for_gems = balance.LIVE_COIN_BAG, box_currency()
    for order in range(1, balance.ACTIVE_STADIUMS + 1):
        cost = costs.get(order, entry_fee(order))
        yield {"Type": kind, "StadiumLevelOrder": order, "Cost": cost, "Currency": 0, "IsActive": True, "ID": len(for_gems) + order}
    yield from for_gems


def soft_currency():
    for i, (cost, quantity, discount) in enumerate(balance.COIN_PACKS, 1):
        yield {"Cost": cost, "Quantity": quantity, "Label": f"Soft {i}", "Discount": discount, "ID": i}


def hard_currency(prefix):
    for i, (quantity, label) in enumerate(zip(balance.GEM_PACKS, words.GEM_PACKS), 1):
        yield {"Quantity": quantity, "Label": both(*label), "ProductID": f"{prefix}hard{i}", "BestValue": i == 6, "MostPopular": i == 4, "ID": i}


def card_shop():
    return [{"TrophyMin": a, "TrophyMax": b, "StadiumLevel": level, "Cards": cards, "ID": i} for i, (a, b, level, cards) in enumerate(balance.CARD_SHOP, 1)]


# ---- campaigns and events

def campaign(identity, name, start, end, collect):
    return {"Name": name, "StartDate": start, "EndDate": end, "RewardCollectionEndDate": collect, "ID": identity}


def campaign_levels(first_id, campaign_id, targets, first_team):
    count, first_target, last_target = targets
    for i in range(count):
        share = (i / (count - 1)) ** balance.CAMPAIGN_CURVE
        target = round((first_target + (last_target - first_target) * share) / 50) * 50
        name, hindi = words.TEAMS[(i + first_team) % len(words.TEAMS)]
        box = i * len(words.CAMPAIGN_BOXES) // count
        yield {"CampaignId": campaign_id, "CampaignIndex": i + 1, "_Name": both(name, hindi), "Description": f"Score {target} runs to win the {name} kit bag!",
               "Target": target, "RewardBoxType": 15 + box, "RewardBoxSkin": words.key(words.CAMPAIGN_BOXES[box][0]),
               "Flag": "", "Character": words.key(name), "ID": first_id + i}


# The bowlers (categories 5 to 7) among the first cards. Later cards would change the bowlers of events that have begun.
EVENT_BOWLERS = [identity for identity, category, _, rarity, *_ in all_cards() if identity < words.FIRST_NEW_CARD and category >= 5 and rarity != "S"]


def faces(bowler):
    (name, hindi), style = next((card[2], card[6]) for card in all_cards() if card[0] == bowler)
    label = BOWLING[style.split()[1]][0]
    kind = "medium-pace" if label == "MEDIUM" else label.lower()
    return both(f"Face 15 balls from {kind} bowler {name}", f"{words.BOWLING_STYLES[label]} गेंदबाज़ {hindi} की 15 गेंदें खेलें")


def event(identity, preview, days, products, extra, targets):
    one_day = datetime.timedelta(1)
    bowler = EVENT_BOWLERS[identity * 7 % len(EVENT_BOWLERS)]
    return {"Title": "Big Shot", "_Description": faces(bowler),
            "PreviewDateString": text_of(preview), "StartDateString": text_of(preview + one_day), "SoftEndDateString": text_of(preview + days * one_day),
            "HardEndDateString": text_of(preview + (days + 1) * one_day), "StadiumID": 5, "RoundNumber": 1, "BallsPerRound": 15,
            "BowlerID": bowler, "BowlerLevel": 5, "BowlerDeliveryIndicies": list(balance.EVENT_BALLS[identity % len(balance.EVENT_BALLS)]),
            "BatterID": EVENT_BATTER, "BatterLevel": 5, "DefaultAttempts": 1,
            **{f"RewardTarget{i}": runs for i, runs in enumerate(targets, 1)}, **{f"RewardBox{i}": 9 + i for i in range(1, 6)},
            "ExtraAttempts1": extra[0], "ExtraAttempts2": extra[1], "ExtraAttemptsProductID1": products[0], "ExtraAttemptsProductID2": products[1],
            "ID": identity}


def events(ids, first, prefix, every=6, days=3, targets=balance.EVENT_TARGETS):
    products = [f"{prefix}limitedattempt{i}" for i in (1, 2, 3, 4)]
    special = balance.PARTNER_EXTRA_TRIES if prefix == PARTNER else {}
    for i, identity in enumerate(ids):
        extra = special.get(identity)
        yield event(identity, first + datetime.timedelta(every * i), days, products[2:] if extra else products[:2], extra or balance.EXTRA_TRIES, targets)


def constants(partner):
    host = "partner.webservice" if partner else "webservice"
    values = [("default_server", "room_service"), ("minimum_supported_build", "1.2.10"), ("minimum_recommended_build", "1.2.5"), ("global_refresh_seconds", "300"),
              ("league_refresh_seconds", "300"), ("minutes_for_upsell_popup", str(balance.UPSELL)), ("send_ghost_data", "TRUE"), ("hard_currency_starting_value", str(balance.FIRST_GEMS)),
              ("soft_currency_starting_value", str(balance.FIRST_COINS)), ("minimum_background_in_seconds_for_load", "30"), ("remove_bad_backup_save_files", "TRUE"),
              ("auto_retry_on_bad_backup_save_file", "TRUE"), ("trophy_count_for_hit_assist", "10"), ("win_rate_calc_matches_count", "40"),
              ("player_default_win_rate_percentage", "50"), ("account_deletion_ios", "TRUE"), ("account_deletion_android", "TRUE"),
              ("server_issues_retry_seconds", "30"), ("web_request_base_url_dev", f"http://dev.{host}.wendrock.example"),
              ("web_request_base_url_prod", f"https://{host}.wendrock.example"), ("web_request_host_name_dev", f"dev.{host}.wendrock.example"),
              ("web_request_host_name_prod", f"{host}.wendrock.example"), ("menu_background_url", ""), ("web_request_timeout", "10"),
              ("migration_active", "FALSE"), ("migration_end_date", "30/06/2024")]
    return [{"Name": name, "Data": data, "ID": i} for i, (name, data) in enumerate(values, 1)]


def live_constants(partner):
    for row in constants(partner):
        yield {**row, "Data": str(balance.LIVE_UPSELL)} if row["Name"] == "minutes_for_upsell_popup" else row


def advertising_constants():
    return [{"InterstitialAdTimer": 300, "InterstitialDuringMenus": False, "InterstitialAfterMatch": False, "InterstitialBackgroundReset": False,
             "RewardedVideoTimeOutTimeInSeconds": 15, "PurchaseDisablesAds": True, "PurchaseDisablesAdsText": False, "ExtraDailyBonusLimit": 199,
             "ExtraDailyBonusAmount": 50, "CanSpeedUpKitBag": True, "SpeedUpTimeInMinutes": balance.VIDEO_SPEED_UP, "SpeedUpTimeLimit": 9999,
             "ShowDailyBonus": False, "ShowStack": True, "ID": 0}]


def live_advertising_constants():
    return [{**row, "ExtraDailyBonusLimit": balance.LIVE_COIN_VIDEOS, "ShowDailyBonus": True} for row in advertising_constants()]


def built_in():
    both_editions = {
        "stadiums": stadiums(), "boxes": boxes(), "softCurrency": soft_currency(), "boxCurrency": box_currency(), "cardShop": card_shop(),
        "boxCycles": [{"BoxType": kind, "ID": i} for i, kind in enumerate(balance.BAG_CYCLE, 1)],
        "tips": [{"_TipText": both(english, hindi), "MinLevel": low, "MaxLevel": high or balance.ACTIVE_STADIUMS, "ID": i} for i, (low, high, english, hindi) in enumerate(words.TIPS, 1)],
        "differentials": differentials(), "leagues": leagues(), "freeRewardsMetaData": free_rewards(),
        "localNotifications": [{"_Title": both(title, title_hindi), "_Description": both(text, text_hindi), "Delay": delay, "CancelOnReturn": cancel, "ID": i}
                               for i, (delay, cancel, title, title_hindi, text, text_hindi) in enumerate(words.NOTIFICATIONS)],
        "gachaConstants": [{"FreeRefreshTimeInMinutes": balance.FREE_BAG, "MaxRoundsGachasCanCollect": balance.CROWN_BAGS, "ID": 0}],
        "advertisingConstants": advertising_constants(),
        "rateGamePrompts": [{"StoreID": "default", "VersionID": "0.0.0", "IsActive": True, "TotalWinsBeforeShowing": [2, 4, 6], "ID": 0}],
        "cardCharacters": card_characters(), "cardCharacterStatsData": card_stats(), "cardCharacterUpgrades": card_upgrades(),
        "cardCharacterCategoryMetaData": categories(),
    }
    for key, rows in both_editions.items():
        add_table("tables/standard", key, rows)

    cups = [campaign(1, words.CUPS[0], "12/10/2023", "19/11/2023", "1/12/2023"), campaign(2, words.CUPS[1], "01/02/2024", "17/03/2024", "24/03/2024"),
            campaign(3, words.CUPS[2], "22/03/2024", "30/06/2024", "07/07/2024"), campaign(4, words.CUPS[3], "01/10/2024", "05/11/2024", "12/11/2024")]
    levels = [row for identity, first, targets, first_team in zip((1, 2, 3, 4), (1, 11, 21, 41), balance.CAMPAIGN_TARGETS, (0, 5, 0, 10))
              for row in campaign_levels(first, identity, targets, first_team)]
    for folder, prefix in (("standard", STANDARD), ("partner", PARTNER)):
        partner = prefix == PARTNER
        tables = f"tables/{folder}"
        add_table(tables, "constants", constants(partner))
        add_table(tables, "hardCurrency", hard_currency(prefix))
        add_table(tables, "rewardOffers", reward_offers(prefix))
        add_table(tables, "campaignBoxes", campaign_boxes(has_hindi_names=partner))  # agreed: only English names in the standard edition
        # Agreed: the standard edition has the levels of a fourth cup that it lacks, and the partner's edition has only these levels.
        add_table(tables, "campaign", cups if partner else cups[:3])
        add_table(tables, "campaignLevels", [row for row in levels if row["CampaignId"] == 4] if partner else levels)
        if partner:
            add_table(tables, "limitedAttemptMetaData", events(range(32, 92), iso_day("2024-11-08"), prefix))
            add_table(tables, "specialOffers", deals(range(98382, 98412), iso_day("2024-07-22"), prefix))
        else:
            add_table(tables, "limitedAttemptMetaData", events(range(1, 92), iso_day("2024-04-10"), prefix))
            add_table(tables, "specialOffers", deals([*range(99428, 99440), *range(99540, 99628)], iso_day("2024-07-19"), prefix))


def view_tables():
    """Image, skin and template of each row, mostly as numbers of the generated asset keys."""
    sprites = "Miscellaneous/CardSprites"
    batters, bowlers, pictures, styles = (make_asset_maps.names_in(folder).index for folder in (
        "Game/Batter/Characters", "Game/Bowler/BowlerCharacters", f"{sprites}/CollectedCardVisual", f"{sprites}/CardStyles"))
    add_table("tables/view", "Stadiums_Game", [{"Level": i - 1 if i <= balance.ACTIVE_STADIUMS else 0, "ID": i} for i in LEVELS])
    add_table("tables/view", "Boxes_Game", [{"AnimationSkinName": "", "boxVisualType": row["BoxType"], "ID": row["ID"]} for row in boxes()])
    add_table("tables/view", "CampaignBoxes_Game", [{"AnimationSkinName": row["BoxSkin"], "boxVisualType": row["BoxType"], "ID": row["ID"]} for row in campaign_boxes()])
    add_table("tables/view", "CardCharacters_Game", [
        {"BowlerCharacter": bowlers(card["BowlerObjString"]), "BatterCharacter": batters(card["BatterObjString"]),
         "CardVisualCollected": pictures(card["CardVisualString"]), "BowlingStyle": styles(card["BowlingStyleString"]),
         "BattingStyle": styles(card["BattingStyleString"]), "ID": card["ID"]} for card in card_characters()])
    add_table("tables/view", "BotSkills_Game", [{"ID": i} for i in (*range(19), 20, 21)])  # agreed, although nothing reads this table. It has no row 19


def with_own(rows, own, begins):
    """Yields the scheduled rows, with the changes from OWN_CUPS or OWN_EVENTS."""
    own = dict(own)
    for row in rows:
        changes = own.pop(day_of(row[begins]).isoformat(), {})
        if changes.keys() - row.keys():
            sys.exit(f"balance.py: {', '.join(changes.keys() - row.keys())} must be one of {', '.join(row)}")
        yield {**row, **changes}
    if own:
        sys.exit(f"balance.py: nothing begins on {', '.join(own)}. {begins} in content/remote lists the days")


def scheduled_cups(first, last):
    """Yields the cups from the first to the last day, one after another, with their `Targets`."""
    start, number = first, 0
    while start < last:
        _, length, targets = [row for row in balance.LIVE_CUPS if iso_day(row[0]) <= start][-1]
        end = start + datetime.timedelta(length)
        cup = campaign(start.toordinal() * 1000, words.CUPS[number % len(words.CUPS)], text_of(start), text_of(end), text_of(end + datetime.timedelta(7)))
        yield {**cup, "Targets": targets[number % len(targets)]}
        start, number = end, number + 1


def remote():
    """The remote tables, with a schedule of events, offers and campaigns without gaps."""
    first, days = iso_day(balance.SCHEDULE[0]), balance.SCHEDULE[1]
    ids = first.toordinal() * 1000  # saves contain these ids, so never reuse one
    cups = list(with_own(scheduled_cups(first, first + datetime.timedelta(days)), balance.OWN_CUPS, "StartDate"))
    levels = []
    for i, cup in enumerate(cups):
        targets = cup.pop("Targets")  # the table of cups has no such column
        levels += campaign_levels(cup["ID"], cup["ID"], targets, i * 3)
    own_events = {start: {**({"_Description": faces(row["BowlerID"])} if "BowlerID" in row else {}), **row} for start, row in balance.OWN_EVENTS.items()}
    event_days = 5  # an event begins every five days
    event_ids = range(ids, ids + days // event_days + 2)
    deal_periods = math.ceil(days * len(balance.DEAL_DAYS) / sum(balance.DEAL_DAYS))
    deal_ids = range(ids, ids + deal_periods * len(balance.DEALS))
    for folder, host, prefix in (("standard", "webservice", STANDARD), ("partner", "partner.webservice", PARTNER)):
        target, is_partner = f"remote/{folder}", prefix == PARTNER
        add_table(target, "campaign", cups)
        add_table(target, "campaignLevels", levels)
        # The first event begins a day before the schedule. Another day would move all events, also those that players have begun.
        planned = events(event_ids, first - datetime.timedelta(2), prefix, every=event_days, days=4, targets=balance.LIVE_EVENT_TARGETS)
        add_table(target, "limitedAttemptMetaData", with_own(planned, own_events, "StartDateString"))
        add_table(target, "stadiums", live_stadiums())
        add_table(target, "constants", live_constants(is_partner))
        add_table(target, "boxes", live_boxes())
        add_table(target, "campaignBoxes", campaign_boxes(balance.LIVE_CAMPAIGN_BAG_GROWTH, (math.inf,) * 3))
        add_table(target, "boxCurrency", live_box_currency())
        add_table(target, "rewardOffers", live_reward_offers(prefix))
        add_table(target, "leagues", live_leagues())
        add_table(target, "freeRewardsMetaData", live_free_rewards())
        add_table(target, "advertisingConstants", live_advertising_constants())
        add_table(target, "specialOffers", live_deals(deal_ids, first, prefix, f"https://{host}.wendrock.example/pictures"))


if __name__ == "__main__":
    usage.arguments(__doc__).parse_args()
    built_in()
    view_tables()
    remote()
    check_tables()
    save()
    warn_about_missing_files()
    make_asset_maps.main()
