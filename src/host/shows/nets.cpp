#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "engine/ui/text.h"
#include "host/hand.h"
#include "host/shows/show.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/ball/pitch.h"
#include "logic/game/ball/player_game_input.h"
#include "logic/game/ball/tap_clock.h"
#include "view/core/content_download_manager.h"
#include "view/core/wendrock_game_controller.h"
#include "view/game/ball/bowled_ball_physical.h"
#include "view/game/ball/hit_ball_physical.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/cricketers/batting_actions.h"
#include "view/game/cricketers/bowler_physical.h"
#include "view/game/stadium/stadium_references.h"
#include <iostream>

namespace {

using namespace Engine;
using Logic::Globals;
using Tech::New;

/// One ball after another for whoever taps, without opponent or clocks. All balls of all cards, to a right-hander and a left-hander by turns.
class Nets final : public Tech::Service {
public:
    explicit Nets(int place) : Service("Nets"), _place(place) {}

private:
    void Start() override {
        Service::Start();
        NewCoroutine(play());
    }
    void Update() override {
        Service::Update();
        if (_hand) _hand->Step(Clock::Uptime() - _released + App::FrameSeconds()); // the next frame reads the touch
    }

    Routine play() {
        const auto start = Scenes::Find("WendrockMain").Get<View::WendrockMain>()->Controller()->LoadCoroutine();
        if (!start->IsDeleted()) co_yield start;
        Scenes::Find("WendrockMain/ScreenCanvas").SetActive(false);
        const auto players = NewFuture<bool>("Players");
        View::GameGlobals::ContentDownloadManager->LoadCharacterTemplates(View::ContentSystem::RemoteCharacters, [players] { players->SetValue(true); });
        if (!players->IsDeleted()) co_yield players;
        const auto stadium = Scenes::Load("Levels/Level_" + std::to_string(_place));
        co_yield stadium;
        Scenes::SetActive(stadium.Result());
        while (!View::StadiumSceneReferences::Instance) co_yield Tech::NextFrame();
        View::StadiumSceneReferences::Instance->SetStadiumForGameMode(Logic::ModeType::Limited_Attempt); // all cards are alike
        _board = Scenes::Create(Template::Read("Board\n  Canvas\n  + Text\n    Rect\n      Inset = 0 20 0 0\n    Text\n      Size = 60\n", "nets")).GetBelow<Text>();

        _scope = AddDependant(New<View::WendrockScope>("Nets", false));
        const auto model = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
        co_yield View::LoadBattingActions(model, View::GameGlobals::AssetManager);
        const auto camera = AddDependant(New<View::GameCameraPhysical>(*_scope, true));
        co_yield camera->LoadAsync();
        _camera = AddDependant(New<View::GameCameraController>(camera));
        On(View::GameGlobals::EngineMessageProxy->LateUpdated, [this] { _camera->DoCameraLateUpdate(); });
        _camera->SetupCamera();
        _ball = AddDependant(New<Logic::CricketGameplayBallMover>(AddDependant(New<View::BowledBallPhysical>(*_scope, false, true))));
        _struck = AddDependant(New<Logic::CricketGameplayHitBall>(AddDependant(New<View::HitBallPhysical>(*_scope))));
        On(_struck->groundTriggered, [](Vector3 place) { View::StadiumSceneReferences::Instance->GroundHitPlayer(place); });
        On(_struck->boundaryTriggered, [this](Logic::ScoreType score, Vector3 place) {
            View::StadiumSceneReferences::Instance->BoundaryHitPlayer(score, place);
            _camera->BoundaryHit();
        });
        _batter = AddDependant(New<Logic::CricketGameplayBatter>(_struck, model));
        _input = AddDependant(New<Logic::PlayerGameInput>());
        On(_input->HitBallLeft, [this] { tap(true); });
        On(_input->HitBallRight, [this] { tap(false); });
        const auto content = _scope->Load();
        co_yield content;
        _ball->Setup();
        _struck->Setup();
        if (Host::Hand::AskedFor) _hand.emplace(*Host::Hand::AskedFor);
        const auto& cards = Logic::MetaData::Instance->AllCardCharacterData;
        for (std::size_t turn = 0;; ++turn) co_yield bowlAll(cards[turn % cards.size()]->ID, cards[(turn * 7 + 3) % cards.size()]->ID);
    }

    Routine bowlAll(std::uint32_t bowlerID, std::uint32_t batterID) {
        const auto bowlerFigure = AddDependant(New<View::BowlerPhysical>(*_scope, View::GameGlobals::MetaData->CardCharacterData.At(bowlerID)->GameData->BowlerCharacter, bowlerID));
        co_yield bowlerFigure->LoadAsync();
        const auto& card = *Logic::MetaData::Instance->CardCharacterData.At(bowlerID);
        const auto& bats = *Logic::MetaData::Instance->CardCharacterData.At(batterID);
        const auto bowler = AddDependant(New<Logic::CricketGameplayBowler>(bowlerFigure));
        bowler->Setup();
        bowler->SetBowler(std::stoi(card.BowlerAnimationID), card.BowlingHand);
        bowlerFigure->SetBowlerLayer(true);
        const auto batterFigure = AddDependant(New<View::BatterPhysical>(*_scope, batterID));
        co_yield batterFigure->LoadAsync();
        batterFigure->Instantiate();
        _batter->Setup(batterFigure, _ball->StartPos(), bats.BattingHand);
        batterFigure->SetBatterLayer(true);
        _camera->UpdateCamera(card.BowlingHand, bats.BattingHand);
        _batterID = batterID;
        const std::size_t first = bats.BattingHand == Logic::BowlerHand::Left ? 8 : 0; // a card's balls to left-handers come second
        for (std::size_t ball = first; ball < std::min(first + 8, card.DeliveryIDs.size()); ++ball) {
            _delivery = &Logic::AllBowlingFlights::BowlingFlights().At(card.DeliveryIDs[ball]);
            co_yield bowl(bowler, batterFigure, bats.BattingHand);
        }
        bowler->Delete();
        bowlerFigure->Delete();
        batterFigure->Delete();
    }

