#pragma once
#include "engine/core/files.h"
#include "engine/scene/assets.h"
#include <filesystem>
#include <unistd.h>

/// An empty temporary folder that replaces the game's content until the object is destroyed.
class ContentFolder {
public:
    ContentFolder() {
        std::filesystem::create_directories(_folder);
        Engine::Assets::SetFolder(_folder.string());
    }
    ContentFolder(const ContentFolder&) = delete;
    ~ContentFolder() {
        Engine::Assets::SetFolder(_before);
        std::filesystem::remove_all(_folder);
    }
    /// `path`: inside the folder, such as "templates/Menus/Shop.txt".
    void Write(const std::string& path, const std::string& text) const { Engine::Files::Write((_folder / path).string(), Engine::ToBytes(text)); }

private:
    const std::string _before = Engine::Assets::Folder();
    const std::filesystem::path _folder = std::filesystem::temp_directory_path() / ("wendrock-content-" + std::to_string(getpid()));
};
