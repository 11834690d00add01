#pragma once
// Layouts that find their parts by path, relative to the layout's object. `LayoutOf` binds them.
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

namespace View {

/// A ball of an over. Only the object for the ball's result is visible.
struct Ballscorepanellayout : Engine::Layout {
    using Mark = Engine::Field<Engine::SceneObject>;
    Mark ballscorenullObject{this, "BallScoreNull"}; // for score 7, which no ball has
    Mark ballscore6Object{this, "BallScore6"};
    Mark ballscore4Object{this, "BallScore4"};
    Mark ballscore3Object{this, "BallScore3"};
    Mark ballscore2Object{this, "BallScore2"};
    Mark ballscore1Object{this, "BallScore1"};
    Mark ballscore0Object{this, "BallScore0"};
    Mark ballscoreoutObject{this, "BallScoreOut"};
    Mark ballScoreMissingObject{this, "BallScoreMissing", Engine::Optional}; // not played
};

struct FlagListLayout : Engine::Layout {
    Engine::Field<Engine::Button> _blockerclosebuttonButton{this, "BlockerCloseButton"};
    Engine::Field<Engine::SceneObject> contentObject{this, "FlagPanel/Viewport/Content"};
    Engine::Field<Engine::Image> _flagImageSample{this, "FlagPanel/Viewport/Flag (1)"};
};

}
