// One side's teams as cards in a row. The first team fights. The last card is a spare that comes in when the
// row moves up.
#pragma once
#include "engine/image.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "record/names/battles.h"
#include "rules/records/records.h"

// Returns the "warbattleteam" records of one side by place, from 1.
std::map<int64_t, PtrTo<record::warbattleteam>> TeamsInLine(int64_t cityId, bool defends);

struct TeamCard : Scope {
    Member<engine::Image> imgQuality{*this, "imgQuality"};
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgCha{*this, "imgCha"};
    Member<engine::Text> lbName{*this, "lbName"}, lbPlayerName{*this, "lbPlayerName"};

    void Show(const PtrTo<record::warbattleteam>& team);  // null hides it
};

struct TeamCards : Scope {
    using Teams = std::map<int64_t, PtrTo<record::warbattleteam>>;
    void Show(const Teams& teams);
    void MoveCardsUp(const Teams& teams, double seconds);
    void MarkLoser(double seconds);
    std::string FrontPlayerName() const;
    int64_t tired = 0;  // tiredness of the first team

  private:
    struct CardPosition {
        engine::Vec2 place;
        float scale;
    };
    void StorePositions();

    Members<TeamCard> lyHero{*this, "lyHero"};
    std::vector<TeamCard*> cards_;  // in their present order
    std::vector<CardPosition> positions_;
};
