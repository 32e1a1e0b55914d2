// Shows the player's armies at the edge of the war map, with their current action and its remaining time.
// From time to time a hero makes a remark.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/army.h"
#include "record/names/city.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

class CampaignMap;

class WarTeamBar {
  public:
    explicit WarTeamBar(ViewBase& scene) : scene_(scene) {}
    void Start(CampaignMap& map);
    bool haveTeamBusy = false;  // whether an army is marching, which changes the music
    engine::NodePtr Root() const { return ndTeamRoot.Ptr(); }
    void Refresh();

  private:
    struct Entry {
        PtrTo<record::team> team;
        PtrTo<record::wararmy> army;
        PtrTo<record::raidarmy> raid;
        PtrTo<record::warpathbreakarmy> pathBreak;
        int64_t EndTime() const;  // end of the march, 0 for a standing army
        script::Table AsTable() const;
    };
    struct Cell : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"}, selected{*this, "selected"}, bgTime{*this, "bgTime"},
            imgTimeStatus{*this, "imgTimeStatus"}, heroBg{*this, "heroBg"};
        Members<engine::Node> heroheadbg{*this, "heroheadbg"};  // by quality, from 3
        Member<engine::Text> lbTime{*this, "lbTime"}, lbTimeStatus{*this, "lbTimeStatus"},
            lbTips{*this, "lbTips"};
        Member<engine::Widget> lyBg{*this, "lyBg"}, lyTips{*this, "lyTips"};

        std::optional<Entry> entry;
        // Key of the hero's current remark. It is shown for `showFor` seconds, hidden for `hideFor` seconds,
        // and so on. `pause`: seconds until the next change.
        int64_t remark = 0;
        std::optional<double> showFor, hideFor;
        double pause = 0;
        bool isFading = false;
        engine::Size padding;  // padding of the bubble around its text
    };
    static std::vector<Entry> Entries();
    void Fill(Cell& cell);
    void ShowState(Cell& cell);
    void UpdateRemark(Cell& cell);
    void HideRemark(Cell& cell);
    bool IsRemarkShown();
    static void Fade(Cell& cell, bool in);

    ViewBase& scene_;
    Member<engine::Node> ndTeamRoot{scene_, "ndTeamRoot"};
    Members<Cell> ndTeam{scene_, "ndTeam"};
    CampaignMap* map_ = nullptr;
};