    Routine bowl(Ref<Logic::CricketGameplayBowler> bowler, Ref<View::BatterPhysical> figure, Logic::BowlerHand hand) {
        const auto& delivery = *_delivery;
        const auto& timing = Logic::AllBowlingTimingData::BowlingTimings().At(delivery.DeliverySpeed);
        _hasTapped = false;
        _told = "no tap";
        bowler->Reset();
        _ball->Reset(delivery.BallHand, delivery.DeliveryApproach);
        _batter->Reset(_ball->StartPos(), hand, false);
        _struck->ResetBall(true, true);
        _camera->ResetCamera(false);
        View::StadiumSceneReferences::Instance->TurnStarted();
        co_yield Tech::NextFrame();
        _ball->BallPhysical->SetBowledBallLayer(true);
        _ball->PrepareBall();
        const auto runUp = bowler->DoRunup(delivery);
        if (!runUp->IsDeleted()) co_yield runUp;

        bowler->BowlerBallReleased();
        _released = Clock::Uptime();
        if (_hand) _hand->Aim(delivery);
        _input->SetEnabled(true);
        const auto flight = _ball->BowlBall(delivery);
        while (Clock::Uptime() - _released < timing.BallBatTime) {
            figure->BatterAnimatorController().UpdateLeaningPreparation(static_cast<float>(Clock::Uptime() - _released), timing.BallPerfectTime);
            co_yield Tech::NextFrame();
        }
        _input->SetEnabled(false);
        const double struck = Clock::Uptime();
        _batter->StrikeBall(delivery);
        const auto& launch = _batter->HitBallLaunchData;
        if (launch.battingShotResult == Logic::BattingShotResult::BallHit) {
            flight->Delete();
            const auto ball = std::dynamic_pointer_cast<View::GamePhysical>(_struck->HitBallPhysical);
            _camera->BeginFollowBallObject(ball->SceneObject, launch.battingAction->HittingZone, launch.hitForce, true);
        } else if (_batter->BatterOut) {
            View::StadiumSceneReferences::Instance->BatterDismissal(Logic::BallFlight::SecondsTo(Logic::Pitch::StumpsZ, delivery) - timing.BallBatTime, true);
        }
        co_yield Tech::Seconds(5);
        View::StadiumSceneReferences::Instance->ResetEffects();
        const std::string worth = _batter->BatterOut ? "out" : NameOf(_struck->GetTriggerHitValues());
        const std::string shot = launch.battingAction ? ", " + std::string(NameOf(launch.battingAction->HittingZone)) : "";
        const auto text = _told + "   " + worth + "   (" + NameOf(launch.battingShotResult) + shot + ")";
        std::cout << ToText(struck, 2) << " s: " << text << std::endl; // for a row of pictures from there
        _board->SetValue(text);
        co_yield Tech::Seconds(0.7f);
    }

    void tap(bool isLeft) {
        if (std::exchange(_hasTapped, true)) return;
        _input->SetEnabled(false);
        const int frames = Logic::TapClock::FramesOff(static_cast<float>(Clock::Uptime() - _released), _delivery->DeliverySpeed);
        const float strike = Logic::TapClock::StrikeTime(frames, _delivery->DeliverySpeed);
        if (isLeft) _batter->AttemptToStrikeBallLeft(*_delivery, strike, _batterID);
        else _batter->AttemptToStrikeBallRight(*_delivery, strike, _batterID);
        _ball->BallHit();
        const int window = static_cast<int>(Logic::BatterStats::GetCurrentTimingRange(0) / 2 / Logic::TapClock::FrameSeconds);
        _told = std::to_string(std::abs(frames)) + (frames < 0 ? " early" : " late") + " of " + std::to_string(window);
    }

    const int _place;
    Ref<Tech::Scope> _scope;
    Ref<View::GameCameraController> _camera;
    Ref<Logic::CricketGameplayBallMover> _ball;
    Ref<Logic::CricketGameplayHitBall> _struck;
    Ref<Logic::CricketGameplayBatter> _batter;
    Ref<Logic::PlayerGameInput> _input;
    Handle<Text> _board;
    std::optional<Host::Hand> _hand;
    const Logic::BowlingAction* _delivery = nullptr;
    std::uint32_t _batterID = 0;
    double _released = 0;
    bool _hasTapped = false;
    std::string _told;
};

const Host::Show nets("nets", "balls for whoever taps, or for --robot MS: frames off, runs, window", [] { New<Nets>(1); }, 12, Host::Show::InGame);
const std::vector<Host::Show> others = [] {
    std::vector<Host::Show> shows;
    for (int place = 2; place <= 10; ++place) shows.emplace_back("nets" + std::to_string(place), "the same at another place", [place] { New<Nets>(place); }, 12, Host::Show::InGame);
    return shows;
}();

}
