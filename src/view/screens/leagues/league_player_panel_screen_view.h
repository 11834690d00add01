#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "generated/assets/asset_keys.h"
#include "logic/leagues/ladder_records.h"
#include "view/core/wendrock_scope.h"

namespace View {

struct LeaguePlayerPanelLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Text> PlaceText{this, "PlaceText"}, NameText{this, "NameText"}, WinningsText{this, "WinningsText"};
    Part<Engine::Image> PrizeImage{this, "PrizeImage"}, PlayerProfilePicture{this, "PlayerProfilePicture"}, Flag{this, "Flag"};
    /// Shown only in the player's own row.
    Part<Engine::SceneObject> PlayerPanelObject{this, "PlayerPanelObject"};
    Part<Engine::Button> OpenProfileButton{this, "OpenProfileButton"};
    Part<Engine::SceneObject> PromotionBorder{this, "PromotionBorder"}, RelegationBorder{this, "RelegationBorder"};
};

/// A player's row in the ladder of a weekly league.
class LeaguePlayerPanelScreenView final : public WendrockPhysical {
public:
    explicit LeaguePlayerPanelScreenView(Tech::Scope& scope) : WendrockPhysical(scope, "LeaguePlayerPanelScreenView") {}

    Engine::Ref<Logic::LeaguePlayerData> Data;

    void SetupPanel(const Engine::Ref<Logic::LeaguePlayerData>& data);
    Engine::Vector2 Position() const;
    float Height() const;
    void SetPosition(Engine::Vector2 position);
    /// Places the row in a zone of the ladder. Call it only once, after `SetupPanel`.
    void SetPosition(Engine::Vector2 position, bool isRelegation, bool isPromotion);
    void UpdateProfilePicture(const Engine::Bytes& profilePicture);
    /// Updates the player's own name, flag and profile image, which he may have changed.
    void UpdateUserPanel();
    void SetButtonActive(bool isActive);
    /// Moves the row within `seconds`.
    void StartScroll(Engine::Vector2 from, Engine::Vector2 to, float seconds) { NewCoroutine(scroll(from, to, seconds)); }

private:
    LeaguePlayerPanelScreenView(const LeaguePlayerPanelScreenView& other) : WendrockPhysical(other) {}
    template <class T, class... A> friend Tech::Ref<T> Tech::Flow::New(A&&...);
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Leaderboards::LeaguePlayerPanel; }
    void PostInstantiate() override;
    Tech::Routine scroll(Engine::Vector2 from, Engine::Vector2 to, float seconds);

    Engine::Handle<LeaguePlayerPanelLayout> _layout;
};

/// Shows the current name, image and flag of this device's player. In the data of a leaderboard, they can be older.
void ShowOwnProfile(Engine::Text& name, Engine::Image& face, Engine::Image& flag);
/// Loads a player's public profile, and shows it in a pop-up. Does nothing while another pop-up is open or loads.
void OpenProfile(const Engine::Ref<Logic::IFriendData>& player);

}
