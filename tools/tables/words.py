"""Names and texts of the data tables, in English and Hindi. All people, places and cups are invented."""


def both(english, hindi):
    return f"en-US;{english};hi-IN;{hindi};"


def key(name):
    """Returns the name of a team's images or of a bag's skin: "Hat-trick Hawk" has the skin hat_trick_hawk."""
    return name.lower().replace(" ", "_").replace("-", "_")


STADIUMS = [
    ("Kesarpur", "केसरपुर"), ("Willowmere", "विलोमीर"), ("Port Amber", "पोर्ट अंबर"), ("Highmoor", "हाईमूर"),
    ("Chandravan", "चंद्रवन"), ("Coral Sound", "कोरल साउंड"), ("Hallowgate", "हॉलोगेट"), ("Suryakot", "सूर्यकोट"),
    ("Silver Harbour", "सिल्वर हार्बर"), ("Crownhaven", "क्राउनहेवन"), ("Emberfield", "एम्बरफ़ील्ड"),
    ("Navratangarh", "नवरतनगढ़"), ("Old Lanternport", "ओल्ड लैंटर्नपोर्ट"),
]

BEGINNER = ("BEGINNER", "बिगिनर")

# Five cards per category, besides its beginner's card. Name, rarity, first stadium whose bags contain the card, batting hand, bowling arm and type.
CARDS = [
    [("Jhakaas Jai", "झकास जय", "C", 1, "R", "R MEDIUM"), ("Komal Cannon", "कोमल कैनन", "R", 1, "L", "R SLOW"),
     ("Bazooka Balwant", "बज़ूका बलवंत", "R", 4, "R", "R FAST"), ("Tara Toofan", "तारा तूफ़ान", "E", 2, "R", "L MEDIUM"),
     ("Mighty Marlin", "माइटी मार्लिन", "E", 7, "L", "R MEDIUM")],
    [("Silky Sana", "सिल्की सना", "C", 1, "R", "R SLOW"), ("Count Corwin", "काउंट कॉर्विन", "R", 2, "R", "R MEDIUM"),
     ("Velvet Vedika", "वेल्वेट वेदिका", "C", 3, "L", "R FINGER"), ("Graceful Gideon", "ग्रेसफ़ुल गिडियन", "E", 4, "R", "L SLOW"),
     ("Noble Nihal", "नोबल निहाल", "E", 8, "R", "R WRIST")],
    [("Trixie Tamsin", "ट्रिक्सी टैमसिन", "C", 2, "R", "R WRIST"), ("Jugnu", "जुगनू", "R", 1, "L", "L SLOW"),
     ("Zigzag Zubin", "ज़िगज़ैग ज़ुबिन", "R", 5, "R", "R FINGER"), ("Wizard Wren", "विज़र्ड रेन", "E", 3, "R", "R SLOW"),
     ("Maya Mirage", "माया मिराज", "E", 9, "L", "L WRIST")],
    [("Captain Kestrel", "कैप्टन केस्ट्रल", "C", 1, "R", "R MEDIUM"), ("Lucky Lerato", "लकी लेराटो", "C", 4, "L", "R FAST"),
     ("Dhruva Dynamo", "ध्रुव डायनमो", "R", 3, "R", "R FINGER"), ("Ollie Anvil", "ऑली ऐनविल", "E", 2, "R", "R MEDIUM"),
     ("Rani Rocket", "रानी रॉकेट", "E", 6, "R", "L FAST")],
    [("Steady Stellan", "स्टेडी स्टेलन", "C", 1, "R", "R MEDIUM"), ("Chhota Chirag", "छोटा चिराग", "R", 2, "R", "L FINGER"),
     ("Nova Naledi", "नोवा नलेदी", "R", 6, "L", "R OUTSWING"), ("Harbour Hal", "हार्बर हैल", "E", 5, "R", "R MEDIUM"),
     ("Sherdil", "शेरदिल", "E", 10, "R", "R FAST")],
    [("Twisty Tina", "ट्विस्टी टीना", "C", 1, "R", "R FINGER"), ("Puzzle Pasha", "पज़ल पाशा", "C", 5, "R", "R WRIST"),
     ("Lattu Lalit", "लट्टू ललित", "R", 2, "L", "L FINGER"), ("Cobra Cleo", "कोबरा क्लियो", "E", 1, "R", "L WRIST"),
     ("Mystery Mina", "मिस्ट्री मीना", "E", 6, "R", "R WRIST")],
    [("Rapid Ravenna", "रैपिड रेवेना", "C", 2, "R", "R FAST"), ("Iron Ivo", "आयरन आइवो", "R", 3, "R", "R MEDIUM"),
     ("Express Esha", "एक्सप्रेस ईशा", "R", 7, "R", "L FAST"), ("Dhadak Dilnaz", "धड़क दिलनाज़", "E", 3, "L", "R FAST"),
     ("Howzat Hester", "हाउज़ैट हेस्टर", "E", 7, "R", "R FAST")],
    [("Boomerang Bea", "बूमरैंग बी", "C", 3, "R", "R INSWING"), ("Hawa Hamza", "हवा हमज़ा", "R", 1, "R", "R OUTSWING"),
     ("Crescent Cato", "क्रेसेंट केटो", "R", 5, "L", "L INSWING"), ("Sideways Suri", "साइडवेज़ सूरी", "E", 4, "R", "R INSWING"),
     ("Moonbend Mira", "मूनबेंड मीरा", "E", 5, "R", "L OUTSWING")],
]

