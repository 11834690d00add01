/*
 * Fills the items of the level carousel, which show either a stadium or the limited event, and
 * starts what the player selects. The view writes to the layout and raises
 * `SelectLevelButtonPressed`; the presenter decides what to show and what a press does. Its
 * `Stadium` is null for the event's item, and both decisions depend on that. Entering the screen
 * refreshes the whole item, while `Update` renews only the event's countdown. A press on a stadium
 * passes the checks in `SelectItem`, then `goToLobby`, a download if one is needed, and finally
 * `loadScene`.
 */
#include "view/screens/menu/level_select_cards.h"
#include "engine/core/clock.h"
#include "engine/ui/theme.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/game/ball/hit_assist.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/menu/stadium_choice.h"
#include "logic/screens/models/limited_attempt_menu_screen_model.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "tech/general/game_text.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/core/content_download_manager.h"
#include "view/core/layouts.h"
#include "view/data/meta_game_data.h"
#include "view/game/server_manager.h"
#include "view/screens/menu/main_menu_event_bar_view.h"
#include "view/screens/popups/store_pop_up_views.h"
#include "view/ui/bag_pictures.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

using Logic::Globals;
namespace StadiumChoice = Logic::StadiumChoice;

static const Engine::Layouts::For<LevelSelectCarouselLayout> levelSelectCarouselLayout("Miscellaneous/Carousel/LevelSelectCarouselItem");

static std::string coins(std::uint32_t amount) { return Tech::CurrencyFormatUtility::UIntToThousandsAndMillions(amount); }

LevelSelectCarouselLayout& LevelSelectCarouselItemView::parts() const { return LayoutOf<LevelSelectCarouselLayout>(SceneObject); }

void LevelSelectCarouselItemView::PostInstantiate() {
    CarouselItemView::PostInstantiate();
    parts().TitleImage->SetPicture(_title);
    // An item without a ground picture shows `EventAside` in its place.
    if (_ground) parts().GroundImage->SetPicture(_ground);
    parts().GroundImage->Object().SetActive(_ground != nullptr);
    parts().EventAside->SetActive(!_ground);
    // Both buttons raise the same event. The presenter distinguishes a stadium from the event by
    // its own `Stadium`, not by the button.
    for (const auto& button : {parts().LevelSelectButton.Get(), parts().LimitedAttemptsSelectButton.Get()})
        On(button->Clicked, [this] { SelectLevelButtonPressed.Raise(); });
    AddTips(*this, *Scope, *parts().onScreenTipsLayouts);
}

// Also switches off the event's part of the layout, as `ShowEvent` does with the stadium's part,
// so the two never appear together.
void LevelSelectCarouselItemView::ShowStadium(const Logic::Stadium& stadium) {
    const auto& layout = parts();
    SceneObject.SetName("Stadium " + std::to_string(stadium.Order));
    layout.LimitedAttemptSceneObject->SetActive(false);
    layout.StandardSceneObject->SetActive(true);
    layout.StadiumTitleText->SetKey("stadium_x", {std::to_string(stadium.Order)});
    layout.TitleText->SetValue(stadium.Name());
    const bool isOpen = StadiumChoice::IsOpen(stadium);
    layout.LockedSceneObject->SetActive(!isOpen);
    layout.UnlockedSceneObject->SetActive(isOpen);
    layout.GroundLock->SetActive(!isOpen);
    layout.BeforeFirst->SetActive(stadium.Order == 1);
    const auto trophies = Globals::ConsumablesManager->GetTrophiesAmount();
    // The cast makes the subtraction signed. With 130 trophies and a requirement of 100 the result
    // is -30 instead of a huge unsigned number.
    layout.TrophiesNeededToUnlockText->SetValue(std::to_string(static_cast<std::int64_t>(stadium.TrophyUnlock) - trophies));

    layout.SoftWinText->SetValue(coins(stadium.Prize));
    layout.SoftEntryText->SetValue(coins(stadium.EntryFee));
    layout.SoftEntryText->SetTint(PriceColour(StadiumChoice::CanPay(stadium)));
    showTrophies(stadium);

    // Marks only the first stadium where the assist disappears. If stadiums 1 to 3 show it and 4
    // and 5 don't, only 4 gets the notice, because the one before 5 already lacks it. A missing
    // predecessor means no notice.
    const auto before = Logic::MetaData::Instance->StadiumAt(stadium.Order - 1);
    layout.NoLineObject->SetActive(before && Logic::HitAssist::IsShownAt(*before) && !Logic::HitAssist::IsShownAt(stadium));

    // Exactly one panel is active: the first for a best of 1, the second for a best of 3, and the
    // third for every other value, such as 5.
    layout.OneCrownPanel->SetActive(stadium.BestOf == 1);
    layout.TwoCrownPanel->SetActive(stadium.BestOf == 3);
    layout.ThreeCrownPanel->SetActive(stadium.BestOf != 1 && stadium.BestOf != 3);
    layout.ParentCampaignObject->Show(Logic::CampaignDataModel::GetCurrentActiveCampaign().get());
}

