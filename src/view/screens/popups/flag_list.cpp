/*
 * Shows every country flag as a button and stores the one that the player picks. PostInstantiate
 * clones a sample image once per entry of the flag dictionary. A click goes to selectFlag, which
 * saves the country, informs the profile model and the listeners, and closes the list.
 */
#include "view/screens/popups/flag_list.h"
#include "generated/assets/asset_keys.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/screens/models/player_profile_screen_model.h"
#include "view/core/layouts.h"
#include "view/ui/country_flag_finder.h"
#include "view/ui/path_layouts.h"

namespace View {

using Logic::Globals;

static const Engine::Layouts::For<FlagListLayout> flags("Menus/PlayerProfile/FlagList");

Tech::AssetKey FlagListScreenView::TemplateKey() const { return Generated::_Assets::_Menus::PlayerProfile::FlagList; }

void FlagListScreenView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    const auto& parts = LayoutOf<FlagListLayout>(SceneObject);
    setupAllFlags(parts.contentObject, *parts._flagImageSample.Get());
    // The button behind the list closes it without a choice: Close is raised, but FlagChanged
    // isn't.
    On(parts._blockerclosebuttonButton->Clicked, [this] { SetFlagListActive(false); });
}

void FlagListScreenView::setupAllFlags(const Engine::SceneObject& content, const Engine::Image& sample) {
    for (const auto& [code, sprite] : GameGlobals::CountryFlagFinder->GetFlagDictionary()) {
        const auto flag = sample.Object().Clone(content);
        flag.SetName(code);
        flag.Get<Engine::Image>()->SetPicture(sprite);
        // Captures a copy of the code, because the handler runs long after the loop variable is
        // gone.
        On(flag.Get<Engine::Button>()->Clicked, [this, chosen = code] { selectFlag(chosen); });
        // Each clone is switched on explicitly, so the sample itself can stay hidden.
        flag.SetActive(true);
    }
}

// The country is stored first, so that the save and everyone informed afterwards find the new
// value. The list closes without waiting for the result of SaveAsync.
void FlagListScreenView::selectFlag(const std::string& code) {
    Logic::Saved<Logic::PlayerDataModel>()->SetPlayerCountry(code);
    Globals::RemotePlayerData->SaveAsync();
    Globals::ScreenModels->GetDataModel<Logic::PlayerProfileScreenModel>()->OnFlagChanged();
    FlagChanged.Raise();
    SetFlagListActive(false);
}

void FlagListScreenView::SetFlagListActive(bool active) {
    if (!active) Close.Raise(); // raised first, so that the flags are still visible while the pop-up fades out
    SetActive(active);
}

}
