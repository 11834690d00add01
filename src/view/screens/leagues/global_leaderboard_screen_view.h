/*
 * Declares a leaderboard tab and the row that it clones. The two layouts name the scene parts, the
 * row view fills one panel from its own copy of a player's data, and the tab owns the rows, the
 * data handler and the running load. A row knows nothing of the tab, which finds rows through
 * their public `Data`.
 */
#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "generated/assets/asset_keys.h"
#include "logic/leagues/global_leaderboard_handler.h"
#include "view/core/wendrock_scope.h"

namespace View {

// A forward declaration is enough, because this header uses the type only in handles.
struct SocialLeaderboardScreenLayout;

struct GlobalLeaderboardPlayerPanelLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Text> NameText{this, "NameText"}, TrophiesText{this, "TrophiesText"}, RankingText{this, "RankingText"};
    Part<Engine::Image> PlayerProfilePicture{this, "PlayerProfilePicture"}, Flag{this, "Flag"};
    /// `PlayerPanel` is shown only in the player's own row, `StandardPanel` in all others.
    Part<Engine::SceneObject> StandardPanel{this, "StandardPanel"}, PlayerPanel{this, "PlayerPanel"};
    Part<Engine::Button> OpenPopUpButton{this, "OpenPopUpButton"};
};

class GlobalPlayerPanelView final : public WendrockPhysical {
public:
    explicit GlobalPlayerPanelView(Tech::Scope& scope) : WendrockPhysical(scope) {}

    // The row's own copy, replaced by each `Setup`. The tab searches it by `PlayerId` and
    // `IsPlayer`.
    Logic::GlobalPlayerData Data;

    // Can be called repeatedly, since rows are reused for other players.
    void Setup(const Logic::GlobalPlayerData& data);
    void UpdateProfilePicture(const Engine::Bytes& picture);

private:
    // Copies only the base, so a clone starts with default `Data` until `Setup` fills it. Being
    // private, it is available to `Tech::Flow::New` through the friend declaration below.
    GlobalPlayerPanelView(const GlobalPlayerPanelView& other) : WendrockPhysical(other) {}
    template <class T, class... A> friend Tech::Ref<T> Tech::Flow::New(A&&...);
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Leaderboards::LeaderboardPlayerPanel; }
    void PostInstantiate() override;
};

struct GlobalLeaderboardScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::SceneObject> LoadingLeaderboardPanel{this, "LoadingLeaderboardPanel"}, LeaderboardListPanel{this, "LeaderboardListPanel"},
        LeaderboardErrorPanel{this, "LeaderboardErrorPanel"};
    Part<Engine::SceneObject> GlobalScrollerContent{this, "GlobalScrollerContent"}, RankingsSeparatorHeader{this, "RankingsSeparatorHeader"};
    Part<Engine::Button> RetryGlobalLeaderboardButton{this, "RetryGlobalLeaderboardButton"};
};

/// The global leaderboard, sorted by trophies: the player's own row and the rows around it.
class GlobalLeaderboardScreenView final : public Tech::Service {
public:
    explicit GlobalLeaderboardScreenView(Tech::Scope& scope) : Service("Service"), _scope(scope) {}

    void CreatePhysicals() { _master = Tech::New<GlobalPlayerPanelView>(*_scope); }
    void PostLoad(const Engine::Handle<SocialLeaderboardScreenLayout>& layout);
    /// Called when the tab is opened.
    void Show();
    // Loads regardless of the refresh timer, and cancels a load that is still under way.
    void UpdateGlobalLeaderboard();

private:
    using Row = Engine::Ref<GlobalPlayerPanelView>;
    Tech::Routine update();
    void showResult();
    void scrollToPlayer();

    const Tech::Link<Tech::Scope> _scope;
    Engine::Handle<SocialLeaderboardScreenLayout> _social;
    Engine::Handle<GlobalLeaderboardScreenLayout> _layout;
    // Only the template for clones; it isn't part of `_rows` and shows no player.
    Row _master;
    // Grows up to a fixed limit and never shrinks. The row at index i shows entry i of the latest
    // reply, and surplus rows are hidden.
    std::vector<Row> _rows;
    Engine::Ref<Logic::GlobalLeaderboardHandler> _handler;
    Tech::Link<Tech::Timer> _refresh; // while it runs, opening the tab doesn't load the leaderboard again
    // The load under way, kept so that the next one can delete it.
    Tech::Link<Tech::Coroutine> _update;
};

}