# Cards that were added later: code of the category, then the same values as in CARDS. Add new cards only at the end: the cards are numbered in this
# order, and saves contain the numbers.
NEW_CARDS, FIRST_NEW_CARD = [], 49
EVENT_BATTER = 99  # card of the batter in all events, which players can't own
EVENT_BATTER_NAME = ("Dhamaka Dev", "धमाका देव")

BATTING_STYLES = {"POWERFUL": "ताक़तवर", "ELEGANT": "स्टाइलिश", "CREATIVE": "क्रिएटिव", "STANDARD": "सामान्य"}
BOWLING_STYLES = {"SLOW": "स्लो", "MEDIUM": "मीडियम पेस", "SPIN": "स्पिन", "FAST": "तेज़", "SWING": "स्विंग"}

# Categories of cards: short name, sort order, code, English and Hindi name, English and Hindi tip.
CATEGORIES = [
    ("PowerfulBat", 8, "PowerBat", "Brutal Sloggers", "धाकड़ हिटर",
     "They hit harder than anyone. Give them a ball they can reach and it may not come back.",
     "इनसे ज़ोरदार कोई नहीं मारता। पहुँच में गेंद मिली तो शायद लौटकर न आए।"),
    ("ElegantBat", 7, "ElegantBat", "Classic Strokemakers", "क्लासिक स्ट्रोकमेकर",
     "They give you the widest timing window. Play them when the bowling is accurate.",
     "इनके साथ टाइमिंग में सबसे ज़्यादा छूट मिलती है। सटीक गेंदबाज़ी के सामने इन्हें उतारें।"),
    ("CreativeBat", 6, "CreativeBat", "Willow Wizards", "बल्ले के जादूगर",
     "Nearly as strong as the sloggers, nearly as sure as the strokemakers.",
     "ताक़त भी, टाइमिंग भी: दोनों में बस ज़रा-से पीछे।"),
    ("BattingAll", 5, "BatAll", "Batting Allrounders", "बैटिंग ऑलराउंडर",
     "Good with the bat and useful with the ball: a safe pick when your best are resting.",
     "बल्ले से अच्छे और गेंद से काम के: जब आपके बड़े खिलाड़ी आराम कर रहे हों तो भरोसेमंद पसंद।"),
    ("BowlingAll", 4, "BowlAll", "Bowling Allrounders", "बॉलिंग ऑलराउंडर",
     "They bowl a tidy over and can still hold a bat when it matters.",
     "कसा हुआ ओवर डालते हैं और ज़रूरत पड़ने पर बल्ला भी सँभाल लेते हैं।"),
    ("Spin", 3, "Spin", "Spin Bowlers", "स्पिन गेंदबाज़",
     "Slow, and it turns where it lands. Your opponent has to wait, and waiting is hard.",
     "हवा में धीमी, टप्पा खाकर मुड़ती है। सामने वाले को रुकना पड़ता है, और रुकना मुश्किल है।"),
    ("Seam", 2, "Seam", "Seam Bowlers", "सीम गेंदबाज़",
     "Straight and fast. There is little time to think, and a bouncer keeps heads down.",
     "सीधी और तेज़। सोचने का वक़्त कम, और बाउंसर सबको झुकाकर रखता है।"),
    ("Swing", 1, "Swing", "Swing Bowlers", "स्विंग गेंदबाज़",
     "The ball starts on one line and ends on another. Best against those who pick their side too early.",
     "गेंद एक लाइन पर शुरू होकर दूसरी पर पहुँचती है। जल्दी साइड चुनने वालों के ख़िलाफ़ सबसे अच्छी।"),
]

