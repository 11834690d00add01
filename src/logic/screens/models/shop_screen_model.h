#pragma once
#include "engine/core/event.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct RewardOfferData;

struct ShopScreenModel : EmptyScreenModel {
    /// A reward offer has begun: an open shop adds it.
    Engine::Event<const RewardOfferData&> OnAddBundle;

    void AddBundle(const RewardOfferData& offer) { OnAddBundle.Raise(offer); }
};

}
