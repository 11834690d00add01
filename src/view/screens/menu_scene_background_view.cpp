/*
 * Puts a picture behind the menus: a built-in one that depends on the screen, or a downloaded one
 * for all screens. ActivateMenuBackground tries the sources from the cheapest on: the picture
 * already decoded, the bytes in the model, then, in a coroutine, the cached file and the web. Each
 * downloaded picture reaches the screen through show, which also sets _isLoaded and so ends the
 * search. PostLoad must have run before, because the other methods use _layout.
 */
#include "view/screens/menu_scene_background_view.h"
#include "engine/core/crypto.h"
#include "engine/core/http.h"
#include "logic/core/navigation.h"
#include "logic/core/texture_utility.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "view/screens/built_screens.h"

namespace View {

using Engine::Bytes;
using Logic::Globals;
namespace Log = Tech::Log;

static const Engine::Layouts::For<MenuScreenBackgroundLayout> menuScreenBackgroundLayout("Menus/MenuSceneBackground");
static const BuiltScreen builtMenuBackground(Logic::CommonScreenType::MenuBackground, Pair<Logic::MenuBackgroundPresenter, MenuSceneBackgroundView>);

// Empty if the tables contain no address; then, ActivateMenuBackground starts no download.
static std::string address() { return Logic::MetaData::Instance->ParsedConstantData->MenuBackgroundURL.value_or(""); }

// ---- cache

/// The file's name is a hash, because a web address can contain characters that aren't allowed in file names.
static std::string cacheFile(const std::string& address) {
    // The same address gives the same name each time. A changed address gives another name, so the
    // old picture isn't found and the new one is downloaded.
    return std::string(MenuSceneBackgroundView::CacheFolder) + "/" + Engine::Crypto::Sha256(Engine::ToBytes(address));
}

static void save(const std::string& file, const Bytes& picture) {
    using namespace Engine;
    const std::string folder = MenuSceneBackgroundView::CacheFolder;
    // A failure is only logged, because the picture is already in memory: without the file, it is
    // merely downloaded again another time.
    try {
        Files::MakeFolder(folder);
        // Files of earlier addresses have other names and would never be overwritten, so the
        // folder is emptied first.
        for (const auto& old : Files::List(folder)) Files::Delete(folder + "/" + old);
        Log::Info("Save image to disk at " + file);
        Files::Write(file, picture);
    } catch (const std::exception& error) {
        Log::Error(std::string("Failled to save image to disk with exception: ") + error.what());
    }
}

// Returns empty bytes both for a missing file and for one that can't be read, so the caller needs
// no more than the check in show.
static Bytes readSaved(const std::string& file) {
    if (!Engine::Files::Exists(file)) return {};
    Log::Info("Read image from disk at " + file);
    try {
        return Engine::Files::Read(file);
    } catch (const Engine::FileError& error) {
        Log::Warning(error.what());
        return {};
    }
}

// ---- display

void MenuSceneBackgroundView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& parts = LayoutOf<MenuScreenBackgroundLayout>(Physical->SceneObject);
    _layout = parts.Self(&parts);
    RootSceneObject.SetSiblingIndex(0);
}

void MenuSceneBackgroundView::ActivateMenuBackground(bool active) {
    // Set before show is called, because show copies it to the image. A download that ends later
    // also uses the latest value, so it doesn't reveal a background that was hidden in the
    // meantime.
    _isActive = active;
    // Needed at each activation, even with a loaded image, because the tint depends on the screen
    // too.
    if (active) NewCoroutine(suitScreen());
    // Only the loaded image is switched: show has hidden the built-in one, and nothing after this
    // line, which could show it again, runs any more.
    if (_isLoaded) return _layout->loadedBackgroundImage->Object().SetActive(active); // decoding the image again would delay each screen
    if (show(Model->DownloadedBackgroundImage)) return;
    _layout->loadedBackgroundImage->Object().SetActive(false);
    _layout->backupBackgroundObject->SetActive(active);
    // A coroutine that has ended counts as deleted. So a running download isn't started twice, but
    // a failed one is tried again at the next call.
    const bool isLoading = _download && !_download->IsDeleted();
    if (!address().empty() && !isLoading) _download = NewCoroutine(downloadNewBackground());
}

