/*
 * Moves a strip of cards with the finger and lets it glide until one card is in the middle. The
 * views turn touches into events, and the presenter passes drags to the scroll area, chooses the
 * new `_index` and starts a glide in `moveToIndex`. `HandleInput` then advances the glide with
 * each call. The size and darkness of the cards follow from the strip's position, so
 * `applyDistance` has to run after each movement. `InstantiateViews` must come before `Show`,
 * which places the objects of the views.
 */
#include "view/screens/menu/carousel.h"
#include "engine/scene/assets.h"
#include "engine/ui/pointer_area.h"
#include "view/core/audio_manager.h"

namespace View {

using Engine::PointerKind;

// The comma expression registers the loader while static variables are initialized; the variable
// exists just to trigger this.
static const bool loadsCarousels = (Engine::Assets::AddDataLoader<CarouselSettingObject>(), true);

constexpr float ShortestGlide = 0.18f; // minimum duration of a glide, in seconds
constexpr float LeastHeard = 0.1f; // glides over less than 10 % of the distance that takes `MaxLerpDuration` have no sound

/// Covers a card that isn't in the middle. Changes its own transparency, because the engine's fade-out draws a still copy, which wouldn't move with
/// the card.
class CardCover final : public Engine::Widget {
public:
    float Opacity = 0;

private:
    // Multiplies instead of assigning, so that a fade from elsewhere still counts: 0.5 and an
    // opacity of 0.5 give 0.25.
    void OnMove(Engine::Motion& motion) override { motion.Alpha *= Opacity; }
};

// ---- views

void CarouselView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    ItemsContainer = SceneObject.Child("Viewport/Content");
    ItemScroller = SceneObject.Get<Engine::ScrollArea>();
    const auto area = SceneObject.Add<Engine::PointerArea>();
    On(area->On(PointerKind::Down), [this] { OnPointerDown.Raise(); });
    On(area->On(PointerKind::Up), [this] { OnPointerUp.Raise(); });
    On(area->On(PointerKind::EndDrag), [this](const Engine::Pointer& pointer) { PointerEndDrag.Raise(pointer); });
}

void CarouselView::PlaySound() { GameGlobals::AudioManager->PlayOneShotAudioAsync(AudioKey::swipe, *Scope); }

void CarouselItemView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    SetParent(_carousel->ItemsContainer, false);
    _shade = SceneObject.Child("Grayouter").Get<Engine::Image>();
    _cover = _shade->Object().Add<CardCover>();
    const auto area = SceneObject.Add<Engine::PointerArea>();
    area->OnlyAcross = true;
    On(area->On(PointerKind::BeginDrag), [this](const Engine::Pointer& pointer) { PointerStartDrag.Raise(pointer); });
    On(area->On(PointerKind::Drag), [this](const Engine::Pointer& pointer) { PointerDrag.Raise(pointer); });
    On(area->On(PointerKind::EndDrag), [this](const Engine::Pointer& pointer) { PointerEndDrag.Raise(pointer); });
    On(area->On(PointerKind::Click), [this] {
        // The shade is active while the card is at least partly covered, so a tap on the uncovered
        // card in the middle chooses nothing.
        if (_shade->Object().Active()) Chosen.Raise();
    });
}

void CarouselItemView::SetDarkness(float darkness) {
    _isAside = darkness > 0.05f; // not 0, so that a tiny movement doesn't cover the card in the middle
    _shade->SetTint({0, 0, 0, darkness});
}

/// Fades the cover over time. If its transparency depended on the card's position, the cover would stay half-transparent while the finger rests
/// between two cards, and the card would be unreadable.
void CarouselItemView::Update() {
    WendrockPhysical::Update();
    if (!_cover) return; // not instantiated yet
    constexpr float Seconds = 0.12f;
    // The share of the fade that this frame covers: 0.02 seconds are a sixth of it. If the
    // direction changes halfway, the fade turns round from its current opacity without a jump.
    const float step = Tech::Service::DeltaTimeInSeconds / Seconds;
    _cover->Opacity = std::clamp(_cover->Opacity + (_isAside ? step : -step), 0.f, 1.f);
    _shade->Object().SetActive(_cover->Opacity > 0);
}

// ---- movement