BOXES = {
    0: ("Free Bag", "मुफ़्त बैग"), 1: ("Classic Bag", "क्लासिक बैग"), 2: ("Grand Bag", "ग्रैंड बैग"), 3: ("Elite Bag", "एलीट बैग"),
    4: ("King Bag", "किंग बैग"), 5: ("Crown Bag", "क्राउन बैग"), 6: ("Offer Bag", "ऑफ़र बैग"), 7: ("Starter Bag", "स्टार्टर बैग"),
    8: ("Classic Bag", "क्लासिक बैग"), 9: ("Grand Bag", "ग्रैंड बैग"), 10: ("Big Shot Kit Bag", "बिग शॉट किट बैग"),
    11: ("Stars Kit Bag", "स्टार्स किट बैग"), 12: ("Slogger Kit Bag", "स्लॉगर किट बैग"), 13: ("Winners Kit Bag", "विनर्स किट बैग"),
    14: ("Ultimate Kit Bag", "अल्टीमेट किट बैग"),
}

# Campaign bags, from the first to the last: English and Hindi name. The bag's skin is named after the English name.
CAMPAIGN_BOXES = [("Nightwatch", "नाइटवॉच"), ("Yorker Yak", "यॉर्कर याक"), ("Googly Gopher", "गुगली गोफ़र"), ("Sixer Sher", "सिक्सर शेर"),
                  ("Doosra Duck", "दूसरा डक"), ("Sweep Stork", "स्वीप सारस"), ("Bouncer Bison", "बाउंसर बाइसन"), ("Flipper Fox", "फ़्लिपर फ़ॉक्स"),
                  ("Hat-trick Hawk", "हैट्रिक हॉक"), ("Golden Gull", "गोल्डन गल")]

CUPS = ["Lantern Cup", "Monsoon Cup", "Harbour Cup", "World Willow Cup", "Floodlight Festival", "Coral Shield", "Champions' Mela",
        "Winter Sixes", "Marigold Cup", "River Derby"]

TEAMS = [("Kesar Kites", "केसर काइट्स"), ("Willow Wardens", "विलो वार्डन्स"), ("Amber Anchors", "अंबर एंकर्स"), ("Moor Mavericks", "मूर मैवरिक्स"),
         ("Chandra Chargers", "चंद्र चार्जर्स"), ("Coral Cutters", "कोरल कटर्स"), ("Hallow Hounds", "हॉलो हाउंड्स"), ("Surya Strikers", "सूर्य स्ट्राइकर्स"),
         ("Silver Sails", "सिल्वर सेल्स"), ("Crown Cobras", "क्राउन कोबराज़"), ("Ember Eagles", "एम्बर ईगल्स"), ("Navratan Nine", "नवरतन नाइन"),
         ("Lantern Lions", "लैंटर्न लायंस"), ("Monsoon Minnows", "मॉनसून मिनोज़"), ("Desert Drivers", "डेज़र्ट ड्राइवर्स"), ("Island Inswingers", "आइलैंड इनस्विंगर्स"),
         ("Valley Vipers", "वैली वाइपर्स"), ("Glacier Googlies", "ग्लेशियर गुगलीज़"), ("Tidewater Tigers", "टाइडवॉटर टाइगर्स"), ("Summit Slammers", "समिट स्लैमर्स")]


LEAGUES = {"Beginner": "बिगिनर", "Rookie": "जूनियर", "Pro": "प्रो", "Expert": "एक्सपर्ट", "Master": "मास्टर"}

GEM_PACKS = [("Handful of gems", "मुट्ठी भर रत्न"), ("Small pile of gems", "रत्नों का छोटा ढेर"), ("Medium pile of gems", "रत्नों का ढेर"),
             ("Large pile of gems", "रत्नों का बड़ा ढेर"), ("Box of gems", "रत्नों का डिब्बा"), ("Chest of gems", "रत्नों का संदूक")]

