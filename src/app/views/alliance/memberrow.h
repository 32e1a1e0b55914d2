// A row of a member list, for the player's own alliance and for others.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/alliance.h"
#include "rules/records/record.h"

class MemberRow : public ViewBase {
  public:
    virtual void onUpdate(const PtrTo<record::guildmember>& member, int64_t place);
    engine::Vec2 GetHintPos() const;  // right end of the name, in world coordinates

  protected:
    virtual double Devotion(const record::guildmember& member) const { return member.weekDevote(); }
    void onCreate(CallArgs) override;

  private:
    Member<engine::Node> ndBadge{*this, "ndBadge"}, ndDevote{*this, "ndDevote"};
    Member<engine::Text> lbPlace{*this, "lbPlace"}, lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"},
        lbTitle{*this, "lbTitle"}, lbDevote{*this, "lbDevote"};
};
