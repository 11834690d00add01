#pragma once
#include "engine/core/picture.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

/// The images of a team in a campaign.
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

/// The map of a campaign. Shows the player's total runs as a path with milestones. He gets a kit bag at each milestone.
struct CampaignScreenPresenter final : PlainFrontEndPresenter<ICampaignScreenView, CampaignScreenModel, FrontEndScreenType::Campaign, true> {
    CampaignScreenPresenter(Ref<ICampaignScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "CampaignScreenPresenter") {
        On(View->BackButtonPressed, [this] { Section->TransitionToScreen(FrontEndScreenType::MainMenu); });
    }
    bool ShowTopConsumablesBar() const override { return false; }
};

}
