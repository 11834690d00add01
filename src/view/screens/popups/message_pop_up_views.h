/*
 * Declares the layouts and views of the general message pop-ups: message or error, yes or no, try
 * again, waiting, and the list of flags. A layout maps paths in a template to typed fields, which
 * a view reads through `layout<...>()`. Activation, blocker and the common sounds come from
 * `PopUpScreenView`, so the views add little more than their texts and buttons.
 */
#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "view/screens/popups/flag_list.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

using Engine::Button;
using Engine::Field;
using Engine::Handle;
using Engine::Layout;
using Engine::Text;

// The strings are paths in the template: "BG/OKButton/Label" is the label inside the button inside
// "BG". If an object is renamed or moved there, its path has to change here too.
struct OKPopUpScreenLayout : Layout {
    Field<Text> TitleStringEvent{this, "BG/TitleText"};
    Field<Text> DescriptionStringEvent{this, "BG/DescriptionText"};
    Field<Button> CloseButton{this, "CloseButton"};
    Field<Button> OKButton{this, "BG/OKButton"};
    Field<Text> OKButtonText{this, "BG/OKButton/Label"};
};

struct YesNoPopUpScreenLayout : Layout {
    Field<Text> TitleStringEvent{this, "BG/TitleText"};
    Field<Text> DescriptionStringEvent{this, "BG/DescriptionText"};
    Field<Button> CloseButton{this, "CloseButton"};
    Field<Button> NoButton{this, "BG/NoButton"};
    Field<Text> NoButtonText{this, "BG/NoButton/Label"};
    Field<Button> YesButton{this, "BG/YesButton"};
    Field<Text> YesButtonText{this, "BG/YesButton/Label"};
};

// Only the message can be set from code; the labels of the buttons have no fields.
struct TryAgainPopUpScreenLayout : Layout {
    Field<Text> Message{this, "Message"};
    Field<Button> TryAgainButton{this, "TryAgainButton"};
    Field<Button> CloseButton{this, "CloseButton"};
};

struct FlagPopUpLayout : Layout {
    Field<Button> CloseButton{this, "CloseButton"};
    Field<Engine::SceneObject> FlagsObject{this, "FlagsObject"}; // contains the list of flags
};

/// Shows a message or an error. Messages and errors have different templates.
class OkPopUpScreenView final : public PopUpScreenView, public Logic::IOKPopUpScreenView {
public:
    using PopUpScreenView::PopUpScreenView;
    void SetUI(const std::string& titleKey, const std::string& messageKey, const std::string& okButton) override;

private:
    void PostLoad() override;
};

// A question with three outcomes, since closing counts as neither answer.
class YesNoPopUpScreenView final : public PopUpScreenView, public Logic::IYesNoPopUpScreenView {
public:
    // The key is fixed because this view has one template, unlike `OkPopUpScreenView`, which
    // inherits the constructor that takes a key.
    YesNoPopUpScreenView() : PopUpScreenView(PopUpKey::YesNoPopUpScreen) {}
    void SetUI(const std::string& titleKey, const std::string& descriptionKey, const std::string& yesButton, const std::string& noButton) override;
    void ClosePopup() override;

private:
    void PostLoad() override;
};

// Has no buttons and raises no events of its own, so closing it has to come from outside this
// view.
class WaitingPopUpScreenView final : public PopUpScreenView {
public:
    WaitingPopUpScreenView() : PopUpScreenView(PopUpKey::WaitingPopup) {}

private:
    void PopUpActivating() override {} // no sound: the operation that the player waits for often ends soon and has its own sound
};

class TryAgainPopUpView final : public PopUpScreenView, public Logic::ITryAgainPopUpView {
public:
    TryAgainPopUpView() : PopUpScreenView(PopUpKey::TryAgainPopUpScreen) {}
    void SetMessage(const std::string& key) override { layout<TryAgainPopUpScreenLayout>().Message->SetKey(key); }

private:
    void PostLoad() override;
};

// A frame around a list of flags that has its own presenter and view.
class FlagPopUpScreenView final : public PopUpScreenView, public Logic::IFlagPopUpScreenView {
public:
    FlagPopUpScreenView() : PopUpScreenView(PopUpKey::FlagPopUp) {}
    void EnteredScreen() override;

private:
    void CreatePhysicals() override;
    void PostLoad() override;
    // Empty until `CreatePhysicals`, because the view of the list is built with a reference to
    // this view.
    std::optional<FlagListScreenPresenter> _flagList;
};

}
