// The player's armies at the edge of the war map: what each does, and for how long still. Now and then a hero
// says something.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

class CampaignMap;

class WarTeamBar {
  public:
    explicit WarTeamBar(ViewBase& scene) : scene_(scene) {}
    void Start(CampaignMap& map);
    bool haveTeamBusy = false;  // some army marches: other music
    engine::NodePtr Root() const { return ndTeamRoot.Ptr(); }
    void Refresh();

  private:
    struct Entry {
        RecordPtr team, army, raid, pathBreak;
        int64_t EndTime() const;  // of its march; 0 while it stands
        script::Table AsTable() const;
    };
    struct Cell : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"}, selected{*this, "selected"}, bgTime{*this, "bgTime"},
            imgTimeStatus{*this, "imgTimeStatus"}, heroBg{*this, "heroBg"};
        Members<engine::Node> heroheadbg{*this, "heroheadbg"};  // for quality 3 and up
        Member<engine::Text> lbTime{*this, "lbTime"}, lbTimeStatus{*this, "lbTimeStatus"},
            lbTips{*this, "lbTips"};
        Member<engine::Widget> lyBg{*this, "lyBg"}, lyTips{*this, "lyTips"};

        std::optional<Entry> entry;
        // The remark's cycle: shown for a while, then hidden for a while.
        int64_t remark = 0;
        std::optional<double> showFor, hideFor;
        double pause = 0;
        bool isFading = false;
        engine::Size padding;  // of the bubble around its text
    };
    static std::vector<Entry> Entries();
    void Fill(Cell& cell);
    void ShowState(Cell& cell);
    void Speak(Cell& cell);
    void HideRemark(Cell& cell);
    bool IsAnyoneSpeaking();
    static void Fade(Cell& cell, bool in);

    ViewBase& scene_;
    Member<engine::Node> ndTeamRoot{scene_, "ndTeamRoot"};
    Members<Cell> ndTeam{scene_, "ndTeam"};
    CampaignMap* map_ = nullptr;
};
