/*
 * Turns the text of a script into a list of timed steps and plays them against the running game.
 * The constructor parses each line with the help of `find`, which looks up the command in a table,
 * and `read`, which splits the arguments as that table entry demands. `Do` then runs the due steps
 * in order of time. The touch commands share the map of fingers that are down, so a finger put
 * down by one step can be moved or lifted by a later one.
 */
#include "host/touch_script.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "engine/ui/button.h"
#include "engine/ui/ui.h"
#include "host/contrast.h"
#include "host/hand.h"
#include "host/options.h"
#include "host/pictures.h"
#include <iostream>

namespace Host {

using namespace Engine;

using Fingers = std::map<int, Vector2>;

static void touch(Fingers& down, int finger, Vector2 place) {
    Input::TouchAt(place, down.contains(finger) ? TouchPhase::Moved : TouchPhase::Began, finger);
    down[finger] = place;
}

// `extract` removes the finger and hands back its last position, where the touch ends. For a
// finger that isn't down, it returns an empty node, and no event is sent.
static void lift(Fingers& down, int finger) {
    if (const auto last = down.extract(finger)) Input::TouchAt(last.mapped(), TouchPhase::Ended, finger);
}

static void leaveForAMoment() {
    App::Pause(true);
    App::Pause(false);
}

/// Presses random buttons, often before the last press has had an effect. Sometimes drags, keeps a finger down, touches places without a button,
/// presses the back key, or leaves the app for a moment.
static void stray(Fingers& down, int count) {
    // Static, so that a second `stray` command continues the random sequence instead of repeating
    // it.
    static std::mt19937 chance{Hand::Seed};
    const auto below = [](int end) { return std::uniform_int_distribution(0, end - 1)(chance); };
    const auto wait = [](int frames) {
        for (; frames > 0 && !App::IsQuitting(); --frames) App::Step(1 / 60.f);
    };
    while (count > 0 && !App::IsQuitting()) {
        const auto size = Display().Size;
        // `below(1000)` is at most 999, so the place stays inside the screen: with a width of 960,
        // X is at most 959.04.
        const Vector2 place{size.X * static_cast<float>(below(1000)) / 1000, size.Y * static_cast<float>(below(1000)) / 1000};
        // The object at this place can be a child of a button, so this climbs to the nearest
        // ancestor that has a `Button`.
        auto button = Ui::At(place);
        while (button && !button.Get<Button>()) button = button.Parent();
        // Skips 19 of 20 places without a button. They neither use up `count` nor let a frame
        // pass.
        if (!button && below(20) > 0) continue;
        --count;
        if (const int other = below(60); other == 0) {
            std::cout << "back" << std::endl;
            Input::Press(Key::Back);
        } else if (other == 1) {
            std::cout << "away" << std::endl;
            leaveForAMoment();
        } else {
            const int finger = below(8) == 0; // 0 or 1; finger 1 may stay down
            const int frames = below(4) == 0 ? 1 + below(12) : 0;
            const Vector2 way{static_cast<float>(below(81) - 40), static_cast<float>(below(81) - 40)};
            std::cout << (button ? button.Path() : "field") << (frames ? " dragged" : "") << std::endl;
            for (int i = 0; i <= frames; ++i) {
                // `way` is the movement per frame, up to 40 on each axis, so 12 frames can drag up
                // to 480. Round 0 touches `place` itself, which is the whole press when `frames`
                // is 0.
                touch(down, finger, place + way * static_cast<float>(i));
                wait(1);
            }
            // If finger 1 stays in `down`, its next touch is sent as a move instead of a new
            // press.
            if (finger == 0 || below(2) == 0) lift(down, finger);
        }
        wait(below(3) == 0 ? 1 + below(6) : below(90));
    }
}

enum class First { None, Number, Name };
enum class Second { None, Text, Place, Size };

struct TouchScript::Command {
    std::string_view Name;
    First Begins; // the first argument
    Second Ends; // the other arguments
    /// `outcome` is a success, unless the command changes it.
    void (*Do)(const Step& step, Fingers& down, Ui::Outcome& outcome);
};

// The result points into a static table, so steps can keep it for the whole run. It is null for an
// unknown name.
const TouchScript::Command* TouchScript::find(std::string_view name) {
    static const Command all[] = {
        {"press", First::Name, Second::None, [](auto& step, auto&, auto& outcome) { outcome = Ui::Press(step.Name); }},
        {"drag", First::Name, Second::Place, [](auto& step, auto&, auto& outcome) { outcome = Ui::Drag(step.Name, step.Place); }},
        {"type", First::Name, Second::Text, [](auto& step, auto&, auto& outcome) { outcome = Ui::Type(step.Name, step.Text); }},
        {"finger", First::Number, Second::Place, [](auto& step, auto& down, auto&) { touch(down, step.Number, step.Place); }},
        {"lift", First::Number, Second::None, [](auto& step, auto& down, auto&) { lift(down, step.Number); }},
        {"stray", First::Number, Second::None, [](auto& step, auto& down, auto&) { stray(down, step.Number); }},
        {"back", First::None, Second::None, [](auto&...) { Input::Press(Key::Back); }},
        {"f1", First::None, Second::None, [](auto&...) { Input::Press(Key::DevMenu); }},
        {"away", First::None, Second::None, [](auto&...) { leaveForAMoment(); }},
        {"read", First::None, Second::None, [](auto&...) { std::cout << Ui::Read() << std::flush; }},
        {"contrast", First::None, Second::None, [](auto&...) { std::cout << FaintTexts() << std::flush; }},
        {"picture", First::Name, Second::None, [](auto& step, auto&...) { WritePicture(step.Name); }},
        {"size", First::None, Second::Size, [](auto& step, auto&...) { Display().Size = step.Place; }},
        {"set", First::Name, Second::Text, [](auto& step, auto&...) { Config::Set(step.Name, step.Text); }},
    };
    const auto found = std::ranges::find(all, name, &Command::Name);
    return found == std::end(all) ? nullptr : found;
}

/// Returns false if the arguments don't fit the command.
bool TouchScript::read(Step& step, std::string arguments) {
    if (step.What->Ends == Second::Text) { // the text can contain spaces, so it begins after the first space
        const auto name = arguments.substr(0, arguments.find(' '));
        step.Text = Trim(arguments.substr(name.size()));
        arguments = name;
    } else if (step.What->Ends != Second::None) { // names can contain spaces, so the numbers are the last two words
        // For `drag List 0 -300`, `Place` becomes (0, -300) and `List` remains as the name. For
        // `size 960 640`, nothing remains, as the check at the end requires.
        auto words = Split(arguments, ' ');
        if (words.size() < 2) return false;
        const auto x = ParseDouble(words[words.size() - 2]), y = ParseDouble(words.back());
        if (!x || !y || (step.What->Ends == Second::Size && !CanDraw(*x, *y))) return false;
        step.Place = {static_cast<float>(*x), static_cast<float>(*y)};
        words.resize(words.size() - 2);
        arguments = Join(words, " ");
    }
    if (step.What->Begins == First::Number) {
        const auto number = ParseInt(arguments);
        step.Number = static_cast<int>(number.value_or(0));
        return number && std::in_range<int>(*number);
    }
    step.Name = arguments;
    // Rejects both a missing name, as in `press` alone, and surplus words, as in `back now`.
    return arguments.empty() == (step.What->Begins == First::None);
}

TouchScript::TouchScript(const std::string& text, const std::string& fileName) : _file(fileName) {
    std::string faults;
    int number = 0;
    for (const std::string& written : Split(text, '\n')) {
        // Counts empty lines and comments too, so that messages show the line number in the file.
        ++number;
        const std::string line = Trim(written);
        if (line.empty() || line[0] == '#') continue;
        const auto time = ParseDouble(line.substr(0, line.find(' ')));
        const std::string rest = line.find(' ') == line.npos ? "" : Trim(line.substr(line.find(' ')));
        const std::string name = rest.substr(0, rest.find(' '));
        Step step{.Time = time.value_or(0), .Line = number, .What = find(name)};
        // `What` must be checked before `read`, which dereferences it.
        if (!time || !step.What || !read(step, Trim(rest.substr(name.size()))))
            faults += fileName + ":" + std::to_string(number) + ": can't read \"" + line + "\"\n";
        // Invalid steps are added as well, perhaps with a null `What`, but the exception below
        // discards them all.
        _steps.push_back(std::move(step));
    }
    if (!faults.empty()) throw std::invalid_argument(faults);
    // Stable, so that steps with the same time run in the order of the file. `Do` and `LastTime`
    // rely on the sorting.
    std::ranges::stable_sort(_steps, {}, &Step::Time);
}

bool TouchScript::WritesPictures() const {
    return std::ranges::any_of(_steps, [](const Step& step) { return step.What->Name == "picture"; });
}

bool TouchScript::Do(double now) {
    bool isDone = true;
    while (_next < _steps.size() && _steps[_next].Time <= now) {
        // `_next` advances before the command runs, so a failed step isn't tried again.
        const Step& step = _steps[_next++];
        Ui::Outcome outcome;
        step.What->Do(step, _down, outcome);
        if (outcome) continue;
        std::cerr << _file << ":" << step.Line << ": " << outcome.InTheWay << "\n";
        // The remaining due steps still run after a failure; only the result records it.
        isDone = false;
    }
    return isDone;
}

}
