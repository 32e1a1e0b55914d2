// The castellan of a big city: a player who won the seat for some hours, or nobody. Then the garrison holds
// it.
#pragma once
#include <functional>

#include "app/views/hero/uiherohead.h"
#include "engine/button.h"
#include "rules/records/records.h"

class CastellanSeat {
  public:
    explicit CastellanSeat(int64_t city);
    const RecordPtr& Holder() const { return holder_; }  // null while nobody holds it
    bool IsOwn() const { return holder_ && holder_->Int("armyPlayerId") == PlayerId(); }
    int64_t ProtectedUntil() const;
    script::Table Hero() const;  // {tmplId, level, star} of who leads the defence; no table without any

    std::vector<script::Table> Defenders() const;  // as battles see teams

  private:
    int64_t city_;
    RecordPtr holder_;
};

// Who holds the seat, and until when; the node says that nobody's time runs.
void ShowSeat(const CastellanSeat& seat, engine::Text& name, engine::Text& time, engine::Node& noTime);

// A player has one seat: who holds another one is asked whether he gives it up.
void BeforeChallenge(int64_t city, std::function<void()> challenge);
// Sends it, with all teams or some in their order; the player waits for its outcome.
void Challenge(int64_t city, const script::Table& defender, const std::vector<int64_t>& teams = {});

// What a panel shows of the seat.
class CastellanBlock {
  public:
    explicit CastellanBlock(Scope& panel);
    // The castellan's income stands in that column of the city's row.
    void Start(ViewBase& panel, int64_t city, const char* incomeColumn, int currency);
    engine::Button& Challenge() const { return *btCastellan; }

  private:
    void Show();
    void ShowProtection(const CastellanSeat& seat);

    Member<engine::Node> ndCastellanHead, lyCastellanProtect, lbCastellanTimeEmpty, ndRwdType;
    Member<engine::Text> lbCastellanName, lbCastellanTime, lbCastellanProtectTime, ndRwdVal;
    Member<engine::Button> btCastellan;
    std::shared_ptr<UIHeroHead> head_;
    engine::Node* panel_ = nullptr;
    int64_t city_ = 0;
};
