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
    /// Only in the player's own row.
    Part<Engine::SceneObject> PlayerPanelObject{this, "PlayerPanelObject"};
    Part<Engine::Button> OpenProfileButton{this, "OpenProfileButton"};
    Part<Engine::SceneObject> PromotionBorder{this, "PromotionBorder"}, RelegationBorder{this, "RelegationBorder"};
};

/// One of the week's fifty.
class LeaguePlayerPanelScreenView final : public WendrockPhysical {
public:
    explicit LeaguePlayerPanelScreenView(Tech::Scope& scope) : WendrockPhysical(scope, "LeaguePlayerPanelScreenView") {}

    Engine::Ref<Logic::LeaguePlayerData> Data;
    bool IsInstantited = false;
    /// Where `StartScroll` leads.
    Engine::Vector2 GotoScrollPosition;

    void SetupPanel(const Engine::Ref<Logic::LeaguePlayerData>& data);
    Engine::Vector2 Position() const;
    float Height() const;
    void SetPosition(Engine::Vector2 position);
    void SetPosition(Engine::Vector2 position, bool isRelegation, bool isPromotion);
    void UpdateProfilePicture(const Engine::Bytes& profilePicture);
    /// The player may have another name or picture by now.
    void UpdateUserPanel();
    void SetButtonActive(bool isActive);
    void StartScroll(float duration);

private:
    LeaguePlayerPanelScreenView(const LeaguePlayerPanelScreenView& other) : WendrockPhysical(other) {}
    template <class T, class... A> friend Tech::Ref<T> Tech::Flow::New(A&&...);
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Leaderboards::LeaguePlayerPanel; }
    void PostInstantiate() override;
    Tech::Routine scroll(float duration);

    Engine::Handle<LeaguePlayerPanelLayout> _layout;
    Tech::Link<Tech::Coroutine> _scroll;
};

/// Shows what may be seen of somebody in a ladder, with a pop-up that waits meanwhile. A second touch changes nothing.
void OpenProfile(const Engine::Ref<Logic::IFriendData>& player);

}
