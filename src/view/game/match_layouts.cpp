/*
 * Binds each layout type of a match to a template path, through static objects that are
 * constructed during static initialisation.
 */
#include "view/game/match_layouts.h"

namespace View {

using Engine::Layouts::For;

static const For<BatterObjLayout> batter("Game/Batter/Characters/Default");
static const For<BowlerObjLayout> bowler("Game/Bowler/BowlerCharacters/Default");
static const For<BowledBallLayout> bowledBall("Game/Bowler/BowledBall");
static const For<HitBallObjLayout> hitBall("Game/Batter/HitBallObj");
static const For<GameCameraLayout> camera("Game/Game_Camera");

}
