// Side bar that lists the armies of an open marker with several armies: "campaignmap.uiwararmysidebar".
#pragma once
#include "app/controls/tableviewutil.h"
#include "engine/button.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

class UIWarArmy;

class UIWarArmySideBar final : public ViewBase {
  public:
    void Show(UIWarArmy& marker, const PtrsTo<record::wararmy>& armies);
    void Hide();
    const UIWarArmy* Marker() const { return marker.lock().get(); }

  protected:
    void onCreate(CallArgs args) override;

  private:
    void ShowRows(const ListRows& armies);
    void Fill(Node& view, const record::wararmy& army);
    void ToggleArmy(const PtrTo<record::wararmy>& army);

    Member<engine::Button> btClose{*this, "btClose"};
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<ListView> list;
    std::weak_ptr<UIWarArmy> marker;
};
