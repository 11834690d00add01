/*
 * Chooses the intro screen for the kind of match and fills the one for two players. Loading
 * creates four card views once, and each entry to the screen then refills them along with the
 * over's label, the overs won, the names and the avatars. The over and the cards come from the
 * running match, while the players and their standings come from the scorer model. Both fill bars
 * and their average are computed from the same four cards that are shown.
 */
#include "view/screens/game/head_to_head_game_intro_screen_view.h"
#include "logic/game/ball/batting_action.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/data/meta_game_data.h"
#include "view/screens/built_screens.h"
#include "view/screens/game/limited_attempt_intro_screen_view.h"
#include "view/ui/avatar.h"
#include "view/ui/card_sprite_manager.h"
#include "view/ui/overs_won.h"

namespace View {

using Logic::StatsToTimingWindowHelper::GetCombinedDifferencePercentage;

static const Engine::Layouts::For<HeadToHeadIntroScreenLayout> headToHeadIntroScreenLayout("Menus/Game/IntroScreen/HeadToHeadIntroScreen");
// Nothing else in this file uses this object by name. It pairs the Intro screen type with a
// function that wraps the view from the factory below in its presenter.
static const BuiltScreen builtIntro(Logic::GameScreenType::Intro, [](Logic::GameSection& section) {
    return Tech::New<Logic::GameIntroScreenPresenter>(GameIntroScreenViewFactory::Create(section), section);
});

Ref<Logic::IGameIntroScreenView> GameIntroScreenViewFactory::Create(Logic::GameSection& section) {
    const auto& settings = Logic::Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings;
    // Without settings, the screen for two players is the default. The lines below can therefore
    // rely on settings being there.
    if (!settings || settings->Mode.UsesHeadToHeadRules()) return Tech::New<HeadToheadGameIntroScreenView>(section);
    if (settings->Mode.UsesSinglePlayerRules()) return Tech::New<LimitedAttemptIntroScreenView>(section);
    throw std::logic_error("Game Intro Screen View : " + Engine::NameOf(settings->Mode.Type));
}

Tech::AssetKey HeadToheadGameIntroScreenView::TemplateKey() const { return Generated::_Assets::_Menus::_Game::IntroScreen::HeadToHeadIntroScreen; }

void HeadToheadGameIntroScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& l = SectionScreenView::layout<HeadToHeadIntroScreenLayout>();
    // Keeps a handle to the layout, because the show methods need it each time the screen is
    // entered, long after loading.
    _layout = l.Self(&l);
    // Each card view is built on the scene object already placed in the layout. The views are
    // created once here, and showCards only changes their content.
    const auto card = [this](const Engine::Field<BaseCardLayout>& place) { return Tech::New<GameCardView>(*this, place->Object()); };
    _opponentBowlerCard = card(l.OpponentBowlerCardUICopy);
    _playerBowlerCard = card(l.PlayerBowlerCardUICopy);
    _opponentBatterCard = card(l.OpponentBatterCardUICopy);
    _playerBatterCard = card(l.PlayerBatterCardUICopy);
}

void HeadToheadGameIntroScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    if (!Model->GameRunner) return; // the match has ended meanwhile
    showOver();
    showPlayers();
    showCards();
}

void HeadToheadGameIntroScreenView::showOver() {
    const auto& l = *_layout;
    const auto& game = Model->GameRunner->GameModel;
    const std::uint32_t overs = game.Mode().NumberOfOvers;
    // A match of one over has no use for a round label, so its panel is hidden.
    l.RoundLabelPanel->SetActive(overs > 1);
    // With 3 overs, overs 1 and 2 show their number and over 3 shows the text for the final round.
    if (game.CurrentOver == overs) l.RoundText->SetKey("final_round");
    else l.RoundText->SetKey("round_x", {std::to_string(game.CurrentOver)});

    // Each side gets its marks for all three match lengths. Show receives the number of overs
    // together with the overs won.
    const OversWon own{{l.RoundWonObjectPlayer_BO1, l.playerRoundWinObjects_BO1}, {l.RoundWonObjectPlayer_BO3, l.playerRoundWinObjects_BO3},
                       {l.RoundWonObjectPlayer_BO5, l.playerRoundWinObjects_BO5}};
    const OversWon others{{l.RoundWonObjectOpponent_BO1, l.opponentRoundWinObjects_B01},
                          {l.RoundWonObjectOpponent_BO3, l.opponentRoundWinObjects_B03},
                          {l.RoundWonObjectOpponent_BO5, l.opponentRoundWinObjects_B05}};
    for (const auto& player : Model->GameScorerModel().AllPlayers()) {
        // Players are compared by value, not by pointer. Whoever isn't the local player is written
        // to the opponent's marks.
        const auto won = Logic::PlayerGameStandings::getTotalRoundsWon(*Model->GameScorerModel().GetScoreForPlayer(*player));
        (*player == *Model->Player ? own : others).Show(static_cast<int>(overs), won);
    }
}

