#!/usr/bin/env python3
"""Simulates players' progress with the current tables: how long they stay at each stadium, and with which coins and cards.

    tools/simulate_ladder.py [DAYS] [PLAYERS]    180 days and 40 players by default

Prints medians of players who win 50, 65 and 80 % of their matches, like robots whose taps vary by 100, 60 and 30 ms. They play three times a day, spend only
coins and gems that they have earned, and watch a few videos. Rewards of leagues, cups and events aren't included. To try other numbers, change
tools/tables/balance.py, run tools/make_tables.py, and run this again. `tools/careers` plays real matches instead, which takes a hundred times as long.
"""
import json
import pathlib
import random
import statistics

import usage
from tables.words import EVENT_BATTER

CONTENT = pathlib.Path(__file__).resolve().parent.parent / "content"
VISITS = (8 * 60, 13 * 60, 20 * 60)  # minutes of the day
MATCHES_A_VISIT = 5
VIDEOS_A_VISIT = 1                   # videos for the free rewards in the menu
FEES_KEPT = 2                        # entry fees that a player keeps when he buys
FIRST_MATCHES = 200                  # number of matches in which a player should often get a better card
SLOTS = 4                            # for won bags
STARTER, COMMON, RARE, EPIC = 3, 0, 1, 2


def table(name):
    """Returns the table's rows for the live game, or the built-in rows if the live game has no such table."""
    served = CONTENT / f"remote/standard/{name}.json"
    return json.loads((served if served.exists() else CONTENT / f"tables/standard/{name}.json").read_text())


STADIUMS = [row for row in table("stadiums") if row["StadiumActive"]]
BAGS = {(row["BoxType"], row["LevelOrder"]): row for row in table("boxes")}  # by kind (listed in tables/balance.py) and stadium
CARDS = {row["ID"]: row for row in table("cardCharacters") if row["ID"] != EVENT_BATTER}
UPGRADES = {row["ID"]: row["Entries"] for row in table("cardCharacterUpgrades")}
SKILL = {row["ID"]: [sum(entry[key] for key in ("BattingPower", "BattingTiming", "BowlingSkill", "BowlingAccuracy")) / 4 for entry in row["Entries"]]
         for row in table("cardCharacterStatsData")}
BAGS_FOR_COINS = {row["StadiumLevelOrder"]: row for row in table("boxCurrency") if row["Currency"] == 0}
CYCLE = [row["BoxType"] for row in table("boxCycles")]
FREE = table("freeRewardsMetaData")
CONSTANTS = {row["Name"]: row["Data"] for row in table("constants")}
BAG_RULES = table("gachaConstants")[0]
FREE_BAG_MINUTES, CROWN_BAGS_A_DAY = BAG_RULES["FreeRefreshTimeInMinutes"], BAG_RULES["MaxRoundsGachasCanCollect"]


