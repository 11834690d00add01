#pragma once
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"

/// Downloads of stadiums and players. Everything ships in `content/`, so a download reads from there. Settings change how downloads behave:
///     script.content.seconds = 3                                   (each load takes that long)
///     script.content.failing = Levels/Level_2 Characters_Remote    (keys and labels whose downloads fail)
///     script.content.catalogs = stadiums                           (catalogues that have changed)
namespace View::ContentSystem {

using Engine::Ref;

/// Labels of players' templates: to be downloaded, and part of the app.
inline constexpr const char *RemoteCharacters = "Characters_Remote", *LocalCharacters = "Characters_Local";

/// Cards whose players must be downloaded, each as a batter and as a bowler.
inline constexpr std::array<std::uint32_t, 30> DownloadableCharacterCardIDs{3,  4,  5,  6,  9,  10, 12, 16, 17, 18, 20, 21, 22, 23, 24,
                                                                           26, 27, 28, 30, 33, 34, 36, 39, 41, 42, 44, 45, 46, 48, 99};

Engine::Task<> Initialise();
/// Results in the names of the catalogues that have changed.
Engine::Task<std::vector<std::string>> CheckForCatalogUpdates();
Engine::Task<> UpdateCatalogs(const std::vector<std::string>& catalogs);
/// Number of bytes left to download. Always 0, because everything ships in `content/`.
Engine::Task<std::int64_t> GetDownloadSize(const std::string& key);
Engine::Task<Engine::Scene> LoadScene(const std::string& key);
/// Number of stadiums that have a scene. The tables contain more.
int StadiumCount();
/// The key of a stadium's scene.
inline std::string SceneOf(std::uint32_t stadiumID) { return "Levels/Level_" + std::to_string(stadiumID); }
/// The keys of all content with a label.
Engine::Task<std::vector<std::string>> LoadLocations(const std::string& label);
Engine::Task<Ref<Engine::Template>> LoadTemplate(const std::string& key);

/// Called for each failure, with the name of the operation.
inline std::function<void(const std::string& operation, const Engine::Failure& failure)> ExceptionHandler;

}
