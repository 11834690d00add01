#include "view/screens/menu/campaign_screen_view.h"
#include "engine/core/app.h"
#include "engine/core/input.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scroll_area.h"
#include "generated/assets/asset_keys.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/campaign_prize.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/bottom_navigation_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/ui/avatar.h"
#include "view/ui/gacha_animation_view.h"
#include "view/ui/sprite_lists.h"
#include <cmath>

namespace View {

using Engine::Vector2;
using Logic::CampaignLevelsData;
using Logic::FrontEndScreenType;
using Logic::Globals;
using CampaignKey = Generated::_Assets::_Menus::Campaign;

// Distance from the centre of the last milestone to the upper edge of the map, in canvas units. `AboveLastLevel` is used until the player has reached
// all milestones, and leaves room for his runs.
constexpr float AboveLastLevel = 290, AboveWhenComplete = 234;
// Distance from the centre of a milestone to the lower edge of its row, in canvas units.
constexpr float BelowLevel = 152;

static const Engine::Layouts::For<CampaignScreenLayout> campaignScreenLayout("Menus/Campaign/Lantern_CampaignScreen");
static const Engine::Layouts::For<CampaignLevelItemLayout> campaignLevelItemLayout("Menus/Campaign/Lantern_Milestone_");
static const Engine::Layouts::For<CampaignProgressItemLayout> campaignProgressItemLayout("Menus/Campaign/Lantern_Progress_");
static const Engine::Layouts::For<CampaignBreakoutBoxLayout> campaignBreakoutBoxLayout("Menus/Campaign/Lantern_BreakoutBox");
static const BuiltScreen builtCampaign(FrontEndScreenType::Campaign, Pair<Logic::CampaignScreenPresenter, CampaignScreenView>);

static Ref<Logic::CampaignDataModel> savedCampaign() { return Logic::Saved<Logic::CampaignDataModel>(); }

static void play(int runs) {
    savedCampaign()->BeginRunningCampaign();
    savedCampaign()->HasShownInitialCampaignLaunch = true;
    savedCampaign()->CurrentTotalRuns = runs;
}
/// Marks the bags of the first `count` milestones as received.
static void openUpTo(std::size_t count) {
    for (const auto& level : savedCampaign()->GetCurrentCampaignLevelsData())
        if (savedCampaign()->LevelRewardIDsReceived.size() < count) savedCampaign()->UnlockNextCampaignReward(level->CampaignIndex);
}
static const Sample onTheWay(FrontEndScreenType::Campaign, "", [] {
    const auto levels = savedCampaign()->GetCurrentCampaignLevelsData();
    play(static_cast<int>((levels.at(4)->Target + 2 * levels.at(5)->Target) / 3));
    openUpTo(5);
});
static const Sample beginning(FrontEndScreenType::Campaign, "beginning", [] { play(0); });
static const Sample complete(FrontEndScreenType::Campaign, "complete", [] {
    play(1000000);
    openUpTo(99);
});

// ---- a milestone

void CampaignLevelItemLayout::OnCreate() {
    On(campaignLevelButton->Clicked, [this] { CampaignLevelButtonPressed.Raise(); });
}

void CampaignLevelItemLayout::SetupCampaignLevelInformation(const CampaignLevelsData& level, const Logic::CampaignTeamPictures& team) const {
    LevelNameText->SetValue(level.Name());
    LevelImage->SetPicture(team.FlagSprite);
    TargetScoreText->SetValue(std::to_string(level.Target));
    GachaAnimationView(BagAnimation).SetSkin(level.RewardBoxSkin);
}

void CampaignLevelItemLayout::SetCampaignLevelState(bool achieved) const {
    AchievedObject->SetActive(achieved);
    NotAchievedObject->SetActive(!achieved);
    ActivatePrizeObject->SetActive(false);
}

// ---- set-up

Tech::AssetKey CampaignScreenView::TemplateKey() const { return CampaignKey::Lantern_CampaignScreen; }

Routine CampaignScreenView::LoadAllContent() {
    const auto pictures = AssetManager->LoadAsync<CampaignSpriteObject>(Generated::_Assets::Miscellaneous::CampaignSpriteObject);
    co_await EndOf(pictures);
    Model->CampaignSprites.clear();
    for (const auto& team : *Tech::Needed(pictures->Value).CampaignOrderedSprites)
        Model->CampaignSprites.push_back({team->CharacterString, team->CharacterSprite, team->FlagSprite});
    co_await SectionScreenView::LoadAllContent();
}

void CampaignScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& parts = layout<CampaignScreenLayout>();
    for (std::size_t i = 0; i < parts.campaignItems->size(); ++i)
        On(parts.campaignItems->at(i)->CampaignLevelButtonPressed, [this, i] { openBreakoutBox(i); });
    On(parts.CampaignInfoPopupButton->Clicked, &CampaignScreenView::openCampaignInfoPopup);
    On(parts.PlayButton->Clicked, &CampaignScreenView::onPlayButtonPressed);
    for (const auto& marker : *parts.progressItems) On(marker->PlayButton->Clicked, &CampaignScreenView::onPlayButtonPressed);
}

void CampaignScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    const auto& parts = layout<CampaignScreenLayout>();
    parts.breakoutBoxLayout->Object().SetActive(false);

    savedCampaign()->BeginRunningCampaign();
    _campaign = savedCampaign()->GetPlayersCampaign();
    _levels = savedCampaign()->GetCurrentCampaignLevelsData();
    _levels.resize(std::min(_levels.size(), parts.campaignItems->size())); // the map has a limited number of places
    const int runs = savedCampaign()->CurrentTotalRuns;
    _done = static_cast<std::size_t>(std::ranges::find_if(_levels, [runs](const auto& level) { return std::cmp_less(runs, level->Target); }) -
                                     _levels.begin());
    _progress = _done < _levels.size() ? progressTo(_done, runs) : 0;
    const bool givesReward =
        savedCampaign()->OwesBag() && std::ranges::find(_levels, savedCampaign()->GetNextCampaignLevelData()) != _levels.end();

    parts.CampaignMark->Show(_campaign.get());
    if (_campaign) parts.CampaignNameText->SetKey(_campaign->Name);
    else parts.CampaignNameText->SetValue("");
    fitHeight(_done < _levels.size() || givesReward ? AboveLastLevel : AboveWhenComplete);
    parts.TimeRemainingFlasherObject->SetActive(Logic::CampaignDataModel::IsCampaignLastDays());
    showTimeLeft();
    showLevels();
    showPlayer(runs);
    _laidFor = {};
    if (givesReward) {
        _reward = NewCoroutine(rewardSequence()); // starts immediately, because `layPaths` scrolls to the milestone that it sets
        On(_reward->BrokenOff, [this] { lock(false); }); // unlocks the map after an error
    }
    Engine::Canvas::Outermost(parts.scrollViewRT)->Arrange(); // calculates the positions of the milestones, between which the paths are drawn
    layPaths();
    // The map can open before the menu has announced the campaign. The player's runs count only after the announcement.
    if (Logic::CampaignDataModel::IsCampaignActive() && !savedCampaign()->HasPlayerSeenCampaign() && !savedCampaign()->OwesBag())
        _announcement = Globals::PopUps->Show(Logic::PopUpScreenType::Campaign);
}

void CampaignScreenView::lock(bool isLocked) {
    const auto& parts = layout<CampaignScreenLayout>();
    parts.scrollViewRT->Parent().Parent().Get<Engine::ScrollArea>()->SetEnabled(!isLocked);
    parts.RevealBlockerObject->SetActive(isLocked);
    Globals::ScreenModels->GetDataModel<Logic::BottomNavigationScreenModel>()->DisableBottomNavigationButtons = isLocked;
}

/// Cancels the reward sequence. If it hasn't given the bag yet, the next visit starts it again.
void CampaignScreenView::ExitedScreen() {
    SectionScreenView::ExitedScreen();
    if (const auto reward = std::exchange(_reward, nullptr)) reward->Delete();
    if (_announcement) _announcement->Delete();
    lock(false);
}

