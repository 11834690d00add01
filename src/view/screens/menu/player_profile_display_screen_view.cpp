/*
 * Shows the player's photo, name, flag and career statistics, and lets him change the name and the
 * flag. `showPlayer` redraws everything from the saved data, on each visit and whenever player
 * data is updated, while events of the models redraw single parts. A new name takes a longer path:
 * `onNameWritten` filters it, `askForName` asks for confirmation in a pop-up, and `confirmName`
 * validates and saves it. On each way out of that path without a change, the field returns to the
 * saved name.
 */
#include "view/screens/menu/player_profile_display_screen_view.h"
#include "engine/render/fonts.h"
#include "generated/assets/asset_keys.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/screens/player_statistics.h"
#include "view/ui/avatar.h"
#include "view/ui/country_flag_finder.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;

static const Engine::Layouts::For<PlayerProfileDisplayScreenLayout> profile("Menus/PlayerProfile/PlayerProfileDisplayScreen");
static const Engine::Components::Known<MatchResultLayout> result("MatchResultLayout");
static const BuiltScreen builtPlayerProfileDisplay(FrontEndScreenType::PlayerProfileDisplay,
                                                   Pair<Logic::PlayerProfileDisplayScreenPresenter, PlayerProfileDisplayScreenView>);

static const Sample veteran(FrontEndScreenType::PlayerProfileDisplay, "", [] {
    const auto stats = Logic::Saved<Logic::StatsDataModel>();
    stats->TotalWinnings = 1284650;
    stats->TotalRuns = 8214;
    stats->TotalSixes = 641;
    stats->TotalMatches = 214;
    stats->TotalWins = 131;
    // Written by hand to fit the totals above: 131 wins in 214 matches are 61.2 %.
    stats->WinPercentage = 61.2f;
    stats->TotalBallsFaced = 3906;
    stats->TotalTimesDismissed = 288;
    stats->TotalRoundsWon = 402;
    stats->CurrentWinStreak = 2;
    stats->LongestWinStreak = 11;
    // Seven wins in ten matches; the last two entries are wins, in line with the current streak of
    // 2.
    stats->WinLossResults = {true, false, true, false, true, true, true, false, true, true};
    Logic::Saved<Logic::PlayerDataModel>()->PlayerName = "Meera";
    Logic::Saved<Logic::PlayerDataModel>()->CountryCode = "IN";
});
// Changes nothing, so the screen appears with the save as it is.
static const Sample newcomersProfile(FrontEndScreenType::PlayerProfileDisplay, "newcomer", [] {});
// A count other than 0 makes `showName` lock the field and hide the hints.
static const Sample named(FrontEndScreenType::PlayerProfileDisplay, "named", [] { Logic::Saved<Logic::PlayerDataModel>()->NameChangeCount = 1; });

Tech::AssetKey PlayerProfileDisplayScreenView::TemplateKey() const { return Generated::_Assets::_Menus::PlayerProfile::PlayerProfileDisplayScreen; }

void PlayerProfileDisplayScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& parts = layout<PlayerProfileDisplayScreenLayout>();
    On(parts.CloseButton->Clicked, [this] {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        Section->TransitionToScreen(FrontEndScreenType::MainMenu);
    });
    On(parts.ChangeFlagButton->Clicked, &PlayerProfileDisplayScreenView::onFlagEditButtonPressed);
    // Runs on each edit, so the field shows the result of `Readable` while the player is still
    // typing. `parts` refers to the screen's layout, not to a local copy, so the handler can use
    // it after this function has ended.
    On(parts.NameInputField->Changed, [&parts](const std::string& name) { parts.NameInputField->SetValue(Engine::Fonts::Readable(name)); });
    On(parts.NameInputField->Ended, &PlayerProfileDisplayScreenView::onNameWritten);
    On(Model->FlagChanged, [this] {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        showFlag();
    });
    On(Globals::RemotePlayerData->Updated, &PlayerProfileDisplayScreenView::showPlayer);
    AddTips(*this, *this, *parts.onScreenTipsLayouts);
}

void PlayerProfileDisplayScreenView::listen() {
    const auto model = Logic::Saved<Logic::PlayerDataModel>();
    // Prevents a second subscription: if the screen is opened three times with the same save, the
    // handler is added once. `_heard` is a weak pointer, so it doesn't keep a replaced save alive.
    if (_heard.lock() == model) return;
    _heard = model;
    On(model->PlayerProfileUpdated, [this] {
        showPhoto();
        showName();
    });
}

void PlayerProfileDisplayScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    // The mark may still be visible from a name that was refused on an earlier visit.
    layout<PlayerProfileDisplayScreenLayout>().NameInputInvalidIndicator->SetActive(false);
    showPlayer();
    // loads the pop-up with the question in advance: otherwise, the tap that ends the text input could also open another screen
    Globals::PopUps->GetPopup<Logic::YesNoPopUpPresenter>();
}

/// Called when the screen opens, and when another save has been loaded.
void PlayerProfileDisplayScreenView::showPlayer() {
    // A newly loaded save can have another model object, whose event this screen doesn't listen to
    // yet.
    listen();
    showPhoto();
    showName();
    showStatistics();
    showFlag();
}

void PlayerProfileDisplayScreenView::showPhoto() {
    const auto& parts = layout<PlayerProfileDisplayScreenLayout>();
    ShowLarge(PhotoIn(*Logic::Saved<Logic::PlayerDataModel>()), *parts.AvatarImage, parts.Faceless);
}

