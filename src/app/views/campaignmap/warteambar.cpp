#include "app/views/campaignmap/warteambar.h"

#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/uiwararmy.h"
#include "config/heroes.h"
#include "engine/action.h"
#include "record/army.h"
#include "record/city.h"
#include "record/warmap.h"
#include "rules/army/teamstate.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/marches.h"

using namespace engine;

namespace {

constexpr double remarkStep = 0.1;

PtrTo<record::raidarmy> FindRaidOfTeam(int64_t team) {
    for (const auto& raid : AllRecords<record::raidarmy>({.raidPlayerType = 0, .raidPlayerId = PlayerId()}))
        if (GetRecord<record::dsArmy>(raid->dsArmyId()) &&
            OneRecord<record::dsArmyteam>({.armyId = raid->dsArmyId(), .teamId = team}))
            return raid;
    return nullptr;
}

}  // namespace

int64_t WarTeamBar::Entry::EndTime() const {
    if (const int64_t end = ArrivalTime(*army)) return end;
    return raid ? raid->endTime() : pathBreak ? pathBreak->moveEndTime() : 0;
}

script::Table WarTeamBar::Entry::AsTable() const {
    auto soldiers = AllRecords<record::teamsoldier>({.teamId = team->dataId()});
    std::erase_if(soldiers, [](const auto& type) { return type->amount() == 0; });
    script::Table table =
        script::Table::New({{"team", team},
                            {"army", army},
                            {"soldiers", script::Table::List({soldiers.begin(), soldiers.end()})}});
    if (raid) table.Set("raid", raid);
    if (pathBreak) table.Set("pathBreak", pathBreak);
    return table;
}

std::vector<WarTeamBar::Entry> WarTeamBar::Entries() {
    std::vector<Entry> entries;
    for (const auto& team : AllRecords<record::team>()) {
        const auto army = OneRecord<record::wararmy>({.teamId = team->dataId(), .armyPlayerId = PlayerId()});
        if (army)
            entries.push_back({team, army, FindRaidOfTeam(team->dataId()),
                               OneRecord<record::warpathbreakarmy>({.teamId = team->dataId()})});
    }
    std::stable_sort(entries.begin(), entries.end(),
                     [](const Entry& a, const Entry& b) { return a.team->pos() < b.team->pos(); });
    return entries;
}

void WarTeamBar::Start(CampaignMap& map) {
    map_ = &map;
    for (Cell& cell : ndTeam) {
        cell.padding = cell.lyTips->GetSize();
        cell.lyTips->SetCascadeOpacity(true);
        cell.lyBg->OnClick([this, &cell] {
            if (cell.entry) map_->SelectArmy(cell.entry->army->dataId(), cell.entry->team->dataId());
        });
        cell.lyTips->OnClick([this, &cell] { HideRemark(cell); });
    }
    SetFrequenceCall(*ndTeamRoot, remarkStep, [this] {
        for (Cell& cell : ndTeam)
            if (cell.entry && !cell.isFading) UpdateRemark(cell);
    });
    Refresh();
}

void WarTeamBar::Refresh() {
    const KeepCurrent kept(scene_, [this] { Refresh(); });
    const std::vector<Entry> entries = Entries();
    const int surplus = static_cast<int>(entries.size()) - ndTeam.Count();
    // The cells are filled from the end: the last cell shows the last army.
    for (int i = 1; i <= ndTeam.Count(); ++i) {
        const int index = i + surplus - 1;
        ndTeam[i].entry = index < 0 ? std::nullopt : std::optional(entries.at(static_cast<size_t>(index)));
        Fill(ndTeam[i]);
    }
    PtrsTo<record::wararmy> idle;
    haveTeamBusy = false;
    for (const Entry& entry : entries) {
        if (entry.EndTime() > 0)
            haveTeamBusy = true;
        else
            idle.push_back(entry.army);
    }
    map_->ShowIdleArmies(std::move(idle));
}

