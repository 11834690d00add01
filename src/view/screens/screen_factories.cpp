#include "view/screens/screen_factories.h"
#include "view/screens/placeholder.h"

namespace View {

using Engine::Ref;

template <class TScreenType> static TScreenType known(int screenID) {
    const auto type = static_cast<TScreenType>(screenID);
    if (!Engine::IsKnown(type)) throw std::logic_error("Screen View not implemented for type: " + std::to_string(screenID));
    return type;
}

template <class TScreenType, class TSection> static Ref<IScreenPresenter> make(TScreenType type, TSection& section) {
    const auto& built = BuiltScreens<TScreenType>();
    if (const auto place = built.find(type); place != built.end()) return place->second(section);
    if constexpr (std::is_same_v<TScreenType, Logic::TutorialScreenType>)
        if (IsBuilt(type)) return make(static_cast<Logic::GameScreenType>(type), section);
    return Placeholders::Screen(type, section);
}

template <class TScreenType> Ref<IScreenPresenter> SectionScreenFactory<TScreenType>::CreatePresenter(int screenID) {
    return make(known<TScreenType>(screenID), *Section);
}

template class SectionScreenFactory<Logic::FrontEndScreenType>;
template class SectionScreenFactory<Logic::CommonScreenType>;
template class SectionScreenFactory<Logic::GameScreenType>;
template class SectionScreenFactory<Logic::TutorialScreenType>;

Ref<IScreenPresenter> PopUpFactory::CreatePresenter(int screenID) {
    const auto type = known<Logic::PopUpScreenType>(screenID);
    return IsBuilt(type) ? BuiltPopUps().at(type)() : Placeholders::PopUp(type);
}

template <class TScreenType> static void add(std::vector<std::string>& names, const char* where) {
    for (const auto type : Engine::AllOf<TScreenType>())
        if (!IsBuilt(type)) names.push_back(std::string(where) + " " + Engine::NameOf(type));
}

std::vector<std::string> PlaceholderNames() {
    std::vector<std::string> names;
    add<Logic::FrontEndScreenType>(names, "FrontEnd");
    add<Logic::CommonScreenType>(names, "FrontEnd bar");
    add<Logic::GameScreenType>(names, "Game");
    add<Logic::TutorialScreenType>(names, "Tutorial");
    add<Logic::PopUpScreenType>(names, "Pop-up");
    return names;
}

}
