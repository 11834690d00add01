/*
 * Checks how a material is read from a text file: its look, its typed values, and the reports
 * about lines that can't be used. `Log` collects console output, so it has to exist before the
 * faulty file is loaded.
 */
#include "engine/core/console.h"
#include "engine/render/material.h"
#include "engine/scene/assets.h"
#include "tests/content_folder.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Log : Listener {
    Log() { On(Console::Written, [this](const LogLine& line) { Text += line.Text; }); }
    std::string Text;
};

}

TEST(Materials, MaterialsAreReadFromFilesAndFaultyLinesAreReported) {
    ASSERT_TRUE(Assets::LoadNow<Material>("Greyed"));
    EXPECT_EQ(Assets::LoadNow<Material>("Greyed")->Look, "Greyed");
    EXPECT_FALSE(Assets::LoadNow<Material>("Nobody"));

    const ContentFolder content;
    content.Write("materials/Led.txt", "Look = Board\n_Colour = #FF0000\n_Tile = 2\n_Brightness = 0.5\n_RingPos = 1 2 3 0\nTextureScale = 4 1\n"
                                       "Shine = 3\n_Flames = much\n");
    Log log;
    const auto led = Assets::LoadNow<Material>("Led");
    ASSERT_TRUE(led);
    EXPECT_EQ(led->Get<Colour>("_Colour"), (Colour{1, 0, 0, 1}));
    EXPECT_EQ(led->Get<int>("_Tile"), 2);
    EXPECT_EQ(led->Number("_Tile"), 2);
    EXPECT_EQ(led->Number("_Brightness"), 0.5f);
    // A value that the file doesn't set yields the fallback passed as the second argument.
    EXPECT_EQ(led->Number("_Absent", 7), 7);
    EXPECT_EQ(led->Get<Vector4>("_RingPos"), (Vector4{1, 2, 3, 0}));
    EXPECT_EQ(led->TextureScale, (Vector2{4, 1}));
    EXPECT_NE(log.Text.find(":7"), std::string::npos) << log.Text;
    EXPECT_NE(log.Text.find(":8"), std::string::npos) << log.Text;
}
