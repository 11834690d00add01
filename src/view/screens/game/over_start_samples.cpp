// Samples of the screens before an over: `./play --open OverInterstitial:batter`.
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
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

// The points at which `lead` stops, in order. Bowler, Waiting and Batter each return early, and
// Ready has no test of its own because it is the end of the routine. Picked stands apart: `sample`
// makes all picks itself, so `lead` makes none.
enum class Step { Bowler, Waiting, Batter, Ready, Picked };

/// Levels of the cards.
constexpr std::uint32_t OwnLevel = 5, OtherLevel = 4;

/// Creates a team. Teams with different ranks (0 to 4) share no card, so that all cards of a sample look different.
Logic::PlayerCardDeck deckOf(std::uint32_t rank, std::uint32_t level) {
    Logic::PlayerCardDeck deck;
    for (std::uint32_t slot = 0; slot < Logic::PlayerCardDeck::NumberOfCharacterSlots; ++slot) {
        // Each slot has its own block of five IDs, from 6 * slot + 2 to 6 * slot + 6, so slots
        // never overlap. The rank moves the choice within the block: slot 1 gives 9 for rank 0 and
        // 12 for rank 3. Ranks that differ by 5 would give the same cards.
        deck.CharacterDeckCardIDs.push_back(6 * slot + 2 + (slot + rank) % 5);
        deck.CharacterDeckLevels.push_back(level);
    }
    return deck;
}

/// A match before an over, and both players' picks for this over.
struct Picks {
    Ref<Logic::ClientGameRunner> Match;
    Ref<HumanPlayerView> Me;
    Ref<Logic::BasePlayerView> Other;

    explicit Picks(std::uint32_t stadium) {
        const auto settings = SampleSettings(stadium);
        const auto server = Tech::New<Logic::SimpleLocalServer>();
        const auto own = Logic::Saved<Logic::PlayerDataModel>()->GetPlayerData();
        // The saved player takes part with a deck of rank 0. The opponent's deck below has rank 3,
        // so the two share no card.
        own->CardDeck = deckOf(0, OwnLevel);
        Me = Tech::New<HumanPlayerView>(own, server, settings->Mode.Type);
        Other = Tech::New<EmptyBotPlayerView>(SampleOpponent(deckOf(3, OtherLevel)), server, settings->Mode.Type);
        Match = NewSampleMatch(settings, server, Me, Other);
    }

    // The player receives the opponent's picks.
    void ReceiveBowler() const { Me->SetBowlingDataForRound(Other->PlayerData->CardDeck.CharacterDeckCardIDs.back(), OtherLevel); }
    void ReceiveBatter() const { Me->SetBattingDataForRound(Other->PlayerData->CardDeck.CharacterDeckCardIDs.front(), OtherLevel); }
    /// `bowler`, `batter`: indices of cards in the player's deck.
    void Pick(std::size_t bowler, std::size_t batter) const {
        const auto& cards = Me->PlayerData->CardDeck.CharacterDeckCardIDs;
        Me->SetNewBowler(cards[bowler], OwnLevel);
        Me->SetNewBat(cards[batter], OwnLevel);
    }

    void PlayOver(bool hasWon) {
        auto& game = Match->GameModel;
        // Bowlers are taken from index 7 downwards and batters from index 0 upwards: over 1 uses 7
        // and 0, over 2 uses 6 and 1. `CurrentOver` must be from 1 to 8, because the indices are
        // unsigned.
        Pick(8 - game.CurrentOver, game.CurrentOver - 1); // other cards in each over
        Me->ValidateSelectedBowler(game.Mode());
        Me->ValidateSelectedBat(game.Mode());
        game.ScoreModel->StartOver();
        for (int ball = 0; ball < 6; ++ball) {
            // Six equal balls decide the over: 24 to 12 if the player wins, 6 to 12 if he loses. A
            // tie can't occur.
            game.ScoreModel->AddScoreForPlayer(*Me->PlayerData, {hasWon ? 4 : 1, false});
            game.ScoreModel->AddScoreForPlayer(*Other->PlayerData, {2, false});
        }
        game.ScoreModel->CalculateEndOfOverResults();
    }
};

/// Makes the picks up to `step` when the section has loaded. In a real match, the players and the runner do this.
Tech::Routine lead(Picks picks, Step step) {
    // `picks` is a parameter by value, so the coroutine keeps the match and both players alive
    // while it waits. A reference would dangle after the first wait, because the caller's object
    // is gone by then.
    const auto isThere = [] { return Logic::CurrentSectionType() == Logic::SectionType::Game && !Globals::SectionController->IsTransitioning(); };
    while (!isThere()) co_await Tech::NextFrame();
    // From here on the match depends on the Game section, so this has to wait until that section
    // is the current one. It is done for every step, also for Picked.
    std::dynamic_pointer_cast<Tech::Transient>(Globals::SectionController->CurrentSection)->AddDependant(picks.Match);
    if (step == Step::Picked) co_return;
    const auto& me = picks.Me;
    const auto view = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->OverInterstitialView.lock();
    const auto count = [&](float seconds) { me->TotalCharacterSelectionTimer = me->NewTimerInSeconds(seconds); };
    count(Logic::PickSteps::SecondsUntilAsked);
    if (step == Step::Bowler) co_return;
    view->SelectPlayerBowler();
    if (step == Step::Waiting) co_return;
    // The opponent's bowler is set before the event is raised, so that listeners already find it.
    // The batters below follow the same order.
    picks.ReceiveBowler();
    me->BowlerSelectionComplete.Raise();
    me->BatSelectionBegins.Raise();
    count(Logic::PickSteps::SecondsUntilAsked);
    if (step == Step::Batter) co_return;
    view->SelectPlayerBatter();
    picks.ReceiveBatter();
    me->BatSelectionComplete.Raise();
    count(3);
}

// Returns the work instead of doing it, because the samples below are built during static
// initialisation, before the match can be created. The lambda copies its arguments, since they no
// longer exist when it runs. `oversWon` has one entry for each finished over: {true, false} means
// 1-1 with the third over next.
std::function<void()> sample(Step step, std::uint32_t stadium, std::vector<bool> oversWon) {
    return [=] {
        Picks picks(stadium);
        for (const bool hasWon : oversWon) picks.PlayOver(hasWon);
        if (step == Step::Picked) {
            picks.Pick(4, 2);
            picks.ReceiveBowler();
            picks.ReceiveBatter();
            // Each side pairs a batter with the bowler he faces, so the player's own bowler
            // belongs to `theirs`. The IDs are read after all picks are made and are copied into
            // the callback, which runs later.
            const SampleSide mine{picks.Me->SelectedBatterID, picks.Me->CurrentOpponentBowlerID},
                theirs{picks.Me->CurrentOpponentBatterID, picks.Me->SelectedBowlerID};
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
// Four finished overs at 2-2, so this intro belongs to the fifth over.
const Sample lastIntro(GameScreenType::Intro, "last", sample(Step::Picked, 3, {true, false, true, false}));

}

}
