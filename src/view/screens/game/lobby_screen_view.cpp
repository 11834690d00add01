/*
 * Shows the lobby during the search for an opponent, prepares what the search needs, and leads
 * back to the menu after a failure. `EnteredScreen` empties the places and starts `prepare`, which
 * raises `StadiumReady` when the stadium and the cricketers are there. Calls through
 * `ILobbyScreenView` then fill the places, show the countdown or report an error. `_isEntered`
 * limits the cleanup in `leave` to one run for each visit, and `_hasFailed` tells the delayed
 * return to the menu whether a retry has begun.
 */
#include "view/screens/game/lobby_screen_view.h"
#include "engine/core/app.h"
#include "engine/ui/motions.h"
#include "generated/assets/asset_keys.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/level_select_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "view/core/content_download_manager.h"
#include "view/core/vibration_manager.h"
#include "view/game/server_manager.h"
#include "view/game/sides/human_player_view.h"
#include "view/game/stadium/stadium_references.h"
#include "view/screens/built_screens.h"

namespace View {

using Logic::Globals;
using Logic::ServerError;

static const Engine::Layouts::For<LobbyScreenLayout> lobbyScreenLayout("Menus/Lobby/LobbyScreen");
static const BuiltScreen builtLobby(Logic::GameScreenType::Lobby, Pair<Logic::LobbyScreenPresenter, LobbyScreenView>);
// Both lobbies share one presenter and one view. `isFrontEnd` tells them apart, by the type of the
// section.
static const BuiltScreen builtHeadToHeadLobby(Logic::FrontEndScreenType::HeadToHeadLobby, Pair<Logic::LobbyScreenPresenter, LobbyScreenView>);

Tech::AssetKey LobbyScreenView::TemplateKey() const { return Generated::_Assets::_Menus::Lobby::LobbyScreen; }

void LobbyScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    // The order of the objects matters: `SetPlayer` uses the player's index, and `opponentItem`
    // takes the item at index 1, so the template needs at least two objects.
    for (const auto& place : *layout<LobbyScreenLayout>().PlayerObjects)
        _playerItems.push_back(AddDependant(Tech::New<LobbyPlayerItemView>(*this, place)));
    On(Deleted, &LobbyScreenView::leave); // needed if the section is deleted, because `ExitedScreen` isn't called then
}

void LobbyScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    _isEntered = true;
    // Reset at each visit, so that the first search of a later visit also counts as a first
    // search.
    _hasSearched = _hasFailed = false;
    // Holds the phone's back key until a failed search or `leave` resets it.
    _backKey = Globals::BackButtonHandler->SetEventOnly();
    if (isFrontEnd()) Engine::App::SetKeepAwake(true); // the phone always stays awake in the sections with matches
    // In the section of a match, the chosen stadium is already loaded. If no stadium is loaded, `./play --open Lobby` has opened this screen, and
    // `GameSettings` is null or belongs to an earlier match.
    const bool hasChosen = Model->GameSettings && (isFrontEnd() || StadiumEnvironmentReferences::Instance);
    // Must come before the first use of `stadium()`, which dereferences `GameSettings`.
    if (!hasChosen) Model->GameSettings = GameGlobals::ServerManager->CreateGameSettings(Logic::MetaData::Instance->AllStadiums.front());
    const auto fee = Tech::RichTextIconUtility::GetSoftCurrencyIcon() + Tech::CurrencyFormatUtility::UIntToThousandsAndMillions(stadium().EntryFee);
    for (const auto& item : _playerItems) {
        item->RemovePlayer();
        item->SetPot(fee);
    }
    layout<LobbyScreenLayout>().PotText->SetValue(Tech::CurrencyFormatUtility::UIntToThousandsAndMillions(stadium().Prize));
    showStadium(true);
    // Kept in a field so that `leave` can delete the preparation if the screen is left before it
    // has ended.
    _preparation = NewCoroutine(prepare(), false);
    // An exception in `prepare` arrives here, for example if the stadium did not load. The loading
    // screen is lowered here too, because `prepare` does so only in its last line.
    On(_preparation->BrokenOff, [this] {
        Globals::LoadingScreenPresenter->SetActive(false);
        NotifyPlayerOfServerError(ServerError::None); // `None` offers no retry, which would only repeat the search, not the preparation
    });
}

