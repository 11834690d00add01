/*
 * Fills a map of flags by name and looks them up, with a neutral flag as fallback.
 */
#include "view/ui/country_flag_finder.h"
#include "generated/assets/asset_keys.h"

namespace View {

Engine::Routine CountryFlagFinder::LoadCountryFlags() {
    const auto load = AssetManager->LoadAsync<FlagsIconObject>(Generated::_Assets::_Menus::_PlayerProfile::Flags::FlagIcons);
    co_await load;
    // Cleared only after the wait, so the old flags can still be found during a reload.
    _flags.Clear();
    for (const auto& flag : *Tech::Needed(load->Value).AllFlags) _flags.Set(flag->Name, flag);
}

const Engine::Ref<Engine::Sprite>& CountryFlagFinder::GetFlagForCountryCode(const std::string& code) const {
    const auto* flag = _flags.Find(code);
    return flag ? *flag : _flags.At(NeutralCode);
}

}
