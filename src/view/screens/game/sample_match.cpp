/*
 * Plays a finished cricket match from fixed scores, and puts stadiums with 3D cricketers behind
 * the screens of a match. `SampleMatch::Play` prepares the saved data, creates a match between two
 * `Side` objects, writes the runs straight into its score model, starts the reward calculation and
 * finally deletes the match. The screen models in `Globals::ScreenModels` carry the result to the
 * end screens, so they must be filled before the rewards are calculated. Scenery is loaded in
 * coroutines: `ShowGround` starts one on a given screen, while `showEndBehind` first waits until
 * its screen is open.
 */
#include "view/screens/game/sample_match.h"
#include "engine/render/painter.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/game_logger.h"
#include "logic/game/game_rewards_handler.h"
#include "logic/game/match_currency_deduction_utility.h"
#include "logic/game/opponents/bot_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/local_servers.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "view/core/content_download_manager.h"
#include "view/data/meta_game_data.h"
#include "view/game/cameras/cinematic_views.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cameras/game_camera_physical.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/stadium/stadium_references.h"
#include "view/screens/game/head_to_head_game_rewards_screen_view.h"
#include "view/screens/game/limited_attempt_rewards_screen_view.h"

namespace View {

using Engine::Ref;
using Logic::Globals;

namespace {

/// A side that can only pick cards from its deck.
struct Side final : Logic::BasePlayerView {
    using BasePlayerView::BasePlayerView;

    // The steps of a live round have no work to do here, because `playOvers` writes the scores
    // itself. The overrides exist so that the class can be instantiated.
    Tech::Routine LoadGame() override { co_return; }
    Ref<Transient> SelectBowlers(std::uint32_t) override { return DeletedTransient(); }
    Ref<Transient> SelectBats(std::uint32_t) override { return DeletedTransient(); }
    Ref<Transient> StartOver(std::uint32_t) override { return DeletedTransient(); }
    Ref<Transient> StartRound(std::uint32_t) override { return DeletedTransient(); }
    Ref<Transient> ValidateEndOfOver(std::uint32_t) override { return DeletedTransient(); }
    Ref<Transient> MarkGameAsReadyToContinue(std::uint32_t) override { return DeletedTransient(); }
    void ResetRoundsToScores() override {}

