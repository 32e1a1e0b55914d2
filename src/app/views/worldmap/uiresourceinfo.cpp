#include "app/controls/keepcurrent.h"
#include "base/format.h"
#include "engine/standin.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/player.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

// Four currencies in one line.
class UIResourceInfo final : public ViewBase {
    static constexpr const char* currencies[] = {"coin", "gold", "wood", "stone"};
    Text& AmountLabel(const std::string& currency) const {
        return FindPart<Text>(*getResourceNode(), "label_" + currency);
    }

    void onCreate(CallArgs) override { UpdateData(); }

    void UpdateData() {
        const KeepCurrent kept(*this, [this] { UpdateData(); });
        const auto player = OneRecord<record::player>();
        if (!player) return;
        for (const char* currency : currencies)
            AmountLabel(currency).SetText(base::NumberText(player->Number(currency)));
    }

    // The target of flying coins: the position of a currency's label on the screen; nil for other names.
    script::Value GetResDestPos(std::string currency) const {
        if (std::ranges::find(currencies, currency) == std::end(currencies)) return {};
        const Vec2 point = AmountLabel(currency).ToWorld({});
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
