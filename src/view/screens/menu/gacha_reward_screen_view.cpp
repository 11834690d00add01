#include "view/screens/menu/gacha_reward_screen_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/instant_box.h"
#include "logic/screens/back_button_handler.h"
#include "view/core/audio_manager.h"
#include "view/core/vibration_manager.h"
#include "view/data/meta_game_data.h"
#include "view/screens/built_screens.h"
#include "view/screens/leagues/all_leagues.h"
#include "view/screens/menu/gacha_reward_cards.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;
using GachaKey = Generated::_Assets::_Menus::Gacha;

static const Engine::Layouts::For<GachaRewardLayout> afterBag("Menus/Gacha/GachaRewardsScreen"),
    afterCampaign("Menus/Gacha/GachaRewardsScreen_Campaign"), afterEvent("Menus/Gacha/GachaRewardsScreen_LimitedAttempt");

static BuiltScreen builtAs(FrontEndScreenType type) {
    return {type, [type](Logic::FrontEndSection& section) {
                return Tech::New<Logic::GachaRewardsScreenPresenter>(Tech::New<GachaRewardScreenView>(section, type), section, type);
            }};
}
static const BuiltScreen built[]{builtAs(FrontEndScreenType::GachaReward), builtAs(FrontEndScreenType::CampaignGachaReward),
                                 builtAs(FrontEndScreenType::LimitedAttemptGachaReward)};

// ---- samples

static void win(const std::vector<Logic::BoxTypes>& types, int level) {
    std::vector<Logic::GachaData> bags;
    for (const auto type : types) bags.push_back(Logic::GachaFactory::CreateGacha(type, level, *Logic::Saved<Logic::CardsDataModel>()));
    const auto opened = Logic::InstantBox::Draw(bags, level);
    Logic::InstantBox::Give(opened, "Sample");
    Logic::InstantBox::Queue(opened);
}
static const Sample smallBag(FrontEndScreenType::GachaReward, "", [] { win({Logic::BoxTypes::Bag1}, 1); });
static const Sample largeBag(FrontEndScreenType::GachaReward, "large", [] { win({Logic::BoxTypes::Bag5}, 10); });
static const std::string bagNext = "GachaRewardsScreen/NextButton";
static const Sample justOpened(FrontEndScreenType::GachaReward, "opened", [] { win({Logic::BoxTypes::Bag1}, 1); }, {bagNext});
// The second tap only shows the first reward earlier, so the fifth tap shows the fourth reward.
static const Sample cardFromBag(FrontEndScreenType::GachaReward, "card", [] { win({Logic::BoxTypes::Bag5}, 10); }, std::vector(5, bagNext));
static const Sample ofCampaign(FrontEndScreenType::CampaignGachaReward, "", [] { win({Logic::BoxTypes::RunChaser1}, 3); });
static const Sample ofEvent(FrontEndScreenType::LimitedAttemptGachaReward, "", [] {
    win({Logic::BoxTypes::BigShot1, Logic::BoxTypes::BigShot2, Logic::BoxTypes::BigShot3}, 3);
});

// ---- set-up

GachaRewardScreenView::GachaRewardScreenView(Logic::FrontEndSection& section, FrontEndScreenType screenType)
    : SectionScreenView(section, "GachaRewardsScreenView"), _screenType(screenType) {}

Tech::AssetKey GachaRewardScreenView::TemplateKey() const {
    switch (_screenType) {
    case FrontEndScreenType::CampaignGachaReward: return GachaKey::GachaRewardsScreen_Campaign;
    case FrontEndScreenType::LimitedAttemptGachaReward: return GachaKey::GachaRewardsScreen_LimitedAttempt;
    default: return GachaKey::GachaRewardsScreen;
    }
}

void GachaRewardScreenView::CreatePhysicals() {
    SectionScreenView::CreatePhysicals();
    _masterItem = Tech::New<GachaRewardItemView>(*this);
}

void GachaRewardScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& parts = layout<GachaRewardLayout>();
    _card = AddDependant(Tech::New<GachaRewardCardView>(*this, parts.Reward.Get()));
    _bags.emplace_back(parts.AnimationGraphic);
    for (const auto& bag : *parts.BackgroundKitBags) _bags.emplace_back(bag);
    for (const auto& button : {parts.NextButton.Get(), parts.Anywhere.Get()}) On(button->Clicked, &GachaRewardScreenView::onNextCard);
    On(Globals::BackButtonHandler->OnBackButtonPressed, [this] {
        if (Physical->SceneObject.IsActiveInScene()) onNextCard();
    });
    AddTips(*this, *this, *parts.onScreenTipsLayouts);
    On(Deleted, [this] { _backKey.reset(); }); // needed because `ExitedScreen` isn't called when the section ends
}

void GachaRewardScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    const auto& parts = layout<GachaRewardLayout>();
    _backKey = Globals::BackButtonHandler->SetEventOnly();
    _rewards = Logic::InOrderOfReveal(Model->GachaOpeningRewards);
    _held.reset();
    _card->Hide(); // the screen's `SetActive` has just shown all its physicals, including the card
    parts.Glow->Object().SetActive(false);
    parts.ConnectivityObject->SetActive(false);
    parts.NextText->SetKey("open");
    showLeft(_rewards.size());
    const auto& league = Logic::LeagueDataModel::RecordOf(Logic::Saved<Logic::LeagueDataModel>()->LeagueID);
    parts.DivisionBonusText->SetKey("league_bonus", {AllLeagues::BonusOf(league)});
    parts.DivisionBonusText->Object().Parent().SetActive(league.Bonus > 0);
    if (parts.CampaignObjects.Exists()) parts.CampaignObjects->Show(Logic::CampaignDataModel::GetCurrentActiveCampaign().get());
    showItems();
    showBags();

    _save = Globals::RemotePlayerData->SaveAsync();
    _patience = NewTimerInSeconds(1);
    showNextButton(isSafe());
}

void GachaRewardScreenView::showBags() {
    constexpr float TouchesGround = 0.28f; // when the bag touches the ground, in seconds after the start of the animation "land"
    const auto& opened = Model->GachaOpenings;
    for (std::size_t i = 0; i < _bags.size(); ++i) {
        const bool isThere = i < opened.size();
        _bags[i].SetActive(isThere);
        if (!isThere) continue;
        // only the bag behind all others, which is the second one, has a glow, because a glow makes the bags behind it look pale
        _bags[i].ShineAround(i == 1 || opened.size() < 2);
        _bags[i].SetSkin(*GameGlobals::MetaData->BoxesData.At(opened[opened.size() - 1 - i].BoxID)->GameData);
        _bags[i].Land();
    }
    GameGlobals::VibrationManager->VibratePeek();
    AudioManager::PlayInSection(AudioKey::ui_kitbag_drop_01, TouchesGround);
}

void GachaRewardScreenView::showItems() {
    const auto row = layout<GachaRewardLayout>().RewardItemScrollRect.Get();
    for (const auto& reward : _rewards) {
        const auto item = AddDependant(_masterItem->CloneInstantiate<GachaRewardItemView>());
        item->SetParent(row->Content(), false);
        item->Setup(reward);
        _items.push_back(item);
    }
    row->SetScrollPosition({0, 0});
}

void GachaRewardScreenView::ExitedScreen() {
    SectionScreenView::ExitedScreen();
    if (_reveal) _reveal->Delete();
    _backKey.reset();
    for (const auto& item : std::exchange(_items, {})) item->Delete();
}

void GachaRewardScreenView::ResetAnimation() {
    for (auto& bag : _bags) bag.Reset();
}

// ---- revealing the rewards

/// Returns true if the rewards are in the backup file, or if saving has ended. Until then, the player can't continue, so that he doesn't lose the
/// rewards if the app ends.
bool GachaRewardScreenView::isSafe() const { return Logic::RemoteSave().IsLastSaveOnDisk || !_save; }

void GachaRewardScreenView::showNextButton(bool isShown) {
    const auto& parts = layout<GachaRewardLayout>();
    parts.NextButton->Object().SetActive(isShown);
    parts.Anywhere->Object().SetActive(isShown);
    if (isShown) parts.ConnectivityObject->SetActive(false);
}

void GachaRewardScreenView::HandleInput() {
    const auto& parts = layout<GachaRewardLayout>();
    if (parts.NextButton->Object().Active()) return;
    if (isSafe()) showNextButton(true);
    else if (!_patience) parts.ConnectivityObject->SetActive(true);
}

