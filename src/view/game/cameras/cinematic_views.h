#pragma once
#include "engine/world/timeline.h"
#include "logic/game/game_mode.h"
#include "view/game/cameras/game_camera_physical.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/cricketers/bowler_physical.h"

namespace View {

using Engine::Timeline;
using Engine::VirtualCamera;

/// The parts of the intro's template. Each side of the split screen has its own timeline and camera.
struct CutsceneIntroLayout final : Engine::Layout {
    Field<Handle<Timeline>> directorPlayer{this, "directorPlayer"}, directorOpponent{this, "directorOpponent"};
    Field<Handle<Engine::Camera>> cutsceneCameraPlayer{this, "cutsceneCameraPlayer"}, cutsceneCameraOpponent{this, "cutsceneCameraOpponent"};
    /// Moved to the bowlers. A template can place cameras below these objects, to film the bowlers from a fixed distance.
    Field<SceneObject> bowlerDollyParentPlayer{this, "bowlerDollyParentPlayer"}, bowlerDollyParentOpponent{this, "bowlerDollyParentOpponent"};
    Field<Vector3> cutscenePositionOffsetPlayer{this, "cutscenePositionOffsetPlayer", Vector3{}},
        cutscenePositionOffsetOpponent{this, "cutscenePositionOffsetOpponent", Vector3{}};
    Field<Handle<VirtualCamera>> bowlerIntroCameraPlayer{this, "bowlerIntroCameraPlayer"}, batterIntroCameraPlayer{this, "batterIntroCameraPlayer"},
        endCameraPlayer{this, "endCameraPlayer"}, bowlerIntroCameraOpponent{this, "bowlerIntroCameraOpponent"},
        batterIntroCameraOpponent{this, "batterIntroCameraOpponent"};
};

struct CutsceneVictoryLayout final : Engine::Layout {
    Field<Handle<Timeline>> directorPlayer{this, "directorPlayer"};
    Field<Handle<Engine::Camera>> cutsceneCameraPlayer{this, "cutsceneCameraPlayer"};
    Field<Handle<VirtualCamera>> batterVictoryCameraPlayer{this, "batterVictoryCameraPlayer"};
};

/// The intro before an over: shows the bowler and the batter of each side.
class CinematicIntroView final : public GamePhysical {
public:
    CinematicIntroView(Tech::Scope& scope, Logic::ModeType modeType) : GamePhysical(scope), _modeType(modeType) {}

    /// Shows both sides of the match.
    void BeginCinematic(Engine::Ref<BowlerPhysical> playerBowler, Engine::Ref<BowlerPhysical> opponentBowler,
                        Engine::Ref<BatterPhysical> playerBatter, Engine::Ref<BatterPhysical> opponentBatter,
                        const Engine::Ref<GameCameraPhysical>& matchCamera);
    /// Shows only the player's side. The last shot is from the position of `matchCamera`.
    void SimpleIntroCinematic(Engine::Ref<BowlerPhysical> playerBowler, Engine::Ref<BatterPhysical> playerBatter,
                              const Engine::Ref<GameCameraPhysical>& matchCamera);
    void EndCinematic();

private:
    /// The figures of one side, and the numbers of their intro animations.
    struct Side {
        Engine::Ref<BowlerPhysical> Bowler;
        Engine::Ref<BatterPhysical> Batter;
        int BowlerIntro = 0, BatterIntro = 0;
    };
    Tech::AssetKey TemplateKey() const override;
    void PostInstantiate() override;
    void begin(const Engine::Ref<GameCameraPhysical>& matchCamera);
    enum class Half { Left, Right };
    /// Shows the player's side on this half of the screen, and the opponent's side on the other half.
    void showPlayerOn(Half half);
    void signalled(const std::string& signal);
    void animateBowler(const Side& side, const Engine::SceneObject& dolly, Vector3 offset);
    static void standReady(const Side& side);

    const Logic::ModeType _modeType;
    Handle<CutsceneIntroLayout> _layout;
    Side _player, _opponent;
};

/// The cutscene at the end of a match. Shows the player's batter.
class CinematicVictoryView final : public GamePhysical {
public:
    explicit CinematicVictoryView(Tech::Scope& scope) : GamePhysical(scope) {}

    void BeginCinematic(const Engine::Ref<BatterPhysical>& playerBatter);
    void EndCinematic() { _layout->directorPlayer->Stop(); }

private:
    Tech::AssetKey TemplateKey() const override;
    void PostInstantiate() override;

    Handle<CutsceneVictoryLayout> _layout;
};

}
