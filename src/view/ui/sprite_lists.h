#pragma once
// Lists of images for screens. Each list is a file in content/data.
#include "engine/scene/fields.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/records/events.h"

namespace View {

using Pictures = std::vector<Engine::Ref<Engine::Sprite>>;
template <class T> using ListOf = Engine::Field<std::vector<T>>;
using PictureField = Engine::Field<Engine::Ref<Engine::Sprite>>;
using PicturesField = ListOf<Engine::Ref<Engine::Sprite>>;

/// The images of kit bags, in the order of `BoxTypes`. Call `BagPicture` instead of using this list directly.
struct BagUIIconsObject : Engine::DataAsset {
    ListOf<std::string> EnumOrderedBagSprites{this, "_enumOrderedBagSprites"};
};

struct CampaignCharacterSprite : Engine::Record {
    Engine::Field<std::string> CharacterString{this, "CharacterString"};
    PictureField CharacterSprite{this, "CharacterSprite"}, FlagSprite{this, "FlagSprite"};
};
/// The image and the flag of each team in the campaigns. `CharacterString` is the team's name in the tables.
struct CampaignSpriteObject : Engine::DataAsset {
    ListOf<CampaignCharacterSprite> CampaignOrderedSprites{this, "_campaignOrderedSprites"};
};

struct CardSpritesObject : Engine::DataAsset {
    PictureField CardSprite{this, "_cardSprite"}, BigCardSprite{this, "_bigCardSprite"};
    const Engine::Ref<Engine::Sprite>& GetData(bool big) const { return big ? BigCardSprite : CardSprite; }
};

/// Images of flags. The name of each image is the code of its country.
struct FlagsIconObject : Engine::DataAsset {
    PicturesField AllFlags{this, "allFlags"};
};

struct LeagueIconsObject : Engine::DataAsset {
    ListOf<std::string> SpritesOrderedByID{this, "_spritesOrderedByID"};
};

struct LevelBackgroundsObject : Engine::DataAsset {
    PicturesField AllLevelBackgroundSprites{this, "_allLevelBackgroundSprites"};
};

struct LevelSelectIconObject : Engine::DataAsset {
    PicturesField AllLevelSelectIconSprites{this, "_allLevelSelectIconSprites"};
    ListOf<std::string> AllLevelSelectTitles{this, "_allLevelSelectTitles"};
    PictureField LimitedAttemptSprite{this, "_limitedAttemptSprite"};
};

/// An image for each rarity of a card, in the order of `CardRarity`, or a single image for all of them.
struct RaritySpriteList : Engine::DataAsset {
    PicturesField CardSprite{this, "_cardSprite"};
    const Engine::Ref<Engine::Sprite>& GetData(int id) const { return CardSprite->at(static_cast<std::size_t>(id)); }
    int GetListSize() const { return static_cast<int>(CardSprite->size()); }
};

struct ShopUIIconsObject : Engine::DataAsset {
    PicturesField HardCurrencyShopSprites{this, "_hardCurrencyShopSprites"}, SoftCurrencyShopSprites{this, "_softCurrencyShopSprites"};
    const Pictures& GetData(Logic::ConsumableType type) const {
        return type == Logic::ConsumableType::HardCurrency ? HardCurrencyShopSprites : SoftCurrencyShopSprites;
    }
};

/// The position of the list of players in a match, and the seconds in which two players swap places. Not used yet.
struct GamePlayerListSettingsObject : Engine::DataAsset {
    Engine::Field<float> YOffset{this, "YOffset"}, Seperation{this, "Seperation"}, XOffset{this, "XOffset"};
    Engine::Field<float> PlayerFrameMoveDuration{this, "PlayerFrameMoveDuration"};
};

}
