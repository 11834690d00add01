/*
 * Draws the developer menus with ImGui and passes button presses on to the logic. DevMenuManager
 * decides in each frame whether a menu is visible, creates the drawing object on first use, and
 * sends its draw event to the menu for the current section. Each menu computes its layout once in
 * OnCreate; DrawDev then opens a full-screen window, draws the buttons and runs the action of a
 * pressed one on the spot. Errors from actions are collected and thrown again only after the
 * window has been closed.
 */
#include "devtools/dev_menus.h"
#include "devtools/card_data_test.h"
#include "devtools/front_end_dev_options_logic.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "framework/services/ad_manager.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/ball/batting_dev_tools.h"
#include "tech/scene/gui_colour.h"
#include "view/core/dev_logs.h"
#include <imgui.h>

namespace DevTools {

using Logic::Globals;
using Logic::StadiumsDataModel;
namespace BattingDevTools = Logic::BattingDevTools;
using Options = FrontEndDevOptionsLogic;

// Whole numbers, because the agreed sizes and distances of the buttons are rounded down to whole pixels.
static int width() { return static_cast<int>(Engine::Display().Size.X); }
static int height() { return static_cast<int>(Engine::Display().Size.Y); }
static GuiRect screen() { return {0, 0, Engine::Display().Size.X, Engine::Display().Size.Y}; }

/// Begins a window that fills the screen, with a background.
static void beginScreen() {
    // Position and size apply to the next window that begins, so they must be set before Begin.
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize({Engine::Display().Size.X, Engine::Display().Size.Y});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0}); // otherwise the content would be cut off at the edges
    ImGui::Begin("Screen", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoSavedSettings | ImGuiWindowFlags_NoBackground);
    // Begin has already used the padding. Removing it here keeps the style stack balanced and
    // leaves later windows unaffected.
    ImGui::PopStyleVar();
    ImmediateGui::Box(screen());
}

// ---- the front end

void DevFrontEndMenu::OnCreate() {
    // On a screen of 1920 x 1080, buttons are 384 x 135, columns are 422.4 apart and rows 162,
    // with margins of 192 and 96. The fourth column then ends at 1843.2 and the sixth row at 1041,
    // so a grid of 4 x 6 fits.
    const int w = width(), h = height();
    _xSeperation = static_cast<float>(w / 5) * 1.1f;
    _ySeperation = static_cast<float>(h / 10) * 1.5f;
    _buttonSize = {static_cast<float>(w / 5), static_cast<float>(h / 8)};
    _xOffset = static_cast<float>(w / 10);
    _yOffset = static_cast<float>(w / 20); // agreed: the top margin also depends on the width, not on the height
}

GuiRect DevFrontEndMenu::getRect(int column, int row) const {
    return {_xSeperation * static_cast<float>(column) + _xOffset, _ySeperation * static_cast<float>(row) + _yOffset, _buttonSize.X, _buttonSize.Y};
}

// Splits a cell between a text field and its button. A cell from 192 to 576 gives the halves 192
// to 384 and 384 to 576.
GuiRect DevFrontEndMenu::half(int column, int row, bool isRight) const {
    GuiRect rect = getRect(column, row);
    rect.Width /= 2;
    if (isRight) rect.X += rect.Width;
    return rect;
}

void DevFrontEndMenu::DrawDev() {
    beginScreen();
    for (int row = 0; row < 3; ++row) { // agreed: only the first three rows have a box
        const auto first = getRect(0, row), last = getRect(3, row);
        ImmediateGui::Box({first.X, first.Y, last.X + last.Width - first.X, first.Height});
    }
    // If a button throws, the other groups of buttons must still be drawn.
    Engine::Errors errors;
    for (const auto part : {&DevFrontEndMenu::drawCurrencies, &DevFrontEndMenu::drawStadiums, &DevFrontEndMenu::drawRewards,
                            &DevFrontEndMenu::drawCards, &DevFrontEndMenu::drawOpponents, &DevFrontEndMenu::drawApp})
        errors.Attempt([&] { (this->*part)(); });
    // Must come before Rethrow, because ImGui needs an End for each Begin, even if an action
    // failed.
    ImGui::End();
    errors.Rethrow();
}

// The draw functions share one grid, and a group's cells needn't be adjacent: Matchmaking is also
// in row 0, but belongs to drawOpponents. Only columns 2 and 3 of row 5 are still free.
void DevFrontEndMenu::drawCurrencies() {
    if (button(0, 0, "Add Soft")) Options::AddConsumable(Logic::ConsumableType::SoftCurrency, 1'000'000);
    if (button(1, 0, "Add Hard")) Options::AddConsumable(Logic::ConsumableType::HardCurrency, 1000);
    if (button(2, 0, "Reset Currency")) Options::ResetCurrency();
}

