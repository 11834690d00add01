#include "host/other_edition.h"
#include "engine/core/files.h"
#include "engine/core/settings.h"
#include "engine/render/painter.h"
#include "host/sheet.h"
#include "logic/core/edition_settings.h"
#include <chrono>
#include <filesystem>
#include <thread>
#include <unistd.h>

namespace Host {

using namespace Engine;
using Logic::EditionSettings::Which;
namespace fs = std::filesystem;

namespace {

// `BetweenLooks`: time between two checks for a link while the game runs. `LongestAway`: a run without a window continues after this time, because no
// user can return to it
constexpr std::chrono::seconds BetweenLooks(1), LongestAway(10);
constexpr std::chrono::minutes LinkLives(1); // older links are ignored, because they were for a run that never started

bool exists() { return Config::Get("phone.other_edition") == "yes"; }

/// The file with a link for an edition. Only this user can read its folder, because a link may contain a player's id.
fs::path letterTo(Which edition) {
    const auto folder = fs::temp_directory_path() / ("wendrock-links-" + std::to_string(getuid()));
    if (fs::create_directory(folder)) fs::permissions(folder, fs::perms::owner_all);
    const std::string scheme = Logic::EditionSettings::LinkScheme(edition);
    return folder / scheme.substr(0, scheme.find(':'));
}

std::optional<std::string> take() {
    const auto letter = letterTo(Which::Running);
    std::error_code none;
    const auto written = fs::last_write_time(letter, none);
    if (none) return {};
    const auto link = Files::ReadText(letter.string());
    fs::remove(letter, none);
    return fs::file_time_type::clock::now() - written < LinkLives ? std::optional(link) : std::nullopt;
}

/// Pauses this app while the other edition is in the foreground.
void standStill() {
    const auto start = std::chrono::steady_clock::now();
    std::optional<std::string> link;
    const auto isOver = [&] { return (link = take()) || App::IsQuitting(); };
    if (Render::Current() && Render::Current()->HasWindow()) {
        Sheet{"The other edition is open", {"This edition waits for a link, or until you continue."}, {"Continue"}}.Ask(isOver);
    } else {
        App::Pause(true);
        while (!isOver() && std::chrono::steady_clock::now() - start < LongestAway) std::this_thread::sleep_for(std::chrono::milliseconds(100));
        App::Pause(false);
    }
    if (link) App::OpenLink(*link);
}

}

bool OtherEdition::IsInstalled(const std::string& appId) { return exists() && appId == Logic::EditionSettings::ApplicationID(Which::Other); }

bool OtherEdition::Open(const std::string& link) {
    if (!exists() || !link.starts_with(Logic::EditionSettings::LinkScheme(Which::Other))) return false;
    Files::Write(letterTo(Which::Other).string(), ToBytes(link));
    App::Post(standStill); // pauses the app after this frame, because the frame must end first
    return true;
}

void OtherEdition::ReadLinks() {
    static std::chrono::steady_clock::time_point next;
    if (!exists() || std::chrono::steady_clock::now() < next) return;
    static const Ref<void> pace = App::KeepRealTime(); // in real time from now on, because the two editions may wait for each other
    next = std::chrono::steady_clock::now() + BetweenLooks;
    if (const auto link = take()) App::OpenLink(*link);
}

}
