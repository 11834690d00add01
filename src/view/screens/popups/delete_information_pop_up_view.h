#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/settings_pop_ups.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

struct DeleteInformationPopUpLayout final : Engine::Layout {
    /// Asks whether the account should be deleted.
    Engine::Field<Engine::SceneObject> AccountDeletionPanel{this, "AccountDeletionPanel"};
    Engine::Field<Engine::Button> CancelButton{this, "CancelButton"}, OkButton{this, "OkButton"};
    /// Shown after the request, with the time until the deletion.
    Engine::Field<Engine::SceneObject> AccountDeletionRequestedPanel{this, "AccountDeletionRequestedPanel"};
    Engine::Field<Engine::Text> RequestedText{this, "RequestedText"}, TimeRemainingUntilDeletionText{this, "TimeRemainingUntilDeletionText"};
    Engine::Field<Engine::Button> RestoreButton{this, "RestoreButton"};
    /// Shown after the player has cancelled the deletion.
    Engine::Field<Engine::SceneObject> AccountDeletionCancelledPanel{this, "AccountDeletionCancelledPanel"};
    Engine::Field<Engine::Text> CancelledText{this, "CancelledText"};
    Engine::Field<Engine::Button> OkCancelledButton{this, "OkCancelledButton"};
};

class DeleteInformationPopUpScreenView final : public PopUpScreenView {
public:
    DeleteInformationPopUpScreenView() : PopUpScreenView(PopUpKey::DeleteInformationPopup) {}

private:
    void PostLoad() override;
    void EnteredScreen() override;
    void Update() override;
    void showState(bool wasJustCancelled);
    void showTimeLeft();
    /// Updates the texts. They confirm the player's request only after the web service has received it, or immediately if he has no player id yet.
    void showWhetherConfirmed();

    bool _isDeleting = false;
    std::optional<bool> _isConfirmed;
};

}