/// Shows the trophies that the player has from this stadium, and those that he can win or lose in a match.
void LevelSelectCarouselItemView::showTrophies(const Logic::Stadium& stadium) {
    const auto& layout = parts();
    const auto stake = StadiumChoice::StakeAt(stadium);
    // `std::cmp_greater_equal` compares the mathematical values even if one type is signed and the
    // other unsigned. A plain `>=` could turn a negative number into a very large one.
    const bool isMaxed = std::cmp_greater_equal(stake.Earned, stadium.MaxTrophies);
    layout.TrophyWinText->SetValue("+" + std::to_string(stake.Win));
    // A loss of 0 is written without a minus sign, and the next line gives it a neutral colour.
    layout.TrophyLoseText->SetValue(stake.Loss == 0 ? "0" : "-" + std::to_string(stake.Loss));
    layout.TrophyLoseText->SetTint(Engine::Theme::ColourOf(stake.Loss == 0 ? "mist" : "worse"));
    layout.TrophyWinObject->SetActive(!isMaxed);
    layout.TrophyLoseObject->SetActive(!isMaxed);
    layout.MaxedTrophiesSceneObject->SetActive(isMaxed);
    layout.TrophyCapText->SetValue(std::to_string(stake.Earned) + " / " + std::to_string(stadium.MaxTrophies));
    // The divisor is at least 1, so a maximum of 0 can't cause a division by zero. With 45 of 60
    // trophies, the bar is filled to 0.75.
    layout.TrophyCapFill->SetFill(static_cast<float>(stake.Earned) / static_cast<float>(std::max(1u, stadium.MaxTrophies)));

    // With 45 of 60 trophies, 15 are missing. The same values are passed for both texts, whichever
    // key is chosen.
    const auto missing = std::to_string(static_cast<std::int64_t>(stadium.MaxTrophies) - stake.Earned);
    for (const auto& tip : *layout.onScreenTipsLayouts)
        tip->tipText->SetKey(isMaxed ? "stadium_complete" : "you_need_x_more_trophies_to_max_out_stadium_y",
                             {missing, std::to_string(stadium.Order)});
}

void LevelSelectCarouselItemView::ShowEvent() {
    const auto& layout = parts();
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    const auto active = attempts->GetCurrentActiveLimitedAttemptData();
    // An active event takes precedence over one that is only announced. From here on, `active`
    // being null means that `event` is a preview.
    const auto event = active ? active : Logic::LimitedAttemptDataModel::GetPreviewLimitedAttemptData();
    _showsEvent = event != nullptr;
    SceneObject.SetName("Event");
    // Without an event, the whole item disappears. The method must return here, because the code
    // below dereferences `event`; `Update` checks `_showsEvent` for the same reason of having
    // nothing to show.
    SceneObject.SetActive(_showsEvent);
    if (!_showsEvent) return;
    layout.StandardSceneObject->SetActive(false);
    layout.LimitedAttemptSceneObject->SetActive(true);
    layout.LimitedAttemptActiveSceneObject->SetActive(active != nullptr);
    layout.LimitedAttemptPreviewSceneObject->SetActive(!active);
    const auto& bowler = *GameGlobals::MetaData->CardCharacterData.At(event->BowlerID)->GameData;
    layout.BowlerImage->SetPicture(GameGlobals::CardSpriteManager->CollectedCardVisuals.At(bowler.CardVisualCollected));
    layout.BowlerLevelText->SetValue(std::to_string(event->BowlerLevel));

    layout.FreeSceneObject->SetActive(attempts->AttemptsRemaining == 1 && attempts->TotalAttempts == 0);
    showPrize(*event);
    // Sets the text at once, so that it doesn't have to wait for the next `Update`.
    showCountdown();
}

/// Shows the best bag of the event, and the number of cards in all its bags.
void LevelSelectCarouselItemView::showPrize(const Logic::LimitedAttemptData& event) {
    const auto& layout = parts();
    std::uint32_t cards = 0, rare = 0, epic = 0;
    Ref<Logic::Box> best;
    // Types for which `GetBox` returns null are skipped. For two bags with 10 and 20 cards the
    // total is 30, and the picture is that of the second. The order of `Bags` therefore matters
    // for `best`.
    for (const auto type : Logic::LimitedAttemptPrize::Bags(event))
        if (const auto box = Logic::GachaUtility::GetBox(type, Logic::StadiumsDataModel::PlayerLevel())) {
            cards += box->Total;
            rare += box->TotalRare;
            epic += box->TotalEpic;
            best = box; // the last bag has the highest target
        }
    layout.CardsEarnedText->SetValue(std::to_string(cards));
    for (const auto& [text, count] : {std::pair(layout.RareCardsText.Get(), rare), std::pair(layout.EpicCardsText.Get(), epic)}) {
        text->SetValue(std::to_string(count));
        // Hides the text's parent rather than only the text, so that whatever is grouped with the
        // number disappears with a count of 0.
        text->Object().Parent().SetActive(count > 0);
    }
    // If no bag was found, the picture stays as it was.
    if (best) layout.PrizeImage->SetPicture(BagPicture(best->ID));
}

