#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "config/heroes.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "engine/scene.h"
#include "engine/scrollview.h"
#include "rules/army/forcescores.h"
#include "rules/army/soldiermanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr int headsPerSide = 4, side1 = 1, side2 = 2;
constexpr float smallHead = 0.55f, largeHead = 0.75f;
constexpr double headSeconds = 0.2, barSeconds = 0.8;

struct SideValue : Scope {
    Member<Text> lb{*this, "lb"};
    Member<LoadingBar> bar{*this, "bar"};
    float target = 0;
};
struct Head : Scope {
    Member<Text> heroStarNum{*this, "heroStarNum"}, lbName{*this, "lbName"};
    Member<Node> nodeIcon{*this, "nodeIcon"}, selected{*this, "selected"};
    Member<Widget> heroQuality{*this, "heroQuality"};
};
// Three compared values and their sums.
struct Group {
    Group(Scope& view, const char* power, const char* sheng, const char* ping)
        : power(view, power), sheng(view, sheng), ping(view, ping) {}
    Members<Text> power;
    Members<Node> sheng;  // marks the better side
    Member<Node> ping;  // mark for equal values
};

// Compares two teams and shows what makes one stronger than the other.
class UICombatContrast final : public ViewBase {
    Members<Head> nodeHead{*this, "nodeHead"};
    Members<Text> lbPower{*this, "lbPower"};
    Members<SideValue> soldierDeng{*this, "soldierDeng"}, soldierXing{*this, "soldierXing"},
        soldierNum{*this, "soldierNum"}, heroTianfu{*this, "heroTianfu"}, heroShuxing{*this, "heroShuxing"},
        heroMofa{*this, "heroMofa"}, nationFengdi{*this, "nationFengdi"}, nationGuwu{*this, "nationGuwu"},
        nationBaowei{*this, "nationBaowei"};
    const Members<SideValue>* const rows[FORCE_COUNT] = {&soldierDeng,  &soldierXing, &soldierNum,
                                                         &heroTianfu,   &heroShuxing, &heroMofa,
                                                         &nationFengdi, &nationGuwu,  &nationBaowei};
    Group soldier{*this, "soldierPower", "soldierSheng", "soldierPing"},
        hero{*this, "heroPower", "heroSheng", "heroPing"},
        nation{*this, "nationPower", "nationSheng", "nationPing"};
    Members<Button> btnUp{*this, "btnUp"};
    Member<Button> btClose{*this, "btClose"};
    Member<Node> lyNation{*this, "lyNation"};
    Maybe<ScrollView> scrollView{*this, "scrollView"};  // parent of the groups in layouts that need scrolling

    script::Table teamList, enemyList;
    int selected[3] = {0, 0, 0};
    script::Table value1Ary, value2Ary;  // percentages for the player's and the enemy's team

    void onCreate(CallArgs args) override {  // own teams, enemy teams, whether to compare the countries
        teamList = args[0].AsTable();
        enemyList = args[1].AsTable();
        for (int number = 1; number <= nodeHead.Count(); ++number) ShowHead(number);
        selectIndex(side1, 1, false);
        selectIndex(side2, 1, false);
        refreshCompare();
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btnUp[3].SetVisible(false);
        for (int kind : {1, 2})
            btnUp[kind].OnClick(
                [this, kind] { AppStatic->createView("combat.uicombatstrong", kind, value1Ary, value2Ary); });
        lyNation->SetVisible(args[2].IsTrue());
        if (!lyNation->IsVisible()) scrollView->SetDirection(ScrollView::Direction::Horizontal);
    }

    // Own teams are numbered from the middle to the left, enemy teams from the middle to the right.
    static int HeadNumber(int side, int index) {
        return side == side1 ? headsPerSide + 1 - index : headsPerSide + index;
    }
    const script::Table& TeamsOfSide(int side) const { return side == side1 ? teamList : enemyList; }

