#include "view/game/cameras/cinematic_views.h"
#include "generated/assets/asset_keys.h"
#include "tech/general/random.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Generated::_Assets::_Game::Cinematic;

static const Engine::Layouts::For<CutsceneIntroLayout> intro("Game/Cinematic/IntroCinematicTemplate_Standard");
static const Engine::Layouts::For<CutsceneVictoryLayout> victory("Game/Cinematic/VictoryCinematicTemplate");

namespace {

const std::vector<int> introIDs{101, 102, 103, 104};

/// Points the camera at the batter. Left-handers stand at a different position, so the camera is moved by the same distance. Otherwise, they would
/// look larger than right-handers.
void lookAt(const BatterPhysical& batter, bool isPlayer, VirtualCamera& camera) {
    camera.Object().Parent().SetLocalPosition(batter.IsLeftHander() ? BatterPhysical::BatterSpawnPos_Left - BatterPhysical::BatterSpawnPos_Right
                                                                    : Vector3{});
    camera.Target = batter.GetBatterIntroLookAt(isPlayer);
}

/// Plays the timeline from the beginning. A tap may have stopped it before its end.
void play(const Handle<Timeline>& director) {
    director->SetTime(0);
    director->Play();
}

}

Tech::AssetKey CinematicIntroView::TemplateKey() const {
    return _modeType == Logic::ModeType::Limited_Attempt ? Cinematic::IntroCinematicTemplate_LimitedAttempt
                                                         : Cinematic::IntroCinematicTemplate_Standard;
}

void CinematicIntroView::PostInstantiate() {
    _layout = SceneObject.Get<CutsceneIntroLayout>();
    On(_layout->directorPlayer->Signal, &CinematicIntroView::signalled);
    On(_layout->directorOpponent->Signal, &CinematicIntroView::signalled);
    EndCinematic();
}

void CinematicIntroView::BeginCinematic(Engine::Ref<BowlerPhysical> playerBowler, Engine::Ref<BowlerPhysical> opponentBowler,
                                        Engine::Ref<BatterPhysical> playerBatter, Engine::Ref<BatterPhysical> opponentBatter,
                                        const Engine::Ref<GameCameraPhysical>& matchCamera) {
    _player = {std::move(playerBowler), std::move(playerBatter), Tech::Random::RandomItem(introIDs), Tech::Random::RandomItem(introIDs)};
    // Both sides get different animations.
    _opponent = {std::move(opponentBowler), std::move(opponentBatter), Tech::Random::RandomItem(introIDs, {_player.BowlerIntro}),
                 Tech::Random::RandomItem(introIDs, {_player.BatterIntro})};
    begin(matchCamera);
    // The player's side of the match first shows the opponent's bowler. Therefore it begins on the right, because the player's own cricketers are
    // always on the left.
    showPlayerOn(Half::Right);
    _layout->cutsceneCameraOpponent->SetEnabled(true);
    _layout->bowlerIntroCameraOpponent->Target = _opponent.Bowler->GetBowlerIntroLookAt(false);
    lookAt(*_opponent.Batter, false, *_layout->batterIntroCameraOpponent);
    play(_layout->directorOpponent);
}

void CinematicIntroView::SimpleIntroCinematic(Engine::Ref<BowlerPhysical> playerBowler, Engine::Ref<BatterPhysical> playerBatter,
                                              const Engine::Ref<GameCameraPhysical>& matchCamera) {
    _player = {std::move(playerBowler), std::move(playerBatter), Tech::Random::RandomItem(introIDs), Tech::Random::RandomItem(introIDs)};
    _player.Batter->ShowPartner(false); // half of the partner would be visible at the edge of a wide screen
    begin(matchCamera);
}

void CinematicIntroView::begin(const Engine::Ref<GameCameraPhysical>& matchCamera) {
    _layout->Object().SetActive(true);
    _layout->cutsceneCameraPlayer->SetEnabled(true);
    _layout->bowlerIntroCameraPlayer->Target = _player.Bowler->GetBowlerIntroLookAt(true);
    lookAt(*_player.Batter, true, *_layout->batterIntroCameraPlayer);
    const auto end = _layout->endCameraPlayer->Object();
    end.SetPosition(matchCamera->SceneObject.Position());
    end.SetRotation(matchCamera->SceneObject.Rotation());
    play(_layout->directorPlayer);
}

