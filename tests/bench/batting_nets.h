#pragma once
#include "engine/scene/assets.h"
#include "generated/assets/asset_keys.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/batting_action_helper.h"
#include "logic/game/ball/cricket_batting_calculations.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/tap_clock.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/match_packets.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/bench/struck_balls.h"
#include "tests/logic/game/scene_things.h"
#include "view/game/cricketers/batting_action_object.h"

/// Several batters with the game's rules, but without figures. Each batter has a separate ball, so all can play at the same time. Load a stadium
/// before calling `Play`.
struct BattingNets {
    const StruckBalls Struck;
    Engine::Ref<Logic::GameScreenModel> Model = std::make_shared<Logic::GameScreenModel>();
    std::vector<Engine::Ref<Logic::CricketGameplayBatter>> Batters;

    explicit BattingNets(std::size_t count) : Struck(count) {
        using Key = Generated::_Assets::_Game::BattingActions;
        for (const auto key : Engine::AllOf<Key>())
            Model->AllBatActions.push_back(
                Engine::Assets::LoadNow<View::BattingActionObject>("Game/BattingActions/" + Engine::NameOf(key))->GetData());
        Model->MissAction = Model->AllBatActions.back();
        for (const auto& ball : Struck.Balls) {
            Batters.push_back(Tech::New<Logic::CricketGameplayBatter>(ball, Model));
            Batters.back()->Setup(std::make_shared<SceneThings::Batter>(_notes), {}, Logic::BowlerHand::Right);
        }
    }

    /// `tap`: seconds from the ball's release to the tap; 0: no tap. `difference`: how much better the batter's card is than the bowler's.
    void Play(Logic::CricketGameplayBatter& batter, const Logic::CardCharacter& card, const Logic::BowlingAction& delivery, float tap,
              bool isWrongSide, int difference) const {
        using namespace Logic;
        batter.HitBall->ResetBall(true, true);
        batter.Reset(BallFlight::ReleasePoint(delivery.BallHand, delivery.DeliveryApproach), card.BattingHand, true);
        const auto& clock = TimingOf(delivery.DeliverySpeed);
        PlayerBallStrike strike;
        if (tap > 0 && tap < clock.BallBatTime) {
            const auto shot = BattingActionHelper::GetBattingAction(*Model, card, delivery.BattingStrikeZone, delivery.BallType);
            strike.InputDirection = delivery.CanHitLeft != isWrongSide ? "l" : "r";
            strike.BattingActionID = static_cast<std::uint32_t>(shot->BatActionID);
            strike.BallHitPerfectTimeOffset =
                TapClock::StrikeTime(TapClock::FramesOff(tap, delivery.DeliverySpeed), delivery.DeliverySpeed) - clock.BallPerfectTime;
            strike.BallHitStrikeAngle = CricketBattingCalculations::GetTargetAngleForShot(*shot, batter.BatterPhysical->WorldPosition());
            strike.SkillDifference = strike.ForceSkillDifference = difference;
        }
        batter.SplitScreenStartAttempt(delivery, strike);
        batter.SplitScreenStrikeBall(delivery, strike);
    }

    /// Returns the runs from the batter's last ball; -2 if he is out. Call it after `Struck.Fly()`.
    static int RunsOf(const Logic::CricketGameplayBatter& batter) {
        return batter.BatterOut ? static_cast<int>(Logic::RoundScore::LowestScore) : static_cast<int>(batter.HitBall->GetTriggerHitValues());
    }

private:
    std::string _notes;
};
