#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct Stadium;

/// The player's highest stadium, and the trophies earned at each stadium.
class StadiumsDataModel : public StoredModel {
public:
    int HighestStadiumOrderUnlocked = 1;
    /// One entry for each stadium in the table. The entry with index i belongs to the stadium with id i + 1.
    std::vector<int> EarnedTrophiesForStadiums;

    /// Returns the `Order` of the highest stadium that the player has unlocked. Boxes, prices and rewards depend on this stadium.
    static int PlayerLevel();

    StadiumsDataModel();
    int Version() const override { return 1; }
    std::string DataModelName() const override { return "stadiums"; }
    void Deserialise(IDeserialiser& deserialiser) override;

    int GetTrophiesForStadium(std::uint32_t stadiumID) const { return EarnedTrophiesForStadiums.at(stadiumID - 1); }
    /// Takes the trophies that a loss costs. Call it at the start of a match, so that leaving the match doesn't avoid the loss. Returns how many
    /// trophies were taken.
    int RemoveLossTrophiesForStadium(const Stadium& stadium);
    /// Call it after a win. Adds `trophiesSpent`, which were taken at the start of the match, and the trophies for the win, up to the stadium's
    /// maximum. Returns the increase without `trophiesSpent`.
    int AddVictoryTrophiesForStadium(const Stadium& stadium, int trophiesSpent);
    void ReplaceTrophiesSpent(std::uint32_t stadiumID, int amount) { EarnedTrophiesForStadiums.at(stadiumID - 1) += amount; }
    /// Unlocks the stadiums for which the player has enough trophies. The stadium selection screen then presents the new stadium to him.
    void WasStadiumUnlocked();
    static int GetMaxPossibleTrophies();
    void ResetStadiums();
    std::string ToString() const;
    static Ref<StadiumsDataModel> CreateExampleDataModel();

private:
    void Fields(StoredFields& fields) override;
};

}
