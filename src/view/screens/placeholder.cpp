/*
 * Builds simple screens, bars and pop-ups from a title and a list of ways. The functions in
 * Placeholders collect the ways for a type, give them to a view and return a presenter that holds
 * this view. The view makes its own scene object in LoadAllContent, and PostLoad then turns each
 * way into a button. A click on a way runs its function directly, while the close button raises
 * Dismissed, which the screens' presenter answers by going back.
 */
#include "view/screens/placeholder.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/core/navigation.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/data/base_save_player_data.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/screen_presenter.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

using Engine::SceneObject;
using Logic::Globals;
using Way = PlaceholderView::Way;
using Ways = std::vector<Way>;

// Shared by the templates for screens, pop-ups and bars. PostLoad reads Title and WayButton in
// each of them, so a template needs both, even if its view has no ways. Only the close button may
// be absent.
struct PlaceholderLayout : Engine::Layout {
    Engine::Field<Engine::Text> Title{this, "Title"};
    Engine::Field<Engine::Button> CloseButton{this, "CloseButton", Engine::Optional};
    /// Copied for each way.
    Engine::Field<Engine::Button> WayButton{this, "WayButton"};
};
static const Engine::Components::Known<PlaceholderLayout> knownPlaceholderLayout("PlaceholderLayout");

