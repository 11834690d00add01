/*
 * Fills and moves one row of a league's ladder, and opens player profiles for other views too.
 * `PostInstantiate` fetches the layout that the row's other methods use, `SetupPanel` then stores
 * and shows the data, and only after that can the row be placed in a zone. `OpenProfile` starts a
 * chain of coroutines that loads the record, the image and the pop-up behind a waiting pop-up, and
 * ends with either the profile or an error message.
 */
#include "view/screens/leagues/league_player_panel_screen_view.h"
#include "engine/ui/theme.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/leagues/ladder_requests.h"
#include "logic/screens/popups/league_pop_ups.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "view/core/layouts.h"
#include "view/data/meta_game_data.h"
#include "view/ui/avatar.h"
#include "view/ui/bag_pictures.h"
#include "view/ui/country_flag_finder.h"

namespace View {

using Engine::Ref;
using Engine::Vector2;
using Logic::Globals;

static const Engine::Layouts::For<LeaguePlayerPanelLayout> leaguePlayerPanelLayout("Menus/Leaderboards/LeaguePlayerPanel");

void LeaguePlayerPanelScreenView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    auto& parts = LayoutOf<LeaguePlayerPanelLayout>(SceneObject);
    _layout = parts.Self(&parts);
    // Passes the shared record itself, not a copy, so an image downloaded for the profile remains
    // in `Data`.
    On(_layout->OpenProfileButton->Clicked, [this] { OpenProfile(Data); });
}

/// Returns the image of the kit bag for the player's place. Null if this place has no bag, or if he hasn't played a match this week.
static Ref<Engine::Sprite> prizeOf(const Logic::LeaguePlayerData& player) {
    if (player.CurrentMatchesPlayed == 0) return nullptr;
    const auto box = Logic::Saved<Logic::LeagueDataModel>()->GetRewardBox(player.Rank);
    return box ? BagPicture(box->ID) : nullptr;
}

void LeaguePlayerPanelScreenView::SetupPanel(const Ref<Logic::LeaguePlayerData>& data) {
    Data = data;
    _layout->NameText->SetValue(data->Name);
    _layout->WinningsText->SetValue(Tech::CurrencyFormatUtility::IntToThousandsAndMillions(data->CurrentWeeklyEarnings));
    _layout->PlaceText->SetValue(Tech::RoundTextUtility::GetRoundText(data->Rank));
    _layout->Flag->SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(data->CountryCode));
    _layout->PlayerProfilePicture->SetPicture(FaceOf(*data));
    _layout->PlayerPanelObject->SetActive(data->IsPlayer);
    const auto prize = prizeOf(*data);
    // Without a prize, the old picture stays set, but the next line hides its object.
    if (prize) _layout->PrizeImage->SetPicture(prize);
    _layout->PrizeImage->Object().SetActive(prize != nullptr);
    // Comes last, because it replaces the name, image and flag set above, which can be older than
    // the saved ones.
    if (data->IsPlayer) UpdateUserPanel();
}

Vector2 LeaguePlayerPanelScreenView::Position() const { return Engine::Rect::Of(SceneObject).AnchoredPosition(); }
float LeaguePlayerPanelScreenView::Height() const { return Engine::Rect::Of(SceneObject).Size().Y; }
void LeaguePlayerPanelScreenView::SetPosition(Vector2 position) { Engine::Rect::Of(SceneObject).SetAnchoredPosition(position); }

void LeaguePlayerPanelScreenView::SetPosition(Vector2 position, bool isRelegation, bool isPromotion) {
    SetPosition(position);
    _layout->PromotionBorder->SetActive(isPromotion);
    _layout->RelegationBorder->SetActive(isRelegation);
    // Only idle players in the relegation zone lose their amount. In a league without relegation,
    // an idle player's row keeps the amount from `SetupPanel`.
    if (!isRelegation || Data->CurrentMatchesPlayed > 0) return;
    // Neither this dash nor the tint is undone by a later call with other zones.
    _layout->WinningsText->SetValue("-");
    if (!Data->IsPlayer) _layout->WinningsText->SetTint(Engine::Theme::ColourOf("worse")); // the player's own row is light, with dark texts
}

void LeaguePlayerPanelScreenView::UpdateProfilePicture(const Engine::Bytes& profilePicture) {
    // The player's own row keeps the image from `ShowOwnProfile`, which a downloaded one would
    // replace.
    if (!Data->IsPlayer) _layout->PlayerProfilePicture->SetPicture(FaceOf(profilePicture));
}

void LeaguePlayerPanelScreenView::UpdateUserPanel() { ShowOwnProfile(*_layout->NameText, *_layout->PlayerProfilePicture, *_layout->Flag); }

