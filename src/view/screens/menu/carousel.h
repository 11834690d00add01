#pragma once
// A strip of cards that follows the finger and stops with a card in the middle. The other cards are smaller and darker. Derived classes define what a
// card shows and does.
#include "engine/ui/image.h"
#include "engine/ui/scroll_area.h"
#include "generated/assets/asset_keys.h"
#include "view/core/wendrock_scope.h"

namespace View {

using Engine::Event;
using Engine::Field;
using Engine::Ref;

/// Settings of the strip. Lengths are in canvas units, times in seconds. The curves use a card's distance from the middle; 1 is half the strip's
/// length.
struct CarouselDisplaySettings : Engine::Record {
    Field<float> xOffset{this, "xOffset"}, yOffset{this, "yOffset"};
    /// A drag that is longer than this moves the strip by one card.
    Field<float> dragDistanceCheck{this, "dragDistanceCheck"};
    Field<float> Seperation{this, "Seperation"};
    /// When the finger is lifted, the strip glides until a card is in the middle. `MaxLerpDuration`: longest duration of a glide. `MaxLerpPercent`:
    /// distance that takes this long, as a share of the strip's length. Shorter glides take less time.
    Field<float> MaxLerpDuration{this, "MaxLerpDuration"}, MaxLerpPercent{this, "MaxLerpPercent"};
    Field<float> ContainerHeight{this, "ContainerHeight"};
    /// A card's scale and darkness, by its distance from the middle.
    Field<Engine::Curve> ScaleCurve{this, "ScaleCurve"}, ColorCurve{this, "ColorCurve"};
};

struct CarouselSettingObject : Engine::DataAsset {
    Field<CarouselDisplaySettings> Settings{this, "Settings"};
};

class CarouselView final : public WendrockPhysical {
public:
    CarouselView(Tech::Scope& scope, Tech::AssetKey carouselTemplateKey) : WendrockPhysical(scope), CarouselTemplateKey(carouselTemplateKey) {}

    const Tech::AssetKey CarouselTemplateKey;
    /// Not raised for touches on a card's buttons.
    Event<> OnPointerDown, OnPointerUp;
    /// Raised at the end of a drag that has begun beside the cards.
    Event<const Engine::Pointer&> PointerEndDrag;
    Engine::SceneObject ItemsContainer;
    Engine::Handle<Engine::ScrollArea> ItemScroller;

    Engine::Rect& Strip() const { return Engine::Rect::Of(ItemsContainer); }
    void PlaySound();

private:
    Tech::AssetKey TemplateKey() const override { return CarouselTemplateKey; }
    void PostInstantiate() override;
};

class CardCover;

/// The view of a card in the strip.
class CarouselItemView : public WendrockPhysical {
public:
    CarouselItemView(Tech::Scope& scope, Ref<CarouselView> carousel) : WendrockPhysical(scope), _carousel(std::move(carousel)) {}

    /// Raised by a tap on a card that isn't in the middle.
    Event<> Chosen;
    Event<const Engine::Pointer&> PointerStartDrag, PointerDrag, PointerEndDrag;

    void SetScale(float scale) { SceneObject.SetLocalScale({scale, scale, 1}); }
    /// `darkness` 0: the card isn't darkened. An image covers a darkened card, so its buttons don't react.
    void SetDarkness(float darkness);

protected:
    void PostInstantiate() override;
    void Update() override;

private:
    const Ref<CarouselView> _carousel;
    Engine::Handle<Engine::Image> _shade;
    Engine::Handle<CardCover> _cover;
    bool _isAside = false;
};

/// Base class for the behaviour of a card in the strip.
class CarouselItemPresenter : public Tech::Transient {
public:
    explicit CarouselItemPresenter(Ref<CarouselItemView> view) : Transient("Carousel Item"), View(std::move(view)) {}

    const Ref<CarouselItemView> View;
    /// Called when the player presses the card's button.
    virtual void SelectItem() = 0;
    /// Updates the card. Called when the screen is shown, and when the card's data may have changed.
    virtual void EnteredScreen() = 0;
};

class CarouselPresenter final : public Tech::Transient {
public:
    CarouselPresenter(Ref<CarouselView> view, Ref<CarouselDisplaySettings> settings)
        : Transient("Carousel"), View(std::move(view)), DisplaySettings(std::move(settings)) {}

    const Ref<CarouselView> View;
    const Ref<CarouselDisplaySettings> DisplaySettings;

    /// Call it once, after the templates have loaded, with all cards that may ever be shown.
    void InstantiateViews(const std::vector<Ref<CarouselItemPresenter>>& items);
    /// Puts these cards into the strip, in this order. If one of them is in the middle, it stays there.
    void Show(std::vector<Ref<CarouselItemPresenter>> items);
    /// Moves this card to the middle. Does nothing if the card isn't in the strip. `glides` = false: without animation, so that the player can touch
    /// the card immediately.
    void GotoCard(const Ref<CarouselItemPresenter>& card, bool glides = true);
    /// Call it each frame.
    void HandleInput();

private:
    float placeOf(int index) const { return -DisplaySettings->Seperation * static_cast<float>(index); }
    float length() const {
        return DisplaySettings->xOffset + DisplaySettings->Seperation * static_cast<float>(std::max<std::size_t>(_items.size(), 1) - 1);
    }
    void applyDistance();
    void letGo(const Engine::Pointer& pointer);
    void moveToIndex(bool glides = true);
    void step();

    std::vector<Ref<CarouselItemPresenter>> _items; // the cards in the strip
    int _index = 0; // the card in the middle, or the one to which the strip glides
    bool _isGliding = false;
    float _from = 0, _duration = 0, _time = 0;
};

}
