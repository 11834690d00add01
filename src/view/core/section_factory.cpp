/*
 * Creates the section for a numeric type, and prepares the scene and the memory when the section's
 * view loads. `make` joins a new view, the screen factories and the section. The two derived views
 * first or early on run `SectionView::LoadAsync`, which creates the container for the screens and
 * waits a frame, and then do their own work: the menu unloads a leftover scene, and a match
 * releases unused assets and prepares the cricketers.
 */
#include "view/core/section_factory.h"
#include "engine/core/app.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "view/game/cricketers/cricketer.h"
#include "view/game/server_manager.h"
#include "view/screens/screen_factories.h"

namespace View {

using Engine::Ref;
using Tech::New;

Engine::Routine SectionView::LoadAsync() {
    NewSceneObject("SectionScreenContainer");
    co_await Tech::NextFrame();
}

Engine::Routine FrontEndSectionView::LoadAsync() {
    co_await SectionView::LoadAsync();
    Engine::App::SetKeepAwake(false);
    const auto scene = Engine::Scenes::Active();
    // The scene with index 0 stays loaded. If the active scene has index 2, for example, it is
    // unloaded first and the assets are released afterwards, so that those it was using can go
    // too.
    if (scene.Index != 0) {
        const auto unload = Engine::Scenes::Unload(scene);
        co_await unload;
        Engine::Assets::ReleaseUnused();
    }
}

Engine::Routine GameSectionView::LoadAsync() {
    Engine::App::SetKeepAwake(true);
    co_await SectionView::LoadAsync();
    Engine::Assets::ReleaseUnused(); // frees the menus' images
    Cricketer::Prepare();
}

template <class TSection, class TView, class... TFactories> static Ref<OrvaneFramework::ISection> make() {
    const auto factories = std::make_tuple(std::make_shared<TFactories>()...);
    const auto section = std::apply([](const auto&... each) { return New<TSection>(New<TView>(), each...); }, factories);
    // the factories need the section to create its first screen
    std::apply([&](const auto&... each) { ((each->Section = section), ...); }, factories);
    // The section's type is checked at compile time. `ServerManager` may be null, and then the
    // call is skipped.
    if constexpr (std::is_base_of_v<Logic::GameSection, TSection>)
        if (GameGlobals::ServerManager) GameGlobals::ServerManager->DisconnectAfter(*section);
    return section;
}

// An ID outside the three cases throws, so the caller does not get a null section.
Ref<OrvaneFramework::ISection> SectionFactory::CreateSection(int sectionID) {
    switch (static_cast<Logic::SectionType>(sectionID)) {
    case Logic::SectionType::FrontEnd: return make<Logic::FrontEndSection, FrontEndSectionView, FrontEndScreenFactory, CommonScreenFactory>();
    case Logic::SectionType::Game: return make<Logic::GameSection, GameSectionView, GameScreenFactory>();
    case Logic::SectionType::Tutorial: return make<Logic::TutorialSection, GameSectionView, TutorialScreenFactory>();
    default: throw std::logic_error("Section not implemented for type: " + std::to_string(sectionID));
    }
}

}
