/*
 * Hits a batch of balls with one shot in a loaded stadium, under the control of a panel of sliders
 * and buttons. Creation starts a coroutine that loads the place, the player scope and the shots,
 * then creates the panel and launches the first balls. A launch picks the shot in `choose`, loads
 * the balls in `volley`, and asks `strike` for separate launch data for each ball. `hitBalls` and
 * `hitBallPhysicals` are parallel lists: the same index means the same ball. They grow with every
 * launch until `ClearOldBalls` empties both.
 */
#include "devtools/batting_dev_guide.h"
#include "devtools/tuning_place.h"
#include "engine/core/device.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/world/effects.h"
#include "generated/assets/asset_keys.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/batting_action_helper.h"
#include "logic/game/ball/cricket_batting_calculations.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "tech/general/random.h"
#include "view/core/content_system.h"
#include "view/game/ball/hit_ball_physical.h"
#include <imgui.h>

namespace DevTools {

using Engine::ToText;
using Logic::MetaData;
using Tech::New;
using Tech::Random::NextFloat;
namespace Log = Tech::Log;

static const Engine::Components::Known<BattingDevGuide> knownBattingDevGuide("BattingDevGuide");

void BattingDevGuide::OnCreate() {
    _work = New<Tech::Transient>("BattingDevGuide");
    _work->NewCoroutine(open());
}

// The order matters: `LaunchBalls` needs `_testScope` for the balls and `_allBatActions` for the
// shot. The panel is created after both are ready, so its buttons can't be pressed too early.
Engine::Routine BattingDevGuide::open() {
    co_await OpenPlace(nextSceneToLoadIndex);
    Log::Info("load!");
    _testScope = _work->AddDependant(New<View::WendrockScope>("WendrockPlayerScope", false));
    const auto content = _testScope->Load();
    co_await EndOf(content);
    using Key = Generated::_Assets::_Game::BattingActions;
    const auto shots = View::GameGlobals::AssetManager->LoadGroupAsync<Key, View::BattingActionObject>();
    co_await EndOf(shots);
    // The name of the key is kept with the shot, because `battingActionObjectReference` stores a
    // name and the panel shows it.
    for (const auto& [key, shot] : shots->Value) _allBatActions.push_back({Engine::NameOf(key), shot->GetData()});
    _gui = ImmediateGui::Create("BattingControls");
    _gui->Object().KeepAcrossScenes(); // the controls were created in the stadium's scene, which `SwapScene` unloads
    On(_gui->Draw, &BattingDevGuide::draw);
    LaunchBalls();
}

void BattingDevGuide::SwapScene() {
    if (!_swap) _swap = _work->NewCoroutine(swap());
}

// The stadium's index is read only after the unloading has finished, so a change of the slider
// during that time still counts.
Engine::Routine BattingDevGuide::swap() {
    const auto unload = Engine::Scenes::Unload(Engine::Scenes::Active());
    co_await unload;
    Log::Info("unload!");
    co_await LoadPlace(nextSceneToLoadIndex);
    Log::Info("load!");
}

// ---- the shot

void BattingDevGuide::choose() {
    // `draw` skips empty texts. So a shot chosen by reference shows no bowler, batter or delivery
    // left over from an earlier choice by cards.
    bowlerText = batText = deliveryText = "";
    if (currentBatGuideType == BattingDevType::Batting_Reference) {
        const auto shot = std::ranges::find(_allBatActions, battingActionObjectReference.Get(), &Named::Name);
        // Thrown before `LaunchBalls` starts its coroutine, so an unknown name creates no balls.
        if (shot == _allBatActions.end()) throw std::invalid_argument("There is no shot " + battingActionObjectReference.Get());
        usedBattingAction = shot->Shot;
        batActionText = shot->Name;
        return;
    }
    const auto& bowler = *MetaData::Instance->CardCharacterData.At(static_cast<std::uint32_t>(bowlerCardID.Get()));
    const auto& batter = *MetaData::Instance->CardCharacterData.At(static_cast<std::uint32_t>(batCardID.Get()));
    // `deliveryID` is a place in the bowler's own list, not the ID of a delivery. With 3, the
    // fourth entry of `DeliveryIDs` is the key for the flight table.
    const auto& delivery = Logic::AllBowlingFlights::BowlingFlights().At(bowler.DeliveryIDs.at(static_cast<std::size_t>(deliveryID.Get())));
    Logic::BattingActions all;
    for (const auto& one : _allBatActions) all.push_back(one.Shot);
    usedBattingAction = Logic::BattingActionHelper::GetBattingAction(all, batter, delivery.BattingStrikeZone);
    // Finds the name that belongs to the chosen shot. This relies on the helper returning one of
    // the shots passed to it in `all`.
    batActionText = std::ranges::find(_allBatActions, usedBattingAction, &Named::Shot)->Name;
    batText = batter.CardName();
    bowlerText = bowler.CardName();
    deliveryText = delivery.BowlingActionID;
    Log::Error("usedBattingAction: " + batActionText); // not an error, but the console shows only warnings and errors
}

Logic::HitBallLaunchData BattingDevGuide::strike(Engine::Vector3 from) const {
    namespace Calculations = Logic::CricketBattingCalculations;
    namespace Stats = Logic::StatsToTimingWindowHelper;
    const auto& shot = *usedBattingAction;
    const auto asUint = [](int value) { return static_cast<std::uint32_t>(value); };
    int skill = timingDifferentialOverride, force = forceDifferentialOverride;
    // The cards and levels set the differences even if the shot was chosen by reference. Only the
    // override makes them irrelevant here.
    if (!overrideCardLevels) {
        skill = Stats::GetSkillDifference(asUint(bowlerCardID), asUint(bowlerCardLevel), asUint(batCardID), asUint(batCardLevel));
        force = Stats::GetForceSkillDifference(asUint(bowlerCardID), asUint(bowlerCardLevel), asUint(batCardID), asUint(batCardLevel));
    }
    // Used only for the log. The calculations below take the relative timing, not the window.
    const float window = Logic::BatterStats::GetCurrentTimingRange(skill);
    // The sliders allow a minimum above the maximum. `std::lerp` accepts this; `NextFloat(minimum, maximum)` would throw.
    const float timing = std::lerp(minTimingRange.Get(), maxTimingRange.Get(), NextFloat(0, 1));
    // These lines aren't errors, but the console shows only warnings and errors.
    Log::Error("skillDifference: " + std::to_string(skill));
    Log::Error("forceSkillDifference: " + std::to_string(force));
    Log::Error("timingRange: " + ToText(window));
    // Converts the relative timing to a distance from the window's centre, so only half the window
    // counts. A window of 0.4 and a timing of -0.5 give -0.1.
    Log::Error("randomTiming: " + ToText(timing * window * 0.5f));

    Logic::HitBallLaunchData launch;
    launch.launchFromPos = from;
    launch.TopDownHitAngle = Calculations::GetTargetAngleForShot(shot, from);
    // Takes the angle from the line above as input, so the two lines can't be swapped.
    launch.hitAngle = Calculations::CalculateHitAngleForShot(timing, launch.TopDownHitAngle, shot.HitElevationTimingCurve);
    launch.hitForce = Calculations::CalculateHitForce({}, timing, shot, force); // {}: no match, and so no super ball, which would reduce the force
    return launch;
}

// ---- launching balls

void BattingDevGuide::LaunchBalls() {
    if (_volley) return; // the balls of the last launch are still loading
    // Runs before the coroutine starts. The check above keeps `usedBattingAction` unchanged while
    // the balls load, so the whole volley uses one shot.
    choose();
    _volley = _work->NewCoroutine(volley());
}

Engine::Routine BattingDevGuide::volley() {
    // Balls of earlier launches come first in the lists. If 10 exist and 10 are added, the second
    // half of this coroutine handles only the indices 10 to 19.
    const std::size_t first = hitBalls.size();
    // `ballCount` is read again after each ball has loaded, so moving its slider during the
    // loading changes the size of this volley.
    for (int i = 0; i < ballCount; ++i) {
        const auto physical = _testScope->AddDependant(New<View::HitBallPhysical>(*_testScope, View::HitBallPhysical::Key::HitBallObj_Testing));
        co_await physical->LoadAsync();
        // Both lists grow without a suspension between them, so they have equal lengths whenever
        // other code runs.
        hitBallPhysicals.push_back(physical);
        hitBalls.push_back(_testScope->AddDependant(New<Logic::CricketGameplayHitBall>(physical)));
    }
    const auto& zones = devTargetZones.Get();
    // A zone must match the shot both horizontally and vertically. The fallback to the first
    // element means that `devTargetZones` must not be empty.
    const auto place = std::ranges::find_if(zones, [this](const auto& zone) {
        return zone->horizontalZone == usedBattingAction->HorizontalStrikeZone && zone->verticalZone == usedBattingAction->VerticalStrikeZone;
    });
    const Engine::Vector3 from = (place == zones.end() ? zones.front() : *place)->launchFromLocation;
    const auto& trails = ballTrailGradients.Get();
    // This loop never suspends, so all balls of the volley start together, however long each took
    // to load.
    for (std::size_t i = first; i < hitBalls.size(); ++i) {
        const auto physical = hitBallPhysicals[i];
        hitBalls[i]->Setup();
        physical->SceneObject.SetParent(Object());
        // The index counts the balls of all launches, so the colours continue from one volley to
        // the next. With 4 gradients, ball 10 gets gradient 2. At least one gradient is needed.
        physical->UpdateTrailGradient(trails.at(i % trails.size()));
        const auto launch = strike(from);
        hitBalls[i]->LaunchBall(launch);
        const auto notes = physical->SceneObject.Add<BattingDevDataScript>();
        notes->rawBatActionData = usedBattingAction;
        notes->launchData = launch;
        // Ends the flight after five seconds. The ball stays in both lists, and its trail in view,
        // until `ClearOldBalls`.
        const auto timer = physical->NewTimerInSeconds(5);
        On(timer->Elapsed, [ball = physical.get()] {
            ball->StopBallMovement();
            ball->SceneObject.GetBelow<Engine::Trail>()->SetEnabled(false); // adds no more points; the trail stays visible
        });
    }
}

void BattingDevGuide::ClearOldBalls() {
    // Must come first: a volley that is still loading would otherwise add balls to the emptied
    // lists and continue with an outdated `first`.
    if (_volley) _volley->Delete();
    // The balls go before the physical objects that they were constructed with.
    for (const auto& ball : hitBalls) ball->Delete();
    for (const auto& ball : hitBallPhysicals) ball->Delete();
    hitBalls.clear();
    hitBallPhysicals.clear();
}

// ---- controls

template <class T> static void change(Field<T>& field, auto control) {
    // The control edits a copy, and the field is assigned only if the control reports a change,
    // not in every frame.
    T value = field.Get();
    if (control(&value)) field = value;
}
static void number(const char* label, Field<int>& field, int least, int most) {
    change(field, [&](int* value) { return ImGui::SliderInt(label, value, least, most); });
}

// The slider moves over places in the card list, not over IDs, so gaps between IDs don't matter.
// The card's name is passed as the number format and so appears instead of the number.
static void chooseCard(const char* label, Field<int>& id) {
    const auto& all = MetaData::Instance->AllCardCharacterData;
    const auto at = [&all](int place) -> const Logic::CardCharacter& { return *all[static_cast<std::size_t>(place)]; };
    const int last = static_cast<int>(all.size()) - 1;
    // With the IDs 3, 7 and 9, the ID 7 gives place 1. An ID that isn't in the list ends at the
    // last place, but the field keeps its value until the slider is moved.
    int place = 0;
    while (place < last && static_cast<int>(at(place).ID) != id) ++place;
    if (ImGui::SliderInt(label, &place, 0, last, at(place).CardName().c_str())) id = static_cast<int>(at(place).ID);
}

void BattingDevGuide::draw() {
    const auto size = Engine::Display().Size;
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize({size.X * 0.36f, size.Y}); // beside the area of the camera in `Shows/Batting.txt`
    ImGui::Begin("Batting", nullptr, ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoCollapse);
    ImGui::PushItemWidth(size.X * 0.16f);
    // The clicks are only remembered here and handled at the end, so a launch uses the values that
    // the controls below set in the same frame.
    const bool launches = ImGui::Button("Launch");
    ImGui::SameLine();
    const bool clears = ImGui::Button("Clear");
    ImGui::SameLine();
    const bool swaps = ImGui::Button("Load stadium");
    const std::pair<const char*, const std::string&> texts[] = {
        {"Bowler", bowlerText}, {"Delivery", deliveryText}, {"Batter", batText}, {"Shot", batActionText}};
    for (const auto& [what, text] : texts)
        if (!text.empty()) ImGui::TextWrapped("%s: %s", what, text.c_str());
    bool comparesCards = currentBatGuideType == BattingDevType::Card_Comparison;
    if (ImGui::Checkbox("Choose the shot by cards", &comparesCards))
        currentBatGuideType = comparesCards ? BattingDevType::Card_Comparison : BattingDevType::Batting_Reference;
    if (!comparesCards && ImGui::BeginCombo("Shot", battingActionObjectReference.Get().c_str())) {
        for (const auto& one : _allBatActions)
            if (ImGui::Selectable(one.Name.c_str(), one.Name == battingActionObjectReference.Get())) battingActionObjectReference = one.Name;
        ImGui::EndCombo();
    }
    const int levels = static_cast<int>(MetaData::Instance->AllCardCharacterStatsData.front()->Entries.size()); // equal for all cards
    chooseCard("Bowler", bowlerCardID);
    number("Bowler's level", bowlerCardLevel, 1, levels);
    number("Delivery", deliveryID, 0, 15); // each card has 16 deliveries
    chooseCard("Batter", batCardID);
    number("Batter's level", batCardLevel, 1, levels);
    change(overrideCardLevels, [](bool* value) { return ImGui::Checkbox("Set the skill differences", value); });
    if (overrideCardLevels) {
        number("Timing", timingDifferentialOverride, -100, 100);
        number("Force", forceDifferentialOverride, -100, 100);
    }
    number("Balls", ballCount, 1, 50);
    change(minTimingRange, [](float* value) { return ImGui::SliderFloat("Earliest", value, -1, 1); });
    change(maxTimingRange, [](float* value) { return ImGui::SliderFloat("Latest", value, -1, 1); });
    // Only sets the index. The stadium changes when "Load stadium" is pressed.
    number("Stadium", nextSceneToLoadIndex, 1, View::ContentSystem::StadiumCount());
    ImGui::PopItemWidth();
    ImGui::End(); // must be called even if one of the following functions throws
    if (launches) LaunchBalls();
    if (clears) ClearOldBalls();
    if (swaps) SwapScene();
}

}
