/*
 * Checks how a player's data is compared, written to bytes, tidied up, judged when it comes from
 * another device, and turned into a profile picture. Most of the tests start from one default
 * player and vary a few values. The picture test replaces the network with its own answers, which
 * put the requested address behind an image, so the result shows where a picture came from. It
 * changes the configured hosts and the registered answers, and undoes both at its end.
 */
#include "engine/core/http.h"
#include "engine/core/picture.h"
#include "logic/game/sides/peer_check.h"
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

TEST_F(PlayerDataTest, PlayersWithTheSameNameSessionAndTypeAreEqual) {
    const auto one = player(), other = player();
    // Equality and the hash leave out the id and the trophies, so the two stay equal with 12
    // trophies against 99. A different type makes them unequal, and two null references count as
    // equal.
    other->PlayerID = "another";
    other->PlayerTrophiesCount = 99;
    EXPECT_TRUE(PlayerData::AreEqual(one, other));
    EXPECT_EQ(one->GetHashCode(), other->GetHashCode());
    EXPECT_FALSE(PlayerData::AreEqual(one, player("Asha", PlayerType::AI)));
    EXPECT_FALSE(PlayerData::AreEqual(one, {}));
    EXPECT_TRUE(PlayerData::AreEqual({}, {}));
}

TEST_F(PlayerDataTest, PlayerDataIsReadBackUnchangedFromItsBytes) {
    EXPECT_EQ(PlayerCardDeck::CreateDefaultPlayerDeck().ToBytes().size(), 68u);
    // The name has 3 code points but 9 bytes in UTF-8, so a length that mixes up the two would
    // show here.
    const auto sent = player("राज", PlayerType::AI);
    const auto bytes = sent->ToBytes();
    const auto got = PlayerData::FromBytes(bytes);
    EXPECT_EQ(got->ToBytes(), bytes);
    EXPECT_EQ(*got, *sent);
    EXPECT_EQ(got->CardDeck, sent->CardDeck);
    // Each shorter beginning of the data, from 0 bytes to one less than the whole, has to throw
    // instead of giving a half-filled player.
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_ANY_THROW(PlayerData::FromBytes({bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(size)})) << size;
}

TEST_F(PlayerDataTest, LongNamesAreShortenedAndSpecialCharactersAreRemovedOrReplaced) {
    // A name may have 16 characters; a longer one keeps 15 and gets an ellipsis. "Meera
    // Krishnamurthy" has 19, so it ends after "Krishnamu". The limit doesn't count bytes: the
    // first name has 11 code points in 31 bytes and stays whole.
    const std::pair<std::string, std::string> cases[] = {{"कविता शर्मा", "कविता शर्मा"},
                                                         {"Sixteen letters!", "Sixteen letters!"},
                                                         {"Meera Krishnamurthy", "Meera Krishnamu…"},
                                                         {std::string(1 << 20, 'x'), "xxxxxxxxxxxxxxx…"},
                                                         {"Ra\nvi\u202Eivar\u2069\x07", "Ra vi ivar"},
                                                         {R"(<sprite="Trophy">)", "<sprite='Trophy…"}};
    for (const auto& [sent, shown] : cases) EXPECT_EQ(player(sent)->PlayerName, shown);
}

TEST_F(PlayerDataTest, TheStateOfNewPlayerDataIsInGameEvenIfItIsCreatedAsDisconnected) {
    const PlayerData gone("a", "b", "c", "", "", 0, {}, PlayerType::Human, -1, PlayerState::Disconnected);
    EXPECT_EQ(gone.PlayerState(), PlayerState::InGame);
    EXPECT_EQ(gone.ToString(), "PlayerName: a, PlayerID: b, PlayerSessionID: c, CountryCode: , PlayerType: P, PlayerState: InGame");
}

TEST_F(PlayerDataTest, InvalidDataFromAnotherDeviceIsRejected) {
    // `FindFaultOfPeer` returns an empty text for acceptable data. Each change is made to a new
    // player, and the unchanged one is accepted, so a fault can only come from the change. "ours"
    // is the session id on this side, which a peer mustn't share.
    const auto faultAfter = [](const std::function<void(PlayerData&)>& change) {
        const auto peer = player();
        change(*peer);
        return FindFaultOfPeer(*peer, "ours");
    };
    EXPECT_EQ(faultAfter([](PlayerData&) {}), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.PlayerType = PlayerType::AI; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.PlayerSessionID = "ours"; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.PlayerTrophiesCount = -1; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.CardDeck.CharacterDeckCardIDs[3] = 4000; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.CardDeck.CharacterDeckLevels[3] = 400; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.CardDeck.CharacterDeckLevels[3] = 0; }), "");
    EXPECT_NE(faultAfter([](PlayerData& peer) { peer.CardDeck.CharacterDeckLevels.pop_back(); }), "");
}

