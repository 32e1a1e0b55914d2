#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/uiwarretreatcitynode.h"
#include "base/mismatch.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Chooses the cities that the alliance gives up, so that its force is sufficient for another one.
class UIWarRetreatCity final : public ViewBase {
    Member<Node> lyWarCity{*this, "lyWarCity"};
    Member<Text> lbSelForce{*this, "lbSelForce"};
    Member<Button> btClose{*this, "btClose"}, btRetreat{*this, "btRetreat"};
    std::shared_ptr<ListView> list;
    struct Entry {
        int64_t city;
        bool isGivenUp;
    };
    std::vector<Entry> cities;
    int64_t needed = 0;  // force that must be freed

    void onCreate(CallArgs args) override {  // args: city that the alliance wants
        const int64_t target = args[0].Int();
        const auto own = OwnAlliance();
        if (!own) throw base::Mismatch("wrong player no guild");
        if (!OneRecord<record::warmap>({.cityId = target}) || !War().GetCityConfig(target))
            throw base::Mismatch("there is no alliance city %d", target);
        const PtrsTo<record::warmap> held = CitiesOf(own->dataId());
        for (const auto& city : held) cities.push_back({city->cityId(), city->retreat() != 0});
        needed = ForceOf(held) + ForceOf(target) - ForceCapacity(*own);

        list = AddList(*lyWarCity, {.viewName = "war.uiwarretreatcitynode",
                                    .cellSize = {148, 0},
                                    .update =
                                        [this](UIWarRetreatCityNode& row, const script::Value&, int index) {
                                            const Entry& entry = cities.at(static_cast<size_t>(index));
                                            row.onUpdate(entry.city, entry.isGivenUp);
                                        },
                                    .touched =
                                        [this](const script::Value&, int number) {
                                            Entry& entry = cities.at(static_cast<size_t>(number - 1));
                                            entry.isGivenUp = !entry.isGivenUp;
                                            Refresh();
                                        },
                                    .appearDelay = 1 / 6.0,
                                    .horizontal = true});
        Refresh();
        btRetreat->OnClick([this] { GiveUpCity(); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        int64_t chosen = 0;
        ListRows rows;
        for (const Entry& entry : cities) {
            if (entry.isGivenUp) chosen += ForceOf(entry.city);
            rows.push_back(entry.city);
        }
        SetLocalString(*lbSelForce, chosen, needed);
        list->UpdateData(rows);
    }

    void GiveUpCity() {
        if (IsHastyTap()) return;
        request::War_RetreatCity retreat{.cityIds = {}};
        for (const Entry& entry : cities)
            if (entry.isGivenUp) retreat.cityIds.push_back(entry.city);
        AskServer(*this, retreat, [this] {
            for (const Entry& entry : cities)
                if (entry.isGivenUp)
                    FloatMsg(GetDesc("已放弃{1}", GetDesc(War().GetWarMapTmpl(entry.city).name())), true);
            CloseSecondaryView(*this);
        });
    }
};

const ViewClass warRetreatCityView{"war.uiwarretreatcity",
                                   {.layout = "ui/campaign_battle/campaign_giveupcity.csb", .popup = true},
                                   Make<UIWarRetreatCity>};

}  // namespace
