"""The numbers that balance the game. After a change, run tools/make_tables.py, then tools/simulate_ladder.py to see its effect."""

# For each stadium: trophies to unlock it, overs, won overs that fill a Crown Bag, entry fee, maximum of trophies that it gives, trophies for a win and for a
# defeat, range of an opponent's trophies in %, seconds of the search (earliest and latest time for a recorded opponent, latest end of the search), coins
# for a video. If the number of overs changes, raise `_gameVersion` (src/logic/networking/room_connection_manager.h): otherwise, both players could win a match
# between an old and a new version of the game.
# The winner gets both entry fees. The entry fee also determines the coins in a stadium's bags and the prices of its cards' upgrades. To change only the
# prize in the live game, set `Prize` in `live_stadiums` (make_tables.py); the lobby shows both fees beside the prize, so another sum looks wrong there.
LADDER = [
    (0, 3, 4, 50, 20, 3, 1, 60, (12, 18, 19), 100), (10, 3, 8, 200, 50, 6, 2, 50, (12, 18, 19), 100),
    (25, 5, 12, 800, 100, 9, 4, 40, (12, 18, 19), 200), (75, 5, 12, 3000, 200, 12, 7, 30, (18, 24, 25), 400),
    (200, 5, 12, 10000, 300, 15, 10, 30, (18, 24, 25), 600), (400, 5, 12, 30000, 500, 18, 13, 25, (18, 24, 25), 1000),
    (700, 5, 12, 100000, 600, 20, 16, 20, (18, 24, 25), 1500), (1200, 5, 12, 300000, 700, 22, 19, 20, (18, 24, 25), 2200),
    (1800, 5, 12, 1000000, 800, 25, 25, 20, (18, 24, 25), 3000), (2500, 5, 12, 3000000, 900, 30, 32, 20, (18, 24, 25), 4000),
    (3300, 5, 12, 10000000, 1000, 36, 42, 20, (18, 24, 25), 5200), (4300, 5, 12, 30000000, 1100, 48, 54, 20, (18, 24, 25), 6500),
    (5300, 5, 12, 90000000, 1230, 60, 68, 20, (18, 24, 25), 8000),
]
ACTIVE_STADIUMS = 10

# Kinds of kit bags, here and below: 0 Free, 1 Classic, 2 Grand, 3 Elite, 4 King, 5 Crown, 6 in offers; 7 to 9 the first bags of a new player (Starter,
# Classic, Grand); 10 to 14 the bags for the five targets of an event.

# Kit bags at the first stadium: coins, gems, cards, and how many of the cards are guaranteed to be rare and epic. At later stadiums, coins grow with the
# entry fee, and cards about as fast as the copies that an upgrade needs. So half an epic card here becomes whole cards later.
BAGS = {
    0: ((60, 80), (1, 1), 2, 0, 0), 1: ((25, 35), (1, 2), 6, 1, .5), 2: ((40, 50), (2, 4), 16, 3, .9), 3: ((170, 230), (4, 8), 30, 6, 1),
    4: ((450, 600), (12, 20), 190, 42, 11), 5: ((90, 120), (1, 3), 10, 2, .9), 6: ((60, 80), (2, 4), 24, 5, 1),
    10: ((3, 4), (1, 1), 1, 0, 0), 11: ((10, 14), (1, 2), 4, 1, 0), 12: ((20, 28), (2, 3), 10, 2, 0), 13: ((45, 60), (3, 6), 22, 5, 1),
    14: ((120, 160), (8, 14), 50, 12, 3),
}
# The coins from a match have to grow nearly as fast as the entry fee, or playing no longer pays. Free coins grow more slowly.
COIN_GROWTH = 0.88       # coins in a bag are multiplied by (entry fee / first entry fee) to this power
FREE_COIN_GROWTH = 0.72  # the same power for free bags
COIN_BONUS = 2.5         # additional factor from the second stadium
CARD_GROWTH = 3          # each stadium adds this many times the cards of the first one
# By kind of bag: minutes until it opens, and minutes that a gem saves.
UNLOCK = {1: (240, 12), 2: (480, 13), 3: (720, 13.75), 7: (0.05, 1), 8: (0.05, 1), 9: (0.05, 1)}
# For the live game: a player who comes three times a day has a free slot for a won bag more often, and can always buy something for coins.
LIVE_UNLOCK = {1: 30, 2: 120, 3: 480}   # minutes until a bag opens, by kind. A gem still saves as many minutes as in UNLOCK
LIVE_COIN_BAG = (1, {1: 150, 2: 600, 3: 2000, 4: 6000, 5: 16000, 6: 40000, 7: 120000})  # bag that is sold for coins, and prices by stadium (default: entry fee)
# Bags of a new player: kind, stadium and content. The first row only names his first bag: code sets its content (`OpenStarterGacha`). No player gets
# kind 9, because the bags follow BAG_CYCLE from the fifth win on.
STARTER_BAGS = [(7, 1, (500, 500), (10, 10), 2, 0, 0), (8, 1, (25, 35), (1, 2), 6, 1, 0), (8, 2, (60, 80), (1, 2), 7, 1, 0),
                (9, 1, (40, 50), (2, 4), 16, 3, 0), (9, 2, (100, 130), (2, 4), 18, 4, 0)]

