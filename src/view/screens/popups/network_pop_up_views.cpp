/*
 * Builds the pop-up that waits for the network and the two that report a lost connection. Those
 * two have different presenters and templates but share one view class and one layout type. The
 * version and the OK button are set up in `PostLoad`, the message and the player ID when the
 * screen is entered. OK leads to the rewards screen if a section is running, then closes the
 * pop-up.
 */
#include "view/screens/popups/network_pop_up_views.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "logic/core/navigation.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "view/screens/built_screens.h"

namespace View {

using Logic::Globals;
using Logic::PopUpScreenType;

static const Engine::Layouts::For<NetworkConnectionPopUpScreenLayout> lost("Menus/PopUps/NetworkConnectionPopUp"),
    lostAway("Menus/PopUps/NetworkConnectionBackgroundPopUp");
static const BuiltPopUp builtNetworkWaiting(PopUpScreenType::NetworkWaiting, Pair<Logic::NetworkWaitingPopUpPresenter, NetworkWaitingPopUpView>);
static const BuiltPopUp builtNetworkConnection(PopUpScreenType::NetworkConnection, [] {
    return Tech::New<Logic::NetworkConnectionPopUpPresenter>(Tech::New<NetworkConnectionPopUpView>(PopUpKey::NetworkConnectionPopUp));
});
static const BuiltPopUp builtNetworkConnectionBackground(PopUpScreenType::NetworkConnectionBackground, [] {
    return Tech::New<Logic::NetworkConnectionBackgroundPopUpPresenter>(
        Tech::New<NetworkConnectionPopUpView>(PopUpKey::NetworkConnectionBackgroundPopUp));
});
static const PopUpSample<Logic::NetworkConnectionBackgroundPopUpPresenter> restarted("restart",
                                                                                     [](auto& popUp) { popUp.SetMessage("match_lost_restart"); });

void NetworkConnectionPopUpView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<NetworkConnectionPopUpScreenLayout>();
    parts.VersionText->SetValue("v" + Engine::App::Version());
    On(parts.OKButton->Clicked, [this] {
        // Stored before the transition starts, so the time is already in the model when the next
        // screen loads.
        Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->LoadingFromGameTimeStamp = Engine::Clock::LocalNow();
        // A transition needs a current section. With `None`, the button only notes the time and
        // closes the pop-up.
        if (Logic::CurrentSectionType() != Logic::SectionType::None)
            Globals::SectionController->CurrentSection->TransitionToScreen(static_cast<int>(Logic::GameScreenType::GameRewards), false);
        Dismissed.Raise();
    });
}

void NetworkConnectionPopUpView::EnteredScreen() {
    PopUpScreenView::EnteredScreen();
    // Without a key, the text that is already in the template stays.
    if (!MessageKey.empty()) layout<NetworkConnectionPopUpScreenLayout>().MessageText->SetKey(MessageKey);
    // The player ID is optional: without local data, or without an ID, its text stays as it is.
    // The message has been set by then.
    if (!Globals::LocalPlayerData) return;
    const auto player = Logic::ThisPhone();
    if (player->HasPlayerID()) layout<NetworkConnectionPopUpScreenLayout>().PlayerIdText->SetValue(player->PlayerID);
}

}