void WarTeamBar::Fill(Cell& cell) {
    cell.Root().SetVisible(cell.entry.has_value());
    if (!cell.entry) return;
    const config::hero hero = Heroes().GetHeroTemplate(cell.entry->army->heroTmplId());
    SetIcon(*cell.ndIcon, hero ? "head/" + hero.icon() : "",
            {.stencil = UsesNewDesign(*cell.ndIcon) ? "clipping/herohead2" : ""});
    for (int i = 1; i <= cell.heroheadbg.Count(); ++i)
        cell.heroheadbg[i].SetVisible(hero && hero.quality() == i + 2);
    cell.selected->SetVisible(UIWarArmy::GetCurrentShowArmyId() == cell.entry->army->dataId());
    ShowState(cell);
}

void WarTeamBar::ShowState(Cell& cell) {
    const Entry& entry = *cell.entry;
    const int64_t march = entry.EndTime(), revival = entry.army->deadTime(), rest = entry.team->tiredTime();
    const bool fights = TeamState::Of(*entry.team).doing == TeamState::atWar && entry.army->status() < 0;
    struct State {
        const char* text = "";
        int64_t end = 0;
        bool isGray = false;
    };
    const State state = march > 0             ? State{"行军中", march}
                        : IsInFuture(revival) ? State{"复活中", revival, true}
                        : fights              ? State{"国战中"}
                        : IsInFuture(rest)    ? State{"疲劳中", rest}
                                              : State{};
    const bool hasText = *state.text;
    GrayNode(*cell.heroBg, state.isGray);
    cell.lbTimeStatus->SetVisible(hasText);
    cell.imgTimeStatus->SetVisible(hasText);
    cell.lbTimeStatus->SetText(hasText ? GetDesc(state.text) : "");
    cell.bgTime->SetVisible(state.end > 0);
    StopTimeCountDown(*cell.lbTime);
    if (state.end > 0) SetTimeCountDown(*cell.lbTime, "%.2mm:%.2ss", state.end);
}

// ---- heroes' remarks

void WarTeamBar::UpdateRemark(Cell& cell) {
    const std::optional<WarTables::Remark> remark =
        War().GetHeroTips(cell.entry->AsTable(), GetRecord<record::hero>(cell.entry->team->heroId()));
    const bool isStale = !remark && cell.lyTips->IsVisible();
    if (isStale || (remark && remark->key != cell.remark)) {
        cell.remark = 0;
        cell.showFor.reset();
        cell.hideFor.reset();
        cell.pause = 0;
    }
    if (cell.pause > 0) {
        cell.pause -= remarkStep;
    } else if (cell.lyTips->IsVisible()) {
        Fade(cell, false);
    } else if (remark && !IsRemarkShown()) {  // one at a time, since remarks would overlap
        const int width = GetStringLen(remark->text).width;
        const int lines = static_cast<int>(std::ceil(std::sqrt(width / 8.)));
        cell.lbTips->SetWrapWidth(lines > 1 ? std::ceil(static_cast<float>(width) * 8 / 15) * 8 : 0);
        cell.lbTips->SetText(remark->text);
        const Size text = cell.lbTips->GetSize();
        cell.lyTips->SetSize({cell.padding.width + text.width, cell.padding.height + text.height});
        cell.remark = remark->key;
        cell.showFor = remark->showTime;
        cell.hideFor = remark->hideTime;
        Fade(cell, true);
    }
}

bool WarTeamBar::IsRemarkShown() {
    for (Cell& cell : ndTeam)
        if (cell.lyTips->IsVisible()) return true;
    return false;
}

void WarTeamBar::Fade(Cell& cell, bool in) {
    constexpr double seconds = 0.5;
    cell.isFading = true;
    if (in) cell.lyTips->SetOpacity(0);
    cell.lyTips->SetVisible(true);
    cell.lyTips->Run(Sequence({in ? FadeIn(seconds) : FadeOut(seconds), Call([&cell, in] {
                                   cell.isFading = false;
                                   cell.lyTips->SetVisible(in);
                                   auto& wanted = in ? cell.showFor : cell.hideFor;
                                   if (wanted) cell.pause = *std::exchange(wanted, {});
                               })}));
}

void WarTeamBar::HideRemark(Cell& cell) {
    constexpr double silence = 60;
    cell.lyTips->StopActions();
    cell.lyTips->SetVisible(false);
    cell.isFading = false;
    cell.showFor.reset();
    cell.hideFor.reset();
    cell.pause = silence;
}
