/*
 * Turns deliveries into a C++ source file that defines them as a map from ID to `BowlingAction`,
 * and writes it into the source tree. `Generate` saves the text that `Write` builds. `Write`
 * prints the frame of the file and calls the `write` overloads for each delivery and its curves,
 * while the `word` overloads turn single values into C++ literals.
 */
#include "devtools/bowling_actions_code_generator.h"
#include "devtools/code_generator.h"
#include "engine/core/app.h"
#include "engine/core/files.h"
#include "engine/core/text.h"
#include <sstream>

namespace DevTools::BowlingActionsCodeGenerator {

using Logic::BowlingAction;

namespace {

std::string word(bool value) { return value ? "true" : "false"; }
// A float literal needs a point or an exponent before its `f`: "2" becomes "2.0f", because "2f"
// doesn't compile, while "0.5" becomes "0.5f" and "1e-05" becomes "1e-05f".
std::string word(float value) {
    const auto text = Engine::ToText(value);
    return text + (text.find_first_of(".eE") == text.npos ? ".0f" : "f");
}
template <class E> std::string word(const char* type, E value) { return std::string(type) + "::" + Engine::NameOf(value); }

void write(CodeGenerator& code, const std::string& name, const Engine::Curve& curve) {
    code.WriteLine("." + name + " = {");
    code.WriteOpeningBrace();
    for (const auto& key : curve.Keys) {
        std::string numbers;
        // The members are written without names, so their order here must match their order in the
        // type of the curve's keys.
        for (const float value : {key.Time, key.Value, key.InTangent, key.OutTangent, key.InWeight, key.OutWeight}) numbers += word(value) + ", ";
        code.WriteLine("{" + numbers + word("WeightedMode", key.Mode) + "},");
    }
    // Closes the list of keys, then adds the curve's two wrap modes and closes the curve itself.
    code.WriteClosingBrace(", " + word("WrapMode", curve.Before) + ", " + word("WrapMode", curve.After) + "},");
}

void write(CodeGenerator& code, const BowlingAction& action) {
    const auto field = [&code](const char* name, const std::string& value) { code.WriteLine("." + std::string(name) + " = " + value + ","); };
    // The first ID is the key in the map, the second belongs to the delivery. The fields below are
    // designated initializers, which C++ accepts only in the order of their declaration, so keep
    // these calls in that order.
    code.WriteLine("{" + std::to_string(action.ID) + ", {" + std::to_string(action.ID) + ", \"" + action.Name + "\",");
    code.WriteOpeningBrace();
    field("BowlingActionID", "\"" + action.BowlingActionID + "\"");
    field("BattingStrikeZone", "{" + word("BattingStrikeHorizontalZone", action.BattingStrikeZone.horizontalZone) + ", " +
                                   word("BattingStrikeVerticalZone", action.BattingStrikeZone.verticalZone) + "}");
    field("BallType", word("BallType", action.BallType));
    field("BallHand", word("BowlerHand", action.BallHand));
    field("DeliveryApproach", word("BowlerApproach", action.DeliveryApproach));
    field("DeliverySpeed", word("BowlerSpeed", action.DeliverySpeed));
    field("BatterHand", word("BowlerHand", action.BatterHand));
    write(code, "BallYCurve", action.BallYCurve);
    write(code, "BallXLine", action.BallXLine);
    field("CanHitLeft", word(action.CanHitLeft));
    field("CanHitRight", word(action.CanHitRight));
    field("LeaveShotDismissal", word(action.LeaveShotDismissal));
    field("WrongShotDismissal", word(action.WrongShotDismissal));
    // The two extra braces close the delivery and its entry in the map.
    code.WriteClosingBrace("}},");
}

}

std::string Write(const std::vector<const BowlingAction*>& bowlingActions) {
    const auto text = std::make_shared<std::ostringstream>();
    CodeGenerator code(text);
    code.WriteLine("// Written by `./play --show bowling`. Change it there, not here.");
    code.WriteLine("#include \"logic/game/ball/flight_edits.h\"");
    code.WriteLine();
    code.WriteNamespace("Logic::AllBowlingActions");
    code.WriteOpeningBrace();
    for (const char* type : {"WeightedMode", "WrapMode"}) code.WriteUsingStatement("Engine::" + std::string(type));
    code.WriteLine("const std::map<std::int32_t, BowlingAction> BowlingActions =");
    code.WriteOpeningBrace();
    // An empty list is fine: the file then defines an empty map.
    for (const auto* action : bowlingActions) write(code, *action);
    // This brace ends the map's definition and so needs a semicolon. The next one ends the
    // namespace.
    code.WriteClosingBrace(CodeGenerator::SemiColon);
    code.WriteClosingBrace();
    code.Dispose();
    return text->str();
}

std::string generatedCodeFilePath() { return Engine::App::HomeFolder() + "/src/logic/game/ball/all_bowling_actions.cpp"; }
// Replaces the whole file, so a delivery missing from the list loses its saved edits. Callers must
// pass all edited deliveries, not just those on screen.
void Generate(const std::vector<const BowlingAction*>& bowlingActions) {
    Engine::Files::Write(generatedCodeFilePath(), Engine::ToBytes(Write(bowlingActions)));
}
}