TEST_F(PlayerDataTest, ProfilePicturesAreOnlyDownloadedFromAllowedHosts) {
    std::vector<std::string> asked;
    int tokens = 0;
    // an image file; successful replies append the requested address
    const std::string dot = Engine::ToString(Engine::Texture(1, 1, Engine::Bytes(4)).ToPng());
    const auto answer = [&](const Engine::HttpRequest& request) {
        asked.push_back(request.Url);
        return request.Url.find("gone") == std::string::npos ? Engine::HttpReply{Engine::HttpOutcome::Ok, 200, Engine::ToBytes(dot + request.Url)}
                                                             : Engine::HttpReply{Engine::HttpOutcome::BadStatus, 404, {}};
    };
    Engine::Http::Answer("https://", answer);
    const auto hosts = Engine::Config::Get("social.picture_hosts");
    // The extra space and the capital letter check that the host list tolerates both.
    Engine::Config::Set("social.picture_hosts", hosts + "  Pictures.example");
    Engine::Http::Answer(Base, [&tokens](const Engine::HttpRequest&) {
        ++tokens;
        return Engine::HttpReply{Engine::HttpOutcome::Ok, 200,
                                 Engine::ToBytes(R"({"Result":"Success","Data":{"access_token":"secret","token_type":"bearer"}})")};
    });
    const auto pictureOf = [&dot](const std::string& id, const std::string& link) {
        PlayerData owner("Asha", id, "session", link, "", 12, {}, PlayerType::Human, -1, PlayerState::InGame);
        // Both requests start before either has finished and must end with the same picture. The
        // number of addresses asked for shows later that they share one download.
        const auto picture = owner.GetPlayerAvatarAsync(), same = owner.GetPlayerAvatarAsync();
        for (int frame = 0; frame < 60 && !(picture->IsDeleted() && same->IsDeleted()); ++frame) step();
        EXPECT_EQ(picture->Value, same->Value);
        EXPECT_EQ(owner.GetLoadedPlayerAvatar(), picture->Value);
        const std::string file = Engine::ToString(picture->Value);
        // Without the image, the address remains. The default avatar and "mine" don't begin with
        // this image and come back whole.
        return file.starts_with(dot) ? file.substr(dot.size()) : file;
    };
    const auto usual = Engine::ToString(PlayerDataModel::GetDefaultAvatar());

    EXPECT_EQ(pictureOf("a", ""), usual);
    EXPECT_EQ(pictureOf("b", "ftp://pictures.example/b"), usual);
    EXPECT_TRUE(asked.empty());
    EXPECT_EQ(pictureOf("c", "https://pictures.example/gone"), usual);
    // The social host's name in the path mustn't attract an access token, so the address is
    // expected unchanged.
    EXPECT_EQ(pictureOf("d", "https://pictures.example/graph.social.example?x=1"), "https://pictures.example/graph.social.example?x=1");
    EXPECT_EQ(pictureOf("d", "https://small.pictures.example/d"), "https://small.pictures.example/d");
    const std::string bot = Engine::Config::Get("content.address") + "profiles/1.png";
    EXPECT_EQ(pictureOf("d", bot), bot);
    const auto allowed = asked.size();
    for (const std::string link :
         {"https://evil.example/", "http://pictures.example/d", "https://otherpictures.example/d", "https://pictures.example.evil.example/d",
          "https://content.wendrock.example.evil.example/", "https://graph.social.example@evil.example/?x=1",
          "https://graph.social.example:x@evil.example/?x=1", "https://evil.example\\.graph.social.example/?x=1"})
        EXPECT_EQ(pictureOf("d", link), usual) << link;
    EXPECT_EQ(asked.size(), allowed) << "another player's link made the phone contact an unknown host: " << asked.back();
    EXPECT_EQ(tokens, 0);
    EXPECT_EQ(pictureOf("d", "https://graph.social.example/d?x=1"), "https://graph.social.example/d?x=1&access_token=secret");
    EXPECT_EQ(asked.size(), allowed + 1) << "the same profile picture was downloaded more than once";
    // A picture that is set for an id takes precedence over the one already loaded from the link.
    PlayerData::SetPlayerAvatar(Engine::ToBytes("mine"), "d");
    EXPECT_EQ(pictureOf("d", "https://graph.social.example/d?x=1"), "mine");
    Engine::Config::Set("social.picture_hosts", hosts);
    Engine::Http::StopAnswering("https://");
    Engine::Http::StopAnswering(Base);
}