void DevFrontEndMenu::drawStadiums() {
    ImmediateGui::TextField(half(0, 1, false), "trophies", Options::TrophiesString);
    if (ImmediateGui::Button(half(0, 1, true), "Set Trophies")) Options::AdjustTrophies();
    if (button(1, 1, "Unlock Next Stadium")) Options::UnlockNextStadium();
    if (button(2, 1, "Fill stadiums")) Options::FillStadiums();
    if (button(3, 1, "Reset stadiums")) Options::ResetStadiums();
}

/// Adds the runs that the player still needs for the next milestone. Adds none if he has reached all milestones.
static void addCampaignRuns() {
    const auto campaign = Logic::Saved<Logic::CampaignDataModel>();
    // With a milestone of 500 and 420 runs earned, 80 are missing. A negative difference is raised
    // to 0 below.
    const int missing = static_cast<int>(campaign->GetNextRunsMilestone()) - campaign->GetCurrentRunsEarned();
    campaign->HandleData({.HighestMatchScore = std::max(0, missing)});
    Globals::RemotePlayerData->SaveAsync();
}

void DevFrontEndMenu::drawRewards() {
    auto& gachas = *Globals::GachasManager;
    if (button(0, 2, "Add Gacha Rounds")) gachas.RoundsGachaManager->AddRounds(3, StadiumsDataModel::PlayerLevel());
    if (button(1, 2, "Fast Track Free Gacha")) Options::SpeedUpFreeGacha();
    if (button(2, 2, "Add Win Box")) gachas.GachaSlotManager->AddGacha(StadiumsDataModel::PlayerLevel());
    if (button(3, 2, "Add Campaign Runs")) addCampaignRuns();
    if (button(3, 4, "Reset Free Rewards")) Options::ResetDailyRewards();
}

void DevFrontEndMenu::drawCards() {
    if (button(1, 3, "Card Data Test")) RunCardDataTest();
    if (button(2, 3, "Unlock all cards")) Options::AddCardsToAll();
    if (button(3, 3, "Get max cards")) Options::MaxAllCards();
}

void DevFrontEndMenu::drawOpponents() {
    using Logic::ServerType;
    if (button(3, 0, std::string("Matchmaking : ") + Engine::ToText(Options::Matchmaking))) Options::Matchmaking = !Options::Matchmaking;
    // Each press moves on to the next type, and SinglePlayer wraps around to Local. Adding 1
    // relies on consecutive enum values between these two.
    if (button(0, 4, "Server Type => " + Engine::NameOf(Options::ServerType)))
        Options::ServerType =
            Options::ServerType == ServerType::SinglePlayer ? ServerType::Local : static_cast<ServerType>(static_cast<int>(Options::ServerType) + 1);
    ImmediateGui::TextField(half(1, 4, false), "bowler", bowlerText);
    // Text that isn't a number is ignored, and so is a number that doesn't fit the id's type.
    // Without the range check, -1 would turn into 4294967295.
    if (ImmediateGui::Button(half(1, 4, true), "Force Bot Bowler"))
        if (const auto id = Engine::ParseInt(bowlerText); id && std::in_range<std::uint32_t>(*id))
            Options::ForceBotBowler(static_cast<std::uint32_t>(*id));
}

void DevFrontEndMenu::drawApp() {
    if (button(2, 4, "Load From BG")) Options::UnPause();
    if (button(0, 5, Options::IsAppPaused ? "UnPause" : "Pause")) Options::ToggleBG();
    auto& ads = *Globals::AdsManager;
    // If no ad is loaded, the press only requests one, and it takes another press to show it.
    if (button(0, 3, "Test Interstitial")) {
        if (ads.AdsHandler->HasInterstitalLoaded("")) ads.ShowInterstital("", false, OrvaneFramework::DisplayAdTypes::FromGame);
        else ads.RequestInterstital("");
    }
    if (button(1, 5, "Mediation Debugger")) ads.ShowDebugging();
}

// ---- a match

