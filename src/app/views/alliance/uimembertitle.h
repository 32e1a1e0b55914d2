#pragma once
#include "app/views/alliance/uiflag.h"
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "record/names/alliance.h"

// Header of the alliance screen for members: flag, names, growth and notice.
class UIMemberTitle final : public ViewBase {
  public:
    void onUpdate(const PtrTo<record::guild>& alliance);

  private:
    void onCreate(CallArgs args) override;

    Member<engine::Node> ndFlag{*this, "ndFlag"};
    Member<engine::Text> lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"}, lbMembers{*this, "lbMembers"},
        lbExp{*this, "lbExp"}, lbNotice{*this, "lbNotice"};
    Member<engine::LoadingBar> barExp{*this, "barExp"};
    Member<engine::Widget> btNotice{*this, "btNotice"};
    std::shared_ptr<UIFlag> flag_;
};
