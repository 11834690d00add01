/*
 * Checks at which times a widget starts its sounds, by building it from a small template, stepping
 * the app 16 times by an eighth of a second, noting the frame in which each new audio object is
 * first seen, and comparing these times for several delays, repeats and durations, and with sounds
 * switched off.
 */
#include "logic/data/models/settings_data_model.h"
#include "tests/journeys/game_fixture.h"
#include "view/ui/sound_effect_animation.h"

namespace {

struct Sounds : GameTest {
    /// Returns the times in seconds at which sounds begin within two seconds: "0.125 0.625".
    static std::string hear(const std::string& fields) {
        const auto object =
            Engine::Scenes::Create(Engine::Template::Read("Sound\n  SoundEffectAnimation\n    PlayOnEnabled = yes\n" + fields, "test"));
        std::string times;
        std::uint32_t newest = Tech::Transient::GetNextID();
        for (int frame = 0; frame < 16; ++frame) {
            for (const auto& sound : Tech::Transient::IterateOverTransients<View::Audio>()) {
                // Ids below `newest` belong to sounds that were there before the widget or are
                // already noted, so a sound that lasts several frames is counted once.
                if (sound->ID() < newest) continue;
                newest = sound->ID() + 1;
                times += (times.empty() ? "" : " ") + Engine::ToText(static_cast<float>(frame) / 8);
            }
            Engine::App::Step(0.125f);
        }
        object.Destroy();
        return times;
    }
};

TEST_F(Sounds, AWidgetsSoundsPlayWhenItAppears) {
    StartInMenu();
    const std::string plays = "    NumberOfPlays = 3\n    DelayBetweenPlays = 0.5\n";
    EXPECT_EQ(hear(""), "0.125");
    EXPECT_EQ(hear(plays), "0.125 0.625") << "a sound with `NumberOfPlays` = 3 isn't played twice, 0.5 s apart";
    EXPECT_EQ(hear("    DoDelay = yes\n    DelayDuration = 1\n"), "1.125");
    EXPECT_EQ(hear(plays + "    ForcedAudioDuration = 0.25\n"), "0.125");
    Logic::SavedHere<Logic::SettingsDataModel>()->PlayingSounds = false;
    EXPECT_EQ(hear(plays), "");
}

}
