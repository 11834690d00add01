#pragma once
#include "engine/core/picture.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

/// The pictures of a team in a campaign.
struct CampaignTeamPictures {
    std::string CharacterString;
    Ref<Engine::Sprite> CharacterSprite, FlagSprite;
};

struct CampaignScreenModel : EmptyScreenModel {
    std::vector<CampaignTeamPictures> CampaignSprites;
};

struct ICampaignScreenView : virtual IScreenView {
    Event<> BackButtonPressed;
};

/// The map of a campaign. The player's runs add up along a path, and each milestone gives a kit bag.
struct CampaignScreenPresenter final : PlainFrontEndPresenter<ICampaignScreenView, CampaignScreenModel, FrontEndScreenType::Campaign, true> {
    CampaignScreenPresenter(Ref<ICampaignScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "CampaignScreenPresenter") {
        On(View->BackButtonPressed, [this] { Section->TransitionToScreen(FrontEndScreenType::MainMenu); });
    }
    bool ShowTopConsumablesBar() const override { return false; }
};

}
