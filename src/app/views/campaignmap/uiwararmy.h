// Marker for armies marching on the war map's roads: "campaignmap.uiwararmy" (side bar
// or nil, layer for lines, the map). Armies that arrive together share a marker. At most
// one marker is open and shows the army's owner and route.
#pragma once
#include "app/views/campaignmap/maplabels.h"
#include "engine/panel.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"
#include "rules/war/warmapconfig.h"

class CampaignMap;
class LinePrint;

struct WarArmyInfo {
    PtrsTo<record::wararmy> data;  // the first army determines the time
    int64_t moveEndTime = 0;
    double moveTime = 1;  // seconds for the whole road
    base::Vec2 from, to;
};

void ShowWarFigure(engine::Node& slot, const record::wararmy* army, const char* stance, base::Vec2 direction);

class UIWarArmy final : public ViewBase, public LabelOwner {
  public:
    // Event that is dispatched when `showArmy` changes.
    static constexpr const char* CHANGE = "UIWarArmyChange";
    static int64_t GetCurrentShowArmyId();  // 0 if none is shown

    void pushArmy(const WarArmyInfo& info);
    size_t popArmy(int64_t army);  // returns the number of remaining armies
    void ShowArmy(const PtrTo<record::wararmy>& army);
    void doClose();
    void UpdateScale(float cameraScale);
    engine::Rect ShowLabels(LabelLevel most) override;
    const script::Methods* ScriptMethods() const override;
    std::string unionKey;

  protected:
    void onCreate(CallArgs args) override;

  private:
    void ToggleOpen();
    void Open(const PtrTo<record::wararmy>& army);
    void onUpdate();
    void onUpdatePos();
    void ShowRoute();
    void ShowHead();
    bool UsesSideBar() const;
    std::string RouteKey() const;

    Members<Node> ndArmy{*this, "ndArmy"};
    Member<engine::Widget> lyBg{*this, "lyBg"};
    Member<Node> lyHint{*this, "lyHint"};
    Maybe<Node> ndTime{*this, "ndTime"};
    Member<engine::Text> lbName{*this, "lbName"}, lbToCityName{*this, "lbToCityName"},
        lbTime{*this, "lbTime"}, lbArmyAmt{*this, "lbArmyAmt"};

    engine::NodePtr armySideBar, nodeLine;
    CampaignMap* uiWarMap = nullptr;
    WarArmyInfo armyInfo;
    PtrTo<record::wararmy> showArmy;  // the shown army, null while the marker is closed
    std::string routes;  // routes of its armies at the last update
    std::vector<std::shared_ptr<LinePrint>> lineList;
    std::vector<base::Vec2> slots;
};
