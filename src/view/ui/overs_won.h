#pragma once
#include "engine/scene/scene_object.h"

namespace View {

/// Marks for won overs. Templates have separate groups of them for matches of up to 1, 3 and 5 overs.
struct OversWon {
    struct Group {
        Engine::SceneObject All;
        const std::vector<Engine::SceneObject>& Won;
    };
    Group BestOf1, BestOf3, BestOf5;

    /// Does nothing for matches of another length.
    void Show(int overs, int won) const {
        if (overs != 1 && overs != 3 && overs != 5) return;
        for (const auto* group : {&BestOf1, &BestOf3, &BestOf5}) group->All.SetActive(false);
        const auto& shown = overs == 1 ? BestOf1 : overs == 3 ? BestOf3 : BestOf5;
        shown.All.SetActive(true);
        for (int i = 0; i < static_cast<int>(shown.Won.size()); ++i) shown.Won[static_cast<std::size_t>(i)].SetActive(i < won);
    }
};

}
