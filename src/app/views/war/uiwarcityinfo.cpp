#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/cityworks.h"
#include "app/views/war/guildcities.h"
#include "app/views/war/uiwarcityinfonode.h"
#include "base/mismatch.h"
#include "config/alliance.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "message/warmap.h"
#include "record/alliance.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// A city of the player's alliance, and the members who reside there.
class UIWarCityInfo final : public ViewBase {
    Member<Text> lbCityName{*this, "lbCityName"}, lbCityLevel{*this, "lbCityLevel"},
        lbForce{*this, "lbForce"}, lbMemAmt{*this, "lbMemAmt"}, lbWorkIncome{*this, "lbWorkIncome"};
    Member<Node> lyCityPlayer{*this, "lyCityPlayer"};
    Member<Button> btClose{*this, "btClose"}, btTrans{*this, "btTrans"}, btDismiss{*this, "btDismiss"},
        btWorkInfo{*this, "btWorkInfo"};
    std::shared_ptr<ListView> list;
    int64_t cityId = 0, level = 0;

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        const CityHolder holder(cityId);
        if (!holder.guild) throw base::Mismatch("wrong player no guild");
        if (!War().GetCityConfig(cityId)) throw base::Mismatch("there is no alliance city %d", cityId);
        const config::warcity row = War().GetWarMapTmpl(cityId);
        level = row.level();
        lbCityName->SetText(GetDesc(row.name()));
        SetLocalString(*lbCityLevel, level);
        AvoidOverlap(*lbCityLevel, *lbCityName);
        SetLocalString(*lbForce, row.force());
        AvoidOverlap(*lbForce, *lbCityLevel);

        list = AddList(*lyCityPlayer,
                       {.viewName = "war.uiwarcityinfonode",
                        .cellSize = {0, 68},
                        .update = [this](UIWarCityInfoNode& row, const record::dsplayercity& resident) {
                            row.onUpdate(level, resident);
                        }});
        Refresh();
        btTrans->OnClick([this] { MoveCastle(cityId, "迁移成功"); });
        btDismiss->OnClick([this] { MoveCastle(0, "放弃成功"); });
        btWorkInfo->OnClick([this] { ExplainWorks(); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto residents = AllRecords<record::dsplayercity>({.cityId = cityId});
        // Sorted by post, the newest holders of each post first; residents without a post at the end.
        auto order = [](const auto& resident) {
            const int64_t work = resident->cityWork();
            return std::tuple(work == 0, work, -resident->dataId());
        };
        std::sort(residents.begin(), residents.end(),
                  [&](const auto& a, const auto& b) { return order(a) < order(b); });
        list->UpdateData(ListRows(residents.begin(), residents.end()));
        SetLocalString(*lbMemAmt, residents.size());

        const auto own = OneRecord<record::dsplayercity>({.memPlayerId = PlayerId(), .cityId = cityId});
        btTrans->SetVisible(!own);
        btDismiss->SetVisible(own != nullptr);
        const config::citypost work = own ? WorkOfCityLevel(level, own->cityWork()) : nullptr;
        lbWorkIncome->SetVisible(static_cast<bool>(work));
        btWorkInfo->SetVisible(static_cast<bool>(work));
        if (work) SetLocalString(*lbWorkIncome, work.income());
    }

    void MoveCastle(int64_t city, const char* success) {
        if (IsHastyTap()) return;
        AskServer(*this, request::War_ImmigrantCity{.playerId = PlayerId(), .cityId = city}, [this, success] {
            FloatMsg(success, true);
            CloseSecondaryView(*this);
        });
    }

    void ExplainWorks() {
        const auto posts = War().GetCityWorkTmpl(level).work();
        if (!posts) return;
        std::string text = GetDesc("CityWorkHint");
        for (const config::citypost& post : posts.Rows())
            text += GetDesc("CityWork", GetDesc(post.name()), post.income());
        HintString(text, *btWorkInfo, HintSide::Up, 400);
    }
};

const ViewClass warCityInfoView{"war.uiwarcityinfo",
                                {.layout = "ui/campaign_battle/map_citymanage.csb", .popup = true},
                                Make<UIWarCityInfo>};

}  // namespace
