/*
 * Defines a screen without content logic of its own: an empty layout, a view that chooses the
 * template and its container, and a presenter that supplies the ID. The two constants at the end
 * register the layout and tie presenter and view to that ID, so everything can stay in an unnamed
 * namespace.
 */
#include "generated/assets/asset_keys.h"
#include "logic/screens/screen_presenter.h"
#include "view/screens/built_screens.h"
#include "view/screens/screen_view.h"

namespace View {

namespace {

// Has no fields, because the code changes nothing on this screen, but the registration below needs
// a layout type.
struct NetworkConnectionIssuesLayout : Engine::Layout {};

/// A warning about a bad connection, drawn above the current screen. Not used yet: `FrontEndSection` can show it, but no code requests this.
struct NetworkConnectionIssuesScreenView final : SectionScreenView<Logic::FrontEndSection, Logic::EmptyScreenModel> {
    explicit NetworkConnectionIssuesScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "NetworkConnectionIssuesScreenView") {}
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::NetworkConnectionIssuesScreen; }
    Engine::SceneObject ScreenParentContainer() const override { return GameGlobals::ScreenCanvas->CommonScreensContainer; }
};

using PresenterBase = Logic::OrvaneScreenPresenter<OrvaneFramework::IScreenView, Logic::EmptyScreenModel, Logic::FrontEndSection>;
struct NetworkConnectionIssuesScreenPresenter final : PresenterBase {
    using PresenterBase::PresenterBase;
    // Must be the same type of screen as in the `BuiltScreen` registration below.
    int ScreenID() const override { return static_cast<int>(Logic::CommonScreenType::NetworkConnectionIssue); }
};

// Constructed during static initialisation, so no function has to be called to register the
// screen.
const Engine::Layouts::For<NetworkConnectionIssuesLayout> networkConnectionIssuesLayout("Menus/NetworkConnectionIssuesScreen");
const BuiltScreen builtNetworkConnectionIssue(Logic::CommonScreenType::NetworkConnectionIssue,
                                              Pair<NetworkConnectionIssuesScreenPresenter, NetworkConnectionIssuesScreenView>);
}

}
