// Base class of battle displays (HUDs): shows both heroes with their skills, siege weapons and team effects.
// The derived class's layout must contain the members below.
#pragma once
#include "app/views/combat/battleeffect.h"
#include "app/views/combat/battlescreen.h"
#include "app/views/combat/herolook.h"
#include "battle/display.h"
#include "battle/team.h"
#include "config/names/skills.h"
#include "engine/loadingbar.h"
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"

class HeroPanels : public ViewBase, public battle::BattleHud {
  public:
    void PlayHeroSkeleton(bool isDefend, const std::string& animation);  // plays once, then returns to "idle"
    void PlayWeaponSkeleton(bool isDefend, int pos, const std::string& animation);

    void PushCombatEffect(const battle::SkillTmpl& tmpl, double level, int speType, bool isDefend) override;
    void PushCombatIcon(const config::skill& tmpl, double level, bool special, bool active, bool isDefend,
                        std::function<void()> click = nullptr);
    void FloatHeroMsg(const std::string& text, bool isDefend) override;
    void FloatWeaponMsg(const std::string& text, bool isDefend, int pos) override;
    void PlayHeroSkillUseEffect(int effect, bool isDefend, int index) override;
    void PlayWeaponSkillUseEffect(int effect, const std::string& animation, bool isDefend, int pos) override;
    battle::Point GetHeroSkillInitPos(bool isDefend, int index) override;
    battle::Point GetWeaponSkillInitPos(bool isDefend, int pos) override;

    void checkDmgStatus();  // updates the sign for increased damage (escalation.cpp)

  protected:
    void ShowTeams();  // shows the current teams and clears their effects
    battle::CombatField* Field() const { return m_sceneCombat ? m_sceneCombat->Field() : nullptr; }
    engine::Node& HeroHolder(bool isDefend) const { return isDefend ? *ndDefHero : *ndAtkHero; }
    const Scope& Panel(bool isDefend) const { return heroInfo[isDefend ? 2 : 1]; }
    engine::Node& MessageHolder(bool isDefend) const { return isDefend ? *ndDefHeroMsg : *ndAtkHeroMsg; }

    // Returns an existing node with that skeleton, to be used as the side's figure, or null if a new one has
    // to be created.
    virtual engine::NodePtr FindReusablePortrait(bool /*isDefend*/, const std::string& /*folder*/) {
        return nullptr;
    }

    BattleScreen* m_sceneCombat = nullptr;
    bool escalationGlows = true;

  private:
    // Layouts for spectators use the second name of each pair.
    struct SkillSlot : Scope {
        Maybe<engine::Node> skillIcon{*this, "skillIcon"}, ndIcon{*this, "ndIcon"};
        Maybe<engine::Node> skillQuality{*this, "skillQuality"}, imgQuality{*this, "imgQuality"};
        Maybe<engine::Widget> touchPanel{*this, "touchPanel"};
    };
    struct EffectSlot : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"};
        Member<engine::Image> imgQuality{*this, "imgQuality"};
    };
    struct HeroPanel : HeroLook {
        Members<SkillSlot> nodeSkill{*this, "nodeSkill"};
        Members<EffectSlot> lyEffect{*this, "lyEffect"};
        Maybe<engine::LoadingBar> barLeft{*this, "barLeft"}, barLost{*this, "barLost"};
        int effectCompCount = 0, speEffectCompCount = 0;
    };
    struct WeaponSlot : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"}, ndMsg{*this, "ndMsg"};
    };
    struct Figure {
        std::string folder;
        SkeletonPtr skeleton, ring;
    };
    Members<HeroPanel> heroInfo{*this, "heroInfo"};  // attacker, defender
    Member<engine::Node> ndAtkHero{*this, "ndAtkHero"}, ndDefHero{*this, "ndDefHero"};
    Members<WeaponSlot> ndAtkWeapon{*this, "ndAtkWeapon"}, ndDefWeapon{*this, "ndDefWeapon"};
    Member<engine::Node> ndAtkHeroMsg{*this, "ndAtkHeroMsg"}, ndDefHeroMsg{*this, "ndDefHeroMsg"};
    Figure hero_[2];
    std::weak_ptr<battle::CombatHero> speaker_[2];  // hero whose skill names are shown
    ViewPtr escalation;
    int64_t shownDamage = 0;
    std::map<std::pair<bool, int>, Figure> weapon_;  // by side and position

    const Members<WeaponSlot>& WeaponSlots(bool isDefend) const {
        return isDefend ? ndDefWeapon : ndAtkWeapon;
    }
    void ShowStrength(HeroPanel& panel, bool isDefend);
    void ShowSkills(HeroPanel& panel, const battle::CombatHero* hero);
    void ShowHeroFigure(const battle::HeroPtr& hero, bool isDefend);
    void ShowWeapons(const battle::CombatTeam& team, bool isDefend);
    void SetFigure(Figure& figure, engine::Node& holder, const std::string& kind, int64_t resid,
                   bool isDefend);
    void FloatMsg(const std::string& text, engine::Node& anchor,
                  std::optional<engine::Color> plate);  // background colour, for heroes only
};

void OpenSkillHint(const script::Table& skill, double level, bool active, engine::Node& below);
