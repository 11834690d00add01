/*
 * Reads the tables for the appearance and joins them by ID with the tables of the rules.
 * `LoadData` must run before `CombineData`, which looks up each row of the rules in the tables
 * that `LoadData` has filled.
 */
#include "view/data/meta_game_data.h"
#include "generated/meta/built_in_tables.h"
#include "tech/general/log.h"
#include "view/data/unlisted_game_data.h"

namespace View {

// Does not clear the table, so that the rows of both bag tables can go into `_boxGameData`.
template <class T> static void add(MetaGameData::Table<T>& table, const char* name) {
    for (const auto& row : Logic::ReadRows<T>(Generated::Meta::BuiltInTable(name, false))) table.Add(row->ID, row);
}

template <class T, class TData, class TGameData>
static void combine(MetaGameData::Table<T>& combined, const MetaGameData::Table<TData>& rows, const MetaGameData::Table<TGameData>& looks) {
    combined.Clear();
    // The rules decide which rows exist: with rules for the IDs 1 and 2 and looks for 1, 2 and 3,
    // the result has only 1 and 2.
    for (const auto& [id, row] : rows) combined.Add(id, std::make_shared<T>(T{{row, looks.At(id)}}));
}

void MetaGameData::LoadData() {
    const Tech::CodeDiagnostic time("MetaGameData.LoadData");
    _stadiumGameData.Clear();
    _boxGameData.Clear();
    _cardCharacterGameData.Clear();
    add(_stadiumGameData, "Stadiums_Game");
    add(_boxGameData, "Boxes_Game");
    add(_boxGameData, "CampaignBoxes_Game");
    add(_cardCharacterGameData, "CardCharacters_Game");
}

void MetaGameData::CombineData() {
    const Tech::CodeDiagnostic time("MetaGameData.CombineData");
    const auto& tables = *Logic::MetaData::Instance;
    combine(StadiumData, tables.StadiumData, _stadiumGameData);
    combine(BoxesData, tables.Boxes, _boxGameData);
    combine(CardCharacterData, tables.CardCharacterData, _cardCharacterGameData);
}

}
