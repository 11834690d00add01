"""The numbers that balance the game, in one place. Change them, run tools/make_tables.py, then tools/simulate_ladder.py."""

# Stadium: trophies to unlock, overs, rounds for the Crown Bag, entry fee, most trophies, won, lost, search range %, fallback seconds, ad's coins.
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

# A kit bag at the first stadium: coins, gems, cards, rare, epic. Coins grow with the entry fee, cards about as fast as the copies that a level takes.
# Half an epic card makes a whole one at a later stadium.
BAGS = {
    0: ((60, 80), (1, 1), 2, 0, 0), 1: ((25, 35), (1, 2), 6, 1, .5), 2: ((40, 50), (2, 4), 16, 3, .9), 3: ((70, 95), (4, 8), 30, 6, 1),
    4: ((160, 220), (12, 20), 80, 18, 4), 5: ((45, 60), (1, 3), 10, 2, .9), 6: ((60, 80), (2, 4), 24, 5, 1),
    10: ((3, 4), (1, 1), 1, 0, 0), 11: ((10, 14), (1, 2), 4, 1, 0), 12: ((20, 28), (2, 3), 10, 2, 0), 13: ((45, 60), (3, 6), 22, 5, 1),
    14: ((120, 160), (8, 14), 50, 12, 3),
}
COIN_GROWTH = 0.72   # coins in a bag: (entry fee / first entry fee) to this power,
COIN_BONUS = 3       # and from the second stadium on so many times more
CARD_GROWTH = 1.6    # as many times more cards: the stadium's number to this power
UNLOCK = {1: (240, 12), 2: (480, 13), 3: (720, 13.75), 7: (0.05, 1), 8: (0.05, 1), 9: (0.05, 1)}
# The live game: who comes three times a day finds room for what he wins, and coins always buy something.
LIVE_UNLOCK = {1: 30, 2: 120, 3: 480}   # minutes, for as many minutes a gem
LIVE_COIN_BAG = (1, 600, 1.0)           # this bag is sold for coins: the least, and how many entry fees
STARTER_BAGS = [(7, 1, (500, 500), (10, 10), 2, 0, 0), (8, 1, (25, 35), (1, 2), 6, 1, 0), (8, 2, (60, 80), (1, 2), 7, 1, 0),
                (9, 1, (40, 50), (2, 4), 16, 3, 0), (9, 2, (100, 130), (2, 4), 18, 4, 0)]

# Cards. Copies for each level, weight in draws, and skill at the first and last level.
RARITIES = {
    "C": ((1, 3, 10, 30, 50, 120, 250, 500, 1000, 2500), 955, (8, 60)),
    "R": ((1, 3, 5, 30, 50, 100, 200, 400, 600, 800), 40, (15, 77)),
    "E": ((1, 3, 5, 25, 50, 75, 100, 150, 220, 350), 5, (24, 95)),
}
# Coins, not copies, are what most upgrades wait for: so a player always has some to choose from, and pays for one in nearly every visit.
UPGRADE_COINS = {
    "C": (0, 340, 800, 1600, 3000, 5000, 7000, 10000, 20000, 30000),
    "R": (0, 300, 800, 2500, 7000, 20000, 50000, 150000, 400000, 1000000),
    "E": (0, 600, 1600, 5000, 14000, 40000, 100000, 300000, 800000, 2000000),
}
UPGRADE_GROWTH = 0.5  # a card of a later stadium costs (its entry fee / first entry fee) to this power more
STORE = {"S": (0, 0, 0, 0.0), "C": (100, 5, 1, 1.0), "R": (50, 50, 10, 0.4), "E": (20, 500, 100, 0.2)}

# Share of a card's skill by category: power, timing, bowling skill, accuracy; and the most its variation grows.
CATEGORIES = [
    (1.00, .78, .28, .25, 40), (.76, 1.00, .26, .30, 40), (.90, .88, .30, .26, 45), (.82, .80, .52, .50, 55),
    (.54, .52, .80, .82, 65), (.24, .22, 1.00, .86, 80), (.28, .24, .88, 1.00, 75), (.22, .26, .95, .92, 80),
]

# Skill difference: width of the timing window in seconds, factor on the force; straight lines between.
DIFFERENCES = [(30, .575, 1.25), (20, .54, 1.21), (10, .489, 1.14), (5, .443, 1.09), (1, .391, 1.02), (0, .375, 1.0), (-1, .357, .98),
               (-5, .298, .91), (-10, .247, .86), (-20, .189, .79), (-30, .15, .75)]

# Minutes between two offers that pop up in the menu of the live game: one a day, at the first visit.
LIVE_UPSELL = 1200

# Seconds that a search for an opponent may take in the live game: at the first three stadiums, and from the fourth on.
LIVE_SEARCH = ((3, 6), (5, 8))

# Deliveries of each kind of bowler in the order in which they open; "type length line approach", approach S: from the bowler's usual side.
# Each kind bowls a full ball on middle among its first three, the only one that bowls somebody out.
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
