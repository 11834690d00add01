#pragma once
#include "engine/core/language.h"
#include "engine/ui/text.h"

namespace View {

/// Texts of the game's table in the player's language. `{0}` stands for the first input.
namespace LocalizationHelper {
inline std::string GetLocalizedSmartString(const std::string& key, const std::vector<std::string>& inputs = {}) {
    return Engine::Language::Get(key, inputs);
}
/// The table is always there: the callback has run when this returns.
inline void GetLocalizedString(const std::function<void(const std::string&)>& callback, const std::string& key,
                               const std::vector<std::string>& inputs = {}) {
    callback(GetLocalizedSmartString(key, inputs));
}
}

/// Gets texts from events that a template binds. Every text of ours is shaped as it is drawn, so it hands them on as they are.
class HindiTextFixer final : public Engine::Component {
public:
    void UpdateHindiText(const std::string& text) { _object.Get<Engine::Text>()->SetValue(text); }
};

}
