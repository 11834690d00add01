#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace View {

struct LobbyScreenLayout : Engine::Layout {
    template <class T> using Field = Engine::Field<T>;

    /// One for each player, each with a layout of its own.
    Field<std::vector<Engine::SceneObject>> PlayerObjects{this, "PlayerObjects"};
    /// Shown where there is no stadium to look at.
    Field<Engine::SceneObject> Ground{this, "Ground"};
    Field<Engine::Text> StatusLabelText{this, "StatusLabelText"}, StatusText{this, "StatusText"};
    Field<Engine::Text> PotText{this, "PotText"}, StadiumName{this, "StadiumName"};
    Field<Engine::Image> StadiumImage{this, "StadiumImage"};
    Field<Engine::SceneObject> LobbyCurrencyMatchupAnimationObject{this, "LobbyCurrencyMatchupAnimationObject"};
};

struct LobbyPlayerItemLayout : Engine::Layout {
    template <class T> using Field = Engine::Field<T>;

    Field<Engine::SceneObject> SearchingPanel{this, "SearchingPanel"}, ActivePanel{this, "ActivePanel"};
    /// One of them is shown, by chance.
    Field<std::vector<Engine::SceneObject>> SearchingVariations{this, "SearchingVariations"};
    /// Who has no picture of his own is seen as a cricketer.
    Field<Engine::SceneObject> Faceless{this, "Faceless"};
    Field<Engine::Image> AvatarImage{this, "AvatarImage"}, FlagImage{this, "FlagImage"};
    Field<Engine::Text> TrophiesText{this, "TrophiesText"}, NameText{this, "NameText"}, PotText{this, "PotText"};
};

}