# Kinds of the bags for won matches. The game shuffles this list, and again after each hundred bags.
BAG_CYCLE = [3 if i == 50 else 2 if i % 4 == 0 else 1 for i in range(1, 101)]
FREE_BAG = 240        # minutes until the next free bag
CROWN_BAGS = 2        # highest number of Crown Bags that a player can open per day
VIDEO_SPEED_UP = 120  # minutes by which a video shortens the wait for a bag
BAG_GEMS = {  # prices of bags in the shop, by stadium. A King Bag must contain a little more than Grand Bags for the same price
    2: (140, 170, 205, 245, 285, 320, 350, 370, 390, 410), 3: (320, 400, 510, 640, 770, 900, 1000, 1100, 1170, 1250),
    4: (1600, 1900, 2300, 2700, 3100, 3500, 3800, 4100, 4400, 4700),
}
LIVE_ELITE_CARDS = 0.95  # in the live game, an Elite Bag has this share of the cards that a King Bag has for the same number of gems

# Bags of a campaign, from the first to the last: lowest number of coins (the highest is 30 % more), then gems and cards as in BAGS.
# CAMPAIGN_BAG_GROWTH: share by which the number of cards grows with each stadium, up to CAMPAIGN_BAG_MOST (all, rare, epic).
CAMPAIGN_BAGS = [
    (20, (1, 2), 10, 4, 0), (32, (1, 2), 14, 5, 0.5), (44, (1, 3), 18, 6, 1), (56, (2, 3), 22, 7, 1.5), (68, (2, 4), 26, 8, 2),
    (80, (2, 4), 30, 9, 2.5), (92, (3, 5), 34, 10, 3), (104, (3, 5), 38, 11, 3.5), (116, (3, 6), 42, 12, 4), (128, (4, 6), 46, 13, 4.5),
]
CAMPAIGN_BAG_GROWTH, CAMPAIGN_BAG_MOST = .045, (67, 20, 5)
LIVE_CAMPAIGN_BAG_GROWTH = 1.8  # without a limit: the first bag has about as many cards as a Classic Bag
CAMPAIGN_LAST_BAG = 3  # additional cards in the last bag

# Coins and gems of a new player.
FIRST_COINS, FIRST_GEMS = 350, 30

# Free rewards in the menu, by stadium: coins without a video, coins for the first and the second video, gems for the fourth (the third gives a bag).
FREE_REWARDS = [
    (100, 150, 250, 5), (100, 150, 250, 5), (100, 150, 250, 5), (200, 300, 500, 6), (200, 300, 500, 6), (200, 300, 500, 6), (200, 500, 750, 7),
    (300, 500, 750, 7), (300, 750, 1000, 7), (300, 750, 1000, 8), (400, 1000, 1250, 8), (400, 1000, 1250, 8), (400, 1000, 1250, 8),
]
REWARD_MINUTES = (60, 720)  # until the next free coins, and until the videos start again
LIVE_REWARD = 0.05   # a reward for a video, or a free reward, has at least this share of the entry fee in coins
LIVE_COIN_VIDEOS = 5  # videos for coins per day. Each pays for a match at the first stadium, so that a player without coins can go on playing

