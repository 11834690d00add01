#pragma once
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"

/// Stadiums and players as downloads. Everything ships in `content/`, so a download is a read from there. How it goes can be scripted:
///     script.content.seconds = 3                                   (each load takes that long)
///     script.content.failing = Levels/Level_2 Characters_Remote    (keys and labels that can't be reached)
///     script.content.catalogs = stadiums                           (those with news)
namespace View::ContentSystem {

using Engine::Ref;

/// Labels.
inline constexpr const char *RemoteCharacters = "Characters_Remote", *LocalCharacters = "Characters_Local";

/// The cards whose players are downloads, a batter and a bowler each.
inline constexpr std::array<std::uint32_t, 30> DownloadableCharacterCardIDs{3,  4,  5,  6,  9,  10, 12, 16, 17, 18, 20, 21, 22, 23, 24,
                                                                           26, 27, 28, 30, 33, 34, 36, 39, 41, 42, 44, 45, 46, 48, 99};

Engine::Task<> Initialise();
/// Of catalogues that have changed.
Engine::Task<std::vector<std::string>> CheckForCatalogUpdates();
Engine::Task<> UpdateCatalogs(const std::vector<std::string>& catalogs);
/// Bytes still to fetch: none, all of it is here.
Engine::Task<std::int64_t> GetDownloadSize(const std::string& key);
Engine::Task<Engine::Scene> LoadScene(const std::string& key);
/// How many stadiums have a ground. The tables name more.
int StadiumCount();
/// The key of a stadium's scene.
inline std::string SceneOf(std::uint32_t stadiumID) { return "Levels/Level_" + std::to_string(stadiumID); }
/// The keys of all content with a label.
Engine::Task<std::vector<std::string>> LoadLocations(const std::string& label);
Engine::Task<Ref<Engine::Template>> LoadTemplate(const std::string& key);

/// Hears of each failure, with the name of what was tried.
inline std::function<void(const std::string& operation, const Engine::Failure& failure)> ExceptionHandler;

}
