#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/qualityutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "app/models/askforpayment.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/skillslot.h"
#include "app/views/hero/tinycells.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "engine/richtext.h"
#include "message/heroes.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/army/skillmanager.h"
#include "rules/city/citymgr.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Teaches the hero a skill from one of the player's books.
class UIHeroSkillLearn final : public ViewBase {
    Member<Node> ndBooks{*this, "ndBooks"}, ndSkillInfo{*this, "ndSkillInfo"}, skQuality{*this, "skQuality"},
        nodeIcon{*this, "nodeIcon"}, imgMatch{*this, "imgMatch"};
    Members<Node> schoolNode{*this, "schoolNode"};
    Member<engine::Text> skName{*this, "skName"}, lbPartner{*this, "lbPartner"}, lbError1{*this, "lbError1"},
        lbError2{*this, "lbError2"};
    Member<RichText> skDesc{*this, "skDesc"};
    Member<Widget> btLearn{*this, "btLearn"};

    HeroInfo hero;
    int64_t pos = 0;
    std::vector<SkillBook> books;
    int chosen = -1;
    std::shared_ptr<ListView> grid;

    void onCreate(CallArgs args) override {  // args: the hero's dataId, the slot
        hero = HeroInfo(RecordArgument<record::hero>(args, 0));
        pos = args[1].Int();
        ReadBooks();
        grid =
            AddGrid(*ndBooks, {.viewName = "hero.uitinyskill",
                               .cellSize = {108, 108},
                               .update =
                                   [this](UITinySkill& view, const script::Value&, int index) {
                                       view.Update(books.at(static_cast<size_t>(index)), index == chosen);
                                   },
                               .touched = [this](const script::Value&, int number) { Choose(number - 1); }});
        ListRows rows;
        for (const SkillBook& book : books) rows.emplace_back(book.item);
        grid->UpdateData(rows);
        grid->ScrollToStart();
        btLearn->OnClick([this] { Learn(); });
        onUpdateSelectSkill();
    }

    void ReadBooks() {
        for (const auto& item : AllRecords<record::item>()) {
            const config::item tmpl = Items().GetItemTemplate(item->tmplId());
            if (tmpl.type() != ItemManager::Tp_Skill || item->stack() <= 0) continue;
            const bool canLearn =
                hero.quality() >= tmpl.quality() && !Skills().IsHeroLearnSkill(hero.id(), tmpl.param());
            books.push_back({tmpl, item, canLearn});
        }
        std::stable_sort(books.begin(), books.end(), [](const SkillBook& a, const SkillBook& b) {
            return a.tmpl.sortid() < b.tmpl.sortid();
        });
        auto first =
            std::find_if(books.begin(), books.end(), [](const SkillBook& book) { return book.canLearn; });
        if (first != books.end()) chosen = static_cast<int>(first - books.begin());
    }

    void Choose(int index) {
        const SkillBook& book = books.at(static_cast<size_t>(index));
        if (!book.canLearn)
            return FloatMsg(hero.quality() < book.tmpl.quality() ? "英雄品质大于该技能书品质方可学习"
                                                                 : "英雄已经学习过该技能了",
                            false);
        int former = std::exchange(chosen, index);
        grid->RefreshRow(former);
        grid->RefreshRow(index);
        onUpdateSelectSkill();
    }

    config::skill ChosenSkill() const {
        return chosen < 0 ? nullptr : Skills().GetSkillTmpl(books[static_cast<size_t>(chosen)].tmpl.param());
    }

    void onUpdateSelectSkill() {
        const config::skill skill = ChosenSkill();
        ndSkillInfo->SetVisible(bool(skill));
        if (!skill) return;
        skName->SetText(skill.name());
        SetTextQuality(*skName, skill.quality());
        SetQuality(*skQuality, skill.quality());
        EnsureWrapWidth(*skDesc);
        skDesc->SetText(SkillDescription(skill, 1));
        for (Node& school : schoolNode) {
            ShowSkillIcons(*nodeIcon, school, skill);
            AvoidOverlap(school, *skName);
        }
        HeroManager::Match match =
            Heroes().GetHeroSkillHasMatch(skill.id(), hero.tmplId(), hero.star(), hero.id());
        lbPartner->SetVisible(!match.name.empty());
        SetLocalString(*lbPartner, match.name);
        imgMatch->SetVisible(!match.name.empty() && match.matched);
        PlaceAfter(*imgMatch, *lbPartner, textGap);
        ShowConditions(skill.quality());
    }

    void ShowConditions(int64_t quality) {
        const config::skilllevel row = Heroes().GetSkillUpgradeTmpl(quality, 0);
        const bool closed = City().GetSkillLevelLimit() < 1, young = !closed && hero.level() < row.heroLv();
        lbError2->SetVisible(closed);
        lbError1->SetVisible(young);
        SetLocalString(*lbError1, row.heroLv());
        btLearn->SetVisible(!closed);
        GrayNode(*btLearn, young);
    }

    void Learn() {
        const config::skill skill = ChosenSkill();
        if (!skill || !AskForSkillPayment(skill, 0)) return;
        if (hero.level() < Heroes().GetSkillUpgradeTmpl(skill.quality(), 0).heroLv())
            return FloatMsg("英雄等级不足", false);
        AskServer(*this, request::Hero_LearnSkill{.heroId = hero.id(), .pos = pos, .skillTmplId = skill.id()},
                  [this] { CloseSecondaryView(*this); });
    }
};

const ViewClass heroSkillLearnView{"hero.uiheroskilllearn",
                                   {.layout = "ui/hero/hero_skill_learn.csb", .popup = true},
                                   Make<UIHeroSkillLearn>};

}  // namespace
