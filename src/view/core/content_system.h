#pragma once
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"

/// Simulates downloads of stadiums and cricketers: all content is part of the app, in the folder `content/`. These settings simulate slow or failing
/// downloads and updates:
///     script.content.seconds = 3                                   (duration of each download)
///     script.content.failing = Levels/Level_2 Characters_Remote    (keys and labels whose download fails)
///     script.content.catalogs = stadiums                           (catalogues that have an update)
namespace View::ContentSystem {

using Engine::Ref;

/// Labels of cricketers' templates: those that must be downloaded, and those that are part of the app.
inline constexpr const char *RemoteCharacters = "Characters_Remote", *LocalCharacters = "Characters_Local";

/// Ids of the cards whose cricketers must be downloaded. Each cricketer has two templates, as a batter and as a bowler.
inline constexpr std::array<std::uint32_t, 30> DownloadableCharacterCardIDs{3,  4,  5,  6,  9,  10, 12, 16, 17, 18, 20, 21, 22, 23, 24,
                                                                           26, 27, 28, 30, 33, 34, 36, 39, 41, 42, 44, 45, 46, 48, 99};

Engine::Task<> Initialise();
/// The result contains the names of the catalogues that have an update.
Engine::Task<std::vector<std::string>> CheckForCatalogUpdates();
Engine::Task<> UpdateCatalogs(const std::vector<std::string>& catalogs);
/// Number of bytes left to download. Always 0, because all content is part of the app.
Engine::Task<std::int64_t> GetDownloadSize(const std::string& key);
Engine::Task<Engine::Scene> LoadScene(const std::string& key);
/// Number of stadiums that have a scene. The tables contain more stadiums.
int StadiumCount();
/// The key of a stadium's scene.
inline std::string SceneOf(std::uint32_t stadiumID) { return "Levels/Level_" + std::to_string(stadiumID); }
/// The result contains the keys of all templates with this label.
Engine::Task<std::vector<std::string>> LoadLocations(const std::string& label);
Engine::Task<Ref<Engine::Template>> LoadTemplate(const std::string& key);

/// Called each time an operation fails.
inline std::function<void(const std::string& operation, const Engine::Failure& failure)> ExceptionHandler;

}
