#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct Stadium;

/// How far the player has come, and the trophies earned at each stadium.
class StadiumsDataModel : public StoredModel {
public:
    int HighestStadiumOrderUnlocked = 1;
    /// One for each stadium of the table; entry i belongs to the stadium with id i + 1.
    std::vector<int> EarnedTrophiesForStadiums;

    /// The order of the highest stadium that the player has unlocked: it decides boxes, prices and rewards everywhere.
    static int PlayerLevel();

    StadiumsDataModel();
    int Version() const override { return 1; }
    std::string DataModelName() const override { return "stadiums"; }
    void Deserialise(IDeserialiser& deserialiser) override;

    int GetTrophiesForStadium(std::uint32_t stadiumID) const { return EarnedTrophiesForStadiums.at(stadiumID - 1); }
    /// The stake at match entry. Gives the trophies taken.
    int RemoveLossTrophiesForStadium(const Stadium& stadium);
    /// After a win: the stake comes back and the win's trophies are added, up to the stadium's cap. Gives what came beyond the stake.
    int AddVictoryTrophiesForStadium(const Stadium& stadium, int trophiesSpent);
    void ReplaceTrophiesSpent(std::uint32_t stadiumID, int amount) { EarnedTrophiesForStadiums.at(stadiumID - 1) += amount; }
    /// Unlocks what the wallet's trophies reach, and has it revealed.
    void WasStadiumUnlocked();
    static int GetMaxPossibleTrophies();
    void ResetStadiums();
    std::string ToString() const;
    static Ref<StadiumsDataModel> CreateExampleDataModel();

private:
    void Fields(StoredFields& fields) override;
};

}