namespace {

// Nothing means an object with a name but without template, title or buttons.
enum class Kind { Screen, PopUp, Bar, Nothing };

// TBase is the view class of a plain screen or of a pop-up. Because it is a template parameter,
// its members must be written with `this->` or `TBase::`; otherwise, the compiler doesn't look for
// them there.
template <class TBase> class View final : public TBase, public PlaceholderView {
public:
    View(Kind kind, std::string title, Ways ways) : _kind(kind), _title(std::move(title)), _ways(std::move(ways)) {}

    // The largest index asks for the last place among the siblings, however many there are.
    void SetToFront() override { this->RootSceneObject.SetSiblingIndex(std::numeric_limits<int>::max()); }

private:
    // No template is named, because LoadAllContent makes the object itself.
    Tech::AssetKey TemplateKey() const override { return {}; }
    // Bar and Nothing share the container for common screens.
    SceneObject container() const {
        const auto& canvas = *GameGlobals::ScreenCanvas;
        return _kind == Kind::PopUp    ? canvas.PopUpScreensContainer
               : _kind == Kind::Screen ? canvas.DefaultScreensContainer
                                       : canvas.CommonScreensContainer;
    }
    // Empty until LoadAllContent has made the object.
    SceneObject PhysicalSceneObject() const override { return _made; }

    Routine LoadAllContent() override {
        static const std::map<Kind, std::string> templates{{Kind::Screen, "Screen"}, {Kind::PopUp, "PopUp"}, {Kind::Bar, "Bar"}};
        // Must be checked first: `templates` has no entry for Nothing, so `at` would throw. A
        // pop-up, for example, loads "Placeholders/PopUp".
        if (_kind == Kind::Nothing) {
            _made = Engine::Scenes::Create(_title, container());
        } else {
            const auto source = Engine::Assets::Load<Engine::Template>("Placeholders/" + templates.at(_kind));
            // Waits until the template is loaded; only then can its result be read.
            co_yield source;
            _made = Engine::Scenes::Create(source.Result(), container());
            _made.SetName(_title);
        }
        // Hidden while the rest is loading. The base class loads last, so that PhysicalSceneObject
        // already returns the new object to it.
        _made.SetActive(false);
        co_yield TBase::LoadAllContent();
    }

    void PostLoad() override {
        TBase::PostLoad();
        // An object of this kind has no layout, so nothing below may run for it.
        if (_kind == Kind::Nothing) return;
        const auto& parts = LayoutOf<PlaceholderLayout>(_made);
        parts.Title->SetKey(_title);
        if (parts.CloseButton.Exists()) this->On(parts.CloseButton->Clicked, [this] { Dismissed.Raise(); });
        // Serves as the pattern for the buttons. The copies get the same parent, so they stand
        // beside it.
        const SceneObject first = parts.WayButton->Object();
        for (const auto& way : _ways) {
            const SceneObject made = first.Clone(first.Parent());
            made.SetName(way.Text);
            // Makes the copy visible even if the pattern is inactive in the template.
            made.SetActive(true);
            made.GetBelow<Engine::Text>()->SetKey(way.Text);
            // The handler owns a copy of the function, so it doesn't depend on the loop's
            // reference. The function is called last, because it can leave this screen.
            this->On(made.Get<Engine::Button>()->Clicked, [go = way.Go] {
                AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
                go();
            });
        }
        // Removed only after the last copy was made. Without ways, no button is left.
        first.Destroy();
    }

    const Kind _kind;
    const std::string _title;
    const Ways _ways;
    SceneObject _made;
};

using PlainView = View<ScreenView<Logic::PopUpScreenModel>>;
// View passes no arguments to its base, so this adds the constructor without parameters that
// PopUpScreenView needs for it.
struct PopUpBase : PopUpScreenView {
    PopUpBase() : PopUpScreenView(Tech::AssetKey()) {}
};

// Connects a view to a section of the front end or of a match. It also counts as a front-end bar,
// but DisplayForScreen does nothing, since the ways are the same on each screen.
template <class TBase, class TSection> class Presenter final : public TBase, public Logic::IFrontEndBar {
public:
    Presenter(Ref<PlaceholderView> view, TSection& section, int id, bool hasBars) : TBase(view, section, "Placeholder"), _id(id), _hasBars(hasBars) {
        this->On(view->Dismissed, [this] {
            // On a section's first screen there may be nothing to go back to; then, the close
            // button has no effect.
            if (this->Section->ScreenController()->CanGoBackAScreen()) this->Section->TransitionBackAScreen();
        });
    }
    int ScreenID() const override { return _id; }
    void DisplayForScreen(Logic::FrontEndScreenType) override {}

private:
    void EnteredScreen() override {
        TBase::EnteredScreen();
        // A match's section lowers it by itself; the others' screens do.
        if (const auto& loader = Globals::LoadingScreenPresenter) loader->SetActive(false);
    }
    // Only the front end asks for these.
    virtual bool ShowTopConsumablesBar() const { return _hasBars; }
    // Written with `virtual` instead of `override`, so that the template also compiles with a base
    // that lacks this method. If the base has a matching virtual method, this one still overrides
    // it.
    virtual bool ShowBottomNavigationBar() const { return _hasBars; }

    const int _id;
    const bool _hasBars;
};

// Adds only the type. Unlike Presenter, it doesn't connect Dismissed itself.
class PopUpPresenter final : public Logic::PopUpScreenPresenter {
public:
    PopUpPresenter(Ref<PlaceholderView> view, Logic::PopUpScreenType type) : PopUpScreenPresenter(std::move(view)), _type(type) {}
    Logic::PopUpScreenType Type() const override { return _type; }

private:
    const Logic::PopUpScreenType _type;
};

/// "HeadToHeadLobby" -> "Head To Head Lobby"
template <class E> std::string readable(E type) {
    std::string text;
    for (const char letter : Engine::NameOf(type)) {
        if (letter == '_') continue;
        // A space is added only where a capital follows something else, so capitals in a row stay
        // together: "ABTest" remains "ABTest", while "Level2Up" becomes "Level2 Up". The casts are
        // needed because `isupper` is undefined for negative characters.
        if (!text.empty() && std::isupper(static_cast<unsigned char>(letter)) && !std::isupper(static_cast<unsigned char>(text.back()))) text += ' ';
        text += letter;
    }
    return text;
}

/// With words that a player will meet in it.
Routine showPopUp(Logic::PopUpScreenType type) {
    const auto got = Globals::PopUps->GetPopup(type);
    co_yield got;
    // Without a pop-up there is nothing to fill or show, so the request ends quietly.
    if (!got->Value) co_return;
    // Filled before it is shown, so that it doesn't appear without content.
    Sample::Use(type, "", got->Value.get());
    Globals::PopUps->Show(type);
}

void goTo(Logic::SectionType section) { Globals::SectionController->TransitionToSection(section, "Placeholder"); }

}

