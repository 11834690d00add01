#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace View {

struct LobbyScreenLayout : Engine::Layout {
    template <class T> using Field = Engine::Field<T>;

    /// One object for each player, with a `LobbyPlayerItemLayout`.
    Field<std::vector<Engine::SceneObject>> PlayerObjects{this, "PlayerObjects"};
    /// The lobby's background, shown if no stadium is visible behind the lobby.
    Field<Engine::SceneObject> Ground{this, "Ground"};
    Field<Engine::Text> StatusLabelText{this, "StatusLabelText"}, StatusText{this, "StatusText"};
    Field<Engine::Text> PotText{this, "PotText"}, StadiumName{this, "StadiumName"};
    Field<Engine::Image> StadiumImage{this, "StadiumImage"};
    Field<Engine::SceneObject> LobbyCurrencyMatchupAnimationObject{this, "LobbyCurrencyMatchupAnimationObject"};
};

struct LobbyPlayerItemLayout : Engine::Layout {
    template <class T> using Field = Engine::Field<T>;

    Field<Engine::SceneObject> SearchingPanel{this, "SearchingPanel"}, ActivePanel{this, "ActivePanel"};
    /// During the search, one of these objects is shown, chosen randomly.
    Field<std::vector<Engine::SceneObject>> SearchingVariations{this, "SearchingVariations"};
    /// The figure of a cricketer, shown if the player has no photo.
    Field<Engine::SceneObject> Faceless{this, "Faceless"};
    Field<Engine::Image> AvatarImage{this, "AvatarImage"}, FlagImage{this, "FlagImage"};
    Field<Engine::Text> TrophiesText{this, "TrophiesText"}, NameText{this, "NameText"}, PotText{this, "PotText"};
};

}