// `on` only concerns the stadium's camera. `Ground` depends on whether a stadium is there at all,
// and is therefore not shown when the camera is turned off. In the menu's section, the camera is
// left alone, even if a stadium is loaded.
void LobbyScreenView::showStadium(bool on) {
    const auto& references = StadiumEnvironmentReferences::Instance;
    const bool isThere = references && !isFrontEnd();
    layout<LobbyScreenLayout>().Ground->SetActive(!isThere);
    if (isThere) references->BowlerSelectCameraSetup->cameraRef->SetEnabled(on);
}

// The order is fixed: first the stadium, then the cricketers, then the end of a long download.
// `StadiumReady` comes after all of them, because the search begins with it.
Routine LobbyScreenView::prepare() {
    auto& content = *GameGlobals::ContentDownloadManager;
    // `./play --open Lobby` skips the choice of the stadium, which otherwise loads the stadium and the cricketers.
    if (!isFrontEnd() && !StadiumEnvironmentReferences::Instance) {
        const auto scene = NewFuture<bool>("Stadium");
        // Makes the callback for one outcome, with its own copies of the future and the result.
        // The reply can come after the future was deleted, for example because the screen was
        // left, and must not set a value then.
        const auto tell = [](const Ref<Tech::Future<bool>>& loaded, bool has) {
            return [=] {
                if (!loaded->IsDeleted()) loaded->SetValue(has);
            };
        };
        content.LoadSceneAsync(ContentSystem::SceneOf(stadium().ID), tell(scene, true), tell(scene, false));
        co_await EndOf(scene);
        // A failed load arrives as the value `false`. The exception turns it into a broken-off
        // preparation, which `EnteredScreen` answers with a pop-up.
        if (!scene->Value) throw Tech::WendrockException("The match's stadium did not load");
        // Repeated here because `EnteredScreen` called it before the stadium was loaded, and so
        // showed `Ground` instead.
        showStadium(true);
        if (!content.CheckIfCharactersLoaded()) {
            const auto players = NewFuture<bool>("Players");
            content.LoadCharacterTemplates(ContentSystem::RemoteCharacters, tell(players, true), tell(players, false));
            co_await EndOf(players);
            if (!players->Value) throw Tech::WendrockException("The match's cricketers did not load");
        }
    }
    co_await EndOf(content.TellAfterLongDownload());
    StadiumReady.Raise();
    Globals::LoadingScreenPresenter->SetActive(false);
}

void LobbyScreenView::SetGameConnected() {
    AudioManager::PlayInSection(AudioKey::ui_player_found);
    GameGlobals::VibrationManager->VibratePop();
    layout<LobbyScreenLayout>().StatusLabelText->SetKey("Lobby found");
}

// ---- failed searches

void LobbyScreenView::NotifyPlayerOfServerError(ServerError error) {
    // Stays true until `ResetLobbyScreen` begins a new search or the screen is entered again.
    // `leaveAfterPopUp` relies on this.
    _hasFailed = true;
    _backKey.reset(); // releases the phone's back key, so that it closes the following pop-up
    stopSearchingSound();
    switch (error) {
    case ServerError::FailedToConnect: // a server didn't reply, or the search has failed with an error
    case ServerError::TimedOut_Server:
    case ServerError::TimedOut_Packet: showTryAgain("server_error_description"); break;
    case ServerError::TimedOut_DataMissing:
    case ServerError::Planned_No_Opponent_Found: // either no opponent was found, or the match with him could not begin
        // `ResetLobbyScreen` removes the opponent of an earlier search, so an opponent found here
        // belongs to the latest one.
        showTryAgain(opponentItem().PlayerData ? "disconnection_description" : "try_again_description");
        break;
    case ServerError::IncompatibleVersion: Globals::PopUps->Show(Logic::PopUpScreenType::ForceToStore); break;
    case ServerError::Disconnected:
    case ServerError::PlayerCount_TooMany:
    case ServerError::PlayerCount_TooFew:
    case ServerError::PlayerCount_Zero: showMessage("disconnection", "disconnection_description"); break;
    case ServerError::NoInternet: showMessage("no_internet", "no_internet_description"); break;
    default: showMessage("server_error", "server_error_description"); break;
    }
}