void CampaignScreenView::HandleInput() {
    const auto& parts = layout<CampaignScreenLayout>();
    layPaths();
    showTimeLeft();
    leaveEndedCampaign();
    const auto& touches = Engine::Input::Touches();
    const bool hasTouched = !touches.empty() && touches.back().Phase == Engine::TouchPhase::Ended;
    if (!hasTouched || _boxOpenedIn == Engine::App::FrameNumber() || !parts.breakoutBoxLayout->Object().Active()) return;
    parts.breakoutBoxLayout->Object().SetActive(false);
    Section->SetBottomNavigationBarActive(true);
}

// ---- the map

const Logic::CampaignTeamPictures& CampaignScreenView::picturesOf(const CampaignLevelsData& level, const char* where) const {
    const auto& all = Model->CampaignSprites;
    const auto find = [&all](const std::string& team) { return std::ranges::find(all, team, &Logic::CampaignTeamPictures::CharacterString); };
    if (const auto found = find(level.Character); found != all.end()) return *found;
    Tech::Log::Error(std::string(where) + " - Cannot find sprite for character " + level.Character + " => Reverting to blank sprite");
    const auto blank = find("blank");
    if (blank == all.end()) throw std::out_of_range("No campaign image has the name \"blank\"");
    return *blank;
}

int CampaignScreenView::runsBefore(std::size_t place) const { return place == 0 ? 0 : static_cast<int>(_levels[place - 1]->Target); }

float CampaignScreenView::progressTo(std::size_t place, int runs) const {
    const int before = runsBefore(place), goal = static_cast<int>(_levels[place]->Target);
    return static_cast<float>(std::max(0, runs - before)) / static_cast<float>(std::max(1, goal - before));
}

/// Fits the map's height to the number of milestones. `aboveLast`: distance from the last milestone to the upper edge.
void CampaignScreenView::fitHeight(float aboveLast) {
    if (_levels.empty()) return;
    const auto& parts = layout<CampaignScreenLayout>();
    auto& content = Engine::Rect::Of(parts.scrollViewRT);
    const auto& last = Engine::Rect::Of(parts.campaignItems->at(_levels.size() - 1)->Object());
    content.SetSize({content.Size().X, last.AnchoredPosition().Y + aboveLast});
}

void CampaignScreenView::showLevels() {
    const auto& items = *layout<CampaignScreenLayout>().campaignItems;
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i]->Object().SetActive(i < _levels.size());
        if (i >= _levels.size()) continue;
        items[i]->SetupCampaignLevelInformation(*_levels[i], picturesOf(*_levels[i], "Map"));
        items[i]->SetCampaignLevelState(i < _done);
        items[i]->campaignLevelButton->SetInteractable(i >= _done);
    }
}

void CampaignScreenView::showPlayer(int runs) {
    const auto& markers = *layout<CampaignScreenLayout>().progressItems;
    const auto picture = OwnFace();
    for (std::size_t i = 0; i < markers.size(); ++i) {
        markers[i]->Object().SetActive(i == _done && i < _levels.size());
        markers[i]->PlayerNameText->SetValue(Logic::Saved<Logic::PlayerDataModel>()->PlayerName);
        markers[i]->RunsValueText->SetValue(std::to_string(runs));
        markers[i]->PlayerImage->SetPicture(picture);
    }
}

void CampaignScreenView::showTimeLeft() {
    auto& text = *layout<CampaignScreenLayout>().TimeRemainingText;
    const auto left = _campaign ? Logic::CampaignDataModel::EndOf(*_campaign) - Engine::Clock::UtcNow() : Engine::TimeSpan();
    const bool isRunning = left > Engine::TimeSpan();
    text.Object().Parent().SetActive(isRunning);
    if (isRunning) text.SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(left));
}

/// Opens the main menu, which announces the next campaign. An ended campaign stays open until the player has received its bags.
void CampaignScreenView::leaveEndedCampaign() {
    const bool hasEnded = _campaign && Logic::CampaignDataModel::EndOf(*_campaign) <= Engine::Clock::UtcNow();
    if (!hasEnded || _reward || savedCampaign()->OwesBag()) return;
    _campaign = nullptr; // the next frame must not open the menu again
    Section->TransitionToScreen(FrontEndScreenType::MainMenu);
}