/// Chooses the image for the current screen. While the menus open, the current screen is known one frame later.
Routine MenuSceneBackgroundView::suitScreen() {
    if (!Logic::CurrentFrontEndScreen()) co_await Tech::NextFrame();
    // If the screen is still unknown after that frame, the look of the main menu is used.
    const auto screen = Logic::CurrentFrontEndScreen().value_or(Logic::FrontEndScreenType::MainMenu);
    // A downloaded image may be bright, so it is darkened, except in the main menu, where most of the image is visible.
    _layout->loadedBackgroundImage->SetTint(screen == Logic::FrontEndScreenType::MainMenu ? Engine::Colour{} : Engine::Colour{0.45f, 0.45f, 0.6f});
    const auto own = std::ranges::find(*_layout->Grounds, screen, [](const auto& ground) { return *ground->Screen; });
    // A screen without an entry in Grounds gets the evening picture.
    _layout->backupBackgroundObject->Get<Engine::Backdrop>()->SetPicture(own == _layout->Grounds->end() ? "Backdrops/Evening" : *(*own)->Picture);
}

// Bytes that fail the check or the decoding leave the view as it was. Otherwise, the image
// replaces the built-in picture, and its bytes are kept in the model.
bool MenuSceneBackgroundView::show(const Bytes& picture) {
    const auto sprite = Logic::TextureUtility::IsValidImageFile(picture) ? Logic::TextureUtility::SpriteFromEncodedPNG(picture) : nullptr;
    if (!sprite) return false;
    _layout->loadedBackgroundImage->SetPicture(sprite);
    _layout->loadedBackgroundImage->Object().SetActive(_isActive);
    _layout->backupBackgroundObject->SetActive(false);
    Model->DownloadedBackgroundImage = picture;
    return _isLoaded = true;
}

/// While the first image is downloaded, shows the loading screen for up to 5 s. An image that arrives later is shown with the next screen.
Routine MenuSceneBackgroundView::downloadNewBackground() {
    constexpr float Patience = 5;
    // Both are fixed before the first wait, so the picture is saved under the address it came
    // from, even if the tables change during the download.
    const std::string from = address(), file = cacheFile(from);
    if (show(readSaved(file))) {
        Log::Info("MenuSceneBackgroundView.downloadNewBackground => Read image from file.");
        co_return;
    }
    // Reached if the file is missing or unusable. An unusable one must not be tried again next
    // time.
    Engine::Files::Delete(file);

    Log::Info("MenuSceneBackgroundView.downloadNewBackground => Get Campaign Image with URL: " + from);
    const auto reply = Engine::Http::Get(from);
    // Runs beside the download; IsDeleted tells that the time is up. A picture that arrives after
    // 3 s is shown at once. For one that takes 7 s, the loading screen is lowered after 5 s, and
    // the bytes only go to the model and the file.
    const auto patience = NewTimerInSeconds(Patience);
    // Keeps the very section whose setting was changed, because another one can be current when it
    // is restored. Null means that nothing is covered, so uncover can be called repeatedly.
    Ref<OrvaneFramework::ISection> covered;
    const auto uncover = [&covered] {
        if (!covered) return;
        covered->SetHideLoaderOnLoadComplete(true);
        covered = nullptr;
        Globals::LoadingScreenPresenter->SetActive(false);
    };
    while (!reply.IsDone()) {
        if (patience->IsDeleted()) {
            uncover();
        } else if (!_hasCovered && Globals::SectionController->CurrentSection) {
            // A member, not a local variable: a second attempt after a failed download must not
            // cover the menus again.
            _hasCovered = true;
            covered = Globals::SectionController->CurrentSection;
            covered->SetHideLoaderOnLoadComplete(false);
            Globals::LoadingScreenPresenter->ShowLoadingSpinner("");
            Globals::LoadingScreenPresenter->SetActive(true);
        }
        co_await Tech::NextFrame();
    }

    const auto& picture = reply.Result().Body;
    if (reply.Result().Outcome != Engine::HttpOutcome::Ok) {
        Log::Warning("MenuSceneBackgroundView.downloadNewBackground => Failed to download background image at url: " + from);
    } else if (!Logic::TextureUtility::SpriteFromEncodedPNG(picture)) {
        Log::Warning("MenuSceneBackgroundView.downloadNewBackground => Background image is wrong format from : " + from);
    } else {
        Log::Info("MenuSceneBackgroundView.downloadNewBackground => Retrieved background image.");
        if (patience->IsDeleted()) Model->DownloadedBackgroundImage = picture;
        else show(picture);
        // Late pictures are saved as well, but only those that could be decoded.
        save(file, picture);
    }
    // Also needed after a failure, or else the loading screen would stay up.
    uncover();
}

}