void HeadToheadGameIntroScreenView::showPlayers() {
    const auto& l = *_layout;
    for (const auto& player : Model->GameScorerModel().AllPlayers()) {
        const bool isOwn = *player == *Model->Player;
        (isOwn ? l.PlayerNameText : l.OpponentNameText)->SetValue(player->PlayerName);
        (isOwn ? l.PlayerAvatar : l.OpponentAvatar)->SetPicture(AvatarOf(*player));
    }
    // Both scores are set to 0 at each entry and aren't read from the scorer model.
    l.PlayerScoreText->SetValue("0");
    l.OpponenetScoreText->SetValue("0");
}

// Fills one bowler's card, style text and icon. The id must be present in the card data, because
// the entry found is dereferenced at once.
static void showBowler(GameCardView& view, const Engine::Handle<Engine::Text>& style, const Engine::Handle<Engine::Image>& icon, std::uint32_t id,
                       std::uint32_t level) {
    const auto& card = *GameGlobals::MetaData->CardCharacterData.At(id);
    view.SetupCard(id, level, false);
    view.UpdateCardForBowlerSelect(*card.Data);
    view.UpdateForGameplay();
    style->SetValue(card.Data->BowlingStyle());
    icon->SetPicture(GameGlobals::CardSpriteManager->GameCardStyles.At(card.GameData->BowlingStyle));
}
static void showBatter(GameCardView& view, const Engine::Handle<Engine::Text>& style, const Engine::Handle<Engine::Image>& icon, std::uint32_t id,
                       std::uint32_t level) {
    const auto& card = *GameGlobals::MetaData->CardCharacterData.At(id);
    view.SetupCard(id, level, false);
    view.UpdateCardForBatterSelect(*card.Data);
    view.UpdateForGameplay();
    // Unlike the bowler's style, which is set as finished text, the batter's style is set through
    // a text key.
    style->SetKey(GameCardView::BattingStyleKey(*card.Data));
    icon->SetPicture(GameGlobals::CardSpriteManager->GameCardStyles.At(card.GameData->BattingStyle));
}

void HeadToheadGameIntroScreenView::showCards() {
    const auto& l = *_layout;
    // The local player's view holds the chosen cards of both sides. This relies on EnteredScreen
    // having checked that GameRunner is set.
    const auto& me = *Model->GameRunner->HumanPlayerView;
    showBowler(*_opponentBowlerCard, l.OpponentBowlerStyleUICopy, l.OpponentBowlerIconUICopy, me.CurrentOpponentBowlerID,
               me.CurrentOpponentBowlerLevel);
    showBowler(*_playerBowlerCard, l.PlayerBowlerStyleUICopy, l.PlayerBowlerIconUICopy, me.SelectedBowlerID, me.SelectedBowlerLevel);
    showBatter(*_opponentBatterCard, l.OpponentBatterStyleUICopy, l.OpponentBatterIconUICopy, me.CurrentOpponentBatterID,
               me.CurrentOpponentBatterLevel);
    showBatter(*_playerBatterCard, l.PlayerBatterStyleUICopy, l.PlayerBatterIconUICopy, me.SelectedBatterID, me.SelectedBatterLevel);
    // The bowler's id and level come first and the batter's second in both calls. The last
    // argument tells which of the two is the local player's: true for the bowler here, false for
    // the batter below.
    const float bowling =
        GetCombinedDifferencePercentage(me.SelectedBowlerID, me.SelectedBowlerLevel, me.CurrentOpponentBatterID, me.CurrentOpponentBatterLevel, true);
    const float batting = GetCombinedDifferencePercentage(me.CurrentOpponentBowlerID, me.CurrentOpponentBowlerLevel, me.SelectedBatterID,
                                                          me.SelectedBatterLevel, false);
    l.PlayerBowlerFillBar->SetFill(bowling);
    l.PlayerBatterFillBar->SetFill(batting);
    // The total is the plain average of the two duels: 0.7 for bowling and 0.5 for batting fill
    // the bar to 0.6.
    l.CombinedFillBar->SetFill((bowling + batting) / 2);
}

}
