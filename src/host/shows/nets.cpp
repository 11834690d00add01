/*
 * Runs an endless practice session as nested coroutines: `play` loads everything once, `bowlAll`
 * goes through a bowler's deliveries, and `bowl` plays one ball and reports it. Events work in
 * between: the release of the ball enables the input, a touch only notes its side, and the flying
 * ball passes that touch on to the wicket with its own time. `_delivery`, `_isTouchedLeft` and
 * `_told` carry the current ball's state between the coroutines and these handlers.
 */
#include "devtools/tuning_place.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "engine/ui/text.h"
#include "host/hand.h"
#include "host/shows/show.h"
#include "logic/core/globals.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/player_game_input.h"
#include "logic/game/ball/tap_clock.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "view/core/content_download_manager.h"
#include "view/game/ball/wicket.h"
#include "view/game/cricketers/batting_actions.h"
#include "view/game/stadium/stadium_references.h"
#include <iostream>

namespace {

using namespace Engine;
using Logic::Globals;
using Tech::New;

/// Bowls one ball after another, without an opponent or time limits. You or the robot can bat. Uses the deliveries of all cards, with changing
/// batters.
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
        // `_hand` stays empty until the end of the loading, and for good if no robot was asked
        // for.
        if (_hand) _hand->Step();
    }

    Routine play() {
        co_await DevTools::OpenPlace(_place);
        // The future lets the coroutine wait for a loader that reports by callback.
        const auto players = NewFuture<bool>("Players");
        View::GameGlobals::ContentDownloadManager->LoadCharacterTemplates(View::ContentSystem::RemoteCharacters,
                                                                          [players] { players->SetValue(true); });
        co_await EndOf(players);
        _board = Scenes::Create(Template::Read("Board\n  Canvas\n  + Text\n    Rect\n      Inset = 0 20 0 0\n    Text\n      Size = 60\n", "nets"))
                     .GetBelow<Text>();

        _scope = AddDependant(New<View::WendrockScope>("Nets", false));
        const auto model = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
        co_await View::LoadBattingActions(model, View::GameGlobals::AssetManager);
        _wicket = AddDependant(New<View::Wicket>(*_scope, true));
        _wicket->LoadBalls(true);
        // `_input` is created only below. That suffices, because the first ball is bowled in the
        // loop at the end.
        On(_wicket->BallReleased, [this] {
            _input->SetEnabled(true);
            if (_hand) _hand->Aim(*_delivery);
        });
        _input = AddDependant(New<Logic::PlayerGameInput>());
        On(_input->HitBallLeft, [this] { _isTouchedLeft = true; });
        On(_input->HitBallRight, [this] { _isTouchedLeft = false; });
        On(_wicket->BallFlies, &Nets::checkTap);
        const auto content = _scope->Load();
        co_await content;
        _wicket->Setup();
        if (Host::Hand::AskedFor) _hand.emplace(*Host::Hand::AskedFor);
        const auto& cards = Logic::MetaData::Instance->AllCardCharacterData;
        // Never ends. The batter is three cards ahead of the bowler, and both wrap around: with
        // ten cards, turn 8 pairs card 8 with card 1. The list must not be empty because of the
        // remainder.
        for (std::size_t turn = 0;; ++turn) co_await bowlAll(cards[turn % cards.size()]->ID, cards[(turn + 3) % cards.size()]->ID);
    }

    Routine bowlAll(std::uint32_t bowler, std::uint32_t batter) {
        co_await _wicket->SetBowler(bowler);
        co_await _wicket->SetBatter(batter);
        // This reference is held while the coroutine waits for eight balls, so the metadata must
        // stay in place meanwhile.
        const auto& balls = Logic::MetaData::Instance->CardCharacterData.At(bowler)->DeliveryIDs;
        const bool isLeft = Logic::MetaData::Instance->CardCharacterData.At(batter)->BattingHand == Logic::BowlerHand::Left;
        const std::size_t first = isLeft ? 8 : 0; // a card has eight deliveries for right-handed batters, followed by those for left-handed batters
        for (std::size_t ball = first; ball < first + 8; ++ball) {
            // Must be set before `bowl`, because `bowl` and the event handlers dereference it.
            _delivery = &Logic::AllBowlingFlights::BowlingFlights().At(balls[ball]);
            co_await bowl();
        }
    }

    Routine bowl() {
        _told = "no tap";
        // A touch left over from the previous ball would otherwise count as soon as the input is
        // enabled again.
        _isTouchedLeft.reset();
        _wicket->Reset(_delivery);
        const auto line = View::StadiumSceneReferences::Instance->Object().GetBelow<View::GameHitTimingIndicatorReferences>();
        line->SetHitTimingActive(true); // shows the timing help for beginners
        line->SetHitTimingBar(*_delivery);
        co_await Tech::NextFrame();
        double struck = 0;
        // `struck` is captured by reference. It lives in the coroutine's frame, which lasts beyond
        // the wait for the ball. It stays 0 if the callback doesn't run.
        const auto ball = _wicket->Play(*_delivery, [this, &struck] {
            _input->SetEnabled(false);
            struck = Clock::Uptime();
        });
        co_await ball;
        View::StadiumSceneReferences::Instance->ResetEffects();
        const auto& launch = _wicket->Batter->HitBallLaunchData;
        // A dismissal takes precedence over the score.
        const std::string worth = _wicket->Batter->BatterOut ? "out" : NameOf(_wicket->Score());
        // The action can be null, and then the text names no zone.
        const std::string shot = launch.battingAction ? ", " + NameOf(launch.battingAction->HittingZone) : "";
        const auto text = _told + "   " + worth + "   (" + NameOf(launch.battingShotResult) + shot + ")";
        std::cout << ToText(struck, 2) << " s: " << text << std::endl; // the time helps to choose `--from` for images of this ball
        _board->SetValue(text);
        co_await Tech::Seconds(0.7f);
    }

    /// Only the first tap for each ball counts.
    void checkTap(float ballTime) {
        // `_isTouchedLeft` keeps its value after a tap, so the disabled input is what rejects
        // further calls for the same ball.
        if (!_isTouchedLeft || !_input->IsEnabled()) return;
        _input->SetEnabled(false);
        const int frames =
            _wicket->Tap(*_delivery, *_isTouchedLeft, Logic::TapClock::TouchedAt(ballTime, DeltaTimeInSeconds, _delivery->DeliverySpeed));
        _wicket->BallMover->BallPhysical->ActivateHitTiming();
        constexpr int SkillDifference = 0; // without a match, the cards of batter and bowler aren't compared
        // Half the range, because a tap can be early or late, converted from seconds to whole
        // frames. The cast rounds down: a range of 0.25 s with frames of 1/60 s would give 7.5 and
        // thus 7.
        const int window = static_cast<int>(Logic::BatterStats::GetCurrentTimingRange(SkillDifference) / 2 / Logic::TapClock::FrameSeconds);
        // Negative frames are early. Exactly 0 reads as "late".
        _told = std::to_string(std::abs(frames)) + " of " + std::to_string(window) + " frames " + (frames < 0 ? "early" : "late");
    }

    const int _place;
    Ref<Tech::Scope> _scope;
    Ref<View::Wicket> _wicket;
    Ref<Logic::PlayerGameInput> _input;
    Handle<Text> _board;
    std::optional<Host::Hand> _hand;
    const Logic::BowlingAction* _delivery = nullptr;
    // Empty: no touch yet for this ball. Otherwise true for left and false for right.
    std::optional<bool> _isTouchedLeft;
    std::string _told;
};

const Host::Show nets(
    "nets", "one ball after another, for you or --robot MS; prints timing and runs. nets2 and so on: at other stadiums", [] { New<Nets>(1); }, 12,
    Host::Show::InGame);
// Place 1 is "nets" itself, so three stadiums would add nets2 and nets3. This runs during static
// initialisation, so `StadiumCount` must work before `main`. Each lambda copies `place`, as the
// loop is over when the show opens.
const std::vector<Host::Show> netsShows = [] {
    std::vector<Host::Show> shows;
    for (int place = 2; place <= View::ContentSystem::StadiumCount(); ++place)
        shows.emplace_back(
            "nets" + std::to_string(place), "", [place] { New<Nets>(place); }, 12, Host::Show::InGame);
    return shows;
}();

}