/// Draws curved paths between the milestones, with a wide bend at the end of each row, and scrolls to the player's next milestone. Does so again if
/// the screen's width has changed, because this moves the milestones.
void CampaignScreenView::layPaths() {
    const auto& parts = layout<CampaignScreenLayout>();
    const auto& items = *parts.campaignItems;
    const auto at = [&items](std::size_t i) {
        const auto place = items[i]->Object().LocalPosition();
        return Vector2{place.X, place.Y};
    };
    if (at(0) == _laidFor) return;
    _laidFor = at(0);
    constexpr float Bend = 210, Sway = 60; // in canvas units: how far a path bends sideways between two rows, and up or down within a row
    std::vector<std::vector<Vector2>> ways;
    for (std::size_t i = 0; i < items.size(); ++i) {
        const Vector2 to = at(i), from = i == 0 ? Vector2{to.X + 60, to.Y - 420} : at(i - 1); // the first path comes from below the map
        const bool isNewRow = std::abs(from.Y - to.Y) > 100;
        if (isNewRow) {
            const float out = to.X > 0 ? Bend : -Bend;
            ways.push_back({from, {from.X + out, from.Y + 60}, {to.X + out, to.Y - 60}, to});
        } else {
            const float sway = i % 2 == 0 ? Sway : -Sway;
            ways.push_back({from, {std::lerp(from.X, to.X, 0.33f), from.Y + sway}, {std::lerp(from.X, to.X, 0.67f), to.Y + sway}, to});
        }
    }
    for (const auto* lines : {&*parts.bgLineRenderers, &*parts.fgLineRenderers})
        for (std::size_t i = 0; i < lines->size(); ++i) lines->at(i)->Object().Get<Engine::BezierPath>()->SetPoints(ways[i % ways.size()]);
    drawWay();
    scrollTo(std::min(_done, _levels.empty() ? 0 : _levels.size() - 1));
}

void CampaignScreenView::drawWay() {
    const auto& parts = layout<CampaignScreenLayout>();
    const std::size_t places = parts.campaignItems->size();
    for (std::size_t i = 0; i < parts.bgLineRenderers->size(); ++i)
        parts.bgLineRenderers->at(i)->UpdateLines(i % places < _levels.size() ? 1.f : 0.f);
    for (std::size_t i = 0; i < parts.fgLineRenderers->size(); ++i)
        parts.fgLineRenderers->at(i)->UpdateLines(i < _done ? 1.f : i == _done ? _progress : 0.f);
}

/// Scrolls until the milestone is at the bottom of the screen, so that the next row above it is also visible.
void CampaignScreenView::scrollTo(std::size_t place) {
    const auto& parts = layout<CampaignScreenLayout>();
    const auto content = parts.scrollViewRT.Get();
    const auto area = content.Parent().Parent().Get<Engine::ScrollArea>();
    const float seen = Engine::Rect::Of(content.Parent()).Size().Y, all = Engine::Rect::Of(content).Size().Y;
    const float up = parts.campaignItems->at(place)->Object().LocalPosition().Y - Engine::Rect::Of(content).Corners().Min.Y;
    if (all > seen) area->SetScrollPosition({0, std::clamp((up - BelowLevel) / (all - seen), 0.f, 1.f)});
}

// ---- buttons

