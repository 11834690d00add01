#pragma once
#include "view/game/cricketers/cricketer.h"

namespace View {

/// Attaches its object to a cricketer's hand or to the blade of his bat.
class HeldPart final : public Engine::Component {
public:
    enum class At { Hand, Blade };

private:
    void OnCreate() override { OnLateFrame(); }
    void OnLateFrame() override;

    Engine::Field<Engine::Handle<Cricketer>> _figure{this, "Figure"};
    Engine::Field<At> _at{this, "At", At::Hand};
};

}

NAMES_OF(View::HeldPart::At, {View::HeldPart::At::Hand, "Hand"}, {View::HeldPart::At::Blade, "Blade"});
