#pragma once
// A strip of cards that follows the finger and comes to rest with one of them in the middle; the others are smaller and darker. What the
// cards are is the business of who makes them.
#include "engine/ui/image.h"
#include "engine/ui/scroll_area.h"
#include "generated/assets/asset_keys.h"
#include "view/core/wendrock_scope.h"

namespace View {

using Engine::Event;
using Engine::Field;
using Engine::Ref;

/// In canvas units and seconds. A distance from the middle is 1 at half the strip's length.
struct CarouselDisplaySettings : Engine::Record {
    Field<float> xOffset{this, "xOffset"}, yOffset{this, "yOffset"};
    /// A finger must go further than this to move on by one card.
    Field<float> dragDistanceCheck{this, "dragDistanceCheck"};
    Field<float> Seperation{this, "Seperation"};
    /// How long the longest glide takes, and which share of the strip is that long.
    Field<float> MaxLerpDuration{this, "MaxLerpDuration"}, MaxLerpPercent{this, "MaxLerpPercent"};
    Field<float> ContainerHeight{this, "ContainerHeight"};
    /// By the distance from the middle: a card's scale, and how dark it is.
    Field<Engine::Curve> ScaleCurve{this, "ScaleCurve"}, ColorCurve{this, "ColorCurve"};
};

struct CarouselSettingObject : Engine::DataAsset {
    Field<CarouselDisplaySettings> Settings{this, "Settings"};
};

class CarouselView final : public WendrockPhysical {
public:
    CarouselView(Tech::Scope& scope, Tech::AssetKey carouselTemplateKey) : WendrockPhysical(scope), CarouselTemplateKey(carouselTemplateKey) {}

    const Tech::AssetKey CarouselTemplateKey;
    /// Not on a card's buttons.
    Event<> OnPointerDown, OnPointerUp;
    /// Beside the cards.
    Event<const Engine::Pointer&> PointerEndDrag;
    /// Holds the cards.
    Engine::SceneObject ItemsContainer;
    Engine::Handle<Engine::ScrollArea> ItemScroller;

    Engine::Rect& Strip() const { return Engine::Rect::Of(ItemsContainer); }
    void PlaySound();

private:
    Tech::AssetKey TemplateKey() const override { return CarouselTemplateKey; }
    void PostInstantiate() override;
};

class CardCover;

/// A card of the strip.
class CarouselItemView : public WendrockPhysical {
public:
    CarouselItemView(Tech::Scope& scope, Ref<CarouselView> carousel) : WendrockPhysical(scope), _carousel(std::move(carousel)) {}

    /// Touched while it isn't the one in the middle.
    Event<> Chosen;
    Event<const Engine::Pointer&> PointerStartDrag, PointerDrag, PointerEndDrag;

    void SetScale(float scale) { SceneObject.SetLocalScale({scale, scale, 1}); }
    /// A darkened card keeps touches from its buttons: nobody enters a match at a place that he hardly sees.
    void SetBrightness(float darkness);

protected:
    void PostInstantiate() override;
    void Update() override;

private:
    const Ref<CarouselView> _carousel;
    Engine::Handle<Engine::Image> _shade;
    Engine::Handle<CardCover> _cover;
    bool _isAside = false;
};

/// What a card means.
class CarouselItemPresenter : public Tech::Transient {
public:
    explicit CarouselItemPresenter(Ref<CarouselItemView> view) : Transient("Carousel Item"), View(std::move(view)) {}

    const Ref<CarouselItemView> View;
    /// The player wants it.
    virtual void SelectItem() = 0;
    /// The screen is shown: whatever the card tells may have changed.
    virtual void EnteredScreen() = 0;
};

class CarouselPresenter final : public Tech::Transient {
public:
    CarouselPresenter(Ref<CarouselView> view, Ref<CarouselDisplaySettings> settings)
        : Transient("Carousel"), View(std::move(view)), DisplaySettings(std::move(settings)) {}

    const Ref<CarouselView> View;
    const Ref<CarouselDisplaySettings> DisplaySettings;

    /// All that there may ever be, once their templates have loaded.
    void InstantiateViews(const std::vector<Ref<CarouselItemPresenter>>& items);
    /// These lie in the strip, in this order. Which one is in the middle stays, if it is among them.
    void Show(std::vector<Ref<CarouselItemPresenter>> usedItems);
    /// Nothing happens when it doesn't lie in the strip. At once where the next touch may follow at once.
    void GotoCard(const Ref<CarouselItemPresenter>& card, bool glides = true);
    /// Each frame.
    void HandleInput();

private:
    float placeOf(int index) const { return -DisplaySettings->Seperation * static_cast<float>(index); }
    float length() const {
        return DisplaySettings->xOffset + DisplaySettings->Seperation * static_cast<float>(std::max<std::size_t>(UsedItems.size(), 1) - 1);
    }
    void applyDistance();
    void letGo(const Engine::Pointer& pointer);
    void glide(bool glides = true);
    void step();

    std::vector<Ref<CarouselItemPresenter>> UsedItems;
    int _index = 0;
    bool _isGliding = false;
    float _from = 0, _duration = 0, _time = 0;
};

}
