#include "view/screens/leagues/league_ladder_view.h"
#include "engine/core/clock.h"
#include "logic/data/base_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/ui/league_sprite_manager.h"

namespace View {

using Engine::Rect;
using Engine::Vector2;
using Logic::LeaguesManager;

static const Engine::Components::Known<LeagueLadderLayout> knownLeagueLadderLayout("LeagueLadderLayout");

std::string LeagueLadderView::TimeLeft() {
    const auto left = Logic::Saved<Logic::LeagueDataModel>()->LeagueEndDate - Engine::Clock::UtcNow();
    return Tech::TimeFormatUtility::TimeSpanToStringFormat(std::max(left, Engine::TimeSpan()));
}

void LeagueLadderView::PostLoad(const Engine::Handle<LeagueLadderLayout>& layout) {
    _layout = layout;
    On(LeaguesManager::Get()->ProfilePictureReceived, [this](const std::string& player, const Engine::Bytes& picture) {
        for (const auto& row : _rows)
            if (row->Data->PlayerId == player) row->UpdateProfilePicture(picture);
    });
}

void LeagueLadderView::Setup(bool isInPopUp) {
    if (_isBuilding) return;
    _isInPopUp = isInPopUp;
    if (_scroll) _scroll->Delete();
    for (const auto& row : std::exchange(_rows, {})) row->Delete();
    _isBuilding = true;
    const auto building = NewCoroutine(setupPanels(), false, "setupPanels");
    On(building->BrokenOff, [this] { _isBuilding = false; }); // otherwise, the ladder could never be built again after an error
}

Tech::Routine LeagueLadderView::setupPanels() {
    constexpr std::size_t rowsAFrame = 4; // number of rows created in each frame; more rows would cause a stutter
    const auto players = LeaguesManager::Get()->LeaguePlayerData;
    for (const auto& player : players) {
        const auto row = AddDependant(_master->CloneInstantiate<LeaguePlayerPanelScreenView>());
        row->SetParent(_layout->ScrollerContent, false);
        row->SetupPanel(player);
        row->SceneObject.SetName("Place " + std::to_string(player->Rank));
        row->SetButtonActive(!_isInPopUp);
        row->SetActive(true);
        _rows.push_back(row);
        if (_rows.size() % rowsAFrame == 0) co_await Tech::NextFrame();
    }
    _isBuilding = false;
    if (LeaguesManager::Get()->LeaguePlayerData != players) { // the ladder has changed meanwhile
        Setup(_isInPopUp);
        co_return;
    }
    if (!_rows.empty()) layOut();
    SetupHeader();
    ScrollToUser();
    PlayerPanelsReady.Raise();
}

/// Places the rows of the promotion zone, the middle, and the relegation zone. Players who haven't played a match this week are also relegated,
/// except in a league without relegation.
void LeagueLadderView::layOut() {
    const auto& league = Logic::LeagueDataModel::RecordOf(Logic::Saved<Logic::LeagueDataModel>()->LeagueID);
    const auto count = static_cast<int>(_rows.size());
    const auto idle = static_cast<int>(std::ranges::count_if(_rows, [](const Row& row) { return row->Data->CurrentMatchesPlayed == 0; }));
    const int down = league.Relegation == 0 ? 0 : std::min(std::max(static_cast<int>(league.Relegation), idle), count);
    // The highest league has no promotion zone, even if its table row contains a number of promoted players.
    const bool hasWayUp = league.Promotion != 0 && league.ID != Logic::MetaData::Instance->AllLeagueData.back()->ID;
    const int up = hasWayUp ? std::min(static_cast<int>(league.Promotion), count - down) : 0;

    constexpr float Stretch = 1.5f; // the offsets in the templates are chosen for this factor: a header then takes its own height
    const float rowHeight = _rows.front()->Height(), above = _layout->HeaderPlayerPanelOffset + _layout->YPanelOffset;
    const float height = static_cast<float>(count) * rowHeight + (down > 0 ? Stretch * above : 0) + (hasWayUp ? Stretch * above : 0);
    auto& content = Rect::Of(_layout->ScrollerContent);
    content.SetSize({content.Size().X, height});

    float offset = above;
    int next = 0;
    const auto yOfNext = [&] { return height / 2 - Stretch * offset - rowHeight * static_cast<float>(next); };
    const auto place = [&](int end, bool isRelegation, bool isPromotion) {
        for (; next < end; ++next) _rows[static_cast<std::size_t>(next)]->SetPosition({0, yOfNext()}, isRelegation, isPromotion);
    };
    const auto placeHeader = [&](const Engine::SceneObject& object, bool isShown) {
        object.SetActive(isShown);
        if (!isShown) return;
        auto& header = Rect::Of(object);
        header.SetAnchoredPosition({0, yOfNext() + header.Size().Y / 2});
        offset += header.Size().Y + _layout->HeaderPlayerPanelOffset;
    };
    place(up, false, true);
    placeHeader(_layout->PromotionHeader, hasWayUp);
    place(count - down, false, false);
    placeHeader(_layout->RelegationHeader, down > 0);
    place(count, true, false);
    const int own = indexOfPlayer();
    _layout->GoesUp->SetActive(own >= 0 && own < up);
    _layout->GoesDown->SetActive(own >= 0 && own >= count - down);
}

void LeagueLadderView::SetupHeader() {
    const auto league = Logic::Saved<Logic::LeagueDataModel>()->LeagueID;
    _layout->LeaguesHeaderLeagueIcon->SetPicture(GameGlobals::LeagueSpriteManager->GetLeagueSprite(static_cast<int>(league)));
    _layout->LeagueHeaderTitleText->SetValue(Logic::LeagueDataModel::RecordOf(league).Name());
}

int LeagueLadderView::indexOfPlayer() const {
    const auto row = std::ranges::find_if(_rows, [](const Row& one) { return one->Data->IsPlayer; });
    return row == _rows.end() ? -1 : static_cast<int>(row - _rows.begin());
}

Vector2 LeagueLadderView::getUserScrollPosition(int index, int above) const {
    constexpr float viewHeight = 750, margin = 180; // approximate, because the scroll area corrects the position
    const auto& content = Rect::Of(_layout->ScrollerContent);
    if (_rows.empty()) return content.AnchoredPosition();
    const float height = content.Size().Y, lowest = std::max(height - viewHeight, 0.f);
    const auto& target = *_rows[static_cast<std::size_t>(std::max(index - above, 0))];
    return {content.AnchoredPosition().X, std::clamp(height / 2 - target.Position().Y - target.Height() / 2 - margin, 0.f, lowest)};
}

void LeagueLadderView::ScrollToUser() { Rect::Of(_layout->ScrollerContent).SetAnchoredPosition(getUserScrollPosition(indexOfPlayer(), 2)); }

void LeagueLadderView::UpdatePlayerPanel() {
    const int index = indexOfPlayer();
    if (index < 0) return Tech::Log::Error("LeagueLadderView.UpdatePlayerPanel => Unable to find player in created panels");
    _rows[static_cast<std::size_t>(index)]->UpdateUserPanel();
}

static constexpr float SwapSeconds = 1;

void LeagueLadderView::DoPositionSwapAnimation() {
    // Indices of rows. The ladder may have fewer rows than when the player saw it last.
    const int now = indexOfPlayer(), before = std::min(LeaguesManager::Get()->GetPreviousPlace(), static_cast<int>(_rows.size())) - 1;
    if (now < 0 || before < 0) return;
    // If the last player has climbed only because the ladder has become shorter, his row doesn't move. His new place counts as seen immediately.
    if (now == before) return LeaguesManager::Get()->SetCurrentPlace();

    // The player's row slides from its old place to its new place. The rows between these places slide by one place, to make room.
    std::vector<Vector2> places;
    for (const auto& row : _rows) places.push_back(row->Position());
    const auto start = getUserScrollPosition(before, 1), target = getUserScrollPosition(now, 1);
    const bool hasClimbed = now < before;
    GameGlobals::AudioManager->PlayOneShotAudioAsync(hasClimbed ? AudioKey::crowd_cheer_med : AudioKey::crowd_cheer_aww, *_scope);
    const auto slide = [&](int index, int from) {
        const auto to = static_cast<std::size_t>(index);
        _rows[to]->StartScroll(places[static_cast<std::size_t>(from)], places[to], SwapSeconds);
    };
    for (int i = std::min(before, now); i <= std::max(before, now); ++i)
        if (i != now) slide(i, hasClimbed ? i - 1 : i + 1);
    slide(now, before);
    _rows[static_cast<std::size_t>(now)]->SceneObject.SetSiblingIndex(std::numeric_limits<int>::max()); // draws the player's row above the others
    _scroll = NewCoroutine(scroll(start, target));
}

/// Scrolls from the place that the player saw last to his current place, which then counts as seen: it isn't announced again.
Tech::Routine LeagueLadderView::scroll(Vector2 start, Vector2 target) {
    auto& content = Rect::Of(_layout->ScrollerContent);
    const auto timer = NewTimerInSeconds(SwapSeconds, "doScrollAnimation Timer");
    while (!timer->IsDeleted()) {
        content.SetAnchoredPosition(start + (target - start) * timer->NormalisedProgress());
        co_await Tech::NextFrame();
    }
    content.SetAnchoredPosition(target);
    LeaguesManager::Get()->SetCurrentPlace();
}

}
