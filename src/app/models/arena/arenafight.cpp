#include "app/models/arena/arenafight.h"

#include "app/models/support/screens.h"
#include "engine/engine.h"
#include "rules/army/skillmanager.h"
#include "rules/war/arenamgr.h"

namespace {

constexpr int shownApart = 1;   // the battle's display lists such skills beside the hero's own
constexpr int unseenSteps = 9;  // of combat in a frame, when nobody watches

script::Table Copy(const script::Table& table) {
    script::Table copy = script::Table::New();
    for (const script::Entry& entry : table.Entries())
        copy.Set(entry.key.type() == script::Type::Number ? script::Key(entry.key.Number())
                                                          : script::Key(entry.key.RawText()),
                 entry.value);
    return copy;
}

// With a hero whose skills may be added to.
script::Table WithOwnSkills(const script::Table& team) {
    script::Table copy = Copy(team), hero = Copy(team.Sub("heroInfo"));
    const script::Table skills = hero.Sub("skills");
    hero.Set("skills", skills ? Copy(skills) : script::Table::New());
    copy.Set("heroInfo", hero);
    return copy;
}

void AddHeroSkill(const script::Table& team, int64_t skill, int64_t level) {
    const script::Table hero = team.Sub("heroInfo");
    if (!hero) return;
    script::Table skills = hero.Sub("skills");
    skills.Append(script::Table::New({{"speType", shownApart},
                                      {"template", Skills().GetSkillTmpl(skill)},
                                      {"level", level},
                                      {"pos", skills.Length() + 1}}));
}

void AddWeekBuff(const script::Table& team, const Record& own) {
    if (own.Int("arenaBuffId") > 0) AddHeroSkill(team, own.Int("arenaBuffId"), own.Int("arenaBuffLv"));
}

}  // namespace

ArenaBattle& ArenaFight() {
    static auto* fight = new ArenaBattle;
    return *fight;
}

void ArenaBattle::AddBuffs(const script::Table& team, const Record& own) {
    AddWeekBuff(team, own);
    const script::Table& offers = Arena().getFightBuffTmpl();
    for (int i = 1; i <= offers.Length(); ++i)
        if (std::find(buffList_.begin(), buffList_.end(), offers.Sub(i).Int("id")) != buffList_.end())
            AddHeroSkill(team, offers.Sub(i).Int("skillId"), offers.Sub(i).Int("skillLv"));
}

void ArenaBattle::battlePrepare(const TeamInfoList& opponents, std::vector<int64_t> buffs) {
    const RecordPtr own = OneRecord("lsarenaplayer");
    const script::Table bracket = own ? Arena().getArenaTmpl(own->Int("arenaTmplId")) : nullptr;
    if (!bracket) return;
    TeamInfoList enemies;
    for (const script::Table& team : opponents) {
        enemies.push_back(WithOwnSkills(team));
        AddWeekBuff(enemies.back(), *own);
    }
    buffList_ = std::move(buffs);
    battle_.Prepare({.rules = battle::RULES::BO3,
                     .source = "CombatSource_WarArena",
                     .map = static_cast<int>(bracket.Int("combatFieldId")),
                     .seconds = bracket.Number("combatMaxTime")},
                    std::move(enemies));
    PumpCombatListener();
}

void ArenaBattle::PumpCombatListener() {
    const auto native = script::Function::Native;
    const script::Function start = native([this](script::Args args) {
        Start(ReadTeams(args[0].AsTable()), args[1].Truth(), args[2].AsFunction());
        return script::Value();
    });
    const script::Function buff = native([this](script::Args args) {
        if (const RecordPtr own = OneRecord("lsarenaplayer")) AddBuffs(args[0].AsTable(), *own);
        return script::Value();
    });
    const script::Function next = native([this](script::Args) { return RunUnseen(), script::Value(); });
    battle_.Choose({start, script::Value(), script::Value(), buff, next});
}

// The chosen teams come with their buffs.
void ArenaBattle::Start(const TeamInfoList& teams, bool unseen, const script::Function& answer) {
    const RecordPtr own = OneRecord("lsarenaplayer");
    CombatSetAtkArmy(teams, [this, unseen, answer, before = own ? Snapshot(*own) : nullptr](bool ok) {
        if (answer) answer(ok);
        if (!ok) return;
        Combats().callback = [before](const FieldPtr& field) {
            PopUp("arena.uiarenaroundresult", {field->m_nResult == battle::RESULT::WIN, before});
        };
        unseen ? RunUnseen() : EnterScene("combat.combatscene");
    });
}

void ArenaBattle::CombatSetAtkArmy(const TeamInfoList& teams, std::function<void(bool)> answer) {
    TqrNetMsg request(MSG_TAG::Arena_FightStart);
    WriteTeamIds(request, teams);
    request.Write(static_cast<int64_t>(buffList_.size()));
    for (int64_t buff : buffList_) request.Write(buff);
    battle_.Begin(request, teams, std::move(answer));
}

// The next round, a little in every frame.
void ArenaBattle::RunUnseen() {
    base::Scheduler& scheduler = engine::TheEngine().scheduler;
    scheduler.Cancel(std::exchange(unseen_, 0));
    const FieldPtr field = Combats().field;
    if (!field || field->CheckBattleEnd()) return;
    field->m_bAnimate = false;
    field->m_bIsAuto = true;
    field->PrepareCombat();
    field->StartCombat(field->m_bSyncRecord);
    unseen_ = scheduler.Every(0, [this, weak = std::weak_ptr(field)](double) {
        const FieldPtr runs = weak.lock();
        for (int i = 0; runs && i < unseenSteps && !runs->m_bCombatEnd; ++i)
            runs->Update(battle::FIELD_CONFIG::UPDATE_DT);
        if (!runs || runs->m_bCombatEnd) engine::TheEngine().scheduler.Cancel(std::exchange(unseen_, 0));
    });
}
