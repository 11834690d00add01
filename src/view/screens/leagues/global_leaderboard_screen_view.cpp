/*
 * Loads a ranking, keeps a pool of rows for it, and refills that pool after each load.
 * `UpdateGlobalLeaderboard` starts the coroutine `update`, which waits for the handler's reply,
 * adds the rows that are still lacking and ends in `showResult`; this shows either the error panel
 * or the placed rows. `Show` decides whether opening the tab needs a load at all.
 * `CreatePhysicals` and `PostLoad` must have run before the first load, because it clones the
 * master row and uses the layouts.
 */
#include "view/screens/leagues/global_leaderboard_screen_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/meta/meta_data.h"
#include "view/core/layouts.h"
#include "view/screens/leagues/league_player_panel_screen_view.h"
#include "view/screens/leagues/social_leaderboard_screen_view.h"
#include "view/ui/avatar.h"
#include "view/ui/country_flag_finder.h"

namespace View {

using Engine::Rect;
using Logic::Globals;

static const Engine::Components::Known<GlobalLeaderboardScreenLayout> knownGlobalLeaderboardScreenLayout("GlobalLeaderboardScreenLayout");
static const Engine::Layouts::For<GlobalLeaderboardPlayerPanelLayout> row("Menus/Leaderboards/LeaderboardPlayerPanel");

static constexpr std::size_t MostRows = 51; // the web service sends the player's own row and the 50 rows around it

// ---- a row

void GlobalPlayerPanelView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    // The handler reads `Data` at the time of the click, so it follows every later `Setup`. It
    // passes a copy, because `OpenProfile` stores a downloaded image in the object that it gets,
    // and the row may be refilled with another player meanwhile.
    On(LayoutOf<GlobalLeaderboardPlayerPanelLayout>(SceneObject).OpenPopUpButton->Clicked,
       [this] { OpenProfile(std::make_shared<Logic::GlobalPlayerData>(Data)); });
}

void GlobalPlayerPanelView::Setup(const Logic::GlobalPlayerData& data) {
    Data = data;
    // Decided here by comparing IDs, whatever the incoming record says. The tab relies on this
    // flag to find the player's row.
    Data.IsPlayer = data.PlayerId == Logic::ThisPhone()->PlayerID;
    const auto& parts = LayoutOf<GlobalLeaderboardPlayerPanelLayout>(SceneObject);
    parts.NameText->SetValue(data.Name);
    parts.TrophiesText->SetValue(std::to_string(data.Trophies));
    parts.RankingText->SetValue(std::to_string(data.Rank));
    parts.Flag->SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(data.CountryCode));
    parts.PlayerProfilePicture->SetPicture(FaceOf(data));
    parts.StandardPanel->SetActive(!Data.IsPlayer);
    parts.PlayerPanel->SetActive(Data.IsPlayer);
    // Must come after the setters above, because it overwrites the name, image and flag. Rank and
    // trophies stay as the leaderboard delivered them.
    if (Data.IsPlayer) ShowOwnProfile(*parts.NameText, *parts.PlayerProfilePicture, *parts.Flag);
}

void GlobalPlayerPanelView::UpdateProfilePicture(const Engine::Bytes& picture) {
    Data.ProfilePicture = picture;
    if (!Data.IsPlayer) LayoutOf<GlobalLeaderboardPlayerPanelLayout>(SceneObject).PlayerProfilePicture->SetPicture(FaceOf(picture));
}

// ---- the tab

void GlobalLeaderboardScreenView::PostLoad(const Engine::Handle<SocialLeaderboardScreenLayout>& layout) {
    _social = layout;
    _layout = layout->GlobalLayout.Get();
    _handler = AddDependant(Tech::New<Logic::GlobalLeaderboardHandler>());
    // Images arrive separately from the ranking, and are matched by player ID. An image for a
    // player without a row is ignored.
    On(_handler->ProfilePictureReceived, [this](const std::string& player, const Engine::Bytes& picture) {
        for (const auto& one : _rows)
            if (one->Data.PlayerId == player) one->UpdateProfilePicture(picture);
    });
    On(_layout->RetryGlobalLeaderboardButton->Clicked, &GlobalLeaderboardScreenView::UpdateGlobalLeaderboard);
    // Reloads even while the refresh timer runs, as the retry button does.
    On(Globals::RemotePlayerData->Updated, &GlobalLeaderboardScreenView::UpdateGlobalLeaderboard);
}

void GlobalLeaderboardScreenView::Show() {
    const auto screen = Globals::ScreenModels->GetDataModel<Logic::SocialLeaderboardScreenModel>();
    // The exchange stands first so that the request is cleared even if the timer has also ended.
    // In the other order, a leftover request would cause a second load at the next opening.
    if (std::exchange(screen->DoGlobalLeaderboardRefresh, false) || !_refresh) UpdateGlobalLeaderboard();
    for (const auto& row : _rows)
        if (row->Data.IsPlayer) row->Setup(row->Data); // he may have changed his name
    scrollToPlayer();
}

