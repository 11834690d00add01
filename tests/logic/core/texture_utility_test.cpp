/*
 * Checks how encoded images are recognised and decoded, and how values of the spreadsheet tables
 * are looked up. The two image checks accept different formats, so each sample states the result
 * of both.
 */
#include "logic/core/texture_utility.h"
#include "logic/meta/spread_sheet_data.h"
#include <gtest/gtest.h>

using namespace Logic;
using Engine::Bytes;

TEST(TextureUtility, ImageFormatsAndIncompleteFilesAreRecognised) {
    // Two pixels of four bytes each make the 8 bytes.
    const Bytes png = Engine::Texture(2, 1, Bytes(8, 200)).ToPng();
    struct Case {
        const char* What;
        Bytes Data;
        bool Downloaded, File;
    };
    // `IsDataAValidTexture` accepts the JFIF JPEG even without its end marker FF D9, which
    // `IsValidImageFile` demands. In turn, the latter accepts the Exif, GIF and BMP samples that
    // the former rejects.
    const Case cases[] = {
        {"PNG", png, true, true},
        {"truncated PNG signature", {0x89, 0x50}, false, false},
        {"JPEG with a JFIF header", {0xFF, 0xD8, 0xFF, 0xE0, 0, 0x10, 0x4A, 0x46, 0x49, 0x46, 0xFF, 0xD9}, true, true},
        {"truncated JPEG with a JFIF header", {0xFF, 0xD8, 0xFF, 0xE0, 0, 0x10, 0x4A, 0x46, 0x49, 0x46, 0xFF}, true, false},
        {"JPEG with an Exif header", {0xFF, 0xD8, 0xFF, 0xE1, 0, 0xFF, 0xD9}, false, true},
        {"GIF", {'G', 'I', 'F', '8', '9', 'a', 0}, false, true},
        {"BMP", {'B', 'M'}, false, true},
        {"one byte", {0xFF}, false, false},
        {"no data", {}, false, false},
    };
    for (const auto& [what, data, downloaded, file] : cases) {
        EXPECT_EQ(TextureUtility::IsDataAValidTexture(data), downloaded) << what;
        EXPECT_EQ(TextureUtility::IsValidImageFile(data), file) << what;
    }
    const auto sprite = TextureUtility::SpriteFromEncodedPNG(png);
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->Size, Engine::Vector2(2, 1));
    // Data that can't be decoded gives null instead of an exception.
    EXPECT_FALSE(TextureUtility::SpriteFromEncodedPNG({1, 2, 3}));
}

TEST(SpreadSheetData, RowsAreFoundByName) {
    EXPECT_EQ(AdPlacementUtility::GetPlacmentString(AdPlacementTypes::DisplayAdvertising), "display_advertising");
    EXPECT_EQ(AdPlacementUtility::GetPlacmentString(AdPlacementTypes::TestInterstitial), "video");
    EXPECT_EQ(SpreadSheetDataHelper::GetConstantsData("DailyRewardsPerDay"), "10");
    // The lookup is case-sensitive, and an unknown name throws.
    EXPECT_ANY_THROW(SpreadSheetDataHelper::GetConstantsData("dailyrewardsperday"));
}