# Leagues: share of additional cards in bags, highest number of players who are promoted, lowest number who are relegated (0: none), and the ID of the
# bag for place 1, 2, 3, 4 to 10, 11 to 15, and 16 to 20 (0: none).
LEAGUES = [
    (0.0, 30, 0, 31, 21, 11, 5, 1, 1), (0.1, 25, 0, 32, 22, 12, 7, 3, 3), (0.2, 25, 15, 33, 23, 13, 8, 4, 0), (0.3, 25, 20, 41, 34, 24, 14, 5, 0),
    (0.4, 25, 0, 42, 35, 25, 15, 9, 0), (0.5, 20, 20, 43, 36, 26, 16, 10, 0), (0.6, 15, 20, 44, 37, 27, 17, 0, 0),
    (0.7, 15, 0, 45, 38, 28, 18, 0, 0), (0.8, 15, 20, 46, 39, 29, 19, 0, 0), (0.9, 15, 20, 47, 40, 30, 20, 0, 0), (1.0, 15, 0, 48, 40, 30, 20, 0, 0),
    (1.2, 10, 20, 49, 40, 30, 20, 0, 0), (1.4, 0, 20, 50, 40, 30, 20, 0, 0),
]
# Bags of leagues in the live game: kind by place, for the same places as in LEAGUES, and stadium by league.
LIVE_LEAGUE_BAGS = (4, 3, 3, 3, 2, 1)
LIVE_LEAGUE_STADIUMS = (5, 7, 8, 9, 10, 10, 10, 10, 10, 10, 10, 10, 10)

# Cards by rarity: copies that each level needs, weight in random draws, and skill at the first and last level.
RARITIES = {
    "C": ((1, 3, 10, 30, 50, 120, 250, 500, 1000, 2500), 955, (8, 60)),
    "R": ((1, 3, 5, 30, 50, 100, 200, 400, 600, 800), 40, (15, 77)),
    "E": ((1, 3, 5, 25, 50, 75, 100, 150, 220, 350), 5, (24, 95)),
}
SKILL_CURVE = .85    # below 1: early levels increase skill the most
SKILL_GROWTH = .006  # share by which a card is better with each stadium
STARTER_SKILLS = [(6, 6, 2, 2), (6, 6, 2, 2), (6, 6, 2, 2), (5, 5, 3, 3), (3, 3, 5, 5), (2, 2, 6, 6), (2, 2, 6, 6), (2, 2, 6, 6)]  # beginner's cards, by category: power, timing, bowling skill, accuracy
# Coins for each upgrade, by rarity. Most upgrades wait for coins, not for copies, so a player can usually choose what to upgrade. In the first weeks,
# he can pay for an upgrade at nearly every visit. The last three levels are long-term goals: until all cards have the highest level, a player with 15
# matches per day needs half a year if he wins 80 % of them, and 17 months if he wins half of them (without the rewards of leagues, cups and events).
UPGRADE_COINS = {
    "C": (0, 340, 1400, 6000, 20000, 60000, 155000, 1100000, 4800000, 16000000),
    "R": (0, 300, 1400, 8500, 35000, 120000, 380000, 2600000, 9000000, 24000000),
    "E": (0, 600, 2700, 17000, 72000, 250000, 610000, 3400000, 9500000, 19000000),
}
UPGRADE_GROWTH = 0.36  # prices are multiplied by (entry fee of the card's stadium / first entry fee) to this power
# Cards for gems, by rarity: how many can be bought per day, price of a card that the player doesn't have, lowest price of a further copy, and the share of
# this price by which each copy is more expensive.
STORE = {"S": (0, 0, 0, 0.0), "C": (100, 5, 1, 1.0), "R": (50, 50, 10, 0.4), "E": (20, 500, 100, 0.2)}
# Cards in the shop: lowest and highest number of trophies, highest stadium of the cards, number of cards per day.
CARD_SHOP = [(0, 50, 1, 1), (51, 250, 2, 2), (251, 700, 3, 2), (701, 1200, 4, 3), (1201, 2000, 5, 3), (2001, 3500, 6, 3), (3501, 9999, 8, 3)]

# Coins for gems (gems, coins, percentage shown as "more"), and gems for money.
COIN_PACKS = [(60, 2000, 0), (600, 25000, 25), (1500, 75000, 50), (3000, 175000, 75), (9000, 700000, 133), (20000, 2000000, 200)]
GEM_PACKS = (80, 500, 1200, 2500, 7500, 17000)