// Waits for the pop-up to load, fills it, and only then shows it. A pop-up that failed to load
// takes the same way out as a dismissed one, so that the player isn't kept in a lobby whose search
// has ended.
template <class T, class F> void LobbyScreenView::showPopUp(F fill) {
    const auto pending = Globals::PopUps->GetPopup<T>();
    On(pending->Deleted, [=, this] {
        const auto popUp = pending->Value;
        if (!popUp) { // the pop-up could not be loaded
            NewCoroutine(leaveAfterPopUp());
            return;
        }
        fill(*popUp);
        On(popUp->Dismissed, [this] { NewCoroutine(leaveAfterPopUp()); });
        Globals::PopUps->ShowInFront(popUp);
    });
}

void LobbyScreenView::showTryAgain(const std::string& messageKey) {
    showPopUp<Logic::TryAgainPopUpPresenter>([this, messageKey](auto& popUp) {
        popUp.Setup(messageKey);
        // The new search must call `ResetLobbyScreen` by the next frame after the pop-up is
        // dismissed. Otherwise, `_hasFailed` is still true and `leaveAfterPopUp` goes to the menu.
        On(popUp.TryAgainPressed, [this] { TryAgainPressed.Raise(); });
    });
}

void LobbyScreenView::showMessage(const std::string& titleKey, const std::string& messageKey) {
    showPopUp<Logic::OkPopUpPresenter>([=](auto& popUp) { popUp.SetUI(titleKey, messageKey, "OK"); });
}

/// Returns to the menu, unless the player has pressed retry or the section is ending. Waits a frame, because both are known only after the pop-up has
/// closed.
Routine LobbyScreenView::leaveAfterPopUp() {
    co_await Tech::NextFrame();
    // `ResetLobbyScreen` clears `_hasFailed` at a retry, and `leave` clears `_isEntered` when the
    // screen is left. In both cases, a move to the menu would interrupt what has already begun.
    if (_hasFailed && _isEntered) transitionToMainMenu();
}

void LobbyScreenView::transitionToMainMenu() {
    Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->WasInGame = false;
    if (isFrontEnd())
        Section->TransitionToScreen(static_cast<int>(Logic::FrontEndScreenType::MainMenu), true);
    else
        Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "BaseLobbyScreenView.transitionToMainMenu");
}

void LobbyScreenView::ExitedScreen() {
    SectionScreenView::ExitedScreen();
    leave();
    if (isFrontEnd()) Engine::App::SetKeepAwake(false);
    for (const auto& item : _playerItems) item->RemovePlayer();
}

void LobbyScreenView::leave() {
    // Both `ExitedScreen` and the `Deleted` event lead here. Only the first call after
    // `EnteredScreen` passes, so nothing is released twice, and `_preparation` is set whenever it
    // is used below.
    if (!std::exchange(_isEntered, false)) return;
    _preparation->Delete();
    stopSearchingSound();
    _backKey.reset();
    // `showStadium` uses the layout, which a deleted view should no longer touch.
    if (!IsDeleted()) showStadium(false);
}

// ---- display

void LobbyScreenView::ResetLobbyScreen() {
    // Takes the back key again after a failure, which had released it for the pop-up. At the first
    // search, the key from `EnteredScreen` is still held.
    if (std::exchange(_hasFailed, false)) _backKey = Globals::BackButtonHandler->SetEventOnly();
    // Must come before the new sound is stored, because the field holds the handle by which the
    // old loop is stopped.
    stopSearchingSound();
    // The first search of a visit finds `_hasSearched` false and waits 1.5 seconds. A retry finds
    // it true and waits 0.
    const float delay = std::exchange(_hasSearched, true) ? 0 : 1.5f; // it is agreed that the sound of the first search begins later
    _loopedSearchingAudio = GameGlobals::AudioManager->PlayLoopedAudioAsync(AudioKey::ui_finding_match_lp, *SectionScope, delay);
    const auto& l = layout<LobbyScreenLayout>();
    l.StatusLabelText->SetKey("Lobby");
    l.StatusText->Object().Parent().SetActive(false);
    l.LobbyCurrencyMatchupAnimationObject->SetActive(false);
    if (opponentItem().PlayerData) opponentItem().RemovePlayer();
}