    void ShowHead(int number) {
        Head& head = nodeHead[number];
        const int side = number <= headsPerSide ? side1 : side2;
        const int index = side == side1 ? headsPerSide + 1 - number : number - headsPerSide;
        const script::Table info = index <= TeamsOfSide(side).Length()
                                       ? TeamsOfSide(side).Sub(index).Sub("heroInfo")
                                       : script::Table();
        head.Root().SetVisible(static_cast<bool>(info));
        head.Root().SetScale(smallHead);
        head.selected->SetVisible(false);
        if (!info) return;
        const config::hero tmpl = info.Sub("template");
        SetLocalString(*head.heroStarNum, info.Int("star"));
        SetLocalString(*head.lbName, GetDesc("{1}lv.{2}", GetDesc(tmpl.name()), info.Int("level")));
        SetIcon(*head.nodeIcon, "head/" + tmpl.icon(), {.async = false});
        SetQuality(*head.heroQuality, tmpl.quality());
        head.heroQuality->OnClick([this, side, index] {
            if (selectIndex(side, index, true)) refreshCompare();
        });
    }

    bool selectIndex(int side, int index, bool animated) {
        const int former = std::exchange(selected[side], index);
        if (former == index) return false;
        const auto size = [&](int at, float scale, bool marked) {
            Head& head = nodeHead[HeadNumber(side, at)];
            head.selected->SetVisible(marked);
            if (animated)
                head.Root().Run(Eased(ScaleTo(headSeconds, scale), Ease(Curve::Sine, Direction::Out)));
            else
                head.Root().SetScale(scale);
        };
        if (former) size(former, smallHead, false);
        size(index, largeHead, teamList.Length() != 1 || enemyList.Length() != 1);
        return true;
    }

    void refreshCompare() {
        const script::Table own = teamList.Sub(selected[side1]), enemy = enemyList.Sub(selected[side2]);
        for (int side : {side1, side2}) {
            const script::Table& team = side == side1 ? own : enemy;
            const double power = team["fightPower"].IsNil() ? Soldiers().GetTeamInfoFightPower(team)
                                                            : team.Number("fightPower");
            SetLocalString(lbPower[side], std::floor(power));
        }
        const ForceScores ours = GetForceScores(own), theirs = GetForceScores(enemy);
        value1Ary = script::Table::New();
        value2Ary = script::Table::New();
        int sums[3][2] = {};
        constexpr double rounding = 1e-9;
        for (size_t force = 0; force < FORCE_COUNT; ++force) {
            const ForceShares shares = CompareForce(ours[force], theirs[force]);
            const double parts[] = {shares.own, shares.enemy};
            for (int side : {side1, side2}) {
                SideValue& half = (*rows[force])[side];
                half.target = static_cast<float>(parts[side - 1]);
                const int percent = static_cast<int>(std::floor(parts[side - 1] * 100 + rounding));
                half.lb->SetText(std::to_string(percent));
                sums[force / 3][side - 1] += percent;
                (side == side1 ? value1Ary : value2Ary).Append(percent);
            }
        }
        int number = 0;
        for (Group* group : {&soldier, &hero, &nation}) {
            const auto& [left, right] = sums[number++];
            group->power[1].SetText(std::to_string(left));
            group->power[2].SetText(std::to_string(right));
            group->sheng[1].SetVisible(left > right);
            group->sheng[2].SetVisible(left < right);
            group->ping->SetVisible(left == right);
        }
        scheduleProgressBar();
    }

    void scheduleProgressBar() {
        constexpr int barTag = 1;
        StopAction(barTag);
        Run(Tween(barSeconds, [this](Node&, double progress) { ShowBars(static_cast<float>(progress)); }),
            barTag);
        ShowBars(0);
    }

    void ShowBars(float progress) {
        for (const Members<SideValue>* row : rows)
            for (SideValue& half : *row) half.bar->SetPercent(half.target * progress * 100);
    }
};

const ViewClass combatContrastView{
    "combat.uicombatcontrast",
    {.layout = "ui/combat/combat_contrast.csb", .popup = true, .closesOutside = true},
    Make<UICombatContrast>};

}  // namespace