void GlobalLeaderboardScreenView::UpdateGlobalLeaderboard() {
    _layout->LeaderboardErrorPanel->SetActive(false);
    _layout->LoadingLeaderboardPanel->SetActive(true);
    _layout->LeaderboardListPanel->SetActive(false);
    // At most one load is under way: a newer one replaces it. Rows that the old coroutine has
    // already created stay in `_rows`, and the new one continues from their number.
    if (_update) _update->Delete();
    _update = NewCoroutine(update());
    // A running timer isn't restarted, so a retry doesn't postpone the next automatic load.
    if (!_refresh)
        _refresh = NewTimerInSeconds(static_cast<float>(Logic::MetaData::Instance->ParsedConstantData->GlobalRefreshSeconds),
                                     "Global Leaderboard Refresh Timer");
}

Tech::Routine GlobalLeaderboardScreenView::update() {
    co_await EndOf(_handler->GetLeaderboardData()); // cancelled together with this coroutine, so that a late reply can't replace a newer one
    // Creates the rows once, a few per frame, because creating all in one frame would cause a stutter.
    while (_handler->Latest && _rows.size() < MostRows) {
        const auto one = AddDependant(_master->CloneInstantiate<GlobalPlayerPanelView>());
        one->SetParent(_layout->GlobalScrollerContent, false);
        one->SceneObject.SetName("Row " + std::to_string(_rows.size() + 1));
        one->SetActive(false);
        _rows.push_back(one);
        // With 51 rows, this waits after rows 4, 8 and so on up to 48, thus 12 times. The rows
        // stay hidden until `showResult` fills them.
        if (_rows.size() % 4 == 0) co_await Tech::NextFrame();
    }
    showResult();
}

void GlobalLeaderboardScreenView::showResult() {
    const auto& latest = _handler->Latest;
    _layout->LoadingLeaderboardPanel->SetActive(false);
    _layout->LeaderboardErrorPanel->SetActive(!latest);
    _layout->LeaderboardListPanel->SetActive(latest != nullptr);
    if (!latest) return;
    // Limits the count to the existing rows, so that a longer reply can't lead to an index beyond
    // `_rows`.
    const auto count = std::min(latest->User.size(), _rows.size());
    const float step = _social->YFriendPanelsSeperation, header = Rect::Of(_layout->RankingsSeparatorHeader).Size().Y;
    // The absolute value allows for a negative step, with which the rows run downwards. For
    // example, 3 rows with a step of -100 and a header of 60 give |-300 - 60| = 360, and the top
    // edge is at 180.
    const float height = std::abs(static_cast<float>(count) * step - header), top = height / 2;
    auto& content = Rect::Of(_layout->GlobalScrollerContent);
    content.SetSize({content.Size().X, height});
    Rect::Of(_layout->RankingsSeparatorHeader).SetAnchoredPosition({0, top});
    for (std::size_t i = 0; i < _rows.size(); ++i) {
        _rows[i]->SetActive(i < count); // hides surplus rows, because the leaderboard may have fewer players than before
        if (i >= count) continue;
        _rows[i]->Setup(latest->User[i]);
        // Continuing that example with both offsets at 0, the rows are placed at 120, 20 and -80.
        const float y = top - _social->YFriendPanelsOffset + step * static_cast<float>(i) - header - _social->HeaderPlayerPanelOffset;
        Rect::Of(_rows[i]->SceneObject).SetAnchoredPosition({0, y});
    }
    scrollToPlayer();
}

/// Scrolls to the player's row, with two rows above it.
void GlobalLeaderboardScreenView::scrollToPlayer() {
    if (_rows.empty()) return;
    const auto own = std::ranges::find_if(_rows, [](const Row& row) { return row->Data.IsPlayer; });
    // A player at index 10 gives 8, and one at index 1 gives 0 instead of -1. Without an own row,
    // the list scrolls to its start.
    const auto index = own == _rows.end() ? 0 : std::max<std::ptrdiff_t>(own - _rows.begin() - 2, 0);
    const auto& target = Rect::Of(_rows[static_cast<std::size_t>(index)]->SceneObject);
    auto& content = Rect::Of(_layout->GlobalScrollerContent);
    // If the content is shorter than its parent, `lowest` is 0 and the list stays at the top. A
    // negative limit would break the precondition of `std::clamp`.
    const float height = content.Size().Y, lowest = std::max(height - Rect::Of(_layout->GlobalScrollerContent->Parent()).Size().Y, 0.f);
    // With a content height of 5100 and a view of 1100, `lowest` is 4000. A target of height 100
    // at y = 2000 gives 2550 - 2000 - 50 = 500; one at -2500 gives 5000, which is cut to 4000.
    content.SetAnchoredPosition(
        {content.AnchoredPosition().X, std::clamp(height / 2 - target.AnchoredPosition().Y - target.Size().Y / 2, 0.f, lowest)});
}

}