void CinematicIntroView::showPlayerOn(Half half) {
    const float left = half == Half::Left ? 0 : 0.5f; // left edge of the player's half
    _layout->cutsceneCameraPlayer->SetArea({left, 0, 0.5f, 1});
    _layout->cutsceneCameraOpponent->SetArea({0.5f - left, 0, 0.5f, 1});
}

void CinematicIntroView::EndCinematic() {
    for (const auto& camera : {_layout->cutsceneCameraPlayer.Get(), _layout->cutsceneCameraOpponent.Get()}) camera->SetEnabled(false);
    for (const auto& director : {_layout->directorPlayer.Get(), _layout->directorOpponent.Get()}) director->Stop();
    _layout->Object().SetActive(false);
    standReady(std::exchange(_player, {}));
    standReady(std::exchange(_opponent, {}));
}

/// Handles the signals of a template's timelines. A timeline only plays while its side has figures.
void CinematicIntroView::signalled(const std::string& signal) {
    if (signal == "AnimatePlayerBowler") animateBowler(_player, _layout->bowlerDollyParentPlayer, _layout->cutscenePositionOffsetPlayer);
    else if (signal == "AnimatePlayerOpponent") // the bowler of the opponent's side
        animateBowler(_opponent, _layout->bowlerDollyParentOpponent, _layout->cutscenePositionOffsetOpponent);
    else if (signal == "AnimatePlayerBatter") {
        if (_opponent.Batter) showPlayerOn(Half::Left);
        _player.Batter->ShowPartner(true);
        _player.Batter->BatterAnimatorController().AnimateOverIntro(_player.BatterIntro);
    } else if (signal == "AnimatePlayerOpponentBatter") _opponent.Batter->BatterAnimatorController().AnimateOverIntro(_opponent.BatterIntro);
    else if (signal == "ResetPlayer") standReady(_player);
    else if (signal == "ResetOpponent") standReady(_opponent); // agreed, but no template sends it
}

/// Ends the intro animations immediately, because the first ball follows shortly. Has no effect for a side without figures.
void CinematicIntroView::standReady(const Side& side) {
    if (!side.Batter) return;
    side.Batter->ShowPartner(true);
    side.Batter->BatterAnimatorController().ResetAnimation();
    side.Bowler->BowlerAnimatorController().EndOverIntro();
}

void CinematicIntroView::animateBowler(const Side& side, const Engine::SceneObject& dolly, Vector3 offset) {
    side.Bowler->BowlerAnimatorController().AnimateOverIntro(offset, side.BowlerIntro);
    dolly.SetPosition(side.Bowler->WorldPosition() + offset);
}

// ---- end of a match

Tech::AssetKey CinematicVictoryView::TemplateKey() const { return Cinematic::VictoryCinematicTemplate; }

void CinematicVictoryView::PostInstantiate() {
    _layout = SceneObject.Get<CutsceneVictoryLayout>();
    _layout->cutsceneCameraPlayer->SetEnabled(false);
    _layout->Object().SetActive(false);
}

void CinematicVictoryView::BeginCinematic(const Engine::Ref<BatterPhysical>& playerBatter) {
    StadiumSceneReferences::Instance->SendBirdsAway();
    playerBatter->BatterAnimatorController().CheerStraightAhead();
    _layout->Object().SetActive(true);
    _layout->cutsceneCameraPlayer->SetEnabled(true);
    _layout->batterVictoryCameraPlayer->Object().Parent().SetLocalScale({playerBatter->IsLeftHander() ? -1.f : 1.f, 1, 1});
    _layout->batterVictoryCameraPlayer->Target = playerBatter->GetBatterIntroLookAt(true);
    play(_layout->directorPlayer);
}

}