void PlayerProfileDisplayScreenView::showStatistics() {
    const auto& parts = layout<PlayerProfileDisplayScreenLayout>();
    const auto stats = Logic::Saved<Logic::StatsDataModel>();
    parts.CareerEarningsText->SetValue(Tech::RichTextIconUtility::GetSoftCurrencyIcon() +
                                       Tech::CurrencyFormatUtility::AddThousandAndMillionsCommas(stats->TotalWinnings));
    ShowStatistics(parts, *stats);

    // One letter for each match, 'W' or 'L', which also decides the marks below.
    const auto results = ShowResultsText(parts, *stats);
    // Goes through the marks, not the results, so that unused marks are cleared too. With five
    // marks and the results "WLW", marks 3 and 4 show neither sign; results beyond the last mark
    // are left out.
    for (std::size_t i = 0; i < parts.Results->size(); ++i) {
        const auto& mark = *parts.Results->at(i);
        // Tested before `results[i]` in both lines below, because the index can lie beyond the end
        // of the results.
        const bool isPlayed = i < results.size();
        mark.Won->SetActive(isPlayed && results[i] == 'W');
        mark.Lost->SetActive(isPlayed && results[i] == 'L');
    }
}

// ---- the flag

void PlayerProfileDisplayScreenView::showFlag() {
    const auto& flag = GameGlobals::CountryFlagFinder->GetFlagForCountryCode(Logic::Saved<Logic::PlayerDataModel>()->CountryCode);
    layout<PlayerProfileDisplayScreenLayout>().FlageImage->SetPicture(flag);
    // The menu's model keeps its own picture of the flag, which would otherwise stay the old one
    // until the menu is entered again.
    Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->FlagSprite = flag;
    Model->OnUpdateProfile();
}

// Only opens the pop-up. The flag on this screen is redrawn when the model raises `FlagChanged`.
void PlayerProfileDisplayScreenView::onFlagEditButtonPressed() {
    AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
    On(Globals::PopUps->GetPopup<Logic::FlagPopUpScreenPresenter>()->Arrived, [](const Ref<Logic::FlagPopUpScreenPresenter>& flags) {
        flags->SetupUI();
        Globals::PopUps->Show(flags);
    });
}

// ---- the name

void PlayerProfileDisplayScreenView::onNameWritten(const std::string& written) {
    // Trimmed before the comparison, so that "Meera" with a space after it counts as unchanged. An
    // empty or unchanged name asks no question, and the field shows the saved name again.
    const auto name = Engine::Trim(written);
    if (name.empty() || name == Logic::Saved<Logic::PlayerDataModel>()->PlayerName) return showName();
    NewCoroutine(askForName(name));
}

// Takes the name by value, because the coroutine continues after the caller's string is gone.
Routine PlayerProfileDisplayScreenView::askForName(std::string name) {
    const auto got = Globals::PopUps->GetPopup<Logic::YesNoPopUpPresenter>();
    // Resumes when loading has ended, even without a result, so the pop-up must be tested for null
    // below.
    co_await EndOf(got);
    while (Globals::PopUps->IsShowingPopUp()) co_await Tech::NextFrame(); // a pop-up may have appeared while the player was typing
    const auto question = got->Value;
    // Without the question the name can't be confirmed, so the typed text is discarded.
    if (!question) co_return showName();
    question->SetPopUp("change_name", "change_name_description", "Yes", "No");
    Globals::PopUps->Show(question);
    // Keeps its own copy of the name: when this runs, `Dismissed` has already put the saved name
    // back into the field.
    On(question->Confirmed, [this, name] { confirmName(name); });
    // Raised for "No", the cross and the back key, which have the same effect, but also after "Yes", before `Confirmed`.
    On(question->Dismissed, [this] {
        // Doesn't hide the mark of a name refused after "Yes", because `confirmName` sets it only
        // after this handler has run.
        layout<PlayerProfileDisplayScreenLayout>().NameInputInvalidIndicator->SetActive(false);
        showName();
    });
}

/// Saves the new name if it is valid, otherwise shows an error. Called after the player has answered "Yes".
void PlayerProfileDisplayScreenView::confirmName(const std::string& name) {
    if (Logic::PlayerDataModel::ValidNameEntered(name)) {
        UpdatePlayerName.Raise(name); // also updates this screen, by the event `PlayerProfileUpdated`
        Globals::RemotePlayerData->SaveAsync(); // immediately, so that the new name isn't lost if the app ends
        return;
    }
    // Stays visible until the next question is dismissed or the screen is entered again.
    layout<PlayerProfileDisplayScreenLayout>().NameInputInvalidIndicator->SetActive(true);
    // By now the field shows the saved name again, so this message explains why the typed one has
    // disappeared.
    On(Globals::PopUps->GetPopup<Logic::OkErrorPopUpPresenter>()->Arrived, [](const Ref<Logic::OkErrorPopUpPresenter>& refusal) {
        refusal->SetUI("error_purchase", "error_username_description", "OK");
        Globals::PopUps->Show(refusal);
    });
}

/// Shows the saved name, and whether it can still be changed. While the player is typing, keeps his text, even if a profile image or another save was
/// loaded, unless the name can't be changed any more.
void PlayerProfileDisplayScreenView::showName() {
    const auto& parts = layout<PlayerProfileDisplayScreenLayout>();
    // The name can be changed once: at 0 the field is open, and from 1 on it is locked.
    const bool canChange = Logic::Saved<Logic::PlayerDataModel>()->NameChangeCount == 0;
    if (!canChange || !parts.NameInputField->IsBeingWritten()) parts.NameInputField->SetValue(Logic::Saved<Logic::PlayerDataModel>()->PlayerName);
    parts.NameInputField->SetInteractable(canChange);
    for (const auto& hint : *parts.NameChangeHints) hint.SetActive(canChange);
}

}
