#include "app/controls/keepcurrent.h"
#include "base/format.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

// Four currencies in one line.
class UIResourceInfo final : public ViewBase {
    Member<engine::Text> coin{*this, "labelCoin"}, gold{*this, "labelGold"}, wood{*this, "labelWood"},
        stone{*this, "labelStone"};

    void onCreate(CallArgs) override { UpdateData(); }

    void UpdateData() {
        const KeepCurrent kept(*this, [this] { UpdateData(); });
        const RecordPtr player = OneRecord("player");
        if (!player) return;
        coin->SetText(base::NumberText(player->Number("coin")));
        gold->SetText(base::NumberText(player->Number("gold")));
        wood->SetText(base::NumberText(player->Number("wood")));
        stone->SetText(base::NumberText(player->Number("stone")));
    }

    // Where coins fly to: the point of a currency's label on the screen, nil for other names.
    script::Value GetResDestPos(std::string currency) const {
        const std::map<std::string, const Node*> labels{
            {"coin", &*coin}, {"gold", &*gold}, {"wood", &*wood}, {"stone", &*stone}};
        const auto label = labels.find(currency);
        if (label == labels.end()) return {};
        const Vec2 point = label->second->ToWorld({});
        return script::Table::New({{"x", point.x}, {"y", point.y}});
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"UpdateData", script::Method<&UIResourceInfo::UpdateData>},
             {"GetResDestPos", script::Method<&UIResourceInfo::GetResDestPos>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass resourceInfoView{
    "worldmap.uiresourceinfo", {.layout = "ui/uiresourceinfo.csb", .autoLayout = true}, Make<UIResourceInfo>};

}  // namespace
