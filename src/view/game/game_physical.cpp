#include "view/game/game_physical.h"
#include "view/core/content_download_manager.h"

namespace View {

Tech::Routine GamePhysical::loadDownloadedTemplate(std::string folder) {
    if (_template) co_return;
    const auto path = AssetManager->PathOf(TemplateKey());
    const auto found = GameGlobals::ContentDownloadManager->GetTemplate(folder + path.substr(path.rfind('/') + 1));
    if (!found->IsDeleted()) co_yield found;
    _template = found->Value;
}

}
