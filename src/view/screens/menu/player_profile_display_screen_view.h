#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text_input.h"
#include "logic/screens/menu/player_profile_presenters.h"
#include "logic/screens/models/player_profile_screen_model.h"
#include "view/screens/screen_view.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"

namespace Logic {
class PlayerDataModel;
}

namespace View {

/// The result of one of the last matches.
struct MatchResultLayout final : Engine::Layout {
    Engine::Field<Engine::SceneObject> Won{this, "Won"}, Lost{this, "Lost"};
};

struct PlayerProfileDisplayScreenLayout final : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Button> CloseButton{this, "CloseButton"};
    Part<Engine::Image> FlageImage{this, "FlageImage"};
    Part<Engine::Button> ChangeFlagButton{this, "ChangeFlagButton"};
    Part<Engine::TextInput> NameInputField{this, "NameInputField"};
    /// Shown if the player has entered a new name that isn't allowed.
    Part<Engine::SceneObject> NameInputInvalidIndicator{this, "NameInputInvalidIndicator"};
    Part<Engine::Text> CareerEarningsText{this, "CareerEarningsText"}, TotalSixesText{this, "TotalSixesText"}, TotalRunsText{this, "TotalRunsText"};
    Part<Engine::Text> MatchesPlayedText{this, "MatchesPlayedText"}, MatchesWonText{this, "MatchesWonText"}, BallsFacedText{this, "BallsFacedText"};
    Part<Engine::Text> WinStreakText{this, "WinStreakText"}, LongestStreakText{this, "LongestStreakText"}, DismissalsText{this, "DismissalsText"};
    Part<Engine::Text> WinPercentText{this, "WinPercentText"}, RoundsWonText{this, "RoundsWonText"}, WinLossResultsText{this, "WinLossResultsText"};
    /// Not used yet: no template contains this button.
    Part<Engine::Button> Sharebutton{this, "Sharebutton", Engine::Optional};
    Part<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts", Engine::Optional};

    Part<Engine::Image> AvatarImage{this, "AvatarImage"};
    Part<Engine::SceneObject> Faceless{this, "Faceless"};
    /// Shown while the player can still change his name.
    Part<std::vector<Engine::SceneObject>> NameChangeHints{this, "NameChangeHints"};
    /// The results of the last matches; the latest result is the last. Shown instead of the letters in `WinLossResultsText`.
    Part<std::vector<MatchResultLayout>> Results{this, "Results"};
};

/// The player's profile and statistics. He can change his name once, and his flag at any time.
class PlayerProfileDisplayScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::PlayerProfileScreenModel>,
                                             public Logic::IPlayerProfileDisplayScreenView {
public:
    explicit PlayerProfileDisplayScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "PlayerProfileDisplayScreenView") {}

private:
    void PostLoad() override;
    Tech::AssetKey TemplateKey() const override;
    void EnteredScreen() override;

    void showPlayer();
    void showPhoto();
    void showFlag();
    void onFlagEditButtonPressed();
    void showStatistics();
    void listen();

    // Changing the player's name.
    void onNameWritten(const std::string& name);
    Routine askForName(std::string name);
    void confirmName(const std::string& name);
    void showName();

    /// The model whose changes this screen listens to. A reload replaces it.
    std::weak_ptr<Logic::PlayerDataModel> _heard;
};

}