void DevGameMenu::OnCreate() {
    // Owned by this menu, which deletes it in OnDestroy.
    _logic = Tech::New<GameDevOptionsLogic>();
    const int w = width(), h = height();
    // A height of 1080 gives a distance of 63 and buttons 54 high, which leaves a gap of 9 between
    // them.
    _ySeperation = static_cast<float>(h / 17);
    _ySeperationTextLabels = static_cast<float>(h / 25);
    _buttonSize = {static_cast<float>(w / 4), static_cast<float>(h / 20)};
    _xOffset = static_cast<float>(w / 20);
    _yOffset = static_cast<float>(w / 30); // agreed: the top margin also depends on the width, not on the height
    _fontSize = static_cast<float>(w / 30);
}

// Each call takes the next position in the column, whether or not the button is pressed. With a
// distance of 63 and a margin of 64, the third button starts at 64 + 2 * 63 = 190. Call it once
// per button and frame.
bool DevGameMenu::button(const std::string& label) {
    return ImmediateGui::Button({_xOffset, _yOffset + _ySeperation * static_cast<float>(buttonsY++), _buttonSize.X, _buttonSize.Y}, label);
}

void DevGameMenu::DrawDev() {
    beginScreen();
    {
        const Tech::GUIColour backdrop({0, 0, 0, 0.7f}); // the colour that `Fill` uses, until the end of this block
        ImmediateGui::Fill(screen());
    }
    // Without this reset, the buttons would move further down in each frame.
    buttonsY = 0;
    Engine::Errors errors;
    errors.Attempt([this] {
        if (button(std::string("Auto Hit Enabled : ") + Engine::ToText(BattingDevTools::IsForcedScoreEnabled)))
            BattingDevTools::IsForcedScoreEnabled = !BattingDevTools::IsForcedScoreEnabled;
        // The score buttons only choose the score. Whether it is forced depends on the switch
        // above.
        if (button("Auto-Hit 4")) BattingDevTools::ForcedDevScore = 4;
        if (button("Auto-Hit 6")) BattingDevTools::ForcedDevScore = 6;
        if (button("Auto-Hit Random")) BattingDevTools::ForcedDevScore = 99;
        if (button("Show Game Timers")) _logic->ToggleGameTimers();
        // Leaves only the lambda, so the labels below are still drawn.
        if (Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete()) return;
        if (button("Skip On Boarding")) _logic->SkipOnBoarding();
        if (button("Skip On Boarding Game only")) _logic->SkipOnBoardingGame();
    });
    DrawDevLabels();
    ImGui::End();
    errors.Rethrow();
}

// Call it after the buttons, because their count sets the height: with a distance of 63, five
// buttons give 315 and seven give 441.
void DevGameMenu::DrawDevLabels() const {
    using namespace View;
    const float top = _ySeperation * static_cast<float>(buttonsY); // agreed: excludes the top margin of the buttons
    ImmediateGui::Label({_xOffset, top + _ySeperationTextLabels}, DevLogs::Text(), _fontSize, DevLogs::TextColour);
    ImmediateGui::Label({Engine::Display().Size.X * 0.2f, top}, DevLogs::TimerText(), _fontSize, DevLogs::TextColour);
}

// ---- the menus' manager

void DevMenuManager::Create() {
    // The menus are added before the manager, whose OnCreate looks them up on this same object.
    const auto object = Engine::Scenes::Create("DevMenus");
    object.Add<DevFrontEndMenu>();
    object.Add<DevGameMenu>();
    object.Add<DevMenuManager>();
}

void DevMenuManager::OnCreate() {
    _devFrontEndMenu = Object().Get<DevFrontEndMenu>();
    _devGameMenu = Object().Get<DevGameMenu>();
}

// The key flips the wish to see the menu even while it can't be shown, for example before the
// globals are initialised. The menu then appears as soon as the conditions hold. IsMenuOpen is
// updated in each frame, so it also turns false when the section ends.
void DevMenuManager::OnFrame(float) {
    if (Engine::Input::Pressed(Engine::Key::DevMenu)) _drawMenu = !_drawMenu;
    const bool isShown = _drawMenu && Globals::IsInitialised && Logic::CurrentSectionType() != Logic::SectionType::None;
    if (isShown && !_gui) {
        _gui = ImmediateGui::Create("DevMenu");
        // Connected only when the object is created. Later frames just switch that object on and
        // off.
        On(_gui->Draw, &DevMenuManager::draw);
    }
    if (_gui) _gui->Object().SetActive(isShown);
    BattingDevTools::IsMenuOpen = isShown;
}

void DevMenuManager::draw() {
    // Sections other than the front end get the match menu, which includes the tutorial.
    if (Logic::CurrentSectionType() == Logic::SectionType::FrontEnd) _devFrontEndMenu->DrawDev();
    else _devGameMenu->DrawDev();
}

}
