#pragma once
#include "engine/core/language.h"
#include "engine/ui/text.h"

namespace View {

/// Returns texts in the player's language. The first input replaces `{0}`.
namespace LocalizationHelper {
inline std::string GetLocalizedSmartString(const std::string& key, const std::vector<std::string>& inputs = {}) {
    return Engine::Language::Get(key, inputs);
}
/// Calls `callback` before it returns, because the texts are always loaded.
inline void GetLocalizedString(const std::function<void(const std::string&)>& callback, const std::string& key,
                               const std::vector<std::string>& inputs = {}) {
    callback(GetLocalizedSmartString(key, inputs));
}
}

/// Shows a text. Not used yet: Hindi texts need no correction, because the engine shapes all texts.
class HindiTextFixer final : public Engine::Component {
public:
    void UpdateHindiText(const std::string& text) { _object.Get<Engine::Text>()->SetValue(text); }
};

}