namespace Placeholders {

using OrvaneFramework::IScreenPresenter;
using PopUpModel = Logic::PopUpScreenModel;

// The main menu is the hub: it leads to the match, to each other screen and to each pop-up except
// Waiting. The other screens lead only back to it.
Ref<IScreenPresenter> Screen(Logic::FrontEndScreenType type, Logic::FrontEndSection& section) {
    using Type = Logic::FrontEndScreenType;
    Ways ways;
    const Tech::Link<Logic::FrontEndSection> link(section);
    // This helper may capture by reference, because it isn't used after the function returns. The
    // handlers it makes live longer, so they copy the link and the screen.
    const auto toScreen = [&](Type screen) { ways.push_back({readable(screen), [link, screen] { link->TransitionToScreen(screen); }}); };
    if (type == Type::MainMenu) {
        ways.push_back({"Play", [] { goTo(Logic::SectionType::Game); }});
        for (const auto screen : Engine::AllOf<Type>())
            if (screen != type) toScreen(screen);
        for (const auto popUp : Engine::AllOf<Logic::PopUpScreenType>())
            if (popUp != Logic::PopUpScreenType::Waiting) ways.push_back({readable(popUp) + " pop-up", [popUp] { Tech::New<Tech::Coroutine>(showPopUp(popUp)); }});
    } else {
        toScreen(Type::MainMenu);
    }
    // Lists the exceptions, so a new screen type gets the bars unless it is added here: Shop has
    // them, Settings doesn't.
    const bool hasBars = type != Type::HeadToHeadLobby && type != Type::Settings && type != Type::GachaReward && type != Type::LeagueReward &&
                         type != Type::LeagueReveal && type != Type::CampaignGachaReward && type != Type::LimitedAttemptGachaReward;
    const auto view = Tech::New<PlainView>(Kind::Screen, readable(type), ways);
    return Tech::New<Presenter<Logic::FrontEndScreenPresenter<PlaceholderView, PopUpModel>, Logic::FrontEndSection>>(view, section,
                                                                                                                  static_cast<int>(type), hasBars);
}

Ref<IScreenPresenter> Screen(Logic::CommonScreenType type, Logic::FrontEndSection& section) {
    using Type = Logic::FrontEndScreenType;
    Ways ways;
    const Tech::Link<Logic::FrontEndSection> link(section);
    // Only the bottom navigation gets buttons. Other common types become an empty object that can
    // be loaded and entered like a screen.
    const bool isBar = type == Logic::CommonScreenType::BottomNavigation;
    if (isBar)
        for (const auto& [text, screen] : {std::pair("Home", Type::MainMenu), std::pair("Social", Type::SocialLeaderboard), std::pair("Store", Type::Shop),
                                           std::pair("Profile", Type::PlayerProfileDisplay), std::pair("Cards", Type::CardInventory)})
            ways.push_back({text, [link, screen = screen] { link->TransitionToScreen(screen); }});
    const auto view = Tech::New<PlainView>(isBar ? Kind::Bar : Kind::Nothing, readable(type), ways);
    return Tech::New<Presenter<Logic::OrvaneScreenPresenter<PlaceholderView, PopUpModel, Logic::FrontEndSection>, Logic::FrontEndSection>>(
        view, section, static_cast<int>(type), false);
}

// Leads to each other screen of the match, and through a change of section to the main menu.
Ref<IScreenPresenter> Screen(Logic::GameScreenType type, Logic::GameSection& section) {
    Ways ways;
    const Tech::Link<Logic::GameSection> link(section);
    for (const auto screen : Engine::AllOf<Logic::GameScreenType>())
        if (screen != type) ways.push_back({readable(screen), [link, screen] { link->TransitionToScreen(screen); }});
    ways.push_back({"Main Menu", [] { goTo(Logic::SectionType::FrontEnd); }});
    const auto view = Tech::New<PlainView>(Kind::Screen, readable(type), ways);
    return Tech::New<Presenter<Logic::GameScreenPresenter<PlaceholderView, PopUpModel>, Logic::GameSection>>(view, section, static_cast<int>(type), false);
}

// Keeps the number and reads it as a game screen, so the title, the ways and ScreenID come from
// GameScreenType. This needs the values of both enumerations to correspond.
Ref<IScreenPresenter> Screen(Logic::TutorialScreenType type, Logic::TutorialSection& section) { return Screen(static_cast<Logic::GameScreenType>(type), section); }

// Has no ways, so the close button, if the template contains one, is its only button.
Ref<IScreenPresenter> PopUp(Logic::PopUpScreenType type) {
    const auto view = Tech::New<View<PopUpBase>>(Kind::PopUp, readable(type), Ways{});
    return Tech::New<PopUpPresenter>(view, type);
}

}

}