// Counts down to the finish of an active event, or to the start of an announced one. The events
// are looked up again at each call, and if there is neither, both texts keep their last value.
void LevelSelectCarouselItemView::showCountdown() {
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    if (attempts->GetCurrentActiveLimitedAttemptData())
        parts().CountdownText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(attempts->GetEventFinishTime()));
    else if (const auto next = Logic::LimitedAttemptDataModel::GetPreviewLimitedAttemptData())
        parts().PreviewCountdownText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(next->StartDate - Engine::Clock::UtcNow()));
}

void LevelSelectCarouselItemView::Update() {
    CarouselItemView::Update();
    if (_showsEvent && SceneObject.IsActiveInScene()) showCountdown();
}

// ---- behaviour

LevelSelectCarouselItemPresenter::LevelSelectCarouselItemPresenter(Ref<LevelSelectCarouselItemView> view, Ref<Logic::Stadium> stadium)
    : CarouselItemPresenter(view), Stadium(std::move(stadium)), _view(std::move(view)) {
    // Subscribes through `_view`, because the parameter `view` has been moved from by the time the
    // body runs. The base class could still take it, as bases are initialised before members.
    On(_view->SelectLevelButtonPressed, &LevelSelectCarouselItemPresenter::SelectItem);
}

// Runs at each entry rather than once, because coins, trophies and the active event may have
// changed since the last visit.
void LevelSelectCarouselItemPresenter::EnteredScreen() {
    if (Stadium) _view->ShowStadium(*Stadium);
    else _view->ShowEvent();
}

void LevelSelectCarouselItemPresenter::SelectItem() {
    // Ignores presses while another section is already opening, so that a second tap doesn't start
    // the process again.
    if (Globals::SectionController->IsTransitioning()) return;
    if (!Stadium) {
        // An event that is only announced can be seen but not entered.
        if (!Logic::Saved<Logic::LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData()) return;
        Globals::ScreenModels->GetDataModel<Logic::LimitedAttemptMenuScreenModel>()->LimitedAttemptEntryPoint = "LevelSelect";
        Logic::GotoFrontEndScreen(Logic::FrontEndScreenType::LimitedAttempt);
        return;
    }
    Globals::AppServicesHandler->LogToCrashReporter("Level Selected: " + Stadium->Name());
    // Comes before the check of the coins, so a locked stadium never leads to the shop's pop-up.
    // The log entry above is written in either case.
    if (!StadiumChoice::IsOpen(*Stadium)) return;
    if (!StadiumChoice::CanPay(*Stadium)) return GoToStorePopUpHelper::DisplayGoToStoreForCoinsPopUp(false);
    // The match starts only if the callback is called, so nothing that depends on the player's
    // decision to play may stand after this call.
    CheckCampaignBeforePlay(*this, [this] { // a campaign may have begun while this screen was open
        auto& sounds = *GameGlobals::AudioManager;
        sounds.PlayOneShotAudioAsync(AudioKey::ui_match_find, sounds); // the sound continues after the menu has closed
        goToLobby();
    });
}

/// Loads the stadium and opens the match's lobby. The entry fee is taken later, before the first over.
void LevelSelectCarouselItemPresenter::goToLobby() {
    // The loading screen is shown first, so that it already covers the menu during a download.
    Globals::LoadingScreenPresenter->SetTipText();
    Globals::LoadingScreenPresenter->SetActive(true);
    const auto settings = GameGlobals::ServerManager->CreateGameSettings(Stadium);
    // Must be set before the scene is loaded, because the lobby's model carries the settings over
    // into the next section.
    Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings = settings;
    auto& downloads = *GameGlobals::ContentDownloadManager;
    downloads.ResetDownloadTime();
    // scripted opponents need no download, because their cricketers are part of the app
    const bool isScripted = settings->MatchmakingBracketType == Logic::MatchMakingBracketType::ManagedMatch;
    const bool hasOpponents = isScripted || downloads.CheckIfCharactersLoaded();
    // The cards in the player's own deck are needed even against a scripted opponent.
    // `forceCharactersDownload` overrides everything and leads to a download although all
    // characters are loaded.
    const bool isReady = hasOpponents && downloads.IfAllCharactersInDeckLoaded(Logic::Saved<Logic::CardsDataModel>()->GetDeckCardIDs()) &&
                         !downloads.forceCharactersDownload;
    // Both branches end in `loadScene`, either directly or after the download. The callback
    // captures `this`, so the presenter must still exist when the download finishes.
    if (isReady) loadScene();
    else downloads.LoadCharacterTemplates(ContentSystem::RemoteCharacters, [this] { loadScene(); });
}

void LevelSelectCarouselItemPresenter::loadScene() {
    // The section changes only when the stadium's scene has been loaded. This callback captures
    // nothing, so it doesn't depend on the presenter any more.
    GameGlobals::ContentDownloadManager->LoadSceneAsync(ContentSystem::SceneOf(Stadium->ID), [] {
        Globals::SectionController->TransitionToSection(Logic::SectionType::Game, "LevelSelectCarouselItem.transitionToGame");
    });
}

}
