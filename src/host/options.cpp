/*
 * Turns the words of the command line into an `Options` value by means of one table, whose entries
 * pair a name with a function that checks and stores the value. `Options::Read` looks up each
 * option, passes the word after it to the entry's `Take`, and collects the messages that come
 * back. Conditions between options are tested after the loop, so the order of the words doesn't
 * matter to them. `Options::Help` prints the same table, so a new entry is parsed and listed at
 * once.
 */
#include "host/options.h"
#include "engine/core/text.h"
#include "host/shows/show.h"
#include "view/core/content_system.h"
#include <fmt/format.h>
#include <functional>
#include <stdexcept>

namespace Host {

namespace {

// `Value` must be "" and not null for an option without a value, because `Read` and `Help` look at
// its first character.
struct Option {
    const char *Name, *Value, *About; // `Value` empty: the option has no value
    /// Stores the value. Returns what the option expects if the value doesn't fit, else null.
    std::function<const char*(Options&, const std::string&)> Take;
};

const char* takeSize(Options& options, const std::string& text) {
    const auto parts = Engine::Split(text, 'x');
    // Text without exactly one x, such as 1280 or 1x2x3, leaves `width` empty, and `height` is
    // then empty too. Testing `height` alone therefore covers both numbers.
    const auto width = parts.size() == 2 ? Engine::ParseInt(parts[0]) : std::nullopt, height = width ? Engine::ParseInt(parts[1]) : std::nullopt;
    if (!height || !CanDraw(static_cast<double>(*width), static_cast<double>(*height))) return "a size such as 1280x720";
    options.Size = {static_cast<float>(*width), static_cast<float>(*height)};
    return nullptr;
}

// Serves both `Seconds`, an optional, and `Every` and `From`, which are plain numbers: the
// assignment in the lambda works for either type.
template <class T> auto seconds(T Options::*member) {
    return [member](Options& options, const std::string& text) -> const char* {
        const auto value = Engine::ParseDouble(text);
        if (!value || !(*value > 0) || *value > 1e9) return "a number of seconds above 0"; // `!(x > 0)` instead of `x <= 0` rejects NaN
        options.*member = *value;
        return nullptr;
    };
}

/// Returns false if the text isn't a number from 1 to `most`.
bool readNumber(int& to, const std::string& text, int most) {
    // The range is tested before the cast to int, so the cast can't change the value. If the text
    // doesn't fit, `to` keeps its old value.
    const auto value = Engine::ParseInt(text);
    if (!value || *value < 1 || *value > most) return false;
    to = static_cast<int>(*value);
    return true;
}

auto number(int Options::*member) {
    return [member](Options& options, const std::string& text) {
        return readNumber(options.*member, text, 1'000'000'000) ? nullptr : "a number from 1 to 1000000000";
    };
}

template <class T> auto into(T Options::*member) {
    return [member](Options& options, const std::string& text) -> const char* {
        // An option without a value gets an empty text from `Read`, so its presence alone sets the
        // bool. `if constexpr` is needed because a string can't be assigned to a bool.
        if constexpr (std::is_same_v<T, bool>)
            options.*member = true;
        else
            options.*member = text;
        return nullptr;
    };
}

// Built at the first call and shared afterwards. `Read` relies on this: it compares an iterator
// from one call with `end()` from another, which is valid only within the same vector.
const std::vector<Option>& all() {
    static const std::vector<Option> options = {
        {"--show", "NAME", "shows a small scene instead of the game; the names are listed below", into(&Options::Show)},
        {"--open", "NAME[:STATE]", "opens a screen or pop-up and skips the tutorial; times count from that moment. An unknown name prints all names",
         into(&Options::Open)},
        {"--headless", "", "runs without a window, as fast as possible; draws only if images are written", into(&Options::IsHeadless)},
        {"--seconds", "N", "ends after N seconds of game time", seconds(&Options::Seconds)},
        {"--picture", "FILE", "draws without a window, and writes the last frame as PNG", into(&Options::Picture)},
        {"--every", "SECONDS", "writes an image every SECONDS instead of the last frame; the file names contain the time", seconds(&Options::Every)},
        {"--from", "SECONDS", "time of the first image written by --every", seconds(&Options::From)},
        {"--sound", "FILE", "records the sound of a run without a window as WAV", into(&Options::Sound)},
        {"--do", "FILE", "presses, drags and types at given times; src/host/touch_script.h lists the commands", into(&Options::Do)},
        {"--robot", "MS",
         "a robot plays matches, with taps that vary by MS milliseconds, and prints a line for each match. It uses your own saves, unless --data, "
         "--open, --show or --stadium is given",
         [](Options& o, const std::string& text) {
             // Stored before it is tested, which has no effect outside, because `Read` throws if a
             // message comes back. Unlike the options in seconds, 0 is accepted.
             o.Robot = Engine::ParseDouble(text);
             return o.Robot && *o.Robot >= 0 ? nullptr : "a number of milliseconds, such as 40";
         }},
        {"--event", "", "the robot plays the current event instead of matches, with a new ticket for each attempt", into(&Options::PlaysEvent)},
        {"--chores", "", "between matches the robot also opens bags, upgrades cards, and visits shop and events; prints a summary at the end",
         into(&Options::DoesChores)},
        {"--matches", "N", "the robot ends after N matches", number(&Options::Matches)},
        {"--stadium", "N",
         "the robot's first match is at stadium N; later it chooses the stadiums. It gets coins for many entries, skips the tutorial, and "
         "unless --data is given, plays as a new player created for this run",
         [](Options& o, const std::string& text) {
             // Static, because the caller gets a pointer into this text and reads it after the
             // lambda has returned.
             static const auto wanted = "a number from 1 to " + std::to_string(View::ContentSystem::StadiumCount());
             return readNumber(o.Stadium, text, View::ContentSystem::StadiumCount()) ? nullptr : wanted.c_str();
         }},
        {"--seed", "N", "uses another sequence of random numbers; the default is 1, so runs are repeatable. No effect in a window",
         number(&Options::Seed)},
        {"--frames", "N", "frames per second, such as 20 for an overheated phone", number(&Options::Frames)},
        {"--size", "WxH", "size of the window or the image, in pixels", takeSize},
        {"--language", "en|hi", "language of all texts",
         [](Options& o, const std::string& text) {
             o.Language = text;
             return text == "en" || text == "hi" ? nullptr : "en or hi";
         }},
        {"--clock", "TIME", "starts at this local time, such as 2025-09-01T18:30",
         [](Options& o, const std::string& text) {
             o.Clock = Engine::DateTime::Parse(text, "yyyy-MM-ddTHH:mm");
             return o.Clock ? nullptr : "a time such as 2025-09-01T18:30";
         }},
        {"--log", "", "prints each step that the game logs, with its time in seconds, to standard error", into(&Options::WritesLog)},
        {"--data", "FOLDER", "folder for saves; the default is the folder saves, or with --open, --show or --stadium, a new player",
         into(&Options::Data)},
        {"--set", "KEY=VALUE", "changes a setting of the folder config for this run, such as script.web_service=down",
         [](Options& o, const std::string& text) -> const char* {
             // Splits at the first equals sign, so a=b=c sets a to b=c, and a= gives an empty
             // value. Repeated options add up in `Settings`, in their order.
             const auto sign = text.find('=');
             if (sign == 0 || sign == text.npos) return "a setting such as app.version=1.2.9";
             o.Settings.emplace_back(text.substr(0, sign), text.substr(sign + 1));
             return nullptr;
         }},
        {"--partner", "", "the partner's edition", into(&Options::IsPartner)},
        {"--store", "", "the app store's version, without developer menus", into(&Options::IsStoreBuild)},
        {"--help", "", "prints this list", into(&Options::WantsHelp)},
    };
    return options;
}

std::string showsText() {
    std::string text;
    for (const auto& [name, show] : Show::All())
        if (!show.About.empty()) text += fmt::format("  {:15} {}\n", name, show.About);
    return text;
}

}

Options Options::Read(const std::vector<std::string>& words) {
    Options options;
    std::string faults;
    for (std::size_t i = 0; i < words.size(); ++i) {
        // The whole word must match, so --seed=5 is an unknown option. The word after an unknown
        // option is looked up as an option too: --colour red gives two messages.
        const auto option = std::ranges::find(all(), words[i], &Option::Name);
        if (option == all().end()) {
            faults += "There is no option " + words[i] + "\n";
        } else if (*option->Value && i + 1 == words.size()) {
            faults += words[i] + " needs " + option->Value + "\n";
        } else {
            // Moves on to the value, so the loop doesn't look it up as an option. The branch above
            // has made sure that this word exists.
            const std::string value = *option->Value ? words[++i] : "";
            if (const char* wanted = option->Take(options, value))
                faults += std::string(option->Name) + " needs " + wanted + ", not \"" + value + "\"\n";
        }
    }
    if (options.Every > 0 && options.Picture.empty()) faults += "--every needs --picture\n";
    if (options.From > 0 && options.Every <= 0) faults += "--from needs --every\n";
    // A rejected --matches or --stadium leaves its number unchanged, normally 0, so it adds no
    // second message here.
    const std::pair<const char*, bool> ofRobot[] = {
        {"--event", options.PlaysEvent}, {"--chores", options.DoesChores}, {"--matches", options.Matches > 0}, {"--stadium", options.Stadium > 0}};
    // `options.Robot` is tested for being present, not for its value, so --robot 0 counts as
    // given.
    for (const auto& [name, isGiven] : ofRobot)
        if (isGiven && (!options.Robot || !options.Show.empty())) faults += std::string(name) + " needs --robot, and works only without --show\n";
    if (!options.Show.empty() && !Show::Exists(options.Show)) faults += "There is no show " + options.Show + ". There are:\n" + showsText();
    if (!faults.empty()) throw std::invalid_argument(faults + "./play --help lists the options");
    return options;
}

std::string Options::Help() {
    std::string text = "usage: ./play [OPTION]...\n\n";
    for (const Option& option : all()) {
        // The longest entry, --open NAME[:STATE], has 6 + 1 + 12 = 19 characters and exactly fills
        // the column below. A longer one would shift its description to the right.
        const std::string left = std::string(option.Name) + (*option.Value ? " " : "") + option.Value;
        text += fmt::format("  {:19} {}\n", left, option.About);
    }
    return text + "\nshows (or a template, such as Menus/LoadingScreen):\n" + showsText();
}

}