    // Starts from the last deck card as bowler and the first as batter, each with the level at the
    // same index, so the deck must not be empty. With the player's deck from `Play`, that is
    // bowler 12 at level 4 and batter 24 at level 4. The two validations run last because they
    // work on the selection for the given mode.
    void Pick(const Logic::GameMode& mode) {
        const auto& deck = PlayerData->CardDeck;
        SelectedBowlerID = deck.CharacterDeckCardIDs.back();
        SelectedBowlerLevel = deck.CharacterDeckLevels.back();
        SelectedBatterID = deck.CharacterDeckCardIDs.front();
        SelectedBatterLevel = deck.CharacterDeckLevels.front();
        ValidateSelectedBowler(mode);
        ValidateSelectedBat(mode);
    }
    // Must follow `Pick` on the other side, since it copies that side's current selection as the
    // opponent's cards for the round.
    void Meet(const Side& other) {
        SetBowlingDataForRound(other.SelectedBowlerID, other.SelectedBowlerLevel);
        SetBattingDataForRound(other.SelectedBatterID, other.SelectedBatterLevel);
    }

private:
    // This class never sets a value in the returned future, so nothing may wait for a ball from
    // this side. `playOvers` doesn't ask for one.
    Logic::BallFuture runRound(const Logic::CardCharacter*, const Logic::BowlingAction*, std::uint32_t) override {
        return NewFuture<Logic::RoundScore>();
    }
};

// Brings the save to the state that the sample needs. Stadium IDs start at 1 and the list at 0,
// hence the `- 1`. The total can only be changed by a difference: for 62 trophies, a player with
// 50 gets 12 more, and one with 80 loses 18. An equal amount subtracts 0.
void setUpPlayer(const Logic::Stadium& stadium, int trophies) {
    const auto stadiums = Logic::Saved<Logic::StadiumsDataModel>();
    stadiums->HighestStadiumOrderUnlocked = static_cast<int>(stadium.Order);
    stadiums->EarnedTrophiesForStadiums.at(stadium.ID - 1) = trophies;
    const int has = Globals::ConsumablesManager->GetTrophiesAmount();
    if (trophies > has) Globals::ConsumablesManager->AddConsumable(Logic::ConsumableType::Trophies, trophies - has, false);
    else Globals::ConsumablesManager->SubtractConsumable(Logic::ConsumableType::Trophies, has - trophies);
}

/// Adds the results of all overs to the current match.
void playOvers(const SampleMatch& sample, Side& me, Side& other, Logic::GameScreenModel& screen) {
    auto& match = screen.GameRunner->GameModel;
    for (const auto& over : sample.Overs) {
        me.Pick(match.Mode());
        other.Pick(match.Mode());
        me.Meet(other);
        // An over has to be opened before its balls are added and closed after both sides have
        // played, because its result depends on the scores of both.
        match.ScoreModel->StartOver();
        const auto play = [&](const Side& side, const std::vector<int>& balls) {
            for (const int runs : balls) {
                // A negative number means a wicket and is replaced by the lowest score. So 4
                // becomes a score of 4 without a wicket, and -1 becomes `LowestScore` with one.
                const Logic::RoundScore score{runs < 0 ? Logic::RoundScore::LowestScore : runs, runs < 0};
                match.ScoreModel->AddScoreForPlayer(*side.PlayerData, score);
                // Sums up the player's own runs over all overs. The sides are told apart by
                // address, so `me` must be the same object in both places. The total only starts
                // from zero because `Play` resets the tracking data first.
                if (&side == &me) screen.StatsTrackingData.HighestMatchScore += score.Score;
            }
        };
        play(me, over.Mine);
        play(other, over.Theirs);
        // Compares addresses, not contents, so an earlier over with the same runs as the last one
        // still gets a normal result. In a match that broke off, the last over is awarded to the
        // player whatever its runs are.
        if (sample.HasBrokenOff && &over == &sample.Overs.back()) match.ScoreModel->ForceWinForPlayer(*me.PlayerData);
        else match.ScoreModel->CalculateEndOfOverResults();
    }
    screen.EarlyDisconnectException = sample.HasBrokenOff;
}

// Both parameters are taken by value, so that they stay alive in the coroutine while it waits. The
// callback holds its own reference to the future for the same reason.
Tech::Routine loadGround(Ref<Tech::Transient> owner, std::string scene) {
    const auto loaded = owner->NewFuture<bool>("Stadium");
    GameGlobals::ContentDownloadManager->LoadSceneAsync(std::move(scene), [loaded] { loaded->SetValue(true); });
    co_await EndOf(loaded);
}

// Loads one object after the other, and instantiates each only when its assets are there. The list
// is a copy, so it outlives the caller's.
Tech::Routine instantiateAll(std::vector<Ref<GamePhysical>> objects) {
    for (const auto& object : objects) {
        co_await object->LoadAsync();
        object->Instantiate();
    }
}

/// Shows the stadium, and the player's batter with his reaction to the result.
template <class TScreen> Tech::Routine showEnd(Ref<TScreen> screen, std::string scene, std::uint32_t batterID) {
    co_await loadGround(screen, scene);
    auto& scope = *screen->SectionScope;
    const auto batter = screen->AddDependant(Tech::New<BatterPhysical>(scope, batterID));
    const auto matchCamera = screen->AddDependant(Tech::New<GameCameraPhysical>(scope, true));
    const std::vector<Ref<GamePhysical>> objects{batter, matchCamera};
    co_await instantiateAll(objects);
    // The camera and the batter's layer can only be set up now that both objects have been
    // instantiated.
    matchCamera->ResetCamera();
    batter->SetBatterLayer(true);
    const auto& match = screen->Model->StatsTrackingData;
    if constexpr (std::is_same_v<TScreen, LimitedAttemptRewardsScreenView>) {
        const auto event = Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData;
        // An event has no opponent to beat. The batter celebrates if the player's total reaches a
        // prize, which needs the lobby's active event to be set, as `ChooseEvent` does.
        batter->BatterAnimatorController().DoVictoryAnimation(Logic::LimitedAttemptPrize::ReachedWith(match.HighestMatchScore, *event) > 0);
        const auto camera = screen->AddDependant(Tech::New<GameCameraController>(matchCamera));
        using enum Logic::BowlerHand;
        // The bowler counts as right-handed here, as no bowler is shown; only the batter's hand
        // comes from the model.
        camera->UpdateCamera(Right, batter->IsLeftHander() ? Left : Right);
        camera->SwapToCameraBehaviour(StadiumEnvironmentReferences::Instance->eventEndCamera, GameCameraController::ForGood);
    } else {
        const auto cutscene = screen->AddDependant(Tech::New<CinematicVictoryView>(scope));
        co_await cutscene->LoadAsync();
        cutscene->Instantiate();
        // The reaction is chosen before the cutscene begins, so the batter already has the right
        // pose when it shows him.
        batter->BatterAnimatorController().DoVictoryAnimation(match.WasWin);
        cutscene->BeginCinematic(batter);
    }
}

// Works on its own copy of `sides` and stores the created models there. The caller's list stays
// without them, so `then` is the way to get at the models. With an intro, the list needs at least
// one side.
Tech::Routine layGround(Ref<Tech::Transient> screen, Ref<Tech::Scope> scope, std::string scene, std::vector<SampleSide> sides,
                        Ref<CinematicIntroView> intro, std::function<void(const std::vector<SampleSide>&)> then) {
    co_await loadGround(screen, scene);
    for (auto& side : sides) {
        // The first side is the player's, found by its position in the list. This decides the
        // layers and the camera's setup, so the order of `sides` matters.
        const bool isOwn = &side == &sides.front();
        const auto& bowler = *GameGlobals::MetaData->CardCharacterData.At(side.Bowl)->GameData;
        side.Camera = screen->AddDependant(Tech::New<GameCameraPhysical>(*scope, isOwn));
        side.Bowler = screen->AddDependant(Tech::New<BowlerPhysical>(*scope, bowler.BowlerCharacter, side.Bowl));
        side.Batter = screen->AddDependant(Tech::New<BatterPhysical>(*scope, side.Bat));
        const std::vector<Ref<GamePhysical>> objects{side.Camera, side.Bowler, side.Batter};
        co_await instantiateAll(objects);
        side.Camera->ResetCamera();
        side.Bowler->SetBowlerLayer(isOwn);
        side.Batter->SetBatterLayer(isOwn);
        side.Bowler->SceneObject.SetPosition({0, 0, Logic::CricketGameplayBowler::BowlerZ});
    }
    // Runs before the intro is loaded, and also when there is no intro, so that the caller can
    // still adjust the cricketers before they appear in it.
    if (then) then(sides);
    if (!intro) co_return;
    screen->AddDependant(intro);
    co_await intro->LoadAsync();
    intro->Instantiate();
    const auto &mine = sides.front(), &theirs = sides.back();
    // With a single side, `front` and `back` are the same element. Returning here keeps the
    // player's own camera from being disabled as the opponent's.
    if (sides.size() == 1) co_return intro->SimpleIntroCinematic(mine.Bowler, mine.Batter, mine.Camera);
    theirs.Camera->Camera()->SetEnabled(false); // the intro uses its own cameras
    intro->BeginCinematic(mine.Bowler, theirs.Bowler, mine.Batter, theirs.Batter, mine.Camera);
}

// The screen doesn't exist yet, so the waiting coroutine can't belong to it. The scene name and
// the card ID are captured by value because the screen opens after this function has returned.
// Once it is open, `showEnd` runs as a coroutine of the screen itself.
template <class TScreen> void showEndBehind(const Logic::Stadium& stadium, std::uint32_t batterID) {
    Tech::New<Tech::Coroutine>(WhenOpen<TScreen>([scene = ContentSystem::SceneOf(stadium.ID), batterID](const Ref<TScreen>& screen) {
        screen->NewCoroutine(showEnd(screen, scene, batterID));
    }));
}

}

Ref<Logic::GameSettings> SampleSettings(std::uint32_t stadium) {
    const auto place = Logic::MetaData::Instance->StadiumData.At(stadium);
    return std::make_shared<Logic::GameSettings>(Logic::RoundBasedMode(static_cast<std::uint16_t>(place->BestOf)), place,
                                                 Logic::MatchMakingBracketType::Neutral);
}

Ref<Logic::PlayerData> SampleOpponent(Logic::PlayerCardDeck deck) {
    Logic::BotPlayerData bot;
    bot.PlayerName = "Kofi";
    bot.PlayerCountryCode = "ZA";
    bot.PlayerTrophiesCount = 58;
    bot.CardDeck = std::move(deck);
    return bot.ConvertToStandardPlayerData("sample");
}

Ref<Logic::ClientGameRunner> NewSampleMatch(Ref<Logic::GameSettings> settings, Ref<Logic::IServer> server, Ref<Logic::BasePlayerView> me,
                                            Ref<Logic::BasePlayerView> other) {
    const auto match = Tech::New<Logic::ClientGameRunner>(
        settings, server, Logic::GameRunnerSettings{"sample", {me, other}, me, std::make_shared<Logic::GameLogger>()}, "Sample match");
    match->AddDependant(server);
    // The screens find the match through this model, so it must be stored before they or
    // `playOvers` use it.
    Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner = match;
    Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings = settings; // decides whether the screens of an event open
    return match;
}

void ShowGround(Ref<Tech::Transient> screen, Ref<Tech::Scope> scope, std::uint32_t stadium, std::vector<SampleSide> sides,
                Ref<CinematicIntroView> intro, std::function<void(const std::vector<SampleSide>&)> then) {
    // Without graphics nothing is started, so `then` isn't called either. Callers must not rely on
    // it for work that a run without graphics needs.
    if (!Engine::Render::Current()) return;
    screen->NewCoroutine(layGround(screen, scope, ContentSystem::SceneOf(stadium), std::move(sides), std::move(intro), std::move(then)));
}

// `Good` gives the player 19 runs against 10 and a wicket, `Bad` gives 4 and a wicket against 17.
// `Tied` stands at 8 to 8 after six balls, and the seventh adds 6 against 1. Both lists of an over
// have the same length, so a change to one needs a matching change to the other.
const SampleMatch::Over SampleMatch::Good{{4, 1, 6, 0, 2, 6}, {1, 4, -1, 2, 0, 3}}, SampleMatch::Bad{{1, 0, -1, 2, 1, 0}, {4, 4, 1, 0, 6, 2}},
    SampleMatch::Tied{{1, 2, 4, 0, 1, 0, 6}, {2, 2, 0, 0, 0, 4, 1}};

// Prefers the event that is running now and otherwise takes the first one in the data, so that
// list must not be empty. The event goes to the lobby and its ID to the save, which keeps both on
// the same event. The stadium, rounds and balls all come from the event.
Ref<Logic::GameSettings> SampleMatch::ChooseEvent() {
    const auto& data = *Logic::MetaData::Instance;
    const auto lobby = Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>();
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    const auto running = attempts->GetCurrentActiveLimitedAttemptData();
    const auto event = lobby->ActiveLimitedAttemptData = running ? running : data.AllLimitedAttemptData.front();
    attempts->LimitedAttemptID = event->ID;
    const Logic::LimitedAttemptMode mode(static_cast<std::uint16_t>(event->RoundNumber), static_cast<std::uint16_t>(event->BallsPerRound));
    return lobby->GameSettings =
               std::make_shared<Logic::GameSettings>(mode, data.StadiumData.At(event->StadiumID), Logic::MatchMakingBracketType::Neutral);
}

void SampleMatch::Play() const {
    const auto settings = IsEvent ? ChooseEvent() : SampleSettings(Stadium);
    const auto& stadium = *settings->StadiumData;
    setUpPlayer(stadium, Trophies);
    // Both decks are fixed, so a sample shows the same cards whatever the player has saved. The
    // cards and levels are parallel lists of eight.
    const auto me = Tech::New<Side>(Logic::Saved<Logic::PlayerDataModel>()->GetPlayerData()),
               other = Tech::New<Side>(SampleOpponent({{30, 8, 21, 17, 27, 33, 44, 39}, {3, 2, 1, 4, 2, 3, 2, 3}}));
    me->PlayerData->CardDeck = {{24, 2, 13, 19, 26, 34, 41, 12}, {4, 3, 2, 2, 3, 2, 1, 4}};
    for (const auto& side : {me, other}) Logic::PlayerData::SetPlayerAvatar(Logic::PlayerDataModel::GetDefaultAvatar(), side->PlayerData->PlayerID);
    const auto runner = NewSampleMatch(settings, Tech::New<Logic::SimpleLocalServer>(), me, other);

    const auto screen = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    // Clears what an earlier match left behind; otherwise its runs would be added to the total of
    // this one.
    screen->StatsTrackingData = {};
    Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->DidJustUnlockNewStadium = false;
    screen->Player = me->PlayerData;
    screen->PlayersCurrentTrohies = Trophies;
    screen->OpponentCurrentTrohies = other->PlayerData->PlayerTrophiesCount;
    if (IsEvent) Logic::Saved<Logic::LimitedAttemptDataModel>()->TotalAttempts = 2;
    else Logic::MatchCurrencyDeductionUtility::DoDeductions(stadium, runner->GetMatchmakingResult(), true, false);

    playOvers(*this, *me, *other, *screen);
    // The reference points to the model but shares ownership of the whole runner. The model
    // therefore stays in memory while the calculation holds it, even after `Play` has returned.
    Tech::New<Tech::Coroutine>(Logic::GameRewardsHandler::CalculateRewards(Ref<Logic::GameModel>(runner, &runner->GameModel)));
    if (Engine::Render::Current()) {
        // The same card with which `Pick` starts, so the end screen shows the batter from the top
        // of the player's deck.
        const auto batter = me->PlayerData->CardDeck.CharacterDeckCardIDs.front();
        if (IsEvent) showEndBehind<LimitedAttemptRewardsScreenView>(stadium, batter);
        else showEndBehind<HeadToHeadGameRewardsScreenView>(stadium, batter);
    }
    runner->Delete(); // deletes the match after its end, like a real match
}

}
