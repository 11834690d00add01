/*
 * Lets the player pick one of two saves in a pop-up and hands the answer back through a shared
 * `SaveChoice`. Both public routines run the same loop and differ only in how they fill the
 * pop-up. The pop-up's callbacks write the choice, and the loop checks it once per frame.
 */
#include "logic/account/which_save.h"
#include "logic/core/globals.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/screens/popups/account_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

using Fill = std::function<void(ProfileSelectPopUpPresenter&, std::function<void()> keep, std::function<void()> take)>;

static Tech::Routine ask(Fill fill, Ref<SaveChoice> choice) {
    // If `choice` is already set on entry, no pop-up appears.
    while (*choice == SaveChoice::None) {
        const auto got = Globals::PopUps->GetPopup<ProfileSelectPopUpPresenter>();
        co_await EndOf(got);
        const auto popUp = got->Value;
        if (!popUp) co_return;
        fill(
            *popUp, [choice] { *choice = SaveChoice::Device; }, [choice] { *choice = SaveChoice::Server; });
        Globals::PopUps->ShowInFront(popUp);
        // Also ends if the pop-up was closed or deleted without an answer. `choice` is then still
        // `None`, so the outer loop gets and fills a pop-up again.
        do co_await Tech::NextFrame();
        while (*choice == SaveChoice::None && popUp->IsActive() && !popUp->IsDeleted());
    }
}

Tech::Routine AskWhichSave(Ref<OtherSave> other, DateTime ownLastPlayed, Ref<SaveChoice> choice) {
    return ask(
        [other, ownLastPlayed](auto& popUp, auto keep, auto take) {
            popUp.SetPopUp(*other->Get<PlayerDataModel>(), *other->Get<WalletDataModel>(), other->LastPlayed(), ownLastPlayed, keep, take);
        },
        choice);
}

// The comma expression assigns the handler during static initialization, and `true` only gives the
// constant a value.
static const bool asksForLoads = (RemoteSavePlayerData::AskWhichSave = AskWhichSave, true);

Tech::Routine AskWhetherToContinue(Ref<OtherSave> other, Ref<SaveChoice> choice) {
    return ask(
        [other](auto& popUp, auto keep, auto take) {
            popUp.SetPopUpFromTutorial(*other->Get<PlayerDataModel>(), *other->Get<WalletDataModel>(), other->LastPlayed(), keep, take);
        },
        choice);
}
}
