/*
 * Fills the template of a match figure from the downloads, or from a default when they yield none.
 */
#include "view/game/game_physical.h"
#include "engine/scene/assets.h"
#include "view/core/content_download_manager.h"

namespace View {

Tech::Routine GamePhysical::loadDownloadedTemplate(std::string folder) {
    if (_template) co_return;
    const auto path = AssetManager->PathOf(TemplateKey());
    // Keeps only the file name: "a/b/c" gives "c". Without a slash, npos + 1 is 0, so the whole
    // path stays.
    const auto found = GameGlobals::ContentDownloadManager->GetTemplate(folder + path.substr(path.rfind('/') + 1));
    co_await EndOf(found);
    _template = found->Value;
    if (_template) co_return;
    // the default figure, which is later dressed like the card's cricketer
    const auto usual = Engine::Assets::Load<Engine::Template>(folder + "Default");
    co_await usual;
    _template = usual.Result();
}

}