# In the order of `Reminder` (reminders.h): delay in minutes (not used for the first two and the last three, whose time the game calculates), cancelled
# when the player returns, title and text, each in English and Hindi.
NOTIFICATIONS = [
    (0, True, "Free kit bag ready!", "मुफ़्त किट बैग तैयार!", "You have a free kit bag to collect.", "मुफ़्त किट बैग आपका इंतज़ार कर रहा है।"),
    (0, True, "New kit bag ready!", "नया किट बैग तैयार!", "One of your kit bags is ready to open.", "आपका एक किट बैग खुलने के लिए तैयार है।"),
    (5, True, "Oops!", "अरे!", "You forgot to start opening a kit bag.", "आपका एक किट बैग अभी खुलना शुरू नहीं हुआ।"),
    (4320, True, "Come back!", "वापस आएँ!", "You have a free kit bag to collect.", "मुफ़्त किट बैग आपका इंतज़ार कर रहा है।"),
    (20, True, "League complete!", "लीग पूरी हुई!", "Your weekly league has finished. Come back and check your result!", "आपकी वीकली लीग ख़त्म हो गई। आकर अपना नतीजा देखें!"),
    (720, True, "12 hours to go!", "12 घंटे बाक़ी!", "Your weekly league is ending soon.", "आपकी वीकली लीग जल्द ख़त्म होने वाली है।"),
    (240, True, "4 hours to go!", "4 घंटे बाक़ी!", "Last chance to add to your weekly league!", "वीकली लीग में आगे बढ़ने का आख़िरी मौक़ा!"),
    (1440, False, "{runs} more runs to win!", "अगले किट बैग से बस {runs} रन दूर!", "{name} prizes - play now!", "{name} के इनाम - अभी खेलें!"),
    (4320, False, "{runs} more runs to win!", "अगले किट बैग से बस {runs} रन दूर!", "{name} prizes - play now!", "{name} के इनाम - अभी खेलें!"),
    (5, True, "{name} Rewards!", "{name} के इनाम!", "You have {name} rewards waiting for you - play now!", "{name} के इनाम आपका इंतज़ार कर रहे हैं - अभी खेलें!"),
    (0, True, "Your game is still going!", "आपका मैच अभी जारी है!", "{time} seconds to return to the match or you forfeit!", "{time} सेकंड में मैच में लौटें, वरना हार मानी जाएगी!"),
    (60, True, "Free Rewards!", "मुफ़्त इनाम!", "You have free coins to collect! Tap here now!", "आपके मुफ़्त सिक्के तैयार हैं! अभी यहाँ टैप करें!"),
    (720, True, "More Rewards Ready!", "और इनाम तैयार!", "You have new rewards ready to collect!", "आपके लिए नए इनाम तैयार हैं!"),
]

