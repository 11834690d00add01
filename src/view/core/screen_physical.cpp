#include "view/core/screen_physical.h"

namespace View {

void ScreenPhysicalScope::CreatePhysicals() {
    WendrockScope::CreatePhysicals();
    if (const auto adopted = PhysicalSceneObject())
        Physical = Tech::New<GenericScreenPhysical>(*this, adopted, ScreenParentContainer(), false,
                                                    GenericScreenPhysical::DefaultGenericScreenPhysicalName);
    else
        Physical = Tech::New<GenericScreenPhysical>(*this, TemplateKey(), ScreenParentContainer(), Engine::ShortClassName(typeid(*this)));
}

void ScreenPhysicalScope::PostLoad() {
    WendrockScope::PostLoad();
    Tech::Log::Info("Instantiate Screen Physical: " + Name);
    Physical->Instantiate();
    // Both go with the scope: the first root here, the screen's object as its root from now on.
    AddSceneObject(std::exchange(RootSceneObject, Physical->SceneObject));
}

}
