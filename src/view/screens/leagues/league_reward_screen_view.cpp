/*
 * Plays back the result of last week in steps: the place, then one of three outcomes, then a list
 * of leagues that scrolls from the old league to the new one. The outcome follows from comparing
 * the two league numbers in the saved data, which the steps read but don't change. Each button
 * leads to the next step, and a map of panels keeps one of them visible at a time. At the end,
 * control passes to the gacha rewards if openings are queued, or else back to the screen stored in
 * the model.
 */
#include "view/screens/leagues/league_reward_screen_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/league_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/ui/avatar.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;

static const Engine::Layouts::For<LeagueRewardScreenLayout> leagueRewardScreenLayout("Menus/LeagueRewardsScreen");
static const BuiltScreen builtLeagueReward(FrontEndScreenType::LeagueReward, Pair<Logic::LeagueRewardScreenPresenter, LeagueRewardScreenView>);

static std::string nameOf(std::uint32_t league) { return Logic::LeagueDataModel::RecordOf(league).Name(); }

// Prepares the data that the screen reads. A higher number is a higher league, so `endWeek(4, 3,
// 41)` gives a relegation from 4 to 3 after place 41, and equal numbers mean that the player
// stays.
static void endWeek(std::uint32_t from, std::uint32_t to, std::uint32_t place) {
    const auto week = Logic::Saved<Logic::LeagueDataModel>();
    week->PreviousWeekLeagueID = from;
    week->LeagueID = to;
    week->PreviousWeekPlace = place;
}
static const Sample resultUp(FrontEndScreenType::LeagueReward, "", [] { endWeek(3, 4, 3); });
static const Sample resultDown(FrontEndScreenType::LeagueReward, "down", [] { endWeek(4, 3, 41); });
static const Sample resultStays(FrontEndScreenType::LeagueReward, "stays", [] { endWeek(6, 6, 22); });

// Samples of the steps that follow the result. They press the buttons in the list.
static const std::string leagueResultNext = "LeagueRewardsScreen/ResultScreen/ResultNextButton";
static const Sample hasGoneUp(FrontEndScreenType::LeagueReward, "promoted", [] { endWeek(3, 4, 3); }, {leagueResultNext});
static const Sample hasFallen(FrontEndScreenType::LeagueReward, "demoted", [] { endWeek(4, 3, 41); }, {leagueResultNext});
static const Sample hasStayed(FrontEndScreenType::LeagueReward, "stayed", [] { endWeek(6, 6, 22); }, {leagueResultNext});
static const Sample onTheLadder(FrontEndScreenType::LeagueReward, "ladder", [] { endWeek(3, 4, 3); },
                                {leagueResultNext, "LeagueRewardsScreen/PromotedScreen/PromotedNextButton"});
static const Sample onTheTopRung(FrontEndScreenType::LeagueReward, "ladder_top", [] { endWeek(12, 13, 1); },
                                 {leagueResultNext, "LeagueRewardsScreen/PromotedScreen/PromotedNextButton"});
static const Sample onTheLowestRung(FrontEndScreenType::LeagueReward, "ladder_foot", [] { endWeek(2, 1, 48); },
                                    {leagueResultNext, "LeagueRewardsScreen/DemotedScreen/DemotedNextButton"});

void LeagueRewardScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& parts = layout<LeagueRewardScreenLayout>();
    using enum ScreenStates;
    On(parts.ResultNextButton->Clicked, &LeagueRewardScreenView::leaveResult);
    for (const auto& button : {parts.PromotedNextButton.Get(), parts.DemotedNextButton.Get(), parts.SameLeagueNextButton.Get()})
        On(button->Clicked, &LeagueRewardScreenView::goToLadder);
    On(parts.LadderNextButton->Clicked, &LeagueRewardScreenView::leaveLadder);
    // `show` switches just the panels in this map, so a new step needs an entry here or its panel
    // won't react.
    _screens = {{Result, parts.ResultScreen},
                {Promoted, parts.PromotedScreen},
                {Demoted, parts.DemotedScreen},
                {SameLeague, parts.SameLeagueScreen},
                {Ladder, parts.LadderScreen}};
    // Both icons are empty until here, and `EnteredScreen` uses `_icon` without a check, so
    // loading must come first.
    _icon.emplace(parts.LeagueIconAnimation.Get());
    _newIcon.emplace(parts.NewLeagueIcon.Get());
    // A relegation starts with the old league's skin. The new skin is set only when that animation
    // reports its end.
    On(_icon->EndOfRelegationAnimation, [this] {
        _icon->SetSkin(Logic::Saved<Logic::LeagueDataModel>()->LeagueID);
        _icon->PlayNormalIntro();
    });
}

void LeagueRewardScreenView::show(ScreenStates state) {
    for (const auto& [step, panel] : _screens) panel.SetActive(step == state);
    layout<LeagueRewardScreenLayout>().Dusk->SetActive(state == ScreenStates::Demoted);
}

void LeagueRewardScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    const auto& parts = layout<LeagueRewardScreenLayout>();
    const auto last = Logic::Saved<Logic::LeagueDataModel>();
    // `goToLadder` hides the icon and the league's name, so a further visit has to bring them
    // back.
    _icon->SetActive(true);
    _icon->SetSkin(last->PreviousWeekLeagueID);
    parts.LeagueText->Object().SetActive(true);
    show(ScreenStates::Result);
    parts.ResultText->SetValue(Tech::RoundTextUtility::GetRoundText(static_cast<int>(last->PreviousWeekPlace)));
    parts.LeagueText->SetValue(nameOf(last->PreviousWeekLeagueID));
    AudioManager::PlayInSection(AudioKey::league_ended);
    _icon->PlayNormalIntro();
}

