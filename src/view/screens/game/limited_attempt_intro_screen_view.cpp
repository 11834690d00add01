/*
 * Fills the intro of an event with the cards and playing styles of its bowler and batter. The card
 * views are created once, after loading, and get their contents on entering the screen, from the
 * event that is active at that moment.
 */
#include "view/screens/game/limited_attempt_intro_screen_view.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/data/meta_game_data.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

static const Engine::Layouts::For<LimitedAttemptIntroScreenLayout>
    limitedAttemptIntroScreenLayout("Menus/Game/IntroScreen/LimitedAttemptIntroScreen");

Tech::AssetKey LimitedAttemptIntroScreenView::TemplateKey() const {
    return Generated::_Assets::_Menus::_Game::IntroScreen::LimitedAttemptIntroScreen;
}

void LimitedAttemptIntroScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& l = layout<LimitedAttemptIntroScreenLayout>();
    // Both views are created here, before EnteredScreen uses them without a check, and are
    // registered as dependants of this screen.
    _bowlerCard = AddDependant(Tech::New<GameCardView>(*this, l.BowlerCardLayout->Object()));
    _batCard = AddDependant(Tech::New<GameCardView>(*this, l.BatCardLayout->Object()));
}

void LimitedAttemptIntroScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    const auto& l = layout<LimitedAttemptIntroScreenLayout>();
    // An active event is required, since the pointer is dereferenced; its card IDs must also exist
    // in the metadata looked up below.
    const auto& event = *Logic::Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData;
    const auto& bowler = *GameGlobals::MetaData->CardCharacterData.At(event.BowlerID);
    const auto& batter = *GameGlobals::MetaData->CardCharacterData.At(event.BatterID);
    const auto& styles = GameGlobals::CardSpriteManager->GameCardStyles;
    _bowlerCard->SetupCard(event.BowlerID, event.BowlerLevel, false);
    // Has to follow SetupCard, as it adapts the card that was just filled.
    _bowlerCard->UpdateForLimitedAttempt();
    l.BowlerStyleText->SetValue(bowler.Data->BowlingStyle());
    l.BowlerStyleIcon->SetPicture(styles.At(bowler.GameData->BowlingStyle));
    _batCard->SetupCard(event.BatterID, event.BatterLevel, false);
    _batCard->UpdateForLimitedAttempt();
    // A text key, whereas the bowler's style above is set as finished text.
    l.BatterStyleText->SetKey(GameCardView::BattingStyleKey(*batter.Data));
    l.BatterStyleIcon->SetPicture(styles.At(batter.GameData->BattingStyle));
}

}
