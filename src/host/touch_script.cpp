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
#include "host/pictures.h"
#include <iostream>

namespace Host {

using namespace Engine;

static void touch(int finger, std::optional<Vector2> place) {
    const auto& touches = Input::Touches();
    const auto last = std::ranges::find_if(touches, [&](const Touch& one) { return one.Finger == finger && one.Phase != TouchPhase::Ended; });
    if (place) return Input::TouchAt(*place, last == touches.end() ? TouchPhase::Began : TouchPhase::Moved, finger);
    if (last != touches.end()) Input::TouchAt(last->Position, TouchPhase::Ended, finger);
}

/// Presses random buttons, often before the last press has had an effect. Sometimes drags, keeps a finger down, touches places without a button,
/// presses the back key, or leaves the app for a moment.
static void stray(int count) {
    static std::mt19937 chance{Hand::Seed};
    const auto below = [](int end) { return std::uniform_int_distribution(0, end - 1)(chance); };
    const auto wait = [](int frames) {
        for (; frames > 0 && !App::IsQuitting(); --frames) App::Step(1 / 60.f);
    };
    while (count > 0 && !App::IsQuitting()) {
        const auto size = Display().Size;
        const Vector2 place{size.X * static_cast<float>(below(1000)) / 1000, size.Y * static_cast<float>(below(1000)) / 1000};
        auto button = Ui::At(place);
        while (button && !button.Get<Button>()) button = button.Parent();
        if (!button && below(20) > 0) continue;
        --count;
        if (const int other = below(60); other == 0) {
            std::cout << "back" << std::endl;
            Input::Press(Key::Back);
        } else if (other == 1) {
            std::cout << "away" << std::endl;
            App::Pause(true);
            App::Pause(false);
        } else {
            const int finger = below(8) == 0; // 0 or 1; finger 1 may stay down
            const int frames = below(4) == 0 ? 1 + below(12) : 0;
            const Vector2 way{static_cast<float>(below(81) - 40), static_cast<float>(below(81) - 40)};
            std::cout << (button ? button.Path() : "field") << (frames ? " dragged" : "") << std::endl;
            for (int i = 0; i <= frames; ++i) {
                touch(finger, place + way * static_cast<float>(i));
                wait(1);
            }
            if (finger == 0 || below(2) == 0) touch(finger, {});
        }
        wait(below(3) == 0 ? 1 + below(6) : below(90));
    }
}

/// Reads the arguments of a command. Names can contain spaces, so the numbers of a drag are the last two words. For `type` and `set`, the text begins
/// after the first space.
bool TouchScript::read(Step& step, const std::string& rest) {
    if (step.What == "back" || step.What == "away" || step.What == "f1" || step.What == "read" || step.What == "contrast") return rest.empty();
    if (rest.empty()) return false;
    step.Path = rest;
    if (step.What == "press" || step.What == "picture") return true;
    if (step.What == "stray" || step.What == "lift") return ParseInt(rest).has_value();
    auto words = Split(rest, ' ');
    if (step.What == "type" || step.What == "set") {
        step.Path = words[0];
        step.Text = Trim(rest.substr(words[0].size()));
        return true;
    }
    if (words.size() < (step.What == "size" ? 2 : 3) || (step.What != "size" && step.What != "drag" && step.What != "finger")) return false;
    const auto x = ParseDouble(words[words.size() - 2]), y = ParseDouble(words.back());
    words.resize(words.size() - 2);
    step.Path = Join(words, " ");
    step.X = static_cast<float>(x.value_or(0));
    step.Y = static_cast<float>(y.value_or(0));
    if (step.What == "finger" && !ParseInt(step.Path)) return false;
    return x && y && (step.What != "size" || (step.X >= 16 && step.Y >= 16));
}

TouchScript::TouchScript(const std::string& text, const std::string& fileName) : _file(fileName) {
    std::string faults;
    int number = 0;
    for (const std::string& written : Split(text, '\n')) {
        ++number;
        const std::string line = Trim(written);
        if (line.empty() || line[0] == '#') continue;
        const std::size_t afterTime = line.find(' ');
        const std::string rest = afterTime == std::string::npos ? "" : Trim(line.substr(afterTime));
        const auto time = ParseDouble(line.substr(0, afterTime));
        Step step;
        step.Time = time.value_or(0);
        step.Line = number;
        step.What = rest.substr(0, rest.find(' '));
        if (!time || !read(step, Trim(rest.substr(step.What.size()))))
            faults += fileName + ":" + std::to_string(number) + ": can't read \"" + line + "\"\n";
        _steps.push_back(std::move(step));
    }
    if (!faults.empty()) throw std::invalid_argument(faults);
    std::stable_sort(_steps.begin(), _steps.end(), [](const Step& a, const Step& b) { return a.Time < b.Time; });
}

bool TouchScript::WritesPictures() const {
    return std::any_of(_steps.begin(), _steps.end(), [](const Step& step) { return step.What == "picture"; });
}

bool TouchScript::Do(double now) {
    bool isDone = true;
    while (_next < _steps.size() && _steps[_next].Time <= now) isDone &= take(_steps[_next++]);
    return isDone;
}

bool TouchScript::take(const Step& step) const {
    Ui::Outcome outcome{true, {}};
    if (step.What == "press") outcome = Ui::Press(step.Path);
    if (step.What == "drag") outcome = Ui::Drag(step.Path, {step.X, step.Y});
    if (step.What == "finger") touch(static_cast<int>(*ParseInt(step.Path)), Vector2{step.X, step.Y});
    if (step.What == "lift") touch(static_cast<int>(*ParseInt(step.Path)), {});
    if (step.What == "type") outcome = Ui::Type(step.Path, step.Text);
    if (step.What == "set") Config::Set(step.Path, step.Text);
    if (step.What == "back") Input::Press(Key::Back);
    if (step.What == "away") {
        App::Pause(true);
        App::Pause(false);
    }
    if (step.What == "f1") Input::Press(Key::DevMenu);
    if (step.What == "stray") stray(static_cast<int>(*ParseInt(step.Path)));
    if (step.What == "read") std::cout << Ui::Read() << std::flush;
    if (step.What == "contrast") std::cout << FaintTexts() << std::flush;
    if (step.What == "picture") WritePicture(step.Path);
    if (step.What == "size") Display().Size = {step.X, step.Y};
    if (!outcome) std::cerr << _file << ":" << step.Line << ": " << outcome.InTheWay << "\n";
    return outcome.Done;
}

}
