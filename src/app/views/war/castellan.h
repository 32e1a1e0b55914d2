// The castellan of a big city: a player who has won the seat for some hours. While there is none, the
// garrison holds it.
#pragma once
#include "app/views/hero/uiherohead.h"
#include "base/kept.h"
#include "engine/button.h"
#include "record/warmap.h"
#include "rules/records/records.h"

class CastellanSeat {
  public:
    explicit CastellanSeat(int64_t city);
    const PtrTo<record::warcastellan>& Holder() const { return holder_; }  // null while the seat is vacant
    bool IsOwn() const { return holder_ && holder_->armyPlayerId() == PlayerId(); }
    int64_t ProtectedUntil() const;
    // {tmplId, level, star} of the hero who leads the defence; null if there is none.
    script::Table Hero() const;

    std::vector<script::Table> Defenders() const;  // in the format of battles

  private:
    int64_t city_;
    PtrTo<record::warcastellan> holder_;
};

// Shows who holds the seat, and until when. `noTime` is shown while the seat is vacant.
void ShowSeat(const CastellanSeat& seat, engine::Text& name, engine::Text& time, engine::Node& noTime);

// A player can only hold one seat. Asks players who hold another one whether to give it up.
void ConfirmChallenge(int64_t city, Kept<void()> challenge);
// Sends the challenge with all teams, or with `teams` in this order. The player waits for the result.
void Challenge(int64_t city, const script::Table& defender, const std::vector<int64_t>& teams = {});

// The part of a panel that shows the seat.
class CastellanBlock {
  public:
    explicit CastellanBlock(Scope& panel);
    // `incomeColumn` of the city's table row holds the castellan's income.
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
