#pragma once
#include "devtools/game_dev_options_logic.h"
#include "devtools/immediate_gui.h"

namespace DevTools {

/// The developer menu in the front end: a grid of buttons that change the player's data and developer settings.
class DevFrontEndMenu final : public Engine::Component {
public:
    void OnCreate() override;
    /// Call it only in a listener of `ImmediateGui::Draw`. Executes the action of a pressed button immediately.
    void DrawDev();
    GuiRect getRect(int column, int row) const;

private:
    GuiRect half(int column, int row, bool isRight) const;
    bool button(int column, int row, const std::string& label) const { return ImmediateGui::Button(getRect(column, row), label); }
    void drawCurrencies();
    void drawStadiums();
    void drawRewards();
    void drawCards();
    void drawOpponents();
    void drawApp();

    float _xSeperation = 0, _ySeperation = 0, _xOffset = 0, _yOffset = 0;
    Engine::Vector2 _buttonSize;
    std::string bowlerText = "0";
};

/// The developer menu in a match or in the tutorial: buttons, and below them the match's messages for developers.
class DevGameMenu final : public Engine::Component {
public:
    void OnCreate() override;
    void OnDestroy() override { _logic->Delete(); }
    void DrawDev();
    void DrawDevLabels() const;

private:
    bool button(const std::string& label);

    float _ySeperation = 0, _ySeperationTextLabels = 0, _xOffset = 0, _yOffset = 0, _fontSize = 0;
    Engine::Vector2 _buttonSize;
    int buttonsY = 0; // number of buttons drawn so far in this frame
    Engine::Ref<GameDevOptionsLogic> _logic;
};

/// F1 opens and closes the developer menu that fits the current section. Not created in store builds.
class DevMenuManager final : public Engine::Component {
public:
    static void Create();
    void OnCreate() override;
    void OnFrame(float seconds) override;

private:
    void draw();

    Engine::Handle<DevFrontEndMenu> _devFrontEndMenu;
    Engine::Handle<DevGameMenu> _devGameMenu;
    Engine::Handle<ImmediateGui> _gui; // created when first shown
    bool _drawMenu = false;
};

}
