#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/sections/front_end_section.h"

namespace Logic {
struct BundleData;
}

namespace View {

struct MainMenuBundleOffersLayout : Engine::Layout {
    Engine::Field<Engine::Button> BundleButton{this, "BundleButton"};
    /// `CampaignOfferImage`: image of a campaign's offer. `BundleImage`: image of other offers. `RewardOfferStyle`: marks an offer for a new stadium.
    Engine::Field<Engine::Image> BundleImage{this, "BundleImage"}, CampaignOfferImage{this, "CampaignOfferImage"};
    Engine::Field<Engine::SceneObject> RewardOfferStyle{this, "RewardOfferStyle"};
    Engine::Field<Engine::Text> BundleNameText{this, "BundleNameText"}, BundleRemainingTimeText{this, "BundleRemainingTimeText"};
    /// Shown if there is no offer.
    Engine::Field<Engine::Button> GemsSaleButton{this, "GemsSaleButton"};
};

/// Shows the current offers in turn. A tap opens the offer in the shop.
class MainMenuBundleOffersView final : public Tech::Service {
public:
    MainMenuBundleOffersView(MainMenuBundleOffersLayout& layout, Logic::FrontEndSection& section);

    /// Shows the offer that was shown last; at the first visit, the first offer.
    void Begin();
    void ExitScreen();
    void Update() override;

private:
    void show();
    Engine::Ref<Engine::Sprite> picture(const Logic::BundleData& offer) const;

    const Engine::Handle<MainMenuBundleOffersLayout> _layout;
    const Tech::Link<Logic::FrontEndSection> _section;
    std::size_t _index = 0;
    Engine::Ref<Logic::BundleData> _offer;
    Tech::Ref<Tech::Timer> _next;
};

}
