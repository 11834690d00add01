#include "view/core/game_audio.h"
#include "engine/core/app.h"
#include "logic/game/ball/all_bowling_flights.h"

namespace View {

using enum Generated::_Assets::Audio;

Tech::Routine GameAudio::LoadAllContent() {
    const auto group = GameGlobals::AssetManager->LoadGroupAsync<AudioKey, Engine::Sound>();
    co_await group;
    _clips = group->Value;
    // In the first lessons, `GameStarted` isn't called. The background sound of the menus is then used as the sound of the crowd.
    _crowd = GameGlobals::AudioManager->BackgroundMusic();
    if (_crowd) On(Deleted, [music = _crowd] { music->UpdateVolume(1); });
}

Engine::Ref<Audio> GameAudio::play(AudioKey key, float delay, bool loops) const {
    const auto clip = _clips.Find(key);
    if (!clip || !*clip || !_sectionScope.Exists()) return nullptr;
    if (loops) return GameGlobals::AudioManager->PlayLoopedAudio(*clip, *_sectionScope, delay);
    return GameGlobals::AudioManager->PlayOneShotAudio(*clip, *_sectionScope, delay);
}

void GameAudio::playVaried(AudioKey key, float delay, float force) const {
    const float chance = static_cast<float>(_chance()) / static_cast<float>(std::mt19937::max());
    const auto audio = play(key, delay);
    if (!audio) return;
    audio->Source->SetSpeed((0.97f + 0.06f * chance) * (0.8f + 0.2f * force));
    audio->UpdateVolume(0.5f + 0.5f * force);
}

void GameAudio::GameStarted() {
    GameGlobals::AudioManager->PlayBackgroundMusic(false);
    On(Deleted, [] { GameGlobals::AudioManager->PlayBackgroundMusic(true); }); // otherwise the transition to the menu would be silent
    play(amb_crowd_start, Engine::App::FrameSeconds());
    if (const auto start = _clips.Find(amb_crowd_start); start && *start) _crowd = play(ambient_large, (*start)->Seconds - 0.1f, true);
}

void GameAudio::DoGameIntro() const { playVaried(crowd_cheer_intro); }

void GameAudio::BeginDelivery(const Logic::BowlingAction& delivery) {
    constexpr float runUp = 3.33f; // seconds until the bowler releases the ball
    constexpr float lastSteps = 0.58f; // the same in the sound of the release
    const float arrives = Logic::TimingOf(delivery.DeliverySpeed).BallBatTime + runUp;
    for (const auto& sound : {play(fol_ball_bowled, runUp - lastSteps), play(fol_ball_incoming, arrives - 1)})
        if (sound) AddDependant(sound);
    On(NewTimerInSeconds(runUp - 1)->Elapsed, [this] { _isHushed = true; });
}

void GameAudio::EndDelivery() {
    for (const auto& sound : GetAllDependants()) sound->Delete();
    _isHushed = false;
}

void GameAudio::DoBounceSFX() const { playVaried(fol_ball_bounce); }

void GameAudio::DoSuperBallSFX() const {
    play(ui_kitbag_open_small_01, 0.85f);
    playVaried(crowd_cheer_med, 0.85f);
}

void GameAudio::PlayRoundEndCrowd(bool playerWon) const { playVaried(playerWon ? crowd_cheer_small : crowd_cheer_aww); }

void GameAudio::PlayFanfare(bool hasWon) {
    play(hasWon ? cutscene_win : cutscene_lose);
    if (_crowd) _crowd->UpdateVolume(_crowdLevel = 0.25f);
    _breathHeld = 2.2f;
    _excitement = 0; // otherwise, after a six on the last ball, the crowd would be too loud after the music
}

void GameAudio::HandlePlayerOut() {
    _isHushed = false;
    _breathHeld = 2; // seconds for which the crowd stays quiet
    playVaried(stump_hit);
    playVaried(crowd_cheer_aww);
}

void GameAudio::BallHit(float actionHitForce, float launchHitForce) {
    _isHushed = false;
    if (launchHitForce <= 0) return;
    constexpr float Held = 0.2f; // seconds for which the crowd stays quiet after a perfect hit, so that the bat can be heard
    const bool isPerfect = actionHitForce - launchHitForce < 10;
    if (isPerfect) playVaried(bat_perfect_hit);
    else playVaried(hit, 0, launchHitForce / actionHitForce);
    if (isPerfect) {
        if (_crowd) _crowd->UpdateVolume(0.25f);
        _breathHeld = Held;
        _crowdLevel = 1;
        _excitement = 0.4f;
    }
    playVaried(crowd_cheer_small, isPerfect ? Held : 0);
}

void GameAudio::BallMissed() {
    _isHushed = false;
    playVaried(crowd_cheer_aww);
}

void GameAudio::SwooshSound() const { playVaried(bat_whoosh); }
void GameAudio::BatterStruck() const { play(fol_footstep_05); }

void GameAudio::BoundaryTriggered(Logic::ScoreType scoreType) {
    const bool isSix = scoreType == Logic::ScoreType::Six;
    if (!isSix && scoreType != Logic::ScoreType::Four) return;
    playVaried(isSix ? crowd_cheer_big : crowd_cheer_med);
    _excitement = isSix ? 1.2f : 0.5f;
}

void GameAudio::Update() {
    Service::Update();
    if (!_crowd || (_breathHeld -= DeltaTimeInSeconds) > 0) return;
    constexpr float Hushed = 0.4f;
    _excitement = std::max(0.f, _excitement - DeltaTimeInSeconds / 6);
    _crowdLevel += ((_isHushed ? Hushed : 1 + _excitement) - _crowdLevel) * std::min(1.f, 3 * DeltaTimeInSeconds);
    _crowd->UpdateVolume(_crowdLevel);
}

}