void LobbyScreenView::stopSearchingSound() {
    // Empties the field first, so that a second call, such as `leave` after `StartPotAnimation`,
    // finds null and returns.
    const auto sound = std::exchange(_loopedSearchingAudio, nullptr);
    if (!sound) return;
    On(sound->Arrived, [](const Ref<Audio>& audio) { // the sound may still be loading
        if (!audio || audio->IsDeleted()) return;
        audio->Stop();
        audio->Delete();
    });
}

void LobbyScreenView::SetSearchingForGameText() {
    const auto& l = layout<LobbyScreenLayout>();
    l.StatusText->Object().Parent().SetActive(false);
    l.StadiumName->SetValue(stadium().Name());
    const auto& pictures = Globals::ScreenModels->GetDataModel<Logic::LevelSelectScreenModel>()->LevelTitleSprites;
    // It is agreed that the lobby of a new player's first match has no picture.
    const bool hasPicture = Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete() && stadium().ID <= pictures.size();
    // IDs count from 1 and the list from 0: the stadium with ID 3 has `pictures[2]`. With 5
    // pictures, ID 6 has none, and the image is hidden.
    if (hasPicture) l.StadiumImage->SetPicture(pictures[stadium().ID - 1]);
    l.StadiumImage->Object().SetActive(hasPicture);
}

void LobbyScreenView::SetGameTimerText(float timeUntilGameStartsInSeconds) {
    const auto& text = layout<LobbyScreenLayout>().StatusText;
    text->SetValue(Engine::ToText(timeUntilGameStartsInSeconds, 0));
    // Shown only after the new text is set, so that no number from an earlier countdown appears.
    text->Object().Parent().SetActive(true);
}

void LobbyScreenView::SetPlayer(const Ref<Logic::PlayerData>& player, int playerIndex) {
    const auto& item = _playerItems.at(static_cast<std::size_t>(playerIndex));
    // A repeated call with an equal player changes nothing, so the photo and the flag aren't set
    // again.
    if (!Logic::PlayerData::AreEqual(item->PlayerData, player)) item->SetPlayer(player);
}

void LobbyScreenView::StartPotAnimation() {
    stopSearchingSound();
    NewCoroutine(doPotAnimation());
}

// Lasts 2 seconds: the coins appear at once, the pot jumps after 0.5 seconds, and the coins vanish
// 1.5 seconds later.
Routine LobbyScreenView::doPotAnimation() {
    const auto coinsOnTheirWay = layout<LobbyScreenLayout>().LobbyCurrencyMatchupAnimationObject.Get();
    coinsOnTheirWay.SetActive(true);
    co_await Tech::Seconds(0.5f);
    layout<LobbyScreenLayout>().PotText->Object().Get<Engine::Jumps>()->Jump();
    co_await Tech::Seconds(1.5f);
    coinsOnTheirWay.SetActive(false);
}

// ---- other functions

bool LobbyScreenView::CanShowPlayersOf(const Logic::PlayerData& opponent) {
    auto& content = *GameGlobals::ContentDownloadManager;
    const bool can = content.IfAllCharactersInDeckLoaded(opponent.CardDeck.CharacterDeckCardIDs);
    // A refusal also leaves a request with the download manager. A successful check doesn't clear
    // an earlier request.
    if (!can) content.forceCharactersDownload = true;
    return can;
}

// May be called only when `GameScreenModel` holds the runner of a match whose human view is a
// `HumanPlayerView`, because neither pointer is checked.
void LobbyScreenView::NotifyReadyForGame() {
    const auto& runner = *Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
    std::dynamic_pointer_cast<HumanPlayerView>(runner.HumanPlayerView)->NotifyReadyForGame();
}

}