class Player:
    def __init__(self, wins, chance):
        """`wins`: share of his matches that the player wins. `chance`: source of random numbers."""
        self.wins, self.chance = wins, chance
        self.now = 0  # minutes since his first match
        self.coins, self.gems = int(CONSTANTS["soft_currency_starting_value"]), int(CONSTANTS["hard_currency_starting_value"])
        self.earned, self.highest = [0] * len(STADIUMS), 1  # trophies by stadium, number of the highest open stadium
        starters = [card for card, row in CARDS.items() if row["CardRarity"] == STARTER]
        self.level, self.copies = dict.fromkeys(starters, 1), dict.fromkeys(starters, 1)  # by card
        self.slots, self.cycle = [], []  # [bag, time at which it can be opened; None: not started]; kinds of the next won bags
        self.rounds, self.crowns = 0, 0  # won overs for the next Crown Bag, and Crown Bags opened today
        self.next_free, self.video = 15, 0  # time of the next free bag, number of the last video
        self.played, self.won = 0, 0
        self.visited_at, self.upgraded_at = 0, -1  # `played` at the beginning of the visit, and at the last upgrade
        # Results.
        self.at = [dict(matches=0, upgrades=0, bags=0, day=None) for _ in STADIUMS]
        self.at[0]["day"] = 0
        self.visits_without_upgrade = 0  # in the first matches
        self.full, self.broke, self.bought = 0, 0, 0  # matches that ended with full slots, videos needed for an entry fee, bags for coins
        self.free_coins, self.played_coins = 0, 0  # coins without a match; coins from matches and their bags, minus entry fees and bought bags
        self.complete = None  # the day on which all cards have reached the highest level
        self.weeks, self.upgrades = [], []  # by week: coins won in matches (they decide the place in the league), and number of upgrades

    def add_free_coins(self, coins):
        self.coins += coins
        self.free_coins += coins

    def add_played_coins(self, coins):
        self.coins += coins
        self.played_coins += coins

    # ---- bags

    def pick(self, candidates):
        weights = [UPGRADES[card][self.level.get(card, 1) - 1]["CardProbability"] for card in candidates]
        return self.chance.choices(candidates, weights)[0] if sum(weights) else None

    def open(self, bag, free=False):
        coins = self.chance.randrange(bag["MinSoftCurrency"], max(bag["MaxSoftCurrency"], bag["MinSoftCurrency"] + 1))
        self.add_free_coins(coins) if free else self.add_played_coins(coins)
        self.gems += self.chance.randrange(bag["MinHardCurrency"], max(bag["MaxHardCurrency"], bag["MinHardCurrency"] + 1))
        self.at[self.highest - 1]["bags"] += 1
        counts = {COMMON: 0, RARE: bag["TotalRare"], EPIC: bag["TotalEpic"]}
        for _ in range(bag["Total"] - bag["TotalRare"] - bag["TotalEpic"]):
            luck = self.chance.randrange(100)  # 1 % epic, 4 % rare
            counts[EPIC if luck == 0 else RARE if luck < 5 else COMMON] += 1
        for rarity, count in counts.items():
            if count:
                self.take(rarity, count)

    def take(self, rarity, count):
        """A bag has one new common card at most, as a single copy. As in the game, the cards chosen after it are cards that the player has, of any rarity."""
        candidates = [i for i, card in CARDS.items() if card["CardRarity"] == rarity and card["CardUnlockLevel"] <= self.highest]
        picks, wanted, is_new = [], 1 + (count >= 20) + (count >= 70), False  # `wanted`: number of different cards
        while candidates and len(picks) < wanted:
            card = self.pick(candidates)
            if card is None:
                break
            picks.append(card)
            candidates.remove(card)
            if rarity == COMMON and card not in self.level and not is_new:
                is_new, wanted = True, wanted + 1
                candidates = [owned for owned in self.level if owned not in picks]
        shares = dict.fromkeys(picks, 1)
        sharing = [card for card in picks if rarity != COMMON or card in self.level]
        rest = count - len(picks)
        self.chance.shuffle(sharing)
        for i, card in enumerate(sharing):
            share = rest if i == len(sharing) - 1 or rest <= 0 else self.chance.randrange(rest)
            shares[card] += share
            rest -= share
        for card, share in shares.items():
            self.level.setdefault(card, 1)
            self.copies[card] = self.copies.get(card, 0) + share

    def add_bag(self, order):
        if len(self.slots) == SLOTS:
            return
        if self.won < 4:  # the bags of a new player, two of them for his first win
            if self.won == 0:
                self.slots.append([BAGS[7, 1], None])
            self.slots.append([BAGS[8, min(2, order)], None])
            return
        if not self.cycle:
            self.cycle = self.chance.sample(CYCLE, len(CYCLE))
        self.slots.append([BAGS[self.cycle.pop(), order], None])

    def look_after_slots(self):
        for slot in [slot for slot in self.slots if slot[1] is not None and slot[1] <= self.now]:
            self.slots.remove(slot)
            self.open(slot[0])
        if self.slots and all(ready is None for _, ready in self.slots):
            longest = max(self.slots, key=lambda slot: slot[0]["UnlockMinutes"])
            longest[1] = self.now + longest[0]["UnlockMinutes"]
        if len(self.slots) == SLOTS:  # pays gems, so that the next bag has a slot
            unlocking = next(slot for slot in self.slots if slot[1] is not None)
            price = max(1, int((unlocking[1] - self.now) / unlocking[0]["UnlockMinutesPerUnitCost"]))
            if self.gems >= price:
                self.gems -= price
                self.slots.remove(unlocking)
                self.open(unlocking[0])
                self.look_after_slots()

    def watch_video(self):
        row, self.video = FREE[self.highest - 1], self.video % 4 + 1
        kind, value = row[f"Stack{self.video}Type"], row[f"Stack{self.video}Value"]
        if kind == "KitBag":
            self.open(BAGS[int(value.removeprefix("bag")) - 1, self.highest], free=True)  # bag1 is kind 0
        elif kind == "SoftCurrency":
            self.add_free_coins(int(value))
        else:
            self.gems += int(value)

    def buy_cards(self):
        """Buys copies of common cards, each for at most a quarter of the player's gems. During a visit, each copy costs a gem more than the last one."""
        owned = [card for card in self.level if CARDS[card]["CardRarity"] == COMMON]
        price = 1
        while owned and 4 * price <= self.gems:
            self.gems, price = self.gems - price, price + 1
            self.copies[self.chance.choice(owned)] += 1

    def buy_bags(self):
        """Buys bags for coins if no card has enough copies for an upgrade."""
        bag = BAGS_FOR_COINS[self.highest]
        while not self.waiting_upgrades() and self.coins >= bag["Cost"] + FEES_KEPT * self.stadium()["EntryFee"]:
            self.add_played_coins(-bag["Cost"])
            self.bought += 1
            self.open(BAGS[bag["Type"], self.highest])
            self.upgrade()

    def take_gifts(self):
        waiting = 0
        while waiting < 2 and self.next_free < self.now:
            waiting, self.next_free = waiting + 1, self.next_free + FREE_BAG_MINUTES
        for _ in range(waiting):
            self.open(BAGS[0, self.highest], free=True)
        if waiting == 2:  # with two waiting bags, the time until the next one begins only when the player opens a bag
            self.next_free = self.now + FREE_BAG_MINUTES
        for _ in range(VIDEOS_A_VISIT):
            self.watch_video()
        self.add_free_coins(FREE[self.highest - 1]["FreeRewardValue"])
        price = STADIUMS[self.highest - 1]["CrownBag"]
        while self.rounds >= price and self.crowns < CROWN_BAGS_A_DAY:
            self.rounds, self.crowns = self.rounds - price, self.crowns + 1
            self.open(BAGS[5, self.highest])

    # ---- cards

    def deck(self):
        """The best card of each category."""
        best = {}
        for card, level in self.level.items():
            kind = CARDS[card]["CardCategory"]
            best[kind] = max(best.get(kind, (0, 0)), (SKILL[card][level - 1], card))
        return best.values()

    def upgrade(self):
        """For the first upgrade of a visit, the player accepts that his remaining coins are enough only for the stadium below."""
        fee, below = self.stadium()["EntryFee"], STADIUMS[max(self.highest, 2) - 2]["EntryFee"]
        for card in sorted(self.level, key=lambda card: -SKILL[card][self.level[card] - 1]):
            level = self.level[card]
            if CARDS[card]["CardRarity"] == STARTER or level == len(UPGRADES[card]):
                continue
            step = UPGRADES[card][level]
            keep = FEES_KEPT * (fee if self.upgraded_at >= self.visited_at else min(fee, below))
            if self.copies[card] >= step["CardUpgrade"] and self.coins - step["CardUpgradeCost"] >= keep:
                self.copies[card] -= step["CardUpgrade"]
                self.coins -= step["CardUpgradeCost"]
                self.level[card] += 1
                self.at[self.highest - 1]["upgrades"] += 1
                self.upgrades[-1] += 1
                self.upgraded_at = self.played

    def waiting_upgrades(self):
        return sum(CARDS[card]["CardRarity"] != STARTER and level < len(UPGRADES[card]) and self.copies[card] >= UPGRADES[card][level]["CardUpgrade"]
                   for card, level in self.level.items())

    # ---- matches

    def stadium(self):
        """The stadium that the game suggests (`StadiumChoice::Best`): the highest affordable one that still gives trophies, otherwise the highest
        affordable one."""
        can_pay = [s for s in STADIUMS[:self.highest] if s["EntryFee"] <= self.coins] or STADIUMS[:1]
        return max(can_pay, key=lambda s: (self.earned[s["Order"] - 1] < s["MaxTrophies"], s["Order"]))

    def play(self):
        stadium = self.stadium()
        index = stadium["Order"] - 1
        while self.coins < stadium["EntryFee"]:
            self.broke += 1
            self.watch_video()
        self.played += 1
        self.add_played_coins(-stadium["EntryFee"])
        self.at[index]["matches"] += 1
        needed = stadium["BestOf"] // 2 + 1  # won overs that win the match
        if self.chance.random() < self.wins:
            self.add_played_coins(stadium["Prize"])
            self.weeks[-1] += stadium["Prize"]
            self.earned[index] = min(stadium["MaxTrophies"], self.earned[index] + stadium["TrophiesWin"])
            self.add_bag(stadium["Order"])
            self.won += 1
            self.rounds += needed
        else:
            self.rounds += self.chance.randrange(needed)
            if self.earned[index] < stadium["MaxTrophies"]:  # a player who has all trophies of a stadium keeps them
                self.earned[index] = max(0, self.earned[index] - stadium["TrophiesLoss"])
        self.full += len(self.slots) == SLOTS
        self.rounds = min(self.rounds, 2 * STADIUMS[self.highest - 1]["CrownBag"])
        while self.highest < len(STADIUMS) and sum(self.earned) >= STADIUMS[self.highest]["TrophyUnlock"]:
            self.highest += 1
            self.at[self.highest - 1].update(day=self.now / 1440, coins=self.coins, cards=len(self.level), waiting=self.waiting_upgrades(),
                                            skill=statistics.mean(skill for skill, _ in self.deck()),
                                            deck=statistics.mean(self.level[card] for _, card in self.deck()))

    def live(self, days):
        for day in range(days):
            if day % 7 == 0:
                self.weeks.append(0)
                self.upgrades.append(0)
            if self.crowns == CROWN_BAGS_A_DAY:  # overs won after the last Crown Bag of a day don't count for the next day
                self.rounds = 0
            self.crowns = 0
            for visit in VISITS:
                self.now, self.visited_at = max(self.now, day * 1440 + visit - VISITS[0]), self.played
                self.take_gifts()
                self.buy_cards()
                for _ in range(MATCHES_A_VISIT):
                    self.look_after_slots()
                    self.upgrade()
                    self.buy_bags()
                    self.play()
                    self.now += 4  # length of a match in minutes
                self.visits_without_upgrade += self.played <= FIRST_MATCHES and self.upgraded_at < self.visited_at
            if self.complete is None and all(self.level.get(card) == len(UPGRADES[card]) for card, row in CARDS.items() if row["CardRarity"] != STARTER):
                self.complete = day + 1
        return self