void CampaignScreenView::openBreakoutBox(std::size_t place) {
    const auto& level = *_levels[place];
    const auto& box = *layout<CampaignScreenLayout>().breakoutBoxLayout;
    const auto& team = picturesOf(level, "Popup");
    box.LevelNameText->SetValue(level.Name());
    box.LevelGraphic->SetPicture(team.CharacterSprite);
    box.EmptyCharacterObject->SetActive(team.CharacterString == "blank");
    box.TargetScoreText->SetValue(std::to_string(level.Target));
    GachaAnimationView(box.BagAnimation).SetSkin(level.RewardBoxSkin);
    if (const auto bag = Logic::GachaUtility::GetBox(level.RewardBoxType, Logic::StadiumsDataModel::PlayerLevel(), level.RewardBoxSkin)) {
        box.CardsEarnedText->SetValue(std::to_string(bag->Total));
        box.CommonRareEpicCardsOnlySceneObject->SetActive(bag->TotalEpic > 0);
        box.CommonRareCardsOnlySceneObject->SetActive(bag->TotalEpic == 0 && bag->TotalRare > 0);
        box.CommonCardsOnlySceneObject->SetActive(bag->TotalEpic == 0 && bag->TotalRare == 0);
        const auto count = [](const auto& texts, std::uint32_t cards) {
            for (const auto& text : *texts) text->SetValue("x" + std::to_string(cards));
        };
        count(box.CommonCardsEarnedTextFields, bag->Total);
        count(box.RareCardsEarnedTextFields, bag->TotalRare);
        count(box.EpicCardsEarnedTextFields, bag->TotalEpic);
    }
    box.Object().SetActive(true);
    Section->SetBottomNavigationBarActive(false); // hides the tabs, because they would be drawn above the dark layer behind the box
    _boxOpenedIn = Engine::App::FrameNumber();
}

void CampaignScreenView::openCampaignInfoPopup() { Globals::PopUps->Show(Logic::PopUpScreenType::Campaign); }

void CampaignScreenView::onPlayButtonPressed() {
    if (_announcement) return; // the player's runs count only after the announcement
    Section->TransitionToScreen(FrontEndScreenType::LevelSelect);
    if (_campaign) Logic::AnalyticsUtility::LogCampaignPlayNow(static_cast<int>(_campaign->ID), savedCampaign()->CurrentTotalRuns);
}

// ---- the reward sequence

/// Counts the runs up to the milestone within 2 s, and then gives its bag.
Routine CampaignScreenView::rewardSequence() {
    lock(true);
    const auto level = savedCampaign()->GetNextCampaignLevelData();
    const auto place = static_cast<std::size_t>(std::ranges::find(_levels, level) - _levels.begin());
    const int goal = static_cast<int>(level->Target);
    int from = savedCampaign()->CurrentTotalRuns - savedCampaign()->LastMatchRuns;
    if (from >= goal) from = runsBefore(place); // an earlier match has reached this milestone
    _done = place;
    showLevels();
    showPlayer(from);

    const float seconds = std::min(2.f, 0.02f * static_cast<float>(goal - from));
    float sinceSound = 1;
    for (float passed = 0; passed < seconds; passed += Tech::Service::DeltaTimeInSeconds) {
        showRuns(from + static_cast<int>(static_cast<float>(goal - from) * passed / seconds));
        if ((sinceSound += Tech::Service::DeltaTimeInSeconds) > 0.1f) {
            AudioManager::PlayInSection(AudioKey::ui_currency_received);
            sinceSound = 0;
        }
        co_await Tech::NextFrame();
    }
    showRuns(goal);
    layout<CampaignScreenLayout>().campaignItems->at(place)->ActivatePrizeObject->SetActive(true);
    AudioManager::PlayInSection(AudioKey::ui_kitbag_reward_card_special_01);
    const auto pause = NewTimerInMilliSeconds(500);
    co_await pause;
    while (Globals::LoadingScreenPresenter->IsActive()) co_await Tech::NextFrame(); // the save is perhaps being reloaded
    // If the save was reloaded meanwhile, the player may already have opened this bag on another device.
    const bool isDue = savedCampaign()->OwesBag() && savedCampaign()->GetNextCampaignLevelData() == level;
    if (isDue) Logic::CampaignPrize::Give(*level);
    lock(false); // otherwise, the player would be stuck if the next screen can't be loaded
    Section->TransitionToScreen(isDue ? FrontEndScreenType::CampaignGachaReward : FrontEndScreenType::MainMenu);
}

/// Shows a number of runs on the way to the next milestone.
void CampaignScreenView::showRuns(int runs) {
    _progress = progressTo(_done, runs);
    drawWay();
    layout<CampaignScreenLayout>().progressItems->at(_done)->RunsValueText->SetValue(std::to_string(runs));
}

}