# The four offers that are shown side by side: gems, kind of bag, gems for the same money without the offer.
DEALS = [(460, 2, 500), (2900, 3, 2500), (9600, 4, 7500), (27800, 4, 17000)]
# Days until the next four offers, in turn. Don't change them: offers are numbered from the first day of the schedule, and saves contain the numbers of
# bought offers. A number with new dates would be a new offer that its buyer can't buy.
DEAL_DAYS = (6, 2, 5, 3, 8, 4)
# In the live game, only two of the four are for sale at a time from this date on, in turn. Otherwise, an offer would return as soon as its countdown has
# ended, and app stores forbid false time limits.
LIVE_DEAL_PAIRS = "2027-01-03"

# The offer when a stadium is unlocked, from the second: coins, gems, kind of bag. PARTNER_OFFER_GEMS: different numbers of gems in the partner's
# edition, by stadium.
STADIUM_OFFERS = [(2000, 200, 2), (5000, 400, 2), (10000, 400, 2), (50000, 400, 3), (100000, 800, 3), (400000, 800, 3), (1000000, 800, 3), (3000000, 1500, 3),
                  (6000000, 1500, 3), (12000000, 1500, 3), (20000000, 1500, 3), (30000000, 1500, 3)]
PARTNER_OFFER_GEMS = {5: 600}
STADIUM_OFFER_MINUTES = 2880

# Campaigns: number of targets, runs for the first and the last one. CAMPAIGN_CURVE above 1: the targets between them rise slowly at first.
CAMPAIGN_TARGETS = [(10, 150, 6000), (10, 200, 9000), (20, 150, 22800), (10, 250, 12000)]
# Cups of the live game. Each row applies from its date on: number of days that each cup lasts, and the targets of the cups in turn. Don't change a
# cup that has begun: its players could lose runs or a bag.
LIVE_CUPS = [("2026-12-21", 34, [(10, 150, 9000)]), ("2027-01-24", 17, [(10, 150, 15000 + 500 * i) for i in range(7)])]
CAMPAIGN_CURVE = 1.6

# Runs needed for each of an event's five bags. Nearly all players reach the first target; good players reach the third in 50 % of their attempts, the best
# players reach the fifth in 20 %. `./play --headless --robot 40 --event --stadium 1 --matches 50` measures this. Built-in events keep the targets that players know.
# The levels of bowler and batter don't change how hard an event is, because skills of cards have no effect in events.
EVENT_TARGETS, LIVE_EVENT_TARGETS = (36, 42, 48, 62, 90), (30, 45, 60, 68, 76)
EXTRA_TRIES = (1, 3)                                                      # attempts in the two products of an event
PARTNER_EXTRA_TRIES = {40: (1, 5), 52: (3, 9), 64: (3, 5), 76: (1, 9)}    # the same for the partner's events that differ, by the event's ID
# The live schedule of cups, events and offers: its first day, a Monday, and its length in days. Add days before it ends. Keep the first day: IDs follow from it,
# and saves contain them.
SCHEDULE = ("2026-12-21", 735)
# Changes to scheduled cups and events: the first day, and what is different. `Targets` of a cup are written as in CAMPAIGN_TARGETS. The days
# of a cup may change if no two cups overlap.
OWN_CUPS = {  # such as "2027-10-23": {"Name": "Lantern Cup", "Targets": (10, 150, 7000)}. These names fit the season in India
    "2027-01-24": {"Name": "Winter Sixes"}, "2027-05-06": {"Name": "Harbour Cup"}, "2027-10-23": {"Name": "Lantern Cup"},
    "2027-12-30": {"Name": "Winter Sixes"}, "2028-04-10": {"Name": "Harbour Cup"}, "2028-09-27": {"Name": "Harbour Cup"},
    "2028-10-14": {"Name": "Lantern Cup"}, "2028-11-17": {"Name": "Marigold Cup"}, "2028-12-04": {"Name": "Winter Sixes"},
}
OWN_EVENTS = {}  # such as "2027-10-26": {"BowlerID": 36, "StadiumID": 7}
# The 15 deliveries of an event, by their position on the bowler's card. Events use these lists in turn.
EVENT_BALLS = [(1, 3, 2, 5, 4, 1, 6, 3, 2, 7, 5, 8, 1, 4, 6), (2, 1, 4, 3, 5, 2, 6, 1, 7, 3, 4, 8, 5, 2, 6), (3, 2, 1, 5, 3, 4, 6, 2, 8, 1, 5, 7, 4, 3, 6),
               (1, 2, 3, 4, 5, 6, 7, 8, 3, 5, 1, 6, 2, 4, 7)]

