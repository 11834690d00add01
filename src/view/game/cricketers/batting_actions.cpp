/*
 * Turns shot assets into the `BattingAction` objects of the game logic and puts them into the
 * model. Each asset builds its object on the first request and keeps it, so a shot that is listed
 * and also serves as an alternate is one shared object. Loading waits for the whole group before
 * it touches the model.
 */
#include "view/game/cricketers/batting_actions.h"
#include "generated/assets/asset_keys.h"
#include "view/game/cricketers/batting_action_object.h"

namespace View {

// Runs during static initialisation, so the loaders are registered before a match asks for the
// files.
static const bool loadsBattingActions = (Engine::Assets::AddDataLoader<ShotTimingObject>(), Engine::Assets::AddDataLoader<ShotObject>(),
                                         Engine::Assets::AddDataLoader<BattingActionObject>(), true);

const Ref<const Logic::BattingAction>& ShotObject::Shot() {
    if (_shot) return _shot;
    auto shot = std::make_shared<Logic::BattingAction>();
    shot->BatActionID = BatActionID;
    shot->BatActionStyle = BatActionStyle;
    shot->BatActionHandedness = BatActionHandedness;
    shot->HittingZone = HittingZone;
    shot->HorizontalStrikeZone = HorizontalStrikeZone;
    shot->VerticalStrikeZone = VerticalStrikeZone;
    shot->TimingID = TimingID;
    shot->swingAnimationID = swingAnimationID;
    shot->HitForce = HitForce;
    shot->MaxAngleOffset = MaxAngleOffset;
    shot->BannedBallTypes = BannedBallTypes;
    // `_shot` is still null here, so alternates that led back to this shot would recurse without
    // end.
    shot->alternateActions = alternates();
    if (Timing.Exists()) {
        shot->HitForceTimingCurve = Timing->HitForceTimingCurve;
        shot->HitElevationTimingCurve = Timing->HitElevationTimingCurve;
    }
    return _shot = shot;
}

std::vector<Ref<const Logic::BattingAction>> BattingActionObject::alternates() const {
    std::vector<Ref<const Logic::BattingAction>> shots;
    for (const auto& other : Alternates.Get()) shots.push_back(other->Shot());
    return shots;
}

Tech::Routine LoadBattingActions(Ref<Logic::GameScreenModel> model, Ref<Tech::IAssetManager> assetManager) {
    using Key = Generated::_Assets::_Game::BattingActions;
    const auto loading = assetManager->LoadGroupAsync<Key, BattingActionObject>();
    co_await loading;
    // Cleared only after the wait, so the old list stays usable meanwhile and loading again adds
    // no duplicates.
    model->AllBatActions.clear();
    for (const auto& [key, shot] : loading->Value) model->AllBatActions.push_back(Tech::Needed(shot).GetData());
    // The miss is also in `AllBatActions`, as the same object.
    model->MissAction = Tech::Needed(loading->Value.At(Key::Miss_Shot_RH)).GetData();
}

}
