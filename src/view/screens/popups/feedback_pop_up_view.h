/*
 * Declares the feedback pop-up, whose layout holds two alternative contents: the form and the
 * confirmation that follows it. The view adds a coroutine for sending to the usual life cycle.
 */
#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text_input.h"
#include "logic/screens/popups/settings_pop_ups.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

struct FeedbackFormPopupLayout final : Engine::Layout {
    Engine::Field<Engine::SceneObject> FeedbackPopupSceneObject{this, "FeedbackPopupSceneObject"};
    Engine::Field<Engine::TextInput> NameInputField{this, "NameInputField"}, EmailInputField{this, "EmailInputField"};
    Engine::Field<Engine::TextInput> FeedbackInputField{this, "FeedbackInputField"};
    Engine::Field<Engine::Button> SendFeedbackButton{this, "SendFeedbackButton"}, CloseButton{this, "CloseButton"};
    /// Shown when the feedback was sent.
    Engine::Field<Engine::SceneObject> FeedbackSentConfirmationSceneObject{this, "FeedbackSentConfirmationSceneObject"};
    Engine::Field<Engine::Button> ConfirmCloseButton{this, "ConfirmCloseButton"};
    /// The reason why the feedback wasn't sent.
    Engine::Field<Engine::Text> Problem{this, "Problem"};
};

class FeedbackFormPopUpScreenView final : public PopUpScreenView {
public:
    FeedbackFormPopUpScreenView() : PopUpScreenView(PopUpKey::FeedbackFormPopup) {}

private:
    void PostLoad() override;
    void PopUpActivating() override;
    Routine send();
    // Passing true shows the form, false the confirmation. The key names the text of the problem,
    // and its empty default means that there is none.
    void showForm(bool isForm, const std::string& problemKey = "");

    // True from the click on the send button until send has finished. It belongs to the view, not
    // the coroutine, so that the click handler can see it.
    bool _isSending = false;
};

}