void GachaRewardScreenView::onNextCard() {
    if (!layout<GachaRewardLayout>().NextButton->Object().Active()) return; // the back key also works while the button is hidden
    if (!_held) return NextCardButtonPressed.Raise();
    _reveal->Delete(); // a second tap skips the delay
    for (auto& bag : _bags) bag.OnTap();
    show(*_held);
}

void GachaRewardScreenView::FirstTap() {
    constexpr float LidOpens = 0.58f, CardAppears = 0.65f, CardLands = 0.867f; // seconds into the animation "open"
    constexpr float Pops = 0.33f; // when the lid pops, in seconds after the start of the bag's sound
    GameGlobals::VibrationManager->VibratePop();
    for (auto& bag : _bags) bag.StartOpenAni();
    layout<GachaRewardLayout>().Bags->Go();
    AudioManager::PlayInSection(AudioKey::ui_kitbag_open_small_01, LidOpens - Pops);
    AudioManager::PlayInSection(AudioKey::ui_kitbag_reward_card_01, CardLands);
    showAfter(CardAppears, 0);
}

/// Epic cards appear after a short delay. Until then, only their glow is shown.
void GachaRewardScreenView::NextCard(int index) {
    constexpr float CardAppears = 0.7f; // seconds after the tap
    constexpr float FinalChord = 0.2f; // seconds after the start of the sound
    GameGlobals::VibrationManager->VibratePop();
    const auto& reward = _rewards.at(static_cast<std::size_t>(index));
    const bool isEpic = reward.Card && reward.Card->CardRarity == Logic::CardRarity::Epic;
    for (auto& bag : _bags) {
        if (isEpic) bag.HoldBack();
        else bag.OnTap();
    }
    const float octaves = static_cast<float>(std::min(index, 12)) / 12; // the pitch rises by semitones, because the best rewards come last
    AudioManager::PlayInSection(AudioKey::ui_kitbag_reward_card_01, 0, std::exp2(octaves));
    if (!isEpic) return show(index);
    _card->Hide();
    light(index);
    AudioManager::PlayInSection(AudioKey::ui_kitbag_reward_card_special_01, CardAppears - FinalChord);
    showAfter(CardAppears, index);
}

/// Another tap skips the delay. Sounds that start later aren't cancelled.
void GachaRewardScreenView::showAfter(float seconds, int index) {
    _held = index;
    const auto delay = NewTimerInSeconds(seconds);
    On(delay->Elapsed, [this, index] { show(index); });
    _reveal = delay;
}

/// Shows the number of rewards left in a counter beside the row of rewards. After the last reward, hides the counter, and a row that is too long for
/// its place also gets the counter's place.
void GachaRewardScreenView::showLeft(std::size_t left) {
    constexpr float Gap = 32;
    const auto& parts = layout<GachaRewardLayout>();
    parts.CounterParent->SetActive(left > 0);
    parts.CounterText->SetValue(std::to_string(left));
    const auto& counter = Engine::Rect::Of(*parts.CounterParent);
    auto& row = parts.RewardItemScrollRect->Place();
    const bool isLonger = left == 0 && Engine::Rect::Of(*parts.RewardItemScrollRect->Content()).Size().X > row.Size().X;
    row.SetOffsetMax({isLonger ? counter.OffsetMax().X : counter.OffsetMin().X - Gap, row.OffsetMax().Y});
}

void GachaRewardScreenView::light(int index) {
    const auto glow = layout<GachaRewardLayout>().Glow.Get();
    glow->Object().SetActive(true);
    glow->SetTint(ColourOf(_rewards.at(static_cast<std::size_t>(index))));
}

void GachaRewardScreenView::show(int index) {
    const auto& parts = layout<GachaRewardLayout>();
    _held.reset();
    const auto place = static_cast<std::size_t>(index);
    light(index);
    _card->Show(_rewards[place]);
    for (std::size_t i = 0; i < _items.size(); ++i) _items[i]->SetState(i <= place, i == place);
    const auto left = _rewards.size() - place - 1;
    parts.NextText->SetKey(left > 0 ? "Next" : "Continue");
    showLeft(left);
    const auto row = parts.RewardItemScrollRect.Get();
    const float seen = row->Place().Size().X, all = Engine::Rect::Of(*row->Content()).Size().X;
    const float end = all * static_cast<float>(place + 1) / static_cast<float>(_items.size());
    if (all > seen) row->SetScrollPosition({std::clamp((end - seen) / (all - seen), 0.f, 1.f), 0});
}

}
