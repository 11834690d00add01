/*
 * Bowls a chosen set of deliveries side by side and lets a developer edit their curves and rules
 * while watching the trails. The editors change copies in `testBowlingActions`; `UpdateData`
 * writes them back to the table in `FlightEdits`, and `UpdateBallBowling` reads them from it
 * again. Bowling and saving write the copies back first, because both then work from the table. An
 * edited delivery is bowled twice, once as edited and once with its unedited flight.
 */
#include "devtools/bowling_dev_guide.h"
#include "devtools/bowling_actions_code_generator.h"
#include "devtools/tuning_place.h"
#include "engine/core/device.h"
#include "engine/scene/template.h"
#include "engine/world/effects.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/flight_edits.h"
#include "view/game/ball/bowled_ball_physical.h"
#include <imgui.h>

namespace DevTools {

using Logic::BowlingAction;
using Tech::New;

static const Engine::Components::Known<BowlingDevGuide> knownBowlingDevGuide("BowlingDevGuide");

// ---- one delivery

static bool isEdited(const BowlingAction& action) { return action != Logic::FlightEdits::Unedited(action.ID); }

// Keeps a pointer to the table's entry and copies only its `BowlingActionData` part, so the
// editors don't touch the entry itself.
void BowlingActionDev::DisplayBowlingActionData(BowlingAction& action) {
    bowlingActionData = &action;
    static_cast<Logic::BowlingActionData&>(*this) = action;
}

// Needs an earlier call of `DisplayBowlingActionData`, because the pointer is null until then. It
// can be const since it changes only the table's entry.
void BowlingActionDev::UpdateData() const { static_cast<Logic::BowlingActionData&>(*bowlingActionData) = *this; }

// ---- the scene

void BowlingDevGuide::OnCreate() {
    _work = New<Tech::Transient>("BowlingDevGuide");
    _work->NewCoroutine(open());
}

Engine::Routine BowlingDevGuide::open() {
    co_await OpenPlace(1);
    _testScope = _work->AddDependant(New<View::WendrockScope>("WendrockPlayerScope", false));
    const auto content = _testScope->Load();
    co_await EndOf(content);
    // Fills the list before the panel is created and before the first balls are bowled, as both
    // work from it.
    UpdateBallBowling();
    _gui = ImmediateGui::Create("BowlingControls");
    On(_gui->Draw, &BowlingDevGuide::draw);
    DoBallBowling();
}

void BowlingDevGuide::UpdateBallBowling() {
    testBowlingActions.clear();
    auto& all = Logic::FlightEdits::BowlingFlights();
    for (const auto& id : BowlingActionIDsToShow.Get()) {
        const auto found = std::ranges::find_if(all, [&id](const auto& entry) { return entry.second.BowlingActionID == id; });
        // An unknown ID is skipped, so places in `testBowlingActions` can differ from places in
        // the list of IDs. If the second of three IDs is unknown, the third delivery gets place 1,
        // and the trail colour of that place.
        if (found == all.end()) Tech::Log::Error("There is no delivery " + id);
        else testBowlingActions.emplace_back().DisplayBowlingActionData(found->second);
    }
}

void BowlingDevGuide::DropEdits() {
    // Restores the table first and then copies from it. Without the new copies, `DoBallBowling`
    // would write the dropped edits back. Edited deliveries that aren't shown keep their edits.
    for (const auto& shown : testBowlingActions) *shown.bowlingActionData = Logic::FlightEdits::Unedited(shown.bowlingActionData->ID);
    UpdateBallBowling();
    DoBallBowling();
}

void BowlingDevGuide::removeBalls() {
    for (const auto& ball : bowledBalls) ball->Delete();
    for (const auto& ball : bowledBallPhysicals) ball->Delete();
    bowledBalls.clear();
    bowledBallPhysicals.clear();
}

// The table must be up to date before the coroutine starts, because the coroutine compares and
// bowls the table's entries, not the copies.
void BowlingDevGuide::DoBallBowling() {
    if (_bowling) _bowling->Delete(); // cancels an earlier call whose balls are still loading
    removeBalls();
    for (const auto& action : testBowlingActions) action.UpdateData();
    _bowling = _work->NewCoroutine(setupBowlBalls());
}

Engine::Routine BowlingDevGuide::setupBowlBalls() {
    // Holds the shown deliveries first and the unedited flights after them. With three shown and
    // only the second edited, there are four flights, and index 3 is the unedited flight of the
    // second.
    std::vector<const BowlingAction*> flights;
    // The old balls point into this list. `DoBallBowling` has deleted them before this coroutine
    // starts.
    _old.clear();
    _old.reserve(testBowlingActions.size()); // prevents reallocation, because the balls keep pointers to the elements
    for (const auto& shown : testBowlingActions) flights.push_back(shown.bowlingActionData);
    for (const auto& shown : testBowlingActions)
        if (isEdited(*shown.bowlingActionData)) flights.push_back(&_old.emplace_back(Logic::FlightEdits::Unedited(shown.bowlingActionData->ID)));
    for (std::size_t i = 0; i < flights.size(); ++i) {
        const auto physical = _testScope->AddDependant(New<View::BowledBallPhysical>(*_testScope, false, false));
        // Added before loading, so that `removeBalls` also finds this object if the coroutine is
        // cancelled while it waits.
        bowledBallPhysicals.push_back(physical);
        co_await physical->LoadAsync();
        bowledBalls.push_back(_testScope->AddDependant(New<Logic::CricketGameplayBallMover>(physical, true)));
    }
    for (std::size_t i = 0; i < flights.size(); ++i) { // a second loop, so that all balls start in the same frame
        bowledBalls[i]->Setup();
        const auto trail = bowledBallPhysicals[i]->SceneObject.Get<View::BowledBallLayout>()->TrailStandard.Get();
        trail->SetSeconds(10000); // stays visible until the next call of `DoBallBowling`
        // Indices from `testBowlingActions.size()` on are the unedited flights. The size can't
        // have changed during the loading, because code that changes the list then calls
        // `DoBallBowling`, which restarts this coroutine.
        trail->SetTint(i < testBowlingActions.size() ? colourOf(i) : OldColour.Get());
        bowledBalls[i]->PrepareBall();
        // `flights` ends with the coroutine, but its pointers lead to the table and to `_old`,
        // which both outlive it.
        const auto timer = bowledBalls[i]->BowlBall(*flights[i]);
        On(timer->Deleted, [trail] {
            // Adds no more points. The trail no longer exists if the whole scope is deleted during the flight.
            if (trail) trail->SetEnabled(false);
        });
    }
}

std::vector<const BowlingAction*> BowlingDevGuide::EditedActions() {
    std::vector<const BowlingAction*> edited;
    // Goes through the whole table, so it also finds deliveries that were edited earlier and then
    // removed from the panel. The pointers lead into the table.
    for (const auto& [key, action] : Logic::FlightEdits::BowlingFlights())
        if (isEdited(action)) edited.push_back(&action);
    return edited;
}

void BowlingDevGuide::SaveUpdatedBowlingActions() {
    for (const auto& action : testBowlingActions) action.UpdateData(); // includes edits that weren't bowled yet
    // A failed write becomes a message in the panel instead of an exception that leaves `draw`.
    try {
        BowlingActionsCodeGenerator::Generate(EditedActions()); // the game still uses the flight table for all other deliveries
        _message = "Saved. Build the game to use these deliveries.";
    } catch (const std::exception& error) {
        _message = std::string("Not saved. ") + error.what();
    }
}

// ---- controls

template <class E> static void choose(const char* label, E& value) {
    if (!ImGui::BeginCombo(label, Engine::NameOf(value).c_str())) return;
    for (const auto& [one, name] : Engine::EnumNames<E>::Table)
        if (ImGui::Selectable(std::string(name).c_str(), one == value)) value = one;
    ImGui::EndCombo();
}

static void edit(const char* label, Engine::Curve& curve) {
    if (!ImGui::TreeNodeEx(label, ImGuiTreeNodeFlags_DefaultOpen)) return;
    // Samples the curve at 101 places, from time 0 to 1: place 25 reads time 0.25. Parts of the
    // curve outside this range aren't drawn. The lambda captures nothing because ImGui takes a
    // plain function pointer, and the curve comes through `data`.
    const auto at = [](void* data, int place) { return static_cast<Engine::Curve*>(data)->At(static_cast<float>(place) / 100); };
    ImGui::PlotLines("##curve", at, &curve, 101, 0, nullptr, FLT_MAX, FLT_MAX, {ImGui::GetContentRegionAvail().x, ImGui::GetFontSize() * 4});
    ImGui::TextDisabled("Time, value, slope before and after");
    // Only remembers the key, since erasing it inside the loop would shift the keys that are still
    // to be drawn.
    int gone = -1;
    for (std::size_t i = 0; i < curve.Keys.size(); ++i) {
        auto& key = curve.Keys[i];
        ImGui::PushID(static_cast<int>(i));
        ImGui::SetNextItemWidth(-ImGui::GetFontSize() * 2);
        ImGui::DragFloat4("##key", &key.Time, 0.005f, 0, 0, "%.3f"); // edits `Time` and the three members after it
        ImGui::SameLine();
        if (ImGui::Button("x")) gone = static_cast<int>(i);
        if (key.Mode != Engine::WeightedMode::None) ImGui::DragFloat2("Weights", &key.InWeight, 0.005f, 0, 1);
        ImGui::PopID();
    }
    if (gone >= 0 && curve.Keys.size() > 2) // "Add key" needs two keys
        curve.Keys.erase(curve.Keys.begin() + gone);
    if (ImGui::Button("Add key")) {
        // Puts the new key halfway between the last two: times 0.6 and 1 give 0.8. The value is
        // read before the insertion, so the curve still passes through this point, but the slopes
        // of 0 flatten it there.
        const float middle = (curve.Keys[curve.Keys.size() - 2].Time + curve.Keys.back().Time) / 2, value = curve.At(middle);
        // Inserted before the last key, which keeps the keys in order of time.
        curve.Keys.insert(curve.Keys.end() - 1, {middle, value, 0, 0});
    }
    ImGui::TreePop();
}

static void editRules(Logic::BowlingActionData& action) {
    if (!ImGui::TreeNode("Rules")) return;
    choose("Strike zone, across", action.BattingStrikeZone.horizontalZone);
    choose("Strike zone, along", action.BattingStrikeZone.verticalZone);
    choose("Type", action.BallType);
    choose("Arm", action.BallHand);
    choose("Approach", action.DeliveryApproach);
    choose("Speed", action.DeliverySpeed);
    choose("Batter", action.BatterHand);
    ImGui::Checkbox("Can hit left", &action.CanHitLeft);
    ImGui::Checkbox("Can hit right", &action.CanHitRight);
    ImGui::Checkbox("Out if missed", &action.LeaveShotDismissal);
    ImGui::Checkbox("Out on a tap on the wrong side", &action.WrongShotDismissal);
    ImGui::TreePop();
}

void BowlingDevGuide::drawChoice() {
    const auto& all = Logic::FlightEdits::BowlingFlights();
    // The controls work on a copy of the IDs. Comparing it with `before` at the end ensures that
    // the balls are bowled again only after a real change.
    auto ids = BowlingActionIDsToShow.Get();
    const auto before = ids;
    // Each delivery can be chosen only once. Otherwise two editors would overwrite each other's edits.
    const auto isShown = [&ids](const BowlingAction& action) { return std::ranges::find(ids, action.BowlingActionID) != ids.end(); };
    // The iterator stays valid during the loop, because the loop replaces IDs but never adds or
    // removes any.
    auto gone = ids.end();
    for (std::size_t i = 0; i < ids.size(); ++i) {
        ImGui::PushID(static_cast<int>(i));
        ImGui::SetNextItemWidth(-ImGui::GetFontSize() * 2);
        if (ImGui::BeginCombo("##id", ids[i].c_str())) {
            for (const auto& [key, action] : all) {
                const bool isOwn = action.BowlingActionID == ids[i];
                if ((isOwn || !isShown(action)) && ImGui::Selectable(action.BowlingActionID.c_str(), isOwn)) ids[i] = action.BowlingActionID;
            }
            ImGui::EndCombo();
        }
        ImGui::SameLine();
        if (ImGui::Button("x")) gone = ids.begin() + static_cast<std::ptrdiff_t>(i);
        ImGui::PopID();
    }
    if (gone != ids.end()) ids.erase(gone);
    // Takes the first delivery in the table that isn't shown yet. If all are shown, the button
    // does nothing.
    if (ImGui::Button("Add delivery"))
        if (const auto next = std::ranges::find_if(all, [&](const auto& entry) { return !isShown(entry.second); }); next != all.end())
            ids.push_back(next->second.BowlingActionID);
    if (ids == before) return;
    // `testBowlingActions` still contains a delivery that was just removed, so its edits also
    // reach the table and are included in the next save.
    BowlingActionIDsToShow = ids;
    for (const auto& action : testBowlingActions) action.UpdateData(); // keeps the edits of the other deliveries
    UpdateBallBowling();
    DoBallBowling();
}

void BowlingDevGuide::draw() {
    const auto size = Engine::Display().Size;
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize({size.X * 0.4f, size.Y}); // beside the area of the camera in `Shows/Bowling.txt`
    ImGui::Begin("Bowling", nullptr, ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoCollapse);
    // The clicks are handled after the window is finished, because "Drop edits" rebuilds the list
    // that the editors below are using.
    const bool bowls = ImGui::Button("Bowl");
    ImGui::SameLine();
    const bool drops = ImGui::Button("Drop edits");
    ImGui::SameLine();
    const bool saves = ImGui::Button("Save");
    if (!_message.empty()) ImGui::TextWrapped("%s", _message.c_str());
    for (std::size_t i = 0; i < testBowlingActions.size(); ++i) {
        auto& action = testBowlingActions[i];
        ImGui::PushID(static_cast<int>(i)); // the controls of all deliveries have the same labels
        // The square beside the header shows the start of the trail's gradient, to match the
        // delivery with its ball.
        const auto trail = colourOf(i).At(0);
        ImGui::ColorButton("##trail", {trail.R, trail.G, trail.B, 1}, ImGuiColorEditFlags_NoTooltip);
        ImGui::SameLine();
        if (ImGui::CollapsingHeader(action.BowlingActionID.c_str(), i == 0 ? ImGuiTreeNodeFlags_DefaultOpen : 0)) {
            edit("Height", action.BallYCurve);
            edit("Sideways", action.BallXLine);
            editRules(action);
        }
        ImGui::PopID();
    }
    ImGui::Separator();
    drawChoice(); // must come last, because it may replace the deliveries that the editors above use
    ImGui::End();
    if (bowls) DoBallBowling();
    if (drops) DropEdits();
    if (saves) SaveUpdatedBowlingActions();
}

}
