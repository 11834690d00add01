/*
 * Implements the methods of the table records: translated texts, lookups by level, dates and the
 * value of offers. The text getters pass the raw column to `LocalizationManager` at each call and
 * store nothing. Limited attempts keep their parsed dates after `Setup`, while special offers
 * parse theirs at each check. The value of an offer also depends on other tables and on the
 * player's highest unlocked stadium.
 */
#include "engine/core/clock.h"
#include "logic/core/localization_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/meta/records/bowlers.h"
#include "tech/general/date_time_utility.h"
#include "tech/general/log.h"

namespace Logic {

using Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat;

static std::string translated(const std::string& text) { return LocalizationManager::ExtractTranslation(text); }

std::string Stadium::Name() const { return translated(_Name); }
std::string Stadium::NameInEnglish() const { return LocalizationManager::ExtractTranslation(_Name, "en"); }
std::string Box::BoxName() const { return translated(_BoxName); }
std::string BundleData::BundleTitle() const { return translated(_BundleTitle); }
std::string BundleData::CampaignLabel() const { return translated(_CampaignLabel); }
std::string BundleData::CampaignDesc() const { return translated(_CampaignDesc); }
std::string BundleData::SashMessage() const { return translated(_SashMessage); }
std::string LeagueData::Name() const { return translated(_Name); }
std::string LocalNotificationData::Title() const { return translated(_Title); }
std::string LocalNotificationData::Description() const { return translated(_Description); }
std::string TipData::TipText() const { return translated(_TipText); }
std::string CardCharacter::CardName() const { return translated(_CardName); }
std::string CardCharacter::BattingStyle() const { return translated(_BattingStyle); }
std::string CardCharacter::BowlingStyle() const { return translated(_BowlingStyle); }
std::string CardCharacterCategoryData::Name() const { return translated(_Name); }
std::string CardCharacterCategoryData::TipText() const { return translated(_TipText); }
std::string CampaignLevelsData::Name() const { return translated(_Name); }
std::string LimitedAttemptData::Description() const { return translated(_Description); }

// Returns a reference into `Entries`, so it's valid only while the record lives and the list stays
// unchanged. If a level occurs twice, the first entry counts.
const CardCharacterStatsEntry& CardCharacterStats::GetCardStatForLevel(int level) const {
    const int wanted = level == 99 ? 1 : level;
    for (const auto& entry : Entries)
        if (static_cast<int>(entry.UpgradeLevel) == wanted) return entry;
    throw Tech::WendrockException("CardCharacterStats.GetCardStatForLevel => Unable to find data for level " + std::to_string(level) +
                                  " for card " + std::to_string(ID));
}

// Unlike the stats lookup, this one doesn't replace level 99: without an entry for it, the call
// throws.
const CardCharacterUpgradeEntry& CardCharacterUpgrade::GetCardUpgradeForLevel(int level) const {
    for (const auto& entry : Entries)
        if (static_cast<int>(entry.Level) == level) return entry;
    throw Tech::WendrockException("CardCharacterUpgrade.GetCardUpgradeForLevel => Unable to find data for level " + std::to_string(level) +
                                  " for card " + std::to_string(ID));
}

// Reading a row fills only the strings, so this has to run after `Read` and before the dates are
// used.
void LimitedAttemptData::Setup() {
    PreviewDate = FromDateTimeFormatMetaDataFormat(PreviewDateString);
    StartDate = FromDateTimeFormatMetaDataFormat(StartDateString);
    SoftEndDate = FromDateTimeFormatMetaDataFormat(SoftEndDateString);
    HardEndDate = FromDateTimeFormatMetaDataFormat(HardEndDateString);
}

bool SpecialOfferData::IsForSale() const {
    const auto now = Engine::Clock::UtcNow();
    // Both limits are inclusive, and one reading of the clock serves both comparisons.
    return now >= FromDateTimeFormatMetaDataFormat(StartDateTimeString) && now <= FromDateTimeFormatMetaDataFormat(EndDateTimeString);
}

// Compares the contents, counted in gems, with the price. For a price of 100, a bag worth 50, 100
// gems and coins worth 100 give (250 - 100) / 100 * 100 = 150. Contents worth less than the price
// give a negative result, and fractions are cut off.
int SpecialOfferData::CalculatePercentageForBundleValue() const {
    if (BaseGemsValue == 0) return 0;
    const auto& tables = *MetaData::Instance;
    float bagCost = 0;
    if (KitBagIndex != 0)
        for (const auto& row : tables.AllBoxCurrency)
            if (row->Type == KitBagType && row->StadiumLevelOrder == MetaData::HighestUnlockedStadiumOrder()) {
                // Without a matching row, the bag counts as 0.
                bagCost = static_cast<float>(row->Cost);
                break;
            }
    float coinValue = 0;
    // The first coin pack sets the rate: 100 coins for 50 gems make 200 coins worth 100. The check
    // of the quantity prevents a division by zero, and the casts keep 50 / 100 from becoming 0.
    if (!tables.AllSoftCurrency.empty() && tables.AllSoftCurrency[0]->Quantity > 0) {
        const auto& pack = *tables.AllSoftCurrency[0];
        coinValue = static_cast<float>(pack.Cost) / static_cast<float>(pack.Quantity) * static_cast<float>(SoftCurrency);
    }
    const auto price = static_cast<float>(BaseGemsValue);
    return static_cast<int>((bagCost + static_cast<float>(HardCurrency) + coinValue - price) / price * 100);
}

}