void LeagueRewardScreenView::leaveResult() {
    const auto week = Logic::Saved<Logic::LeagueDataModel>();
    const auto now = week->LeagueID, before = week->PreviousWeekLeagueID;
    layout<LeagueRewardScreenLayout>().LeagueText->SetValue(nameOf(now));
    if (now < before) {
        show(ScreenStates::Demoted);
        AudioManager::PlayInSection(AudioKey::league_relegate);
        _icon->PlayRelegated();
    } else if (now > before) {
        show(ScreenStates::Promoted);
        AudioManager::PlayInSection(AudioKey::league_promote);
        _icon->PlayPromotionIntro();
        _icon->SetSkin(now);
    } else {
        show(ScreenStates::SameLeague);
        AudioManager::PlayInSection(AudioKey::league_ended);
        _icon->PlayStay();
    }
}

void LeagueRewardScreenView::goToLadder() {
    const auto& parts = layout<LeagueRewardScreenLayout>();
    _icon->SetActive(false);
    parts.LeagueText->Object().SetActive(false);
    parts.PlayerImage->SetPicture(OwnFace());
    // The full `Fill` is left until the list has stopped, at the end of `scrollLadder`.
    AllLeagues::FillNames(*parts.LeaguePanels);
    parts.NewLeague->SetActive(false);
    show(ScreenStates::Ladder);
    AudioManager::PlayInSection(AudioKey::league_moved);
    NewCoroutine(scrollLadder());
}

// Moves the list within 1.5 seconds, then fills the panels and reveals the new league. If the
// league hasn't changed, both ends are equal: the list stands still for that time, and the rest
// follows as usual.
Routine LeagueRewardScreenView::scrollLadder() {
    constexpr int Beside = 2; // number of leagues that are visible above and below the player's league
    const auto& parts = layout<LeagueRewardScreenLayout>();
    const auto scroller = parts.IndividualPanelsScroller.Get();
    // Signed numbers, because differences can be negative if the player's league is missing from the table.
    const int leagues = static_cast<int>(Logic::MetaData::Instance->AllLeagueData.size());
    const auto week = Logic::Saved<Logic::LeagueDataModel>();
    const int before = static_cast<int>(week->PreviousWeekLeagueID), now = static_cast<int>(week->LeagueID);
    // The highest league is at the top, so a lower league needs a larger offset. With 13 leagues
    // and a separation of 160, league 13 gives 160 * 1 = 160 and league 12 gives 320.
    const auto heightOf = [&](int league) { return parts.IndividualPanelYSeperation * static_cast<float>(leagues + 1 - league); };
    // Counts the places in view that would be empty above the league, minus those below it. With
    // 13 leagues and a separation of 160, league 13 has none above, which gives (2 - 0) * 160 =
    // 320; league 12 gives 160, league 7 gives 0, and league 1 gives -320. The clamp limits the
    // shift to two places even for a number outside the table.
    const auto beyondEnd = [&](int league) {
        const int above = leagues - league, below = league - 1;
        return parts.IndividualPanelYSeperation * static_cast<float>(std::clamp(Beside - above, 0, Beside) - std::clamp(Beside - below, 0, Beside));
    };
    const float from = heightOf(before), to = heightOf(now), fromEnd = beyondEnd(before), toEnd = beyondEnd(now);
    // 0 is the old league and 1 the new one. The list, its parent and the profile image use the
    // same fraction, so they arrive together.
    const auto place = [&](float part) {
        Engine::Rect::Of(scroller).SetAnchoredPosition({0, from + (to - from) * part});
        for (const auto* moving : {&parts.Ladder, &parts.OwnPlace})
            Engine::Rect::Of(moving->Get()).SetAnchoredPosition({0, fromEnd + (toEnd - fromEnd) * part});
    };
    const auto timer = NewTimerInSeconds(1.5f);
    while (!timer->IsDeleted()) {
        place(timer->NormalisedProgress());
        co_await Tech::NextFrame();
    }
    // The loop may end before a frame has seen the full progress, so the exact end position is set
    // here.
    place(1);
    AllLeagues::Fill(*parts.LeaguePanels);
    showNewLeague();
}

void LeagueRewardScreenView::showNewLeague() {
    const auto& parts = layout<LeagueRewardScreenLayout>();
    const auto league = Logic::Saved<Logic::LeagueDataModel>()->LeagueID;
    parts.NewLeagueName->SetValue(nameOf(league));
    parts.NewLeagueBonus->SetKey("league_bonus", {AllLeagues::BonusOf(Logic::LeagueDataModel::RecordOf(league))});
    parts.NewLeague->SetActive(true);
    _newIcon->SetSkin(league);
    _newIcon->PlayNormalIntro();
}

void LeagueRewardScreenView::leaveLadder() {
    const auto queue = Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>();
    const bool hasBag = !queue->GachaOpenings.empty(); // false if the player's place had no prize, and in samples
    // The gacha screen comes in between, so the screen to return to is handed on to its model.
    if (hasBag) queue->FromScreen = Model->FromScreen;
    Section->TransitionToScreen(hasBag ? FrontEndScreenType::GachaReward : Model->FromScreen);
}

}
