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
    // The screen's object becomes the root. The old root is added to the scope's objects, so that it is destroyed together with the scope.
    AddSceneObject(std::exchange(RootSceneObject, Physical->SceneObject));
}

}
