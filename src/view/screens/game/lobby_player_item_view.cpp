/*
 * Switches one place in the lobby between a player and a placeholder for the search. `SetPlayer`
 * and `RemovePlayer` each change the `PlayerData` field and the two panels together, so that other
 * code can tell from the field whether a player is shown.
 */
#include "view/screens/game/lobby_player_item_view.h"
#include "tech/general/random.h"
#include "view/core/layouts.h"
#include "view/ui/avatar.h"
#include "view/ui/country_flag_finder.h"

namespace View {

static const Engine::Components::Known<LobbyPlayerItemLayout> knownLobbyPlayerItemLayout("LobbyPlayerItemLayout");

// Looks the layout up below the item's object at each call, so there is no stored reference to
// renew.
LobbyPlayerItemLayout& LobbyPlayerItemView::parts() const { return *SceneObject.GetBelow<LobbyPlayerItemLayout>(); }

void LobbyPlayerItemView::SetPlayer(const Engine::Ref<Logic::PlayerData>& player) {
    PlayerData = player;
    auto& l = parts();
    ShowLarge(PhotoOf(*player), *l.AvatarImage, l.Faceless);
    l.FlagImage->SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(player->PlayerCountryCode));
    l.TrophiesText->SetValue(std::to_string(player->PlayerTrophiesCount));
    l.NameText->SetValue(player->PlayerName);
    l.SearchingPanel->SetActive(false);
    l.ActivePanel->SetActive(true);
}

void LobbyPlayerItemView::RemovePlayer() {
    PlayerData = nullptr;
    auto& l = parts();
    l.ActivePanel->SetActive(false);
    l.SearchingPanel->SetActive(true);
    const auto& variations = *l.SearchingVariations;
    const auto chosen = static_cast<std::size_t>(Tech::Random::NextInt(static_cast<std::int32_t>(variations.size())));
    // Sets all variations, not just the chosen one, so that the figure from an earlier search is
    // hidden again.
    for (std::size_t i = 0; i < variations.size(); ++i) variations[i].SetActive(i == chosen);
}

void LobbyPlayerItemView::SetPot(const std::string& entryFee) { parts().PotText->SetValue(entryFee); }

}
