/*
 * Turns a player's recorded match and single overs into JSON and sends them to the web service as
 * "opponent" and "over" records. Both `Send` methods write their fields in a serialiser callback
 * and pass the result to one helper, which logs and sends it. A `GhostOverData` is filled in two
 * steps: its constructor reads the state of the match, then the caller adds trophies, balls,
 * timings and shots before `Send`.
 */
#include "logic/game/opponents/ghost_data.h"
#include "engine/core/app.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/game/game_model.h"
#include "logic/game/score_model.h"
#include "logic/game/sides/base_player_view.h"
#include "logic/game/style_codes.h"
#include "tech/general/log.h"

namespace Logic {

static void send(const std::string& json, const char* name) {
    Tech::Log::Info("GhostData.Send => jsonPayload = " + json);
    RemoteDataWebRequestHelper::MakeSetRequestAsync(json, name);
}

void GhostData::Send() const {
    std::vector<std::uint32_t> places;
    const auto& cards = Deck.CharacterDeckCardIDs;
    // The record holds deck slots instead of card ids: with the cards {12, 40, 7}, the selections
    // {7, 12} become {2, 0}. A card that isn't in the deck becomes 0. If a card is in two slots,
    // the later slot wins.
    for (const auto card : BowlerSelections) {
        std::uint32_t place = 0;
        for (std::uint32_t slot = 0; slot < cards.size(); ++slot)
            if (cards[slot] == card) place = slot;
        places.push_back(place);
    }
    send(RemoteDataWebRequestHelper::BuildJsonRequest([&](OrvaneFramework::ISerialiser& to) {
             to.WriteUInt(Trophies, "Trophies");
             to.WriteUInt(StadiumID, "StadiumID");
             to.WriteFloat(static_cast<float>(LobbyMatchupTiming), "LobbyTiming");
             to.WriteUInt(DisconnectBallNumber, "DisconnectBall");
             to.WriteUIntArray(cards, "CardDeckIDs");
             to.WriteUIntArray(Deck.CharacterDeckLevels, "CardDeckLevels");
             to.WriteUIntArray(places, "BowlerSelectionIndicies");
             to.WriteFloatArray(BowlerSelectionTimings, "BowlerSelectionTimings");
             to.WriteFloatArray(BatterSelectionTimings, "BatterSelectionTimings");
             to.WriteString(Engine::App::Version(), "AppVersion");
         }),
         "opponent");
}

// Keeps pointers to the side's two cards, not copies, so the cards must still exist when `Send`
// reads them.
GhostOverData::GhostOverData(const BasePlayerView& side, const GameModel& game, std::uint32_t over)
    : StadiumID(game.Settings->StadiumData->ID), Bowler(&side.CurrentOpponentBowler()), BowlerLevel(side.CurrentOpponentBowlerLevel),
      Batter(&side.SelectedBatter()), BatterLevel(side.SelectedBatterLevel) {
    const auto balls = game.Mode().NumberOfRounds;
    const auto score = game.ScoreModel->GetScoreForPlayer(*side.PlayerData);
    RoundScore = score->GetScoreForOverWithoutSuperBall(over, balls);
    for (const auto& ball : score->GetRoundScoresForOver(over)) BallScoreArray.push_back(ball.Score);
    // Makes one entry per regular ball. With six balls, the scores {4, 1} become {4, 1, 0, 0, 0,
    // 0}, and a seventh score from a super ball is cut off. This way, the list covers the same
    // balls as `RoundScore`.
    BallScoreArray.resize(balls);
}

void GhostOverData::Send() const {
    send(RemoteDataWebRequestHelper::BuildJsonRequest([&](OrvaneFramework::ISerialiser& to) {
             to.WriteUInt(Trophies, "Trophies");
             to.WriteUInt(StadiumID, "StadiumID");
             to.WriteInt(RoundScore, "RoundScore");
             to.WriteIntArray(BallScoreArray, "BallScoreArray");
             to.WriteUInt(Bowler->ID, "BowlerID");
             to.WriteUInt(BowlerLevel, "BowlerLevel");
             // The categories are sent as the numbers of their enum values, so renumbering the
             // enum would change what a record says.
             to.WriteInt(static_cast<std::int32_t>(Bowler->CardCategory), "BowlerCategory");
             to.WriteUInt(StyleCodes::OfBowler(*Bowler), "BowlerStyle");
             to.WriteUInt(Batter->ID, "BatterID");
             to.WriteUInt(BatterLevel, "BatterLevel");
             to.WriteString(Batter->BattingHand == BowlerHand::Left ? "l" : "r", "BatterHand");
             to.WriteInt(static_cast<std::int32_t>(Batter->CardCategory), "BatterCategory");
             to.WriteUInt(StyleCodes::OfBatter(*Batter), "BatterStyle");
             to.WriteUIntArray(BallArray, "BallArray");
             to.WriteIntArray(TimingArray, "TimingArray");
             to.WriteIntArray(OverTimingArray, "OverTimingArray");
             to.WriteStringArray(ShotSelectionArray, "ShotSelectionArray");
             to.WriteIntArray(ShotAngleArray, "AngleArrays");
             to.WriteIntArray(BatActionArray, "BattingActionArray");
             to.WriteBool(IsPlayer, "IsPlayer");
             to.WriteString(Engine::App::Version(), "AppVersion");
         }),
         "over");
}

}