# Tips: lowest and highest value of the player's highest stadium (0: the game is starting; None: the last open stadium), English, Hindi.
TIPS = [
    (0, 5, "Super Balls are played when a round is tied.", "राउंड बराबर रहने पर सुपर बॉल खेली जाती है।"),
    (0, 3, "Ball on the stumps? Tap left. Outside off? Tap right.\nFor left-handers, the other way round.", "गेंद स्टंप पर? बाएँ टैप करें। ऑफ़ के बाहर? दाएँ।\nबाएँ हाथ के बल्लेबाज़ के लिए उल्टा।"),
    (0, 3, "Watch the ball, not the bowler’s arm.", "गेंदबाज़ का हाथ नहीं, गेंद देखें।"),
    (0, 4, "Each card can bowl once and bat once in a match.\nSave a good one for the last round.", "मैच में हर कार्ड एक ओवर डाल सकता है और एक ओवर खेल सकता है।\nआख़िरी राउंड के लिए एक अच्छा कार्ड बचाएँ।"),
    (0, 4, "Win a match with a free slot\nand you win a kit bag.", "स्लॉट ख़ाली हो तो हर जीत पर\nकिट बैग मिलता है।"),
    (0, 6, "Kit bags unlock while you sleep.\nStart one before you go.", "आप सोएँ, किट बैग खुलता रहेगा।\nजाने से पहले एक शुरू कर दें।"),
    (0, 6, "Upgrade your cards:\neach level widens your timing window.", "कार्ड अपग्रेड करें: हर लेवल पर टाइमिंग में ज़्यादा छूट मिलती है।"),
    (1, 6, "Spin takes longer to arrive. Wait for it.", "स्पिन देर से पहुँचती है। इंतज़ार करें।"),
    (1, 6, "A fast ball is on you before you know it.\nKeep your thumb ready.", "तेज़ गेंद सोचने से पहले पहुँच जाती है।\nअँगूठा तैयार रखें।"),
    (1, 7, "An accurate bowler makes your timing window smaller.", "सटीक गेंदबाज़ के सामने टाइमिंग में छूट कम मिलती है।"),
    (1, 7, "A skilful bowler takes the power out of your shots.", "गेंदबाज़ का हुनर आपके शॉट की ताक़त घटा देता है।"),
    (0, 6, "Shot timing is everything.\nAim for the middle of the vertical bar!", "शॉट की टाइमिंग ही सब कुछ है।\nखड़ी पट्टी के बीच में निशाना लगाएँ!"),
    (1, 8, "The rounds you win fill your Crown Bag,\nup to twice a day.", "जीते हुए राउंड से क्राउन बैग भरता है,\nदिन में दो बार तक।"),
    (1, 8, "Miss a full ball on the stumps and you are out.\nThat costs 2 runs.", "स्टंप पर आती फ़ुल गेंद चूकें तो आउट: 2 रन कटेंगे।"),
    (2, 8, "You see their bowler before you pick your batter.\nChoose one who can handle it.", "बल्लेबाज़ चुनने से पहले सामने का गेंदबाज़ दिख जाता है।\nउसी हिसाब से चुनें।"),
    (2, 8, "With a left-hander, left and right change places.", "बाएँ हाथ की बल्लेबाज़ी में बाएँ-दाएँ की जगह बदल जाती है।"),
    (2, 9, "Finish high in your weekly league and win a kit bag.", "वीकली लीग में ऊपर रहें, किट बैग जीतें।"),
    (2, 9, "Rare cards take patience: collect copies, then upgrade.", "रेयर कार्ड के लिए सब्र चाहिए: कॉपियाँ जमा करें, फिर अपग्रेड करें।"),
    (3, 9, "Win two rounds of three, or three of five,\nand the match is yours.", "तीन में से दो, या पाँच में से तीन राउंड जीतें\nऔर मैच आपका।"),
    (100, 100, "The nets are closed today.", "आज नेट्स बंद हैं।"),  # agreed: no player reaches this stadium, so the tip is never shown
    (3, None, "Swing bends the ball on its way.\nPick your side by where it arrives.", "स्विंग में गेंद रास्ते में मुड़ती है।\nजहाँ पहुँचे, उसी हिसाब से साइड चुनें।"),
    (3, None, "Very few people can score\n36 runs in an over. Can you?", "एक ओवर में 36 रन बहुत कम लोग\nबना पाते हैं। क्या आपसे बनेंगे?"),
    (3, None, "Upgrade your bowlers: the best spin and swing bowlers\nlearn eight different balls.", "गेंदबाज़ अपग्रेड करें: सबसे अच्छे स्पिन और स्विंग गेंदबाज़\nआठ तरह की गेंदें सीख जाते हैं।"),
    (3, None, "A tied round is settled by one ball each.\nBreathe.", "राउंड बराबर? फ़ैसला एक-एक गेंद से होगा।\nगहरी साँस लें।"),
    (4, None, "In later stadiums a loss costs more trophies.\nMove up when you are ready.", "आगे के स्टेडियम में हार पर ज़्यादा ट्रॉफ़ियाँ जाती हैं।\nतैयारी पूरी हो, तभी आगे बढ़ें।"),
    (4, None, "A bouncer looks like a gift. It is one, if you time it.", "बाउंसर तोहफ़ा लगता है। है भी, अगर टाइमिंग सही हो।"),
    (4, None, "Five rounds can take five bowlers and five batters.\nUpgrade more than your favourites.", "पाँच राउंड में पाँच गेंदबाज़ और पाँच बल्लेबाज़ लग सकते हैं।\nसिर्फ़ चहेतों को नहीं, औरों को भी अपग्रेड करें।"),
    (4, None, "Your overs are recorded: others can play against them\nwhile you are away.", "आपके ओवर रिकॉर्ड होते हैं: आप न हों,\nतब भी दूसरे खिलाड़ी आपसे भिड़ सकते हैं।"),
]

# The four offers that are shown side by side, in the order of balance.DEALS.
DEALS = [("Mega", "मेगा"), ("Epic", "एपिक"), ("Massive", "धमाकेदार"), ("Amazing", "शानदार")]
