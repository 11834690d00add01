/*
 * Turns a screen's number into its presenter through the tables of built screens and pop-ups.
 * Section screens also receive their section, while pop-ups are made without one.
 */
#include "view/screens/screen_factories.h"

namespace View {

using Engine::Ref;

// A number without an entry ends in an exception that names it, so a forgotten screen is noticed
// at its first use.
template <class TMakers, class... TSection> static Ref<IScreenPresenter> make(const TMakers& makers, int screenID, TSection&... section) {
    const auto place = makers.find(static_cast<typename TMakers::key_type>(screenID));
    if (place == makers.end()) throw std::logic_error("Screen View not implemented for type: " + std::to_string(screenID));
    return place->second(section...);
}

template <class TScreenType> Ref<IScreenPresenter> SectionScreenFactory<TScreenType>::CreatePresenter(int screenID) {
    // The tutorial also uses the screens of a match.
    if constexpr (std::is_same_v<TScreenType, Logic::TutorialScreenType>)
        if (!BuiltScreens<TScreenType>().contains(static_cast<TScreenType>(screenID)))
            return make(BuiltScreens<Logic::GameScreenType>(), screenID, *Section);
    return make(BuiltScreens<TScreenType>(), screenID, *Section);
}

// The body of `CreatePresenter` is only in this file, so a further screen type needs its own line
// here to link.
template class SectionScreenFactory<Logic::FrontEndScreenType>;
template class SectionScreenFactory<Logic::CommonScreenType>;
template class SectionScreenFactory<Logic::GameScreenType>;
template class SectionScreenFactory<Logic::TutorialScreenType>;

Ref<IScreenPresenter> PopUpFactory::CreatePresenter(int screenID) { return make(BuiltPopUps(), screenID); }

}
