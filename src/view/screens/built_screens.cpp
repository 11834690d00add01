/*
 * Runs the preparation of a screen's named sample, and rejects an unknown name with a list of the
 * existing ones.
 */
#include "view/screens/built_screens.h"

namespace View {

void Sample::use(const States& states, const std::string& state, Logic::PopUpScreenPresenter* popUp) {
    if (const auto place = states.find(state); place != states.end()) return place->second.First(popUp);
    if (state.empty()) return;
    std::string names;
    // Leaves out the default sample, whose name is empty. The samples `coins` and `rules` give `
    // coins rules`.
    for (const auto& [name, known] : states) names += name.empty() ? "" : " " + name;
    throw std::invalid_argument("This screen has no sample " + state + (names.empty() ? "" : ". Its samples are:" + names));
}

}
