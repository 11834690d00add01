#include "devtools/bowling_actions_code_generator.h"
#include "devtools/code_generator.h"
#include "engine/core/app.h"
#include "engine/core/files.h"
#include "engine/core/text.h"
#include "generated/game/bowling_flights.h"
#include "logic/game/ball/flight_edits.h"
#include <sstream>

namespace DevTools::BowlingActionsCodeGenerator {

using Engine::Curve;
using Engine::Join;
using Generated::Game::BowlingFlight;
using Logic::BowlingAction;

namespace {

const BowlingFlight& rowOf(const BowlingAction& action) {
    const auto& rows = Generated::Game::BowlingFlights;
    const auto row = std::ranges::find(rows, action.ID, &BowlingFlight::Key);
    if (row == rows.end()) throw std::invalid_argument("There is no delivery " + std::to_string(action.ID));
    return *row;
}

std::vector<int> fieldsOf(const BowlingAction& action) {
    std::vector<int> values;
    Logic::FlightEdits::EachField(action, [&](const auto& field) { values.push_back(static_cast<int>(field)); });
    return values;
}

/// The shortest text that gives the same number.
std::string number(float value) {
    if (value == 0) return "0";
    char text[32];
    for (int digits = 1; digits < 10; ++digits) {
        std::snprintf(text, sizeof text, "%.*g", digits, static_cast<double>(value));
        if (static_cast<float>(std::strtod(text, nullptr)) == value) break;
    }
    return std::string_view(text).find_first_of(".e") == std::string_view::npos ? text : std::string(text) + "f";
}

std::string curve(const Curve& curve) {
    std::vector<std::string> keys;
    for (const auto& key : curve.Keys) {
        std::vector<std::string> values{number(key.Time), number(key.Value), number(key.InTangent), number(key.OutTangent)};
        if (key.InWeight != 0 || key.OutWeight != 0 || key.Mode != Engine::WeightedMode::None)
            values.insert(values.end(), {number(key.InWeight), number(key.OutWeight), "Engine::WeightedMode::" + Engine::NameOf(key.Mode)});
        keys.push_back("{" + Join(values, ", ") + "}");
    }
    return "{" + Join(keys, ", ") + "}";
}

/// Only what the identifier doesn't say itself.
std::string ownFields(const BowlingAction& action) {
    auto plain = rowOf(action);
    plain.Own.fill(-1);
    const auto told = fieldsOf(Logic::FlightEdits::AsBuilt(plain)), wanted = fieldsOf(action);
    if (told == wanted) return "";
    std::vector<std::string> own;
    for (std::size_t i = 0; i < wanted.size(); ++i) own.push_back(wanted[i] == told[i] ? "-1" : std::to_string(wanted[i]));
    return ", {" + Join(own, ", ") + "}";
}

}

BowlingAction AsBuilt(const BowlingAction& action) { return Logic::FlightEdits::AsBuilt(rowOf(action)); }

bool IsEdited(const BowlingAction& action) {
    const auto built = AsBuilt(action);
    return built.BallYCurve != action.BallYCurve || built.BallXLine != action.BallXLine || fieldsOf(built) != fieldsOf(action);
}

std::string Write(const std::vector<const BowlingAction*>& bowlingActions) {
    std::vector<std::string> curves, rows(bowlingActions.size());
    const auto shared = [&curves](const Curve& one) {
        const auto text = curve(one);
        const auto place = std::ranges::find(curves, text);
        const auto index = place - curves.begin();
        if (place == curves.end()) curves.push_back(text);
        return std::to_string(index);
    };
    const auto own = [&curves](const Curve& one) {
        curves.push_back(curve(one));
        return std::to_string(curves.size() - 1);
    };
    for (const bool writesEdited : {false, true}) // their curves come last
        for (std::size_t i = 0; i < rows.size(); ++i) {
            const BowlingAction& action = *bowlingActions[i];
            const bool isEdited = IsEdited(action) || rowOf(action).IsEdited;
            if (isEdited != writesEdited) continue;
            const auto height = isEdited ? own(action.BallYCurve) : shared(action.BallYCurve);
            const auto sideways = isEdited ? own(action.BallXLine) : shared(action.BallXLine);
            rows[i] = "{" + std::to_string(action.ID) + ", \"" + action.BowlingActionID + "\", \"" + std::string(rowOf(action).Name) + "\", " + height + ", " + sideways +
                      (isEdited ? ", true" + ownFields(action) : "") + "},";
        }

    const auto text = std::make_shared<std::ostringstream>();
    CodeGenerator code(text);
    const auto table = [&code](const std::string& head, const std::vector<std::string>& lines, const char* end) {
        code.WriteLine(head);
        code.WriteOpeningBrace();
        for (const auto& line : lines) code.WriteLine(line, end);
        code.WriteClosingBrace(CodeGenerator::SemiColon);
    };
    code.WriteLine("// Written by tools/make_bowling_flights.py and by `./play --show bowling`. Change it there, not here.");
    code.WriteLine("#include \"generated/game/bowling_flights.h\"");
    code.WriteLine();
    code.WriteNamespace("Generated::Game");
    code.WriteOpeningBrace();
    table("const std::vector<std::vector<FlightKey>> FlightCurves =", curves, ",");
    table("const std::vector<BowlingFlight> BowlingFlights =", rows, "");
    code.WriteClosingBrace();
    code.Dispose();
    return text->str();
}

std::string generatedCodeFilePath() { return Engine::App::HomeFolder() + "/src/generated/game/bowling_flights.cpp"; }
void Generate(const std::vector<const BowlingAction*>& bowlingActions) { Engine::Files::Write(generatedCodeFilePath(), Engine::ToBytes(Write(bowlingActions))); }

}