def short(value):
    return f"{value / 1e6:.1f}M" if value >= 1e6 else f"{value / 1e3:.1f}k" if value >= 1e4 else f"{value:.0f}"


def print_stadiums(players):
    """Prints a line for each stadium: when the players reach it, what they have then, their matches there, and their bags and upgrades until the next one."""
    print("stadium  reached by  on day   coins  cards  deck's level  skill  upgrades waiting | matches   bags  upgrades")
    for i, stadium in enumerate(STADIUMS):
        there = [player.at[i] for player in players if player.at[i]["day"] is not None]
        if not there:
            break
        middle = {key: statistics.median(place[key] for place in there) for key in there[0]}
        start = ""  # all players begin at the first stadium
        if i:
            start = (f"{middle['day']:7.1f} {short(middle['coins']):>7} {middle['cards']:6.0f} {middle['deck']:13.1f} {middle['skill']:6.0f} "
                     f"{middle['waiting']:17.0f}")
        print(f"{stadium['Order']:7} {len(there) / len(players):11.0%} {start:61} | {middle['matches']:7.0f} {middle['bags']:6.0f} {middle['upgrades']:9.0f}")


def print_end(players, days):
    def middle(value):
        return statistics.median(value(player) for player in players)

    print(f"    end: {short(middle(lambda p: p.coins))} coins, {middle(lambda p: p.gems):.0f} gems, {middle(lambda p: len(p.level)):.0f} cards, "
          f"deck level {middle(lambda p: statistics.mean(p.level[card] for _, card in p.deck())):.1f}, "
          f"{middle(lambda p: p.waiting_upgrades()):.0f} upgrades wait for coins")
    complete = [player.complete for player in players if player.complete]
    day = f", on day {statistics.median(complete):.0f}" if complete else ""
    print(f"    all cards at the highest level: {len(complete) / len(players):.0%} of the players{day}")
    matches = days * len(VISITS) * MATCHES_A_VISIT
    first_visits = min(FIRST_MATCHES, matches) / MATCHES_A_VISIT
    print(f"    {statistics.mean(p.visits_without_upgrade for p in players) / first_visits:.1%} of the visits in the first {FIRST_MATCHES} matches without an upgrade; "
          f"after {middle(lambda p: p.full) / matches:.0%} all slots full; {statistics.mean(p.broke for p in players):.1f} times no coins, "
          f"{middle(lambda p: p.bought):.0f} bags for coins; {middle(lambda p: p.played_coins / (p.played_coins + p.free_coins)):.0%} of the coins from playing")
    for what, weeks in (("coins won", [p.weeks for p in players]), ("upgrades", [p.upgrades for p in players])):
        print(f"    {what} in each week: {', '.join(short(statistics.median(week)) for week in zip(*weeks))}")


def main():
    options = usage.arguments(__doc__)
    options.add_argument("days", metavar="DAYS", type=usage.from_one, nargs="?", default=180)
    options.add_argument("players", metavar="PLAYERS", type=usage.from_one, nargs="?", default=40)
    wanted = options.parse_args()
    for wins in (.5, .65, .8):
        players = [Player(wins, random.Random(seed)).live(wanted.days) for seed in range(wanted.players)]
        print(f"\n{wins:.0%} won, {wanted.days} days of {len(VISITS) * MATCHES_A_VISIT} matches")
        print_stadiums(players)
        print_end(players, wanted.days)


if __name__ == "__main__":
    main()