void CarouselPresenter::InstantiateViews(const std::vector<Ref<CarouselItemPresenter>>& items) {
    // Comes before the items, because they attach themselves to `ItemsContainer`, which is set
    // here.
    View->Instantiate();
    On(View->OnPointerDown, [this] { _isGliding = false; });
    On(View->OnPointerUp, [this] {
        // A touch stops the glide. Without this restart, a tap without a drag would leave the
        // strip between two cards.
        if (!View->ItemScroller->IsHeld()) moveToIndex();
    });
    On(View->PointerEndDrag, &CarouselPresenter::letGo);
    const auto scroll = [this](PointerKind kind) {
        return [this, kind](const Engine::Pointer& pointer) { View->ItemScroller->OnPointer(kind, pointer); };
    };
    for (const auto& item : items) {
        item->View->Instantiate();
        On(item->View->PointerStartDrag, scroll(PointerKind::BeginDrag));
        On(item->View->PointerDrag, scroll(PointerKind::Drag));
        // Connected before `letGo`, which does nothing as long as the scroll area is held.
        On(item->View->PointerEndDrag, scroll(PointerKind::EndDrag));
        On(item->View->PointerEndDrag, &CarouselPresenter::letGo);
        // The weak pointer keeps the view's event from owning its own card. If the card is gone,
        // `GotoCard` doesn't find it and returns.
        On(item->View->Chosen, [this, card = std::weak_ptr(item)] { GotoCard(card.lock()); });
    }
}

void CarouselPresenter::Show(std::vector<Ref<CarouselItemPresenter>> items) {
    const auto middle = _items.empty() ? nullptr : _items[static_cast<std::size_t>(_index)];
    _items = std::move(items);
    const auto& set = *DisplaySettings;
    View->Strip().SetSize({length(), set.ContainerHeight});
    for (std::size_t i = 0; i < _items.size(); ++i)
        Engine::Rect::Of(_items[i]->View->SceneObject)
            .SetAnchoredPosition({set.xOffset - length() / 2 + set.Seperation * static_cast<float>(i), set.yOffset});
    // Keeps the same card in the middle even if its place has changed. If it is no longer in the
    // list, the old number stays and `moveToIndex` limits it to the new list.
    if (const auto place = std::ranges::find(_items, middle); place != _items.end()) _index = static_cast<int>(place - _items.begin());
    moveToIndex(false);
}

void CarouselPresenter::applyDistance() {
    const float strip = View->Strip().AnchoredPosition().X;
    for (std::size_t i = 0; i < _items.size(); ++i) {
        // Measured in halves of the strip's length: with a length of 3000, a card 600 away from
        // the middle has the distance 0.4.
        const float distance = std::abs(strip - placeOf(static_cast<int>(i))) / (length() / 2);
        _items[i]->View->SetScale(DisplaySettings->ScaleCurve->At(distance));
        _items[i]->View->SetDarkness(DisplaySettings->ColorCurve->At(distance));
    }
}

/// Moves the strip by at most one card, even after a long drag.
void CarouselPresenter::letGo(const Engine::Pointer& pointer) {
    if (View->ItemScroller->IsHeld()) return; // another finger still holds the strip
    const float way = View->ItemScroller->WayOf(pointer).X;
    // A drag to the left leads to the next card; a short one returns to the same card. The index
    // may leave the list here, as `moveToIndex` clamps it.
    if (std::abs(way) > DisplaySettings->dragDistanceCheck) _index += way < 0 ? 1 : -1;
    moveToIndex();
}

void CarouselPresenter::GotoCard(const Ref<CarouselItemPresenter>& card, bool glides) {
    const auto place = std::ranges::find(_items, card);
    if (place == _items.end()) return;
    _index = static_cast<int>(place - _items.begin());
    moveToIndex(glides);
}

void CarouselPresenter::moveToIndex(bool glides) {
    // The inner `max` keeps the upper limit at 0 for an empty list, since `std::clamp` needs
    // limits in the right order.
    _index = std::clamp(_index, 0, std::max(0, static_cast<int>(_items.size()) - 1));
    _from = View->Strip().AnchoredPosition().X;
    _time = 0;
    const float longest = length() * DisplaySettings->MaxLerpPercent;
    // With a `longest` of 1500, a way of 600 gives 0.4 and so 40 % of `MaxLerpDuration`. Longer
    // ways count as 1, and very short glides are raised to `ShortestGlide`.
    const float far = std::min(std::abs(_from - placeOf(_index)) / longest, 1.f);
    _duration = glides && far > 0 ? std::max(DisplaySettings->MaxLerpDuration * far, ShortestGlide) : 0;
    _isGliding = true;
    if (glides && far >= LeastHeard) View->PlaySound();
    step();
    applyDistance();
}

void CarouselPresenter::step() {
    const float left = _duration > 0 ? std::max(1 - _time / _duration, 0.f) : 0;
    // Squaring makes the glide slow down towards its end: after half the time, a quarter of the
    // way is left. A duration of 0 puts the strip at its target at once.
    View->Strip().SetAnchoredPosition({placeOf(_index) + (_from - placeOf(_index)) * left * left, 0});
    if (left <= 0) _isGliding = false;
    _time += Tech::Service::DeltaTimeInSeconds;
}

void CarouselPresenter::HandleInput() {
    if (View->ItemScroller->IsHeld()) _isGliding = false; // the strip follows the finger
    else if (_isGliding) step();
    else return;
    applyDistance();
}

}
