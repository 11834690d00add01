#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/settings_pop_ups.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

struct DeleteInformationPopUpLayout final : Engine::Layout {
    /// The question.
    Engine::Field<Engine::SceneObject> AccountDeletionPanel{this, "AccountDeletionPanel"};
    Engine::Field<Engine::Button> CancelButton{this, "CancelButton"}, OkButton{this, "OkButton"};
    /// The days that are left.
    Engine::Field<Engine::SceneObject> AccountDeletionRequestedPanel{this, "AccountDeletionRequestedPanel"};
    Engine::Field<Engine::Text> RequestedText{this, "RequestedText"}, TimeRemainingUntilDeletionText{this, "TimeRemainingUntilDeletionText"};
    Engine::Field<Engine::Button> RestoreButton{this, "RestoreButton"};
    /// It was taken back.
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
    /// Promises nothing before the service knows.
    void showWhetherConfirmed();

    bool _isDeleting = false;
    std::optional<bool> _isConfirmed;
};

}