void LeaguePlayerPanelScreenView::SetButtonActive(bool isActive) { _layout->OpenProfileButton->Object().SetActive(isActive); }

Tech::Routine LeaguePlayerPanelScreenView::scroll(Vector2 from, Vector2 to, float seconds) {
    const auto timer = NewTimerInSeconds(seconds, "doScroll Timer");
    while (!timer->IsDeleted()) {
        // Moves at the pace of the timer: from y = 100 to y = 300, a progress of 0.25 gives 150.
        SetPosition(from + (to - from) * timer->NormalisedProgress());
        co_await Tech::NextFrame();
    }
    // The loop can end before a frame with full progress was drawn, so the exact end position is
    // set here.
    SetPosition(to);
}

// ---- profiles

void ShowOwnProfile(Engine::Text& name, Engine::Image& face, Engine::Image& flag) {
    // Takes the values from the saved player data, so they are current even if the row's record is
    // old.
    const auto me = Logic::Saved<Logic::PlayerDataModel>();
    name.SetValue(Logic::FittingName(me->PlayerName));
    face.SetPicture(OwnFace());
    flag.SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(me->CountryCode));
}

/// Downloads the player's avatar image if it is missing. Gives up after 3 s, so that a slow download doesn't delay the profile for long.
static Tech::Routine loadFace(Ref<Logic::IFriendData> player) {
    if (player->ProfilePicture || player->AvatarURI.empty()) co_return;
    const auto face = Logic::DownloadFace(player->AvatarURI);
    const auto patience = Tech::Timer::CreateTimerForDurationInSeconds(3);
    while (!face->IsDeleted() && !patience->IsDeleted()) co_await Tech::NextFrame();
    // Kept in the shared object, so that opening the profile again from the same object skips the
    // download. After a failure or a timeout, the field stays empty and the profile is shown
    // nevertheless.
    if (face->Value) player->ProfilePicture = face->Value;
}

/// This coroutine has no owner: the screen's objects are paused while a pop-up is open, but the coroutine must continue, and close the waiting
/// pop-up.
static Tech::Routine showProfile(Ref<Logic::IFriendData> player) {
    // Requested before the waiting pop-up is shown, so that the request is already running while
    // the pop-up loads.
    const auto record = Logic::FriendsRequest::GetFullFriendData(Logic::ThisPhone()->PlayerID, player->PlayerId);
    const auto waiting = Globals::PopUps->Show(Logic::PopUpScreenType::Waiting);
    // Checks the manager as well, because it can be gone by the time a wait ends.
    const auto isWaiting = [] { return Globals::PopUps && Globals::PopUps->IsUp(Logic::PopUpScreenType::Waiting); };
    co_await EndOf(waiting);
    if (!waiting->HasValueBeenSet) co_return; // cancels, because another pop-up was opened first
    co_await EndOf(record);
    if (record->Value) co_await loadFace(player);
    const auto popUp = Globals::PopUps->GetPopup<Logic::FriendStatsPopUpScreenPresenter>();
    co_await EndOf(popUp);
    const bool hasFailed = !record->Value || !popUp->Value;
    // Fetched while the waiting pop-up is still up, so that the message can follow it directly.
    const auto message = hasFailed ? Globals::PopUps->GetPopup<Logic::OkErrorPopUpPresenter>() : nullptr;
    if (message) co_await EndOf(message);
    // Checked after the last wait: from here on the coroutine doesn't pause, so the answer still
    // holds when the pop-ups are switched.
    if (!isWaiting()) co_return; // cancels, because the section has ended or the waiting pop-up was closed
    Globals::PopUps->Dismiss(Logic::PopUpScreenType::Waiting);
    if (hasFailed) {
        // If even the error pop-up couldn't be loaded, closing the waiting pop-up is all that
        // happens.
        if (!message->Value) co_return;
        message->Value->SetUI("server_error", "profile_unreached", "OK");
        Globals::PopUps->Show(message->Value);
        co_return;
    }
    // Links the record to the object that may have just received its image, before the pop-up is
    // set up with it.
    record->Value->OtherData = player;
    popUp->Value->SetupForGlobalPlayer(record->Value);
    Globals::PopUps->Show(popUp->Value);
}

void OpenProfile(const Ref<Logic::IFriendData>& player) {
    // A second click during loading does nothing, because the waiting pop-up already counts as
    // loading or showing.
    if (Globals::PopUps->IsShowingPopUp() || Globals::PopUps->IsLoadingPopup()) return;
    // `showProfile` takes the reference by value, so the player's data stays alive even if the row
    // is deleted meanwhile.
    Tech::New<Tech::Coroutine>(showProfile(player), true, "getFriendStatsData");
}

}
