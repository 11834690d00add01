#include "logic/game/peer_check.h"
#include "tests/logic/player_fixture.h"

using namespace Logic;

namespace {

struct PlayerDataTest : PlayerTest {
    static Ref<PlayerData> player(const std::string& name = "Asha", PlayerType type = PlayerType::Human) {
        return std::make_shared<PlayerData>(name, "id", "session", "", "", 12, PlayerCardDeck::CreateDefaultPlayerDeck(), type, -1,
                                            PlayerState::InGame);
    }
};

}

TEST_F(PlayerDataTest, IsTheSamePlayerByNameSessionAndType) {
    const auto one = player(), other = player();
    other->PlayerID = "another";
    other->PlayerTrophiesCount = 99;
    EXPECT_TRUE(PlayerData::AreEqual(one, other));
    EXPECT_EQ(one->GetHashCode(), other->GetHashCode());
    EXPECT_FALSE(PlayerData::AreEqual(one, player("Asha", PlayerType::AI)));
    EXPECT_FALSE(PlayerData::AreEqual(one, {}));
    EXPECT_TRUE(PlayerData::AreEqual({}, {}));
}

TEST_F(PlayerDataTest, TravelsAsBytes) {
    EXPECT_EQ(PlayerCardDeck::CreateDefaultPlayerDeck().ToBytes().size(), 68u);
    const auto sent = player("राज", PlayerType::AI);
    const auto bytes = sent->ToBytes();
    const auto got = PlayerData::FromBytes(bytes);
    EXPECT_EQ(got->ToBytes(), bytes);
    EXPECT_EQ(*got, *sent);
    EXPECT_EQ(got->CardDeck, sent->CardDeck);
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_ANY_THROW(PlayerData::FromBytes({bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(size)})) << size;
}

TEST_F(PlayerDataTest, StaysInGame) {
    const PlayerData gone("a", "b", "c", "", "", 0, {}, PlayerType::Human, -1, PlayerState::Disconnected);
    EXPECT_EQ(gone.PlayerState(), PlayerState::InGame);
    EXPECT_EQ(gone.ToString(), "PlayerName: a, PlayerID: b, PlayerSessionID: c, CountryCode: , PlayerType: P, PlayerState: InGame");
}

TEST_F(PlayerDataTest, ARecordFromAnotherDeviceIsLookedAtFirst) {
    const auto faultAfter = [](const std::function<void(PlayerData&)>& change) {
        const auto peer = player();
        change(*peer);
        return FindFaultOfPeer(*peer, "ours");
    };
    EXPECT_EQ(faultAfter([](PlayerData&) {}), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.PlayerType = PlayerType::AI; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.PlayerSessionID = "ours"; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.CardDeck.CharacterDeckCardIDs[3] = 4000; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.CardDeck.CharacterDeckLevels[3] = 400; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.CardDeck.CharacterDeckLevels[3] = 0; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.CardDeck.CharacterDeckLevels.pop_back(); }), "");
}
