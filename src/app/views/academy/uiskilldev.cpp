#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/usedup.h"
#include "app/views/academy/skillentry.h"
#include "app/views/academy/uidevnode.h"
#include "app/views/hero/uiherohead.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"

using namespace engine;

namespace {

// Popup for advancing a research by sacrificing heroes.
class UISkillDev final : public ViewBase {
    Member<engine::Text> skillname{*this, "skillname"}, labelProgress{*this, "labelProgress"};
    Member<Node> nodeDevInfo{*this, "nodeDevInfo"}, panelHeroList{*this, "panelHeroList"};
    Member<LoadingBar> progressNow{*this, "progressNow"}, progressResearch{*this, "progressResearch"};
    Members<Node> useHero{*this, "useHero"};
    Member<Widget> btnResearch{*this, "btnResearch"}, btnCancelResearch{*this, "btnCancelResearch"};

    script::Value research;
    PtrsTo<record::hero> slots;  // selected heroes; null for an empty slot
    std::vector<std::shared_ptr<UIHeroHead>> heads;
    std::shared_ptr<UIDevNode> info;
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs args) override {  // MakeSkillEntry of the research
        research = args[0];
        skillname->SetText(research["name"].Text());
        info = AddResearchNode(*nodeDevInfo);
        for (Node& place : useHero) heads.push_back(AddHeroHead(place, 0.68f));
        slots.resize(heads.size());
        list = AddHeroRow(
            *panelHeroList,
            {.isChosen = [this](const PtrTo<record::hero>& hero) { return IsChosen(hero); },
             .isGray =
                 [this](const PtrTo<record::hero>& hero) { return IsChosen(hero) || !IsChosen(nullptr); },
             .touched = [this](const PtrTo<record::hero>& hero) { ToggleHero(hero); }});
        btnResearch->OnClick([this] { StartResearch(); });
        btnCancelResearch->OnClick([this] {
            Confirm({.text = "是否要放弃本次研发",
                     .ok = WeakCallback([this] { GiveUp(); }),
                     .okTitle = "放弃",
                     .cancelTitle = "不要"});
        });
        Rebuild();
    }

    bool IsChosen(const PtrTo<record::hero>& hero) const {
        return std::find(slots.begin(), slots.end(), hero) != slots.end();
    }
    int64_t ProgressFrom(const PtrTo<record::hero>& hero) const {
        return Skills().GetHeroSkillResearch(research["tmplId"].Int(), hero->tmplId());
    }
    int64_t ProgressOfChosenHeroes() const {
        int64_t sum = 0;
        for (const auto& hero : slots) sum += hero ? ProgressFrom(hero) : 0;
        return sum;
    }
    bool IsProgressFull() const { return research["exp"].Int() + ProgressOfChosenHeroes() >= 100; }

    void Rebuild() {
        const KeepCurrent kept(*this, [this] { Rebuild(); });
        PtrsTo<record::hero> heroes = HeroesWithoutTeam();
        std::erase_if(heroes, [this](const auto& hero) { return ProgressFrom(hero) <= 0; });
        for (auto& chosen : slots)
            if (std::find(heroes.begin(), heroes.end(), chosen) == heroes.end()) chosen = nullptr;
        list->UpdateData({heroes.rbegin(), heroes.rend()});
        Refresh();
    }

    void ToggleHero(const PtrTo<record::hero>& hero) {
        auto place = std::find(slots.begin(), slots.end(), hero);
        if (place != slots.end()) {
            *place = nullptr;
            return Refresh();
        }
        place = std::find(slots.begin(), slots.end(), nullptr);
        if (place == slots.end()) return;
        if (IsProgressFull()) return FloatMsg("研发进度已经满了，不用再添加了", false);
        *place = hero;
        Refresh();
    }

    void Refresh() {
        info->Update(research);
        info->button->SetEnabled(false);
        for (size_t i = 0; i < slots.size(); ++i) {
            if (slots[i])
                heads[i]->Update(
                    slots[i], {.onClick = [this, hero = slots[i]] { ToggleHero(hero); }, .removable = true});
            else
                heads[i]->Update(nullptr);
        }
        for (int i = 0; i < static_cast<int>(list->Rows().size()); ++i) list->RefreshRow(i);
        int64_t now = research["exp"].Int(), added = ProgressOfChosenHeroes();
        progressNow->SetVisible(now > 0);
        progressNow->SetPercent(static_cast<float>(now));
        progressResearch->SetVisible(now + added > 0);
        progressResearch->SetPercent(static_cast<float>(now + added));
        SetLocalString(*labelProgress, std::to_string(now) + "%",
                       added > 0 ? "+" + std::to_string(added) + "%" : "");
    }

    void StartResearch() {
        if (IsHastyTap()) return;
        request::Hero_HeroSacrifice request{.skillTmplId = research["tmplId"].Int(), .heroIds = {}};
        for (const auto& hero : slots)
            if (hero) request.heroIds.push_back(hero->dataId());
        bool full = IsProgressFull();
        std::fill(slots.begin(), slots.end(), nullptr);
        Refresh();
        const auto answered = [this, full] {
            if (full) CloseSecondaryView(*this);
        };
        ExpectRecordChange("hero");
        AskServer(*this, request, answered, answered);
    }

    void GiveUp() {
        AskServer(*this, request::Hero_DeleteSkill{.skillId = research["dataId"].Int()},
                  [this] { CloseSecondaryView(*this); });
    }
};

const ViewClass skillDevView{
    "academy.uiskilldev", {.layout = "ui/skill/skill_dev.csb", .popup = true}, Make<UISkillDev>};

}  // namespace
