#include "view/screens/leagues/league_ladder_view.h"
#include "engine/core/clock.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/ui/league_sprite_manager.h"

namespace View {

using Engine::Rect;
using Engine::Vector2;
using Logic::Globals;
using Logic::LeaguesManager;

static const Engine::Components::Known<LeagueLadderLayout> knownLeagueLadderLayout("LeagueLadderLayout");

std::string LeagueLadderView::TimeLeft() {
    const auto left = Logic::Saved<Logic::LeagueDataModel>()->LeagueEndDate - Engine::Clock::UtcNow();
    return Tech::TimeFormatUtility::TimeSpanToStringFormat(std::max(left, Engine::TimeSpan()));
}

void LeagueLadderView::Setup(bool isInPopUp) {
    if (!std::exchange(_hasSubscribed, true))
        On(LeaguesManager::Get()->ProfilePictureReceived, [this](const std::string& player, const Engine::Bytes& picture) {
            for (const auto& row : _rows)
                if (row->Data->PlayerId == player) row->UpdateProfilePicture(picture);
        });
    if (_isBuilding) return;
    IsReady = false;
    _isInPopUp = isInPopUp;
    if (_scroll) _scroll->Delete();
    for (const auto& row : std::exchange(_rows, {})) row->Delete();
    _isBuilding = true;
    NewCoroutine(setupPanels(), true, "setupPanels");
}

Tech::Routine LeagueLadderView::setupPanels() {
    constexpr std::size_t rowsAFrame = 4; // number of rows created in each frame; more rows would cause a stutter
    const auto players = LeaguesManager::Get()->LeaguePlayerData;
    for (const auto& player : players) {
        const auto row = AddDependant(_master->CloneInstantiate<LeaguePlayerPanelScreenView>());
        row->SetParent(Layout->ScrollerContent, false);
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
    IsReady = true;
    PlayerPanelsReady.Raise();
}

/// The best league. It has no promotion zone, even if its table row contains a number of promoted players.
static constexpr std::uint32_t HighestLeague = 13;

/// Places the rows of the promotion zone, the middle, and the relegation zone. Players who haven't played a match this week are also relegated,
/// except in a league without relegation.
void LeagueLadderView::layOut() {
    const auto& league = Logic::LeagueDataModel::RecordOf(Logic::Saved<Logic::LeagueDataModel>()->LeagueID);
    const auto count = static_cast<int>(_rows.size());
    const auto idle = static_cast<int>(std::ranges::count_if(_rows, [](const Row& row) { return row->Data->CurrentMatchesPlayed == 0; }));
    const int down = league.Relegation == 0 ? 0 : std::min(std::max(static_cast<int>(league.Relegation), idle), count);
    const bool hasWayUp = league.Promotion != 0 && league.ID != HighestLeague;
    const int up = hasWayUp ? std::min(static_cast<int>(league.Promotion), count - down) : 0;

    const float step = -_rows.front()->Height(), above = Layout->HeaderPlayerPanelOffset + Layout->YPanelOffset;
    const float height = static_cast<float>(count) * -step + (down > 0 ? 1.5f * above : 0) + (hasWayUp ? 1.5f * above : 0);
    auto& content = Rect::Of(Layout->ScrollerContent);
    content.SetSize({content.Size().X, height});

    float offset = above;
    int next = 0;
    const auto place = [&](int end, bool isRelegation, bool isPromotion) {
        for (; next < end; ++next)
            _rows[static_cast<std::size_t>(next)]->SetPosition({0, height / 2 - 1.5f * offset + step * static_cast<float>(next)}, isRelegation,
                                                               isPromotion);
    };
    const auto placeHeader = [&](const Engine::SceneObject& object, bool isShown) {
        object.SetActive(isShown);
        if (!isShown) return;
        auto& header = Rect::Of(object);
        header.SetAnchoredPosition({0, height / 2 - 1.5f * offset + step * static_cast<float>(next) + header.Size().Y / 2});
        offset += header.Size().Y + Layout->HeaderPlayerPanelOffset;
    };
    place(up, false, true);
    placeHeader(Layout->PromotionHeader, hasWayUp);
    place(count - down, false, false);
    placeHeader(Layout->RelegationHeader, down > 0);
    place(count, true, false);
    const int own = indexOfPlayer();
    Layout->GoesUp->SetActive(own >= 0 && own < up);
    Layout->GoesDown->SetActive(own >= 0 && own >= count - down);
}

void LeagueLadderView::SetupHeader() {
    const auto league = Logic::Saved<Logic::LeagueDataModel>()->LeagueID;
    Layout->LeaguesHeaderLeagueIcon->SetPicture(GameGlobals::LeagueSpriteManager->GetLeagueSprite(static_cast<int>(league)));
    Layout->LeagueHeaderTitleText->SetValue(Logic::LeagueDataModel::RecordOf(league).Name());
}

int LeagueLadderView::indexOfPlayer() const {
    const auto row = std::ranges::find_if(_rows, [](const Row& one) { return one->Data->IsPlayer; });
    return row == _rows.end() ? -1 : static_cast<int>(row - _rows.begin());
}

Vector2 LeagueLadderView::getUserScrollPosition(int index, int above) const {
    constexpr float viewHeight = 750, margin = 180;
    const auto& content = Rect::Of(Layout->ScrollerContent);
    const float height = content.Size().Y, lowest = std::max(height - viewHeight, 0.f);
    const auto count = static_cast<int>(_rows.size());
    if (index > count - above || count == 0) return {content.AnchoredPosition().X, lowest};
    const auto& target = *_rows[static_cast<std::size_t>(std::max(index - above, 0))];
    return {content.AnchoredPosition().X, std::clamp(height / 2 - target.Position().Y - target.Height() / 2 - margin, 0.f, lowest)};
}

void LeagueLadderView::ScrollToUser() { Rect::Of(Layout->ScrollerContent).SetAnchoredPosition(getUserScrollPosition(indexOfPlayer(), 2)); }

void LeagueLadderView::UpdatePlayerPanel() {
    const int index = indexOfPlayer();
    if (index < 0) return Tech::Log::Error("LeagueLadderView.UpdatePlayerPanel => Unable to find player in created panels");
    _rows[static_cast<std::size_t>(index)]->UpdateUserPanel();
}

void LeagueLadderView::DoPositionSwapAnimation() {
    constexpr float seconds = 1;
    const int index = indexOfPlayer(), count = static_cast<int>(_rows.size());
    if (index < 0) return;
    const auto& own = _rows[static_cast<std::size_t>(index)];
    own->SceneObject.SetSiblingIndex(std::numeric_limits<int>::max());
    const int before = LeaguesManager::Get()->GetPreviousPlace(), now = own->Data->Rank;
    if (now <= 0 || before <= 0 || before > count || now > count || now == before) return;

    // The player's row slides from its old place to its new place. The rows between these places slide by one place, to make room.
    std::vector<Vector2> places;
    for (const auto& row : _rows) places.push_back(row->Position());
    const auto placeAt = [&](int place) { return places[static_cast<std::size_t>(place)]; };
    const auto start = getUserScrollPosition(before - 1, 1), target = getUserScrollPosition(now - 1, 1);
    const bool hasClimbed = now < before;
    GameGlobals::AudioManager->PlayOneShotAudioAsync(hasClimbed ? AudioKey::crowd_cheer_med : AudioKey::crowd_cheer_aww, *_scope);
    const auto slide = [&](const Row& row, Vector2 from, Vector2 to) {
        row->SetPosition(from);
        row->GotoScrollPosition = to;
        row->StartScroll(seconds);
    };
    for (int i = std::min(before, now) - 1; i < std::max(before, now); ++i)
        if (i != index && i != now - 1) slide(_rows[static_cast<std::size_t>(i)], placeAt(hasClimbed ? i - 1 : i + 1), placeAt(i));
    slide(own, placeAt(before - 1), placeAt(now - 1));
    _scroll = NewCoroutine(scroll(start, target));
}

/// Scrolls from the place that the player saw last to his current place, which then counts as seen: it isn't announced again.
Tech::Routine LeagueLadderView::scroll(Vector2 start, Vector2 target) {
    const auto timer = NewTimerInSeconds(1.1f, "doScrollAnimation Timer");
    while (!timer->IsDeleted()) {
        Rect::Of(Layout->ScrollerContent).SetAnchoredPosition(start + (target - start) * std::min(timer->ElapsedTimeInSeconds(), 1.f));
        co_await Tech::NextFrame();
    }
    LeaguesManager::Get()->SetCurrentPlace();
}

}