# By category: share of a card's skill that is power, timing, bowling skill and accuracy; highest variation.
CATEGORIES = [
    (1.00, .78, .28, .25, 40), (.76, 1.00, .26, .30, 40), (.90, .88, .30, .26, 45), (.82, .80, .52, .50, 55),
    (.54, .52, .80, .82, 65), (.24, .22, 1.00, .86, 80), (.28, .24, .88, 1.00, 75), (.22, .26, .95, .92, 80),
]

# By difference in skill: width of the timing window in seconds, factor for the force. Values between them are interpolated. After a change, raise
# `_gameVersion`, as for LADDER.
DIFFERENCES = [(30, .575, 1.25), (20, .54, 1.21), (10, .489, 1.14), (5, .443, 1.09), (1, .391, 1.02), (0, .375, 1.0), (-1, .357, .98),
               (-5, .298, .91), (-10, .247, .86), (-20, .189, .79), (-30, .15, .75)]

# Minutes between two offers that pop up in the menu. In the live game, there is about one offer per day.
UPSELL, LIVE_UPSELL = 5, 1200

# Shortest and longest time limit of the search for an opponent in the live game, in seconds: at the first three stadiums, and from the fourth.
LIVE_SEARCH = ((3, 6), (5, 8))

# Deliveries of each type of bowler, in the order in which they are unlocked: "movement length line approach". Approach S is from the bowler's usual
# side, X from the other side. Only full balls and full tosses (LOFT) on the middle line can bowl a batter out, so each type has one among its first
# three.
DELIVERIES = {
    "FAST": ("FAST", ["STRT FULL OFFS S", "STRT SHRT MIDL S", "STRT FULL MIDL S", "STRT SHRT OFFS S", "STRT BNCR MIDL S", "STRT LOFT OFFS S",
                      "STRT SHRT OFFS X", "STRT LOFT MIDL X"]),
    "MEDIUM": ("MEDM", ["STRT SHRT MIDL S", "STRT FULL OFFS S", "STRT FULL MIDL S", "STRT SHRT OFFS S", "STRT BNCR MIDL S", "STRT LOFT OFFS S",
                        "STRT FULL OFFS X", "STRT LOFT MIDL X"]),
    "SLOW": ("SLOW", ["STRT FULL OFFS S", "STRT SHRT MIDL S", "STRT FULL MIDL S", "STRT HIFT OFFS S", "STRT SHRT OFFS S", "STRT HIFT MIDL S",
                      "STRT SHRT OFFS X", "STRT FULL MIDL X"]),
    "FINGER": ("SLOW", ["FNGR FULL OFFS S", "FNGR SHRT MIDL S", "FNGR FULL MIDL S", "FNGR SHRT OFFS S", "FNGR FULL OFFS X", "FNGR SHRT MIDL X",
                        "FNGR SHRT OFFS X", "FNGR FULL MIDL X"]),
    "WRIST": ("SLOW", ["WRST SHRT OFFS S", "WRST FULL OFFS S", "WRST FULL MIDL S", "WRST SHRT MIDL S", "WRST SHRT OFFS X", "WRST FULL OFFS X",
                       "WRST SHRT MIDL X", "WRST FULL MIDL X"]),
    "INSWING": ("FAST", ["INSW SHRT OFFS S", "INSW FULL OFFS S", "INSW FULL MIDL S", "INSW SHRT MIDL S", "INSW BNCR MIDL S", "INSW LOFT OFFS S",
                         "INSW SHRT MIDL X", "INSW LOFT MIDL X"]),
    "OUTSWING": ("FAST", ["OTSW FULL OFFS S", "OTSW SHRT OFFS S", "OTSW FULL MIDL S", "OTSW SHRT MIDL S", "OTSW BNCR MIDL S", "OTSW LOFT OFFS S",
                          "OTSW SHRT OFFS X", "OTSW LOFT MIDL X"]),
}
