// Samples of the screens before an over: `./play --open OverInterstitial:batter`.
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/game_logger.h"
#include "logic/game/opponents/bot_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/local_servers.h"
#include "logic/screens/game/over_interstitial_screen_presenter.h"
#include "view/game/opponents/empty_bot_player_view.h"
#include "view/game/sides/human_player_view.h"
#include "view/screens/built_screens.h"
#include "view/screens/game/head_to_head_game_intro_screen_view.h"
#include "view/screens/game/sample_match.h"

namespace View {

using Engine::Ref;
using Logic::GameScreenType;
using Logic::Globals;

namespace {

enum class Step { Bowler, Waiting, Batter, Ready, Picked };

/// Creates a team. Teams with different ranks (0 to 4) share no card, so that all cards of a sample look different.
Logic::PlayerCardDeck deckOf(std::uint32_t rank, std::uint32_t level) {
    Logic::PlayerCardDeck deck;
    for (std::uint32_t slot = 0; slot < Logic::PlayerCardDeck::NumberOfCharacterSlots; ++slot) {
        deck.CharacterDeckCardIDs.push_back(6 * slot + 2 + (slot + rank) % 5);
        deck.CharacterDeckLevels.push_back(level);
    }
    return deck;
}

Ref<Logic::PlayerData> otherPlayer() {
    Logic::BotPlayerData bot;
    bot.PlayerName = "Kofi";
    bot.PlayerCountryCode = "ZA";
    bot.CardDeck = deckOf(3, 4);
    return bot.ConvertToStandardPlayerData("sample");
}

struct Picks {
    Ref<Logic::ClientGameRunner> Match;
    Ref<HumanPlayerView> Me;
    Ref<Logic::BasePlayerView> Other;

    explicit Picks(std::uint32_t stadium) {
        const auto place = Logic::MetaData::Instance->AllStadiums.at(stadium - 1);
        const auto settings = std::make_shared<Logic::GameSettings>(Logic::RoundBasedMode(static_cast<std::uint16_t>(place->BestOf)), place,
                                                                    Logic::MatchMakingBracketType::Neutral);
        const auto server = Tech::New<Logic::SimpleLocalServer>();
        const auto own = Logic::Saved<Logic::PlayerDataModel>()->GetPlayerData();
        own->CardDeck = deckOf(0, 5);
        Me = Tech::New<HumanPlayerView>(own, server, settings->Mode.Type);
        Other = Tech::New<EmptyBotPlayerView>(otherPlayer(), server, settings->Mode.Type);
        Match = Tech::New<Logic::ClientGameRunner>(
            settings, server, Logic::GameRunnerSettings{"sample", {Me, Other}, Me, std::make_shared<Logic::GameLogger>()}, "Sample match");
        Match->AddDependant(Match->Server);
        Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner = Match;
    }

    void MeetBowler() const { meet(&HumanPlayerView::SetBowlingDataForRound, 7); }
    void MeetBatter() const { meet(&HumanPlayerView::SetBattingDataForRound, 0); }
    void PickAll() const {
        Me->SetNewBowler(Me->PlayerData->CardDeck.CharacterDeckCardIDs[4], 5);
        Me->SetNewBat(Me->PlayerData->CardDeck.CharacterDeckCardIDs[2], 5);
        MeetBowler();
        MeetBatter();
    }

    void PlayOver(bool hasWon) {
        auto& game = Match->GameModel;
        const auto& deck = Me->PlayerData->CardDeck;
        const auto pick = [&](std::size_t slot) { return std::pair(deck.CharacterDeckCardIDs[slot], deck.CharacterDeckLevels[slot]); };
        std::apply([&](auto id, auto level) { Me->SetNewBowler(id, level); }, pick(8 - game.CurrentOver));
        std::apply([&](auto id, auto level) { Me->SetNewBat(id, level); }, pick(game.CurrentOver - 1));
        Me->ValidateSelectedBowler(game.Mode());
        Me->ValidateSelectedBat(game.Mode());
        game.ScoreModel->StartOver();
        for (int ball = 0; ball < 6; ++ball) {
            game.ScoreModel->AddScoreForPlayer(*Me->PlayerData, {hasWon ? 4 : 1, false});
            game.ScoreModel->AddScoreForPlayer(*Other->PlayerData, {2, false});
        }
        game.ScoreModel->CalculateEndOfOverResults();
    }

private:
    void meet(void (HumanPlayerView::*tell)(std::uint32_t, std::uint32_t), std::size_t slot) const {
        const auto& deck = Other->PlayerData->CardDeck;
        ((*Me).*tell)(deck.CharacterDeckCardIDs[slot], deck.CharacterDeckLevels[slot]);
    }
};

/// Makes the picks up to `step` when the section has loaded. In a real match, the players and the runner do this.
Tech::Routine lead(Picks picks, Step step) {
    const auto isThere = [] { return Logic::CurrentSectionType() == Logic::SectionType::Game && !Globals::SectionController->IsTransitioning(); };
    while (!isThere()) co_await Tech::NextFrame();
    std::dynamic_pointer_cast<Tech::Transient>(Globals::SectionController->CurrentSection)->AddDependant(picks.Match);
    if (step == Step::Picked) co_return;
    const auto& me = picks.Me;
    const auto view = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->OverInterstitialView.lock();
    const auto count = [&](float seconds) { me->TotalCharacterSelectionTimer = me->NewTimerInSeconds(seconds); };
    count(7);
    if (step == Step::Bowler) co_return;
    view->SelectPlayerBowler();
    if (step == Step::Waiting) co_return;
    picks.MeetBowler();
    me->BowlerSelectionComplete.Raise();
    me->BatSelectionBegins.Raise();
    count(7);
    if (step == Step::Batter) co_return;
    view->SelectPlayerBatter();
    picks.MeetBatter();
    me->BatSelectionComplete.Raise();
    count(3);
}

std::function<void()> sample(Step step, std::uint32_t stadium, std::vector<bool> oversWon) {
    return [=] {
        Picks picks(stadium);
        for (const bool hasWon : oversWon) picks.PlayOver(hasWon);
        if (step == Step::Picked) {
            picks.PickAll();
            const SampleSide mine{picks.Me->SelectedBatterID, picks.Other->SelectedBowlerID},
                theirs{picks.Other->SelectedBatterID, picks.Me->SelectedBowlerID};
            Tech::New<Tech::Coroutine>(WhenOpen<HeadToheadGameIntroScreenView>([=](const Ref<HeadToheadGameIntroScreenView>& screen) {
                const auto scope = screen->SectionScope.Get();
                ShowGround(screen, scope, stadium, {mine, theirs}, Tech::New<CinematicIntroView>(*scope, Logic::ModeType::RoundBased));
            }));
        }
        Tech::New<Tech::Coroutine>(lead(picks, step), true, "Sample picks");
    };
}

const Sample first(GameScreenType::OverInterstitial, "", sample(Step::Bowler, 1, {}));
const Sample third(GameScreenType::OverInterstitial, "third", sample(Step::Bowler, 3, {true, false}));
const Sample waiting(GameScreenType::OverInterstitial, "waiting", sample(Step::Waiting, 3, {true}));
const Sample batter(GameScreenType::OverInterstitial, "batter", sample(Step::Batter, 3, {true, false}));
const Sample ready(GameScreenType::OverInterstitial, "ready", sample(Step::Ready, 3, {true, false}));
const Sample intro(GameScreenType::Intro, "", sample(Step::Picked, 1, {}));
const Sample lastIntro(GameScreenType::Intro, "last", sample(Step::Picked, 3, {true, false, true, false}));

}

}
